// The calendar of the timed events. Points and prizes are in TimedEventPrizes.cpp.

#include "progression/events/TimedEventManager.h"

#include "engine/core/Preferences.h"
#include "engine/core/Rounding.h"
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "progression/events/ActiveEventTierInfo.h"
#include "progression/events/ScoreboardViewModel.h"
#include "reports/analytics/CustomEvents.h"
#include "store/packs/ValuePackManager.h"

REGISTER_TYPE(Managers::TimedEventManager)

using Managers::TimedEventManager;

void TimedEventManager::Initialize()
{
    QSPersistedManager::Initialize();
    // Has to run before FollowCurrentEvent, which uses the current event's progression without a
    // null check.
    CheckRotation();
    AppInterface::ValuePackManager->PackPurchased.Add(this, &TimedEventManager::OnPackPurchased);
    FollowCurrentEvent();
}

void TimedEventManager::CheckRotation()
{
    std::erase_if(eventOrder,
                  [](const Ref<TimedEvent>& event)
                  {
                      // Only an event that fails this test is dropped. One with a fraction of a
                      // day is reported but stays in the rotation.
                      const bool canRun =
                          event && event->progression && event->daysActive >= 1 && event->daysInactive >= 0;
                      if (!canRun)
                          Log::Mistake("A timed event is left out: it needs a progression and at least one active day");
                      else if (std::fmod(event->daysActive, 1.f) != 0 || std::fmod(event->daysInactive, 1.f) != 0)
                          Log::Mistake("Timed event {} must last whole days", event->Name());
                      return !canRun;
                  });
    for (const auto& event : eventOrder)
        if (std::erase(event->valuePacks, nullptr) > 0)
            Log::Mistake("Timed event {} lacks one of its packs", event->Name());
}

void TimedEventManager::OnDestroyed()
{
    // The handlers of the event call AppInterface::TimedEventManager, so they must not outlive
    // this manager's work.
    if (_followedEvent)
        _followedEvent->SetListening(false);
}

void TimedEventManager::Send(const std::string& action, const Json& input)
{
    // From here on State() reads the stored model again, so callers that need something from the
    // previewed event must take it before they call Send.
    _shownState.reset();
    _isUsingFakeState = false;
    DoAction(action, input);
}

void TimedEventManager::DidUpdateState(const TimedEventState&, const TimedEventState&)
{
    ShowStoredEvent();
}

void TimedEventManager::ShowStoredEvent()
{
    _shownState.reset();
    _isUsingFakeState = false;
    FollowCurrentEvent();
}

// ---- From one event to the next

void TimedEventManager::Unlock()
{
    if (eventOrder.empty())
        return Log::Error("There are no timed events to unlock");
    // Does nothing while the events are still locked; it matters only when Unlock is called again
    // later.
    UpdateCurrentEvent();
    Send("UnlockTimedEventsAction", Calendar());
    NextEventStarted(nullptr);
    // Keeps OnFrame from offering the pack right after the unlock.
    _hasCheckedPack = true;
}

Json TimedEventManager::Calendar() const
{
    return {{"currentTs", GameTime::EpochNow()},
            {"epoch", TimedEventState::EventEpochGameTime.ToEpoch()},
            {"events", EventsDict()}};
}

Json TimedEventManager::EventsDict() const
{
    Json events = Json::array();
    for (const auto& event : eventOrder)
        events.push_back(event->ToDict());
    return events;
}

