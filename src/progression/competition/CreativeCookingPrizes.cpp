// The ladder of a competition.

#include "engine/core/Preferences.h"
#include "progression/competition/ActiveCompetitionPrizeTierInfo.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/competition/CreativeCookingManager.h"

using namespace CreativeCooking;
using Managers::CreativeCookingManager;

namespace
{
// Kept in Preferences and not in the game state, so setting it sends no action.
constexpr const char* shownProgressKey = "CreativeCookingShownProgress";
}

int CreativeCookingManager::CurrentCompetitionPoints() const
{
    // Each dish counts with its best score only: 120, 80 and 0 make 200, and cooking the first
    // again for 130 adds just 10.
    int points = 0;
    for (const CompetitionDishState& dish : InternalState().currentCompetitionDishStates)
        points += dish.dishPoints;
    return IsUnlocked() ? points : 0;
}

int CreativeCookingManager::CurrentPrizeTierUnlocked() const
{
    const CookingCompetition* competition = CurrentCompetition();
    // The -1 for no competition also ends the loop in HasUnclaimedRewards before its first round.
    return competition ? competition->GetPrizeTierUnlocked(CurrentCompetitionPoints()) : -1;
}

int CreativeCookingManager::PointsForNextTier() const
{
    const CookingCompetition* competition = CurrentCompetition();
    return competition ? competition->prizeProgression->PointsForNextTier(CurrentCompetitionPoints()) : 0;
}

float CreativeCookingManager::CurrentTierProgress() const
{
    const CookingCompetition* competition = CurrentCompetition();
    return competition ? competition->prizeProgression->TierProgress(CurrentCompetitionPoints()) : 0;
}

float CreativeCookingManager::ShownProgress() const
{
    return Preferences::GetFloat(shownProgressKey);
}

void CreativeCookingManager::SetShownProgress(float progress)
{
    Preferences::Set(shownProgressKey, progress);
    RaisePropertyChanged("ShownProgress");
}

bool CreativeCookingManager::IsRewardClaimed(int tier) const
{
    return EventProgression::IsClaimed(InternalState().currentPrizeTiersClaimed, tier);
}

bool CreativeCookingManager::HasUnclaimedRewards() const
{
    // Starts at the highest tier reached and goes down, so tiers still out of reach are not asked
    // about.
    for (int tier = CurrentPrizeTierUnlocked(); tier >= 0; --tier)
        if (!IsRewardClaimed(tier))
            return true;
    return false;
}

void CreativeCookingManager::ClaimReward(int tier)
{
    // The range is tested before _tiers is indexed. A tier that can't be claimed is passed over
    // silently.
    if (tier < 0 || tier >= int(_tiers.size()) || !_tiers[tier]->Reward->IsClaimable())
        return;
    const auto prize = _tiers[tier]->Reward;
    SetAt("SetCurrentPrizeTierClaimedAtAction", tier, true);
    RaisePropertyChanged("HasUnclaimedRewards");
    prize->RaisePropertiesChanged({"IsClaimed", "IsClaimable"});
    if (prize->IsClaimed()) // what isn't on record could be claimed again
        EventProgression::Award(prize->Reward(), "CreativeCookingManager_" + CurrentCompetition()->Name());
}

bool CreativeCookingManager::ClaimRest()
{
    // JudgeRest goes first, so that the tiers are counted with the points it leaves behind.
    JudgeRest();
    // With nothing unclaimed the answer is true and the schedule moves on. With a prize left that
    // can't be awarded now it is false, and UpdateCurrentCompetition stays with the ended
    // competition until a later attempt.
    if (!HasUnclaimedRewards() || !EventProgression::CanAwardRest())
        return !HasUnclaimedRewards();
    // The open prizes are gathered into one reward while their tiers are marked. It is paid in one
    // go, and only after the state shows no reached tier as unclaimed.
    Purchasing::Reward rest;
    for (const auto& tier : _tiers)
        if (tier->Reward->IsClaimable())
        {
            rest.Add(tier->Reward->Reward());
            SetAt("SetCurrentPrizeTierClaimedAtAction", tier->TierIndex, true);
        }
    if (!HasUnclaimedRewards())
        EventProgression::AwardRest(rest, "CreativeCookingManager_" + CurrentCompetition()->Name(),
                                    CurrentCompetition()->competitionName);
    return true;
}
