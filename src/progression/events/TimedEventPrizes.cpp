// What a timed event gives: points, the prizes of its ladder, and a place on the leaderboard.

#include "engine/core/EnumName.h"
#include "engine/core/Preferences.h"
#include "frame/time/GameTime.h"
#include "progression/events/ActiveEventTierInfo.h"
#include "progression/events/ScoreboardViewModel.h"
#include "progression/events/TimedEventManager.h"
#include "reports/analytics/CustomEvents.h"

using Managers::TimedEventManager;

namespace
{
// One value under one fixed key serves all the events, so it stays as it was when the event
// changes, until SetShownProgress writes it again.
constexpr const char* shownProgressKey = "TimedEventShownProgress";
}

// ---- Points

void TimedEventManager::AddPoints(int points, const BaseItemScript* item, const std::string& desc,
                                  TimedEvent::EventType eventType)
{
    if (points == 0)
        return;
    // Comes before the checks, so that they and the tier read below work on the state it leaves.
    UpdateCurrentEvent();
    if (!CurrentEvent() || !CurrentEventIsActive())
        return;

    // The tier is read on both sides of Send, so a step up shows as a difference. Going from tier
    // 1 to tier 3 in one go counts as one change, and tier 3 is reported.
    const int tierBefore = CurrentPrizeTierUnlocked();
    Send("AddPointsForTimedEventAction", {{"points", points}});
    RaisePropertiesChanged({"CurrentEventPoints", "CurrentTierProgress"});
    const int tier = CurrentPrizeTierUnlocked();
    if (tier != tierBefore)
    {
        // These depend on the tier and not on the single point, so they are raised only when the
        // tier has moved.
        RaisePropertiesChanged({"CurrentPrizeTierUnlocked", "PointsForNextTier", "HasCompletedEvent"});
        RaiseTiersChanged();
    }
    // Debug points count and raise changes like others, but are kept out of the analytics. The
    // tier is logged as -1 when these points reached no new one.
    if (eventType != TimedEvent::EventType::Debug)
        AnalyticsEventService::CustomEvents::LogEventProgress(CurrentEvent(), points, tier != tierBefore ? tier : -1,
                                                              EnumName(eventType), item, desc);
}

int TimedEventManager::CurrentPrizeTierUnlocked() const
{
    // Tiers count from 0, so -1 stands for none reached. With it FirstTierToClaim stops at 0, and
    // HasUnclaimedRewards finds no tier waiting, as 0 is above -1.
    return CurrentEvent() ? CurrentEvent()->GetTierUnlocked(CurrentEventPoints()) : -1;
}

int TimedEventManager::PointsForNextTier() const
{
    return CurrentEvent() ? CurrentEvent()->progression->PointsForNextTier(CurrentEventPoints()) : 0;
}

float TimedEventManager::CurrentTierProgress() const
{
    return CurrentEvent() ? CurrentEvent()->progression->TierProgress(CurrentEventPoints()) : 0;
}

bool TimedEventManager::HasCompletedEvent() const
{
    // Tiers are indexes: with 10 stages the event is complete at tier 9.
    return CurrentEvent() && CurrentPrizeTierUnlocked() >= CurrentEvent()->progression->StageCount() - 1;
}

float TimedEventManager::ShownProgress() const
{
    return Preferences::GetFloat(shownProgressKey);
}

void TimedEventManager::SetShownProgress(float progress)
{
    Preferences::Set(shownProgressKey, progress);
    RaisePropertyChanged("ShownProgress");
}

// ---- The ladder's prizes

bool TimedEventManager::IsRewardClaimed(int tier) const
{
    // While locked nothing counts as claimed, and the state isn't read.
    return Unlocked() && EventProgression::IsClaimed(State().currentPrizeTiersClaimed, tier);
}

bool TimedEventManager::IsVIPRewardClaimed(int tier) const
{
    return Unlocked() && EventProgression::IsClaimed(State().currentVIPPrizeTiersClaimed, tier);
}

// Walks up from tier 0 past the tiers that are fully claimed, which includes the VIP prize once
// VIP is bought. With tier 2 reached and tiers 0 and 1 claimed it gives 2. With all three claimed
// it gives 3, one above the tier reached, which HasUnclaimedRewards takes as nothing left.
int TimedEventManager::FirstTierToClaim() const
{
    const int reached = CurrentPrizeTierUnlocked();
    int tier = 0;
    while (tier <= reached && IsRewardClaimed(tier) && (!HasPurchasedVIP() || IsVIPRewardClaimed(tier)))
        ++tier;
    return tier;
}

bool TimedEventManager::HasUnclaimedRewards() const
{
    return CanClaimStandingReward() || FirstTierToClaim() <= CurrentPrizeTierUnlocked();
}

void TimedEventManager::ClaimReward(int tier, bool vip)
{
    UpdateCurrentEvent();
    // Checked after the update, because the index must fit the list as it is when it is used
    // below.
    if (tier < 0 || tier >= int(_tiers.size()))
        return;
    const auto tierInfo = _tiers[tier];
    const ActiveEventTierRewardInfo& prize = tierInfo->GetReward(vip);
    if (!prize.IsClaimable())
        return;

    // The claim is sent first and the prize given last, after IsClaimed has confirmed it. Awarding
    // before Send would hand out a prize whose claim might not be recorded.
    Send("ClaimRewardForTimedEventAction", {{"tierIndex", tier}, {"isVIP", vip}});
    RaiseTiersChanged();
    if (!prize.IsClaimed())
        return; // what isn't on record could be claimed again
    EventProgression::Award(prize.Reward(), "TimedEventManager_" + CurrentEvent()->Name());
    RewardClaimed.Raise(tier, vip);
}

