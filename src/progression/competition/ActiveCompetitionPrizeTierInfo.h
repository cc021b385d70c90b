/*
 * Pairs a rung of the prize ladder with its prize, both as observable objects that the window can
 * bind to. A rung is made through Create from the manager, its index and its stage, and it holds
 * its prize. The prize finds the rung again through Tier(), which locks a weak pointer and can
 * give null, so a caller checks the result before using it.
 */
#pragma once

#include "progression/events/EventProgression.h"
#include "ui/binding/ObservableObjectBase.h"

namespace Managers
{
class CreativeCookingManager;
}

namespace CreativeCooking
{
class ActiveCompetitionPrizeTierInfo;

/// A tier's prize.
class ActiveCompetitionPrizeTierRewardInfo : public ObservableObjectBase
{
public:
    explicit ActiveCompetitionPrizeTierRewardInfo(const std::shared_ptr<ActiveCompetitionPrizeTierInfo>& tier);

    /// None once its competition is over.
    std::shared_ptr<ActiveCompetitionPrizeTierInfo> Tier() const { return _tier.lock(); }
    const Purchasing::Reward& Reward() const { return _reward; }
    bool IsClaimed() const;
    bool IsClaimable() const;

    DESCRIBE(ActiveCompetitionPrizeTierRewardInfo, (ObservableObjectBase), (Tier, Reward, IsClaimed, IsClaimable))

private:
    // Weak because the tier already holds this object through its Reward. With a shared pointer
    // here, the two would keep each other alive.
    std::weak_ptr<ActiveCompetitionPrizeTierInfo> _tier;
    Purchasing::Reward _reward;
};

/// A rung of the running competition's ladder, as the window shows it.
class ActiveCompetitionPrizeTierInfo : public ObservableObjectBase
{
public:
    static std::shared_ptr<ActiveCompetitionPrizeTierInfo> Create(Managers::CreativeCookingManager& manager,
                                                                  int tierIndex, const EventProgression::Stage& stage);

    int TierIndex = 0;
    EventProgression::Stage Stage;
    std::shared_ptr<ActiveCompetitionPrizeTierRewardInfo> Reward;

    bool IsUnlocked() const;

    DESCRIBE(ActiveCompetitionPrizeTierInfo, (ObservableObjectBase), (TierIndex, Stage, Reward, IsUnlocked))

private:
    friend class ActiveCompetitionPrizeTierRewardInfo;

    Ref<Managers::CreativeCookingManager> _manager;
};
}
