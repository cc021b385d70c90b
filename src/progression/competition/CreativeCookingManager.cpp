// The schedule of the competitions.

#include "progression/competition/CreativeCookingManager.h"

#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/ActiveCompetitionIngredientInfo.h"
#include "progression/competition/ActiveCompetitionPrizeTierInfo.h"
#include "progression/competition/CookingCompetition.h"
#include "reports/analytics/CustomEvents.h"
#include "store/payment/PaymentWindow.h"

REGISTER_TYPE(Managers::CreativeCookingManager)

using namespace CreativeCooking;
using Managers::CreativeCookingManager;

void CreativeCookingManager::Initialize()
{
    // Empty entries and those that fail their check go first, so the code below can dereference an
    // entry without a null test. CreateActiveInfos comes last because it reads the state and this
    // list.
    std::erase_if(competitions,
                  [](const auto& competition) { return !competition || !competition->CheckConfiguration(); });
    QSPersistedManager::Initialize();
    CreateActiveInfos();
}

void CreativeCookingManager::SetIsUnlocked(bool unlocked)
{
    // Unlocking happens once: false, or a second call, changes nothing. The action must precede
    // UpdateCurrentCompetition, which does nothing while the feature is locked.
    if (!unlocked || IsUnlocked())
        return;
    DoAction("UnlockCreativeCookingAction");
    UpdateCurrentCompetition();
    RaisePropertyChanged("IsUnlocked");
}

void CreativeCookingManager::TryShowMainInfoPopup()
{
    if (!IsUnlocked() || HasShownMainInfoPopup())
        return;
    // The flag is recorded before the event and the window, so a listener that calls in here again
    // is turned away by the test above.
    DoAction("SetHasShownMainInfoPopupAction", {{"value", true}});
    if (!_dishes.empty() && _dishes.front()->IsUnlocked())
        FirstTimeOpened.Raise(*_dishes.front());
    ShowCreativeCokingMainInfoPopup();
}

void CreativeCookingManager::TryShowDishInfoPopup()
{
    if (!IsUnlocked() || InternalState().hasShownDishInfoPopup)
        return;
    DoAction("SetHasShownDishInfoPopupAction", {{"value", true}});
    ShowCreativeCokingDishInfoPopup();
}

void CreativeCookingManager::OnFrame()
{
    static const std::vector<std::string_view> countdown{"CurrentTimeRemaining", "CurrentTimeRemainingString"};
    if (!IsUnlocked())
        return;
    // Both ends count as running here. At the exact end nothing changes yet; the next competition
    // is sought once now has passed it.
    const DateTime now = GameTime::Now();
    const bool isRunning =
        CurrentCompetition() && now >= CurrentCompetitionStartTime() && now <= CurrentCompetitionEndTime();
    if (WasInterrupted())
        ResumeCompetition();
    else if (!isRunning && _schedulePause.IsOver())
    {
        // The pause begins before the attempt and is lifted only if time is left afterwards. An
        // attempt that gets nowhere, for example because ClaimRest returned false, is therefore
        // not repeated on each frame.
        _schedulePause.Begin();
        UpdateCurrentCompetition();
        if (CurrentTimeRemaining() > TimeSpan())
            _schedulePause.End();
    }
    RaisePropertiesChanged(countdown);
    // The size is read anew in each round and the dish is held by a copy, since CreateActiveInfos
    // may clear _dishes in the middle of the loop.
    for (std::size_t i = 0; i < _dishes.size(); ++i)
    {
        const auto dish = _dishes[i]; // a listener may start another competition
        UpdateDish(*dish);
    }
}

// ---- From one competition to the next