// Gathers all that can still be claimed into one reward and gives it in one go. The result is
// false only when prizes are waiting and CanAwardRest refuses them.
bool TimedEventManager::ClaimRest()
{
    if (!EventProgression::CanAwardRest())
        return !HasUnclaimedRewards();
    // The standing prize is read from the local player's entry, so the board is brought up to date
    // before anything is asked about it.
    RefreshScoreboard();
    if (!HasUnclaimedRewards())
        return true;

    Purchasing::Reward rest;
    if (CanClaimStandingReward())
    {
        rest.Add(_scoreboard->LocalPlayerEntry->Reward);
        Send("ClaimStandingRewardForTimedEventAction");
        StandingRewardClaimed.Raise();
    }
    // Both prizes of a tier are asked for separately. Three reached tiers with VIP and no claims
    // yet make six actions, but their prizes all go into the one sum.
    for (const auto& tier : _tiers)
        for (const auto& prize : {tier->Reward, tier->VIPReward})
            if (prize->IsClaimable())
            {
                rest.Add(prize->Reward());
                Send("ClaimRewardForTimedEventAction", {{"tierIndex", tier->TierIndex}, {"isVIP", prize->IsVIP()}});
                RewardClaimed.Raise(tier->TierIndex, prize->IsVIP());
            }
    if (!HasUnclaimedRewards()) // what isn't on record could be claimed again
        EventProgression::AwardRest(rest, "TimedEventManager_" + CurrentEvent()->Name(), CurrentEvent()->displayName);
    return true;
}

void TimedEventManager::PurchasedVIP()
{
    UpdateCurrentEvent();
    // Buying again changes nothing.
    if (!Unlocked() || HasPurchasedVIP())
        return;
    Send("PurchaseTimedEventVIPAction");
    RaisePropertyChanged("HasPurchasedVIP");
    // Tiers that were done with can have a prize waiting again, since FirstTierToClaim now asks
    // for their VIP prizes too.
    RaiseTiersChanged();
}

void TimedEventManager::DEBUG_UnclaimRewards()
{
    UpdateCurrentEvent();
    if (!Unlocked())
        return;
    // Works on _shownState and sends no action, unlike the claims above. The lists become empty,
    // where RolledOver gives them one false for each stage.
    _shownState = InternalState();
    _shownState->currentPrizeTiersClaimed.clear();
    _shownState->currentVIPPrizeTiersClaimed.clear();
    RaiseTiersChanged();
}

// HasUnclaimedRewards is derived from the tiers, so it is raised together with them.
void TimedEventManager::RaiseTiersChanged()
{
    RaisePropertyChanged("HasUnclaimedRewards");
    for (const auto& tier : _tiers)
        tier->RaiseChanged();
}

// ---- The leaderboard

void TimedEventManager::RefreshScoreboard()
{
    // Without a scoreboard there is no rewarded place either, see IsInRewardedPlace.
    if (!_scoreboard)
        return;
    _scoreboard->SetData(CreateFakeScoreboardData(), fakeUserNames);
    RaisePropertiesChanged({"IsInRewardedPlace", "CanClaimStandingReward", "HasUnclaimedRewards"});
}

ScoreboardData TimedEventManager::CreateFakeScoreboardData() const
{
    // There must be a current event here and in RefreshScoreboard, which calls this.
    const TimedEvent& event = *CurrentEvent();
    const auto days = float((GameTime::Now() - CurrentEventStartTime()).TotalSeconds() / TimedEvent::SecondsPerDay);
    // The instance ID differs each time an event comes round, so a later run of the same event
    // gets a board with another name.
    ScoreboardData board{fmt::format("FakeEvent{}", State().currentEventInstanceID),
                         {{ScoreboardEntry::LocalUserId, CurrentEventPoints()}}};
    // The first argument is the share of the active days that has passed. One day into 4 it is
    // 0.25, and after 6 days it is held at 1, so the time after the active days adds nothing.
    board.AddFakeData(std::clamp(days / event.daysActive, 0.f, 1.f), LeaderboardSize, event.fakeScoreMultiplierMin,
                      event.fakeScoreMultiplierMax, event.fakeScoreMultiplierRound);
    return board;
}

bool TimedEventManager::IsInRewardedPlace() const
{
    return _scoreboard && _scoreboard->LocalPlayerEntry && _scoreboard->LocalPlayerEntry->HasReward;
}

bool TimedEventManager::CanClaimStandingReward() const
{
    // The standing prize can be had only once the active time is over, while points can be added
    // only during it.
    return !CurrentEventIsActive() && !HasClaimedStandingReward() && IsInRewardedPlace();
}

void TimedEventManager::ClaimStandingReward()
{
    // Asked twice on purpose: the first check spares the update when there is nothing to claim,
    // and the second decides on the state that the update leaves.
    if (CanClaimStandingReward())
        UpdateCurrentEvent();
    if (!CanClaimStandingReward())
        return;

    // A copy, so the prize given below is the one that was checked, whatever the action and the
    // raised properties do to the scoreboard.
    const Purchasing::Reward prize = _scoreboard->LocalPlayerEntry->Reward;
    Send("ClaimStandingRewardForTimedEventAction");
    RaisePropertiesChanged({"CanClaimStandingReward", "HasClaimedStandingReward", "HasUnclaimedRewards"});
    if (!HasClaimedStandingReward())
        return;
    EventProgression::Award(prize, "TimedEventManager_" + CurrentEvent()->Name() + "_Standing");
    StandingRewardClaimed.Raise();
}