void TimedEventManager::OnFrame()
{
    static const std::vector<std::string_view> countdown{"CurrentEventCountdown", "CurrentEventCountdownString",
                                                         "CurrentEventCountdownStringFull"};
    if (!Unlocked())
        return;
    if (!CurrentEvent())
    {
        // An update has taken the running event away.
        if (!_rollOverPause.IsOver())
            return;
        // Without the pause, a start that fails to bring an event back would be sent again on
        // every frame.
        _rollOverPause.Begin();
        return UpdateCurrentEvent();
    }
    // The preview is withdrawn when the stored event turns out to be still running. Otherwise
    // State() may be the preview itself, so a previewed event that ends gives way to the next in
    // the same manner. While ClaimRest returns false the ended event stays on show and is tried
    // again on the next frame.
    if (_isUsingFakeState && !IsOver(InternalState()))
        ShowStoredEvent(); // the clock was wrong for a moment
    else if (IsOver(State()) && ClaimRest())
        UpdateCurrentEventViewOnly();
    UpdateListening();
    if (!std::exchange(_hasCheckedPack, true))
        OfferPack();
    RaisePropertiesChanged(countdown);
}

void TimedEventManager::UpdateCurrentEventViewOnly()
{
    const TimedEvent* ended = CurrentEvent();
    // Computed locally from the state on show, with no action sent. UpdateCurrentEvent later sends
    // the action, since a preview always counts as due there.
    _shownState = State().RolledOver(GameTime::EpochNow(), eventOrder);
    _isUsingFakeState = true;
    NextEventStarted(ended);
}

void TimedEventManager::UpdateCurrentEvent()
{
    const TimedEvent* shown = CurrentEvent();
    const bool isDue = _isUsingFakeState || !shown || IsOver(State());
    // ClaimRest stands last because it can pay out prizes: the cheaper tests must first have shown
    // that a change is due. If it refuses, the old event stays.
    if (!Unlocked() || !isDue || eventOrder.empty() || (shown && !ClaimRest()))
        return;
    // Taken before Send, which discards the preview that this number may belong to.
    const int shownInstanceID = State().currentEventInstanceID;
    Send("StartTimedEventAction", Calendar());
    // When the action confirms the event that was already previewed, its start was handled then,
    // and only the views need a refresh. The instance is compared too, because a rotation of one
    // event shows the same pointer in every round.
    if (CurrentEvent() == shown && State().currentEventInstanceID == shownInstanceID)
        RaisePropertyChanged();
    else
        NextEventStarted(shown);
}

void TimedEventManager::NextEventStarted(const TimedEvent* prev)
{
    FollowCurrentEvent();
    if (auto* pack = CurrentPack())
        AppInterface::ValuePackManager->AddValuePack(*pack, false);
    AnalyticsEventService::CustomEvents::LogEventStarted(prev, CurrentEvent());
}

void TimedEventManager::FollowCurrentEvent()
{
    TimedEvent* event = CurrentEvent();
    // Every state update leads here, so an unchanged event must not lose its tiers and
    // leaderboard. A new instance of the same event does get fresh ones.
    if (event == _followedEvent && State().currentEventInstanceID == _followedInstanceID)
        return;
    // The stop must precede the start below: if the same event comes round again, the opposite
    // order would leave it deaf.
    if (_followedEvent)
        _followedEvent->SetListening(false);
    _followedEvent = event;
    _followedInstanceID = State().currentEventInstanceID;

    CreateTierInfos();
    _scoreboard = nullptr;
    if (event)
    {
        event->SetListening(CurrentEventIsActive());
        _scoreboard = std::make_shared<::ScoreboardViewModel>(event->progression->standingRewards);
        RefreshScoreboard();
    }
    RaisePropertyChanged();
}

void TimedEventManager::CreateTierInfos()
{
    _tiers.clear();
    if (const TimedEvent* event = CurrentEvent())
        for (const auto& stage : event->progression->stages)
            _tiers.push_back(ActiveEventTierInfo::Create(*this, int(_tiers.size()), stage));
}

void TimedEventManager::UpdateListening()
{
    // Needs a current event, as it is dereferenced unchecked; OnFrame returns earlier when there
    // is none.
    TimedEvent& event = *CurrentEvent();
    if (event.Listening() == CurrentEventIsActive())
        return;
    event.SetListening(!event.Listening());
    // The clock causes this switch, not a state update, so the bound views have to be told here.
    RaisePropertiesChanged(
        {"CurrentEventIsActive", "IsVIPAvailable", "CanClaimStandingReward", "HasClaimedStandingReward"});
    RefreshScoreboard();
}