void CreativeCookingManager::UpdateCurrentCompetition()
{
    const DateTime now = GameTime::Now();
    // A start in the future gives the same competition its full duration from now on. Dish states
    // and claimed prizes stay; the former times are kept in _interrupted for ResumeCompetition.
    if (CurrentCompetition() && CurrentCompetitionStartTime() > now) // the clock was ahead
    {
        _interrupted = InternalState();
        return SetCompetitionTime(GameTime::ToEpoch(now), GameTime::ToEpoch(now + CurrentCompetition()->Duration()));
    }
    // Without a competition the end is now, so the loop below runs at least once and the first
    // competition starts at this moment.
    DateTime end = CurrentCompetition() ? CurrentCompetitionEndTime() : now;
    // ClaimRest stands last because it judges and pays: it may run only when the other tests have
    // shown that a change is due.
    if (!IsUnlocked() || competitions.empty() || end > now || !ClaimRest())
        return;
    int index = std::max(InternalState().currentCompetition, -1);
    DateTime start;
    // Walks through the time that was missed. With three competitions of 7 days and number 2 over
    // for 10 days, the first pass gives index 0, ended 3 days ago, and the second gives index 1,
    // which began 3 days ago and has 4 left. Durations must be positive, or the loop would not
    // end.
    while (end <= now)
    {
        index = (index + 1) % int(competitions.size());
        start = end;
        end = start + competitions[index]->Duration();
    }
    // Copied after ClaimRest and before the new start overwrites the state. Prizes paid at the end
    // are thus marked as claimed in the copy and are not paid again if it is resumed.
    if (CurrentCompetition())
        _interrupted = InternalState();
    StartCompetition(index, start);
}

/// The clock was wrong for a moment: it is back in the time of what it has ended.
bool CreativeCookingManager::WasInterrupted() const
{
    // The end is excluded. An empty _interrupted has 0 for both times, so it matches no moment.
    const std::int64_t now = GameTime::EpochNow();
    return now >= _interrupted.currentCompetitionStartTs && now < _interrupted.currentCompetitionEndTs;
}

void CreativeCookingManager::ResumeCompetition()
{
    // Emptying _interrupted at once makes the return happen a single time. An earlier current
    // start means that only the dates were moved: begun on day 10, restarted on day 3, it gets its
    // old dates back and keeps the progress made since. If instead the next one began on day 17
    // and the clock returns to day 12, the whole former state is restored.
    const CreativeCookingState before = std::exchange(_interrupted, {});
    if (InternalState().currentCompetitionStartTs < before.currentCompetitionStartTs) // it went on under another date
        return SetCompetitionTime(before.currentCompetitionStartTs, before.currentCompetitionEndTs);
    DoAction("SetCurrentCompetitionAction", {{"value", before.currentCompetition}});
    SetCompetitionState(before);
    CreateActiveInfos();
}

void CreativeCookingManager::StartCompetition(int index, DateTime startTime)
{
    if (!IsUnlocked() || competitions.empty())
        return;
    // The index is set first, because CurrentCompetition reads it and the clean state takes its
    // sizes from that competition. The infos follow once the state fits them.
    DoAction("SetCurrentCompetitionAction", {{"value", std::clamp(index, 0, int(competitions.size()) - 1)}});
    if (!CurrentCompetition())
        return;
    SetCleanCompetitionState(*CurrentCompetition(), startTime);
    CreateActiveInfos();
    AnalyticsEventService::CustomEvents::LogCompetitionStarted(CurrentCompetition());
}

void CreativeCookingManager::SetCompetitionTime(std::int64_t startTs, std::int64_t endTs)
{
    DoAction("SetCurrentCompetitionStartTimeAction", {{"value", startTs}});
    DoAction("SetCurrentCompetitionEndTimeAction", {{"value", endTs}});
}

void CreativeCookingManager::SetCleanCompetitionState(const CookingCompetition& competition, DateTime startTime)
{
    // Only the times, dish states and claimed tiers of this object are sent on. Its default values
    // for the unlock and popup flags therefore reset nothing.
    CreativeCookingState clean;
    clean.currentCompetitionStartTs = GameTime::ToEpoch(startTime);
    clean.currentCompetitionEndTs = GameTime::ToEpoch(startTime + competition.Duration());
    // One state for each dish and one flag for each stage, so that an index in _dishes or _tiers
    // also fits the saved lists.
    clean.currentCompetitionDishStates.resize(competition.dishes.size());
    clean.currentPrizeTiersClaimed.resize(competition.prizeProgression->stages.size());
    SetCompetitionState(clean);
}

