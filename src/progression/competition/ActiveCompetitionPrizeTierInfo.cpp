/*
 * Makes a prize tier together with its reward and answers from the manager's current points and
 * claims whether the tier is reached and the reward taken. The reward goes through its tier for
 * both answers, and without a tier it is neither claimed nor claimable.
 */
#include "progression/competition/ActiveCompetitionPrizeTierInfo.h"

#include "progression/competition/CreativeCookingManager.h"

REGISTER_TYPE(CreativeCooking::ActiveCompetitionPrizeTierRewardInfo)
REGISTER_TYPE(CreativeCooking::ActiveCompetitionPrizeTierInfo)

using namespace CreativeCooking;

ActiveCompetitionPrizeTierRewardInfo::ActiveCompetitionPrizeTierRewardInfo(
    const std::shared_ptr<ActiveCompetitionPrizeTierInfo>& tier)
    : _tier(tier), _reward(tier->Stage.normalReward)
{
}

bool ActiveCompetitionPrizeTierRewardInfo::IsClaimed() const
{
    const auto tier = Tier();
    return tier && tier->_manager->IsRewardClaimed(tier->TierIndex);
}

bool ActiveCompetitionPrizeTierRewardInfo::IsClaimable() const
{
    const auto tier = Tier();
    return tier && tier->IsUnlocked() && !IsClaimed();
}

std::shared_ptr<ActiveCompetitionPrizeTierInfo>
ActiveCompetitionPrizeTierInfo::Create(Managers::CreativeCookingManager& manager, int tierIndex,
                                       const EventProgression::Stage& stage)
{
    auto tier = std::make_shared<ActiveCompetitionPrizeTierInfo>();
    tier->_manager = &manager;
    tier->TierIndex = tierIndex;
    tier->Stage = stage;
    // Comes after Stage is set, because the reward's constructor reads the normal reward from it.
    // It also needs a shared pointer to the tier, which a constructor of the tier could not yet
    // supply.
    tier->Reward = std::make_shared<ActiveCompetitionPrizeTierRewardInfo>(tier);
    return tier;
}

bool ActiveCompetitionPrizeTierInfo::IsUnlocked() const
{
    // Meeting the number is enough: a stage that requires 100 points opens at 100, not at 99.
    return _manager->CurrentCompetitionPoints() >= Stage.requiredPoints;
}
