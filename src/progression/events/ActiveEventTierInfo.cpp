/*
 * Presents a tier of the running event and its two prizes to the views. What is unlocked or
 * claimed is asked of the TimedEventManager at each call, so nothing here can go stale, but the
 * views must be told through RaiseChanged. The tier owns its prizes and they point back weakly,
 * which avoids a cycle. A prize that outlives its tier is neither claimed nor claimable.
 */
#include "progression/events/ActiveEventTierInfo.h"

#include "items/model/BaseItemScript.h"
#include "progression/events/TimedEventManager.h"

REGISTER_TYPE(ActiveEventTierRewardInfo)
REGISTER_TYPE(ActiveEventTierInfo)

ActiveEventTierRewardInfo::ActiveEventTierRewardInfo(const std::shared_ptr<ActiveEventTierInfo>& tier, bool isVIP)
    : _tier(tier), _isVIP(isVIP), _reward(isVIP ? tier->Stage.vipReward : tier->Stage.normalReward)
{
}

bool ActiveEventTierRewardInfo::IsClaimed() const
{
    const auto tier = Tier();
    return tier && (_isVIP ? tier->_events->IsVIPRewardClaimed(tier->TierIndex)
                           : tier->_events->IsRewardClaimed(tier->TierIndex));
}

bool ActiveEventTierRewardInfo::IsClaimable() const
{
    const auto tier = Tier();
    return tier && tier->IsUnlocked() && !IsClaimed() && (!_isVIP || tier->_events->HasPurchasedVIP());
}

std::shared_ptr<ActiveEventTierInfo> ActiveEventTierInfo::Create(Managers::TimedEventManager& events, int tierIndex,
                                                                 const EventProgression::Stage& stage)
{
    // The prizes need a shared pointer to their tier, which does not exist yet inside a
    // constructor; hence this function.
    auto tier = std::make_shared<ActiveEventTierInfo>();
    tier->_events = &events;
    tier->TierIndex = tierIndex;
    tier->Stage = stage;
    // Made only after Stage is set, because the prize copies its reward from there.
    tier->Reward = std::make_shared<ActiveEventTierRewardInfo>(tier, false);
    tier->VIPReward = std::make_shared<ActiveEventTierRewardInfo>(tier, true);
    return tier;
}

bool ActiveEventTierInfo::IsUnlocked() const
{
    return _events->CurrentEventPoints() >= Stage.requiredPoints;
}

void ActiveEventTierInfo::RaiseChanged()
{
    static const std::vector<std::string_view> claimProperties{"IsClaimable", "IsClaimed"};
    // IsClaimable depends on IsUnlocked, so the prizes are announced together with the tier.
    RaisePropertyChanged("IsUnlocked");
    Reward->RaisePropertiesChanged(claimProperties);
    VIPReward->RaisePropertiesChanged(claimProperties);
}