// ---- Times

DateTime TimedEventManager::TimeOf(std::int64_t timestamp) const
{
    return Unlocked() ? GameTime::ToDateTime(timestamp) : DateTime();
}

/// Also when a clock that was ahead has begun it: it lies further off than it lasts.
bool TimedEventManager::IsOver(const TimedEventState& event)
{
    const DateTime now = GameTime::Now();
    const DateTime start = GameTime::ToDateTime(event.currentEventStartTs);
    const DateTime end = GameTime::ToDateTime(event.currentEventEndTs);
    // For an event from day 10 to day 14, a clock at day 5 is 5 days early, more than the 4 it
    // lasts, so it counts as over. At day 7 it is 3 days early and is kept.
    return now > end || start - now > end - start;
}

bool TimedEventManager::CurrentEventIsActive() const
{
    return Unlocked() && GameTime::Now() < CurrentEventInactiveTime();
}

TimeSpan TimedEventManager::CurrentEventCountdown() const
{
    if (!Unlocked())
        return {};
    const DateTime now = GameTime::Now();
    // With inactivity from day 3 and the end at day 4, day 2 shows one day left and day 3.5 shows
    // half a day.
    return (now > CurrentEventInactiveTime() ? CurrentEventEndTime() : CurrentEventInactiveTime()) - now;
}

std::string TimedEventManager::CurrentEventCountdownString() const
{
    return StringUtils::ToDHMSString(CurrentEventCountdown());
}

std::string TimedEventManager::CurrentEventCountdownStringFull() const
{
    return StringUtils::ToDHMSStringFull(CurrentEventCountdown());
}

// ---- The event's value pack

Purchasing::ValuePackPresentation* TimedEventManager::CurrentPack() const
{
    const TimedEvent* event = CurrentEvent();
    // The index is not checked here, so PackLevel has to return a level that this event's list
    // contains.
    return event && !event->valuePacks.empty() ? event->valuePacks[State().PackLevel(*event)].Get() : nullptr;
}

void TimedEventManager::OfferPack()
{
    auto* pack = CurrentPack();
    if (!pack || GameTime::Now() <= NextPackShowTime())
        return;
    const DateTime offerStart = AppInterface::ValuePackManager->GetValuePackOfferStart(*pack);
    // Leaves before the cooldown is set, so an attempt without an offer start doesn't delay the
    // next one.
    if (offerStart == DateTime())
        return;
    SetNextPackShowTime(GameTime::Now() + TimeSpan::FromHours(showPackCooldownHours));
    AppInterface::ValuePackManager->ShowValuePackPopup(*pack, offerStart);
}

void TimedEventManager::OnPackPurchased(Purchasing::ValuePackPresentation& pack)
{
    // Buying the pack is a change to the event, so a mere preview must first become real. That can
    // bring up a different event with another pack, which is why the same test follows again
    // before the purchase is recorded.
    if (&pack == CurrentPack())
        UpdateCurrentEvent();
    if (&pack == CurrentPack())
        Send("PurchaseValuePackForTimedEventAction");
}

DateTime TimedEventManager::NextPackShowTime() const
{
    if (!Unlocked())
        return {};
    // The preference is an int of whole seconds counted from the event epoch. SetNextPackShowTime
    // must subtract the same epoch, or the cooldown shifts.
    return TimedEventState::EventEpochGameTime + TimeSpan::FromSeconds(Preferences::GetInt(NextPackShowTimeKey));
}

void TimedEventManager::SetNextPackShowTime(DateTime time)
{
    Preferences::Set(NextPackShowTimeKey, ToWhole((time - TimedEventState::EventEpochGameTime).TotalSeconds()));
}