void CreativeCookingManager::SetCompetitionState(const CreativeCookingState& state)
{
    SetCompetitionTime(state.currentCompetitionStartTs, state.currentCompetitionEndTs);
    const auto& dishes = state.currentCompetitionDishStates;
    // The action gets the number of dishes first; their states follow one by one, each under its
    // index.
    DoAction("InitializeCurrentCompetitionDishStatesAction", {{"value", dishes.size()}});
    for (int i = 0; i < int(dishes.size()); ++i)
        SetAt("SetCurrentCompetitionDishStateAtAction", i, ToJson(dishes[i]));
    DoAction("SetCurrentPrizeTiersClaimedAction", {{"value", ToJson(state.currentPrizeTiersClaimed)}});
}

void CreativeCookingManager::CreateActiveInfos()
{
    // The size before each insertion serves as the index, so infos are numbered from 0 in the
    // order of the configuration.
    _dishes.clear();
    _tiers.clear();
    if (const CookingCompetition* competition = CurrentCompetition())
    {
        for (const auto& dish : competition->dishes)
            _dishes.push_back(std::make_shared<DishInfo>(*this, int(_dishes.size()), dish));
        for (const auto& stage : competition->prizeProgression->stages)
            _tiers.push_back(TierInfo::Create(*this, int(_tiers.size()), stage));
    }
    // A selected dish would still be an info of the old list. Deselecting also raises the change
    // notice for the new lists.
    DeselectDish();
}

void CreativeCookingManager::SetAt(const std::string& action, int index, const Json& value)
{
    DoAction(action, {{"index", index}, {"value", value}});
}

void CreativeCookingManager::RaiseEverythingChanged()
{
    for (const auto& tier : _tiers)
    {
        tier->RaisePropertyChanged();
        tier->Reward->RaisePropertyChanged();
    }
    RaisePropertyChanged();
}

// ---- Times

bool CreativeCookingManager::HasValidCompetition() const
{
    const int index = InternalState().currentCompetition;
    // A saved index can lie outside the list when the list has become shorter, so both ends are
    // tested.
    return index >= 0 && index < int(competitions.size());
}

CookingCompetition* CreativeCookingManager::CurrentCompetition() const
{
    return IsUnlocked() && HasValidCompetition() ? competitions[InternalState().currentCompetition].Get() : nullptr;
}

DateTime CreativeCookingManager::CurrentCompetitionStartTime() const
{
    return HasState() ? GameTime::ToDateTime(InternalState().currentCompetitionStartTs) : DateTime();
}

DateTime CreativeCookingManager::CurrentCompetitionEndTime() const
{
    return HasState() ? GameTime::ToDateTime(InternalState().currentCompetitionEndTs) : DateTime();
}

TimeSpan CreativeCookingManager::CurrentTimeRemaining() const
{
    // Negative once the end has passed, and zero without a competition. OnFrame therefore asks for
    // more than zero.
    return CurrentCompetition() ? CurrentCompetitionEndTime() - GameTime::Now() : TimeSpan();
}

std::string CreativeCookingManager::CurrentTimeRemainingString() const
{
    return StringUtils::ToDHMSString(CurrentTimeRemaining());
}

int CreativeCookingManager::CurrentDishIndexUnlocked() const
{
    return CurrentCompetition() ? CurrentCompetition()->GetDishIndexUnlocked(CurrentCompetitionStartTime()) : -1;
}

TimeSpan CreativeCookingManager::TimeUntilDishUnlocks(int dish) const
{
    if (!CurrentCompetition())
        return {};
    // A dish that opens 2 days after the start gives -1 day on day 3, which is raised to zero: it
    // is already open.
    const DateTime opening = CurrentCompetitionStartTime() + CurrentCompetition()->DishStart(dish);
    return std::max(opening - GameTime::Now(), TimeSpan());
}
