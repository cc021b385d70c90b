#pragma once

#include "progression/events/EventProgression.h"
#include "ui/binding/ObservableObjectBase.h"

class ActiveEventTierInfo;

namespace Managers
{
class TimedEventManager;
}

/// One of a tier's two prizes.
class ActiveEventTierRewardInfo : public ObservableObjectBase
{
public:
    ActiveEventTierRewardInfo(const std::shared_ptr<ActiveEventTierInfo>& tier, bool isVIP);

    bool IsVIP() const { return _isVIP; }
    /// None once its event is over.
    std::shared_ptr<ActiveEventTierInfo> Tier() const { return _tier.lock(); }
    const Purchasing::Reward& Reward() const { return _reward; }
    bool IsClaimed() const;
    bool IsClaimable() const;

    DESCRIBE(ActiveEventTierRewardInfo, (ObservableObjectBase), (IsVIP, Tier, Reward, IsClaimed, IsClaimable))

private:
    std::weak_ptr<ActiveEventTierInfo> _tier;
    bool _isVIP;
    Purchasing::Reward _reward;
};

/// A rung of the running event's ladder, as the window shows it.
class ActiveEventTierInfo : public ObservableObjectBase
{
public:
    static std::shared_ptr<ActiveEventTierInfo> Create(Managers::TimedEventManager& events, int tierIndex,
                                                       const EventProgression::Stage& stage);

    int TierIndex = 0;
    EventProgression::Stage Stage;
    std::shared_ptr<ActiveEventTierRewardInfo> Reward, VIPReward;

    bool IsUnlocked() const;
    ActiveEventTierRewardInfo& GetReward(bool vip) const { return vip ? *VIPReward : *Reward; }
    /// Tells the views of the tier and of its prizes.
    void RaiseChanged();

    DESCRIBE(ActiveEventTierInfo, (ObservableObjectBase), (TierIndex, Stage, Reward, VIPReward, IsUnlocked))

private:
    friend class ActiveEventTierRewardInfo;

    Ref<Managers::TimedEventManager> _events;
};
