#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/RetryPause.h"
#include "progression/events/TimedEvent.h"
#include "progression/events/TimedEventState.h"

#include <optional>

class ActiveEventTierInfo;
class ScoreboardViewModel;
struct ScoreboardData;

namespace Managers
{
/// The endless rotation of timed events. Each is active for some days, in which it gives points, and inactive for
/// some, in which its prizes can still be claimed.
///
/// When an event ends the next one is shown at once, without an action. The first change to it makes it real.
class TimedEventManager : public QSPersistedManager<TimedEventState>
{
public:
    static constexpr int LeaderboardSize = 50;
    static constexpr const char* NextPackShowTimeKey = "TimedEventManager.NextPackShowTime";

    std::vector<Ref<TimedEvent>> eventOrder;
    std::vector<std::string> fakeUserNames;
    int showPackCooldownHours = 12;

    Event<int, bool> RewardClaimed; // the tier, and whether it was the prize of the pass
    Event<> StandingRewardClaimed;

    void Initialize() override;
    void Unlock();
    bool Unlocked() const { return State().isUnlocked; }

    // The calendar.
    void UpdateCurrentEvent();
    TimedEvent* CurrentEvent() const { return State().CurrentEvent(eventOrder); }
    int CurrentEventIndex() const { return State().currentEventIndex; }
    DateTime CurrentEventStartTime() const { return TimeOf(State().currentEventStartTs); }
    DateTime CurrentEventInactiveTime() const { return TimeOf(State().currentEventInactiveTs); }
    DateTime CurrentEventEndTime() const { return TimeOf(State().currentEventEndTs); }
    bool CurrentEventIsActive() const;
    /// Until it becomes inactive, and then until it ends.
    TimeSpan CurrentEventCountdown() const;
    std::string CurrentEventCountdownString() const;
    std::string CurrentEventCountdownStringFull() const;

    // Points, and the ladder that they climb.
    void AddPoints(int points, const BaseItemScript* item, const std::string& desc, TimedEvent::EventType eventType);
    int CurrentEventPoints() const { return Unlocked() ? State().currentEventPoints : 0; }
    const std::vector<std::shared_ptr<ActiveEventTierInfo>>& CurrentEventTiers() const { return _tiers; }
    int CurrentPrizeTierUnlocked() const;
    int PointsForNextTier() const;
    float CurrentTierProgress() const;
    bool HasCompletedEvent() const;
    /// How far the window's bar was filled when it was last seen.
    float ShownProgress() const;
    void SetShownProgress(float progress);

    // The prizes of the ladder. "VIP" is the event pass.
    void ClaimReward(int tier, bool vip);
    bool IsRewardClaimed(int tier) const;
    bool IsVIPRewardClaimed(int tier) const;
    /// One beyond the reached tier when nothing waits.
    int FirstTierToClaim() const;
    bool HasUnclaimedRewards() const;
    void PurchasedVIP();
    bool HasPurchasedVIP() const { return State().hasPurchasedVIP; }
    bool IsVIPAvailable() const { return CurrentEventIsActive() || CurrentPrizeTierUnlocked() >= 0; }
    /// Until the state is next read.
    void DEBUG_UnclaimRewards();

    // The leaderboard and its prize.
    void RefreshScoreboard();
    std::shared_ptr<::ScoreboardViewModel> ScoreboardViewModel() const { return _scoreboard; }
    bool IsInRewardedPlace() const;
    void ClaimStandingReward();
    bool CanClaimStandingReward() const;
    bool HasClaimedStandingReward() const { return State().hasClaimedStandingReward; }

    DateTime NextPackShowTime() const;
    void SetNextPackShowTime(DateTime time);

    DESCRIBE(TimedEventManager, (ObservableComponent),
             (eventOrder, fakeUserNames, showPackCooldownHours, Unlock, Unlocked, CurrentEvent, CurrentEventIndex,
              CurrentEventStartTime, CurrentEventInactiveTime, CurrentEventEndTime, CurrentEventIsActive,
              CurrentEventCountdown, CurrentEventCountdownString, CurrentEventCountdownStringFull, CurrentEventPoints,
              CurrentEventTiers, CurrentPrizeTierUnlocked, PointsForNextTier, CurrentTierProgress, HasCompletedEvent,
              ShownProgress, SetShownProgress, HasUnclaimedRewards, HasPurchasedVIP, IsVIPAvailable,
              ScoreboardViewModel, IsInRewardedPlace, CanClaimStandingReward, HasClaimedStandingReward))

private:
    std::string StateModelName() const override { return "TimedEvent"; }
    void DidUpdateState(const TimedEventState&, const TimedEventState&) override;
    void OnFrame() override;
    void OnDestroyed() override;

    const TimedEventState& State() const { return _shownState ? *_shownState : InternalState(); }
    DateTime TimeOf(std::int64_t timestamp) const;
    static bool IsOver(const TimedEventState& event);
    void Send(const std::string& action, const Json& input = Json::object());

    void CheckRotation();
    Json Calendar() const;
    Json EventsDict() const;
    void UpdateCurrentEventViewOnly();
    void ShowStoredEvent();
    void NextEventStarted(const TimedEvent* prev);
    void FollowCurrentEvent();
    void CreateTierInfos();
    void UpdateListening();
    void RaiseTiersChanged();
    /// Before the next one begins. False while a prize waits and can't be paid yet.
    bool ClaimRest();
    ScoreboardData CreateFakeScoreboardData() const;

    Purchasing::ValuePackPresentation* CurrentPack() const;
    void OfferPack();
    void OnPackPurchased(Purchasing::ValuePackPresentation& pack);

    std::optional<TimedEventState> _shownState; // in place of the model's
    bool _isUsingFakeState = false;             // it is that of an event that no action has started yet
    RetryPause _rollOverPause;

    // What tiers and leaderboard were made for.
    Ref<TimedEvent> _followedEvent;
    int _followedInstanceID = 0;
    std::vector<std::shared_ptr<ActiveEventTierInfo>> _tiers;
    std::shared_ptr<::ScoreboardViewModel> _scoreboard;

    bool _hasCheckedPack = false;
};
}
