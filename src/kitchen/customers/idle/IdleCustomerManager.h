#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/RetryPause.h"
#include "progression/stats/StatRef.h"

#include <map>

class BaseItemScript;
class WandererAction;
namespace Purchasing
{
class MarketCategory;
}

namespace IdleCustomers
{
class IdleCustomerViewModel;

struct IdleCustomerData
{
    std::int64_t instanceID = 0;
    int modelIndex = 0;
    bool rewardReady = false;

    DESCRIBE(IdleCustomerData, (), (instanceID, modelIndex, rewardReady))
};

struct IdleCustomerAreaData
{
    OrderedMap<std::string, IdleCustomerData> customers; // by their instance ids

    DESCRIBE(IdleCustomerAreaData, (), (customers))
};

struct IdleCustomersState
{
    std::int64_t nextRewardTs = 0;
    OrderedMap<std::string, IdleCustomerAreaData> areaData;

    DESCRIBE(IdleCustomersState, (), (nextRewardTs, areaData))
};

/// Knows who strolls in which area. Every few minutes one of them gets ready to tip.
class IdleCustomerManager : public QSPersistedManager<IdleCustomersState>
{
public:
    Stats::StatRef minutesBetweenRewards = Stats::StatRef::WithConst(5);
    Stats::StatRef maxCustomersReadyPerArea = Stats::StatRef::WithConst(5);
    Ref<SceneObject> tappableEffectTemplate, tappableAdEffectTemplate;
    std::vector<Ref<WandererAction>> randomActions;
    std::vector<float> randomActionWeights;             // beside them
    std::vector<Ref<BaseItemScript>> customerTemplates; // only their looks are used
    Ref<BaseItemScript> adCustomerTemplate;
    std::vector<Ref<BaseItemScript>> rewards; // a tip is one of those that are discovered
    Ref<Purchasing::MarketCategory> adRewardMarketCategory;
    float moveSpeed = 1, rotateSpeed = 180, acceptance = 0.3f;

    void Initialize() override;

    // What these two give is good until the manager's next action.
    /// Opens the area when it is new.
    const IdleCustomerAreaData* GetAreaData(const std::string& areaName);
    const IdleCustomerData* GetCustomerData(const std::string& areaName, std::int64_t instanceID) const;

    IdleCustomerViewModel* GetCustomerViewModel(std::int64_t instanceID) const;
    /// None when the game state didn't take the newcomer in.
    IdleCustomerViewModel* SpawnCustomer(const std::string& areaName);
    /// False, and nothing changes, when there is no tip or no room for it.
    bool ClaimCustomerReward(std::int64_t instanceID, const glm::vec3& position);
    WandererAction* GenerateAction() const;

    DESCRIBE(IdleCustomerManager, (ObservableComponent),
             (minutesBetweenRewards, maxCustomersReadyPerArea, tappableEffectTemplate, tappableAdEffectTemplate,
              randomActions, randomActionWeights, customerTemplates, adCustomerTemplate, rewards,
              adRewardMarketCategory, moveSpeed, rotateSpeed, acceptance))

private:
    std::string StateModelName() const override { return "IdleCustomers"; }
    bool ShouldAutoUpdateState() const override { return false; }
    void OnFrame() override;

    void InitializeArea(const std::string& areaName);
    bool IsRewardDue() const;
    void AddCustomerRewards();
    void UpdateCustomerCount();
    int ChooseLook(const std::string& areaName) const;
    IdleCustomerViewModel& AddViewModel(const std::string& areaName, const IdleCustomerData& customer);
    float SecondsBetweenRewards() const { return minutesBetweenRewards.Value() * 60; }

    std::map<std::int64_t, std::shared_ptr<IdleCustomerViewModel>> ViewModels;
    int _rewardsReady = 0, _customerCount = 0; // of all areas
    RetryPause _rewardPause;
};
}
