/*
 * Keeps the saved record of who is in which area and decides when and how tips are given. The
 * record is changed by named actions through DoAction, and the code reads it back afterwards to
 * learn the result. UpdateCustomerCount has to follow an action that touches people or their tips,
 * since OnFrame goes by its two sums. The view models are the side that the scene sees: they are
 * found by instance id and read readiness from the record when asked.
 */
#include "kitchen/customers/idle/IdleCustomerManager.h"

#include "engine/core/Random.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/save/UniqueIDManager.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/customers/idle/IdleCustomerViewModel.h"
#include "progression/wandering/WandererAction.h"
#include "store/MarketCategory.h"
#include "store/Reward.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

#include <numeric>

REGISTER_TYPE(IdleCustomers::IdleCustomerData)
REGISTER_TYPE(IdleCustomers::IdleCustomerAreaData)
REGISTER_TYPE(IdleCustomers::IdleCustomersState)
REGISTER_TYPE(IdleCustomers::IdleCustomerManager)

namespace IdleCustomers
{
void IdleCustomerManager::Initialize()
{
    QSPersistedManager::Initialize();
    // People from an earlier session get their view models here, so that an area can show them
    // when it opens.
    for (const auto& [areaName, area] : InternalState().areaData)
        for (const auto& [id, customer] : area.customers)
            AddViewModel(areaName, customer);
    UpdateCustomerCount();
}

// ---- Who is there

const IdleCustomerAreaData* IdleCustomerManager::GetAreaData(const std::string& areaName)
{
    if (!InternalState().areaData.contains(areaName))
        InitializeArea(areaName);
    // Looked up again after the action, which may not have added the area. Then the caller gets
    // null.
    const IdleCustomerAreaData* area = InternalState().areaData.Get(areaName);
    if (!area)
        Log::Error("Failed to initialize area.");
    return area;
}

void IdleCustomerManager::InitializeArea(const std::string& areaName)
{
    DoAction(
        "InitializeIdleCustomerAreaAction",
        {{"areaName", areaName}, {"nextRewardTs", GameTime::EpochNow() + ToNearest(double(SecondsBetweenRewards()))}});
}

const IdleCustomerData* IdleCustomerManager::GetCustomerData(const std::string& areaName, std::int64_t instanceID) const
{
    const IdleCustomerAreaData* area = InternalState().areaData.Get(areaName);
    // The customers are keyed by the id as text, so 42 is found under "42".
    return area ? area->customers.Get(std::to_string(instanceID)) : nullptr;
}

IdleCustomerViewModel* IdleCustomerManager::GetCustomerViewModel(std::int64_t instanceID) const
{
    const auto found = ViewModels.find(instanceID);
    return found == ViewModels.end() ? nullptr : found->second.get();
}

IdleCustomerViewModel* IdleCustomerManager::SpawnCustomer(const std::string& areaName)
{
    const std::int64_t instanceID = AppInterface::UniqueIDManager->GetUniqueID();
    // Chosen before the action, as the newcomer's own look would otherwise count among those
    // taken.
    const int look = ChooseLook(areaName);
    DoAction("SpawnIdleCustomerAction", {{"areaName", areaName}, {"instanceID", instanceID}, {"modelIndex", look}});
    UpdateCustomerCount();
    if (const IdleCustomerData* customer = GetCustomerData(areaName, instanceID))
        return &AddViewModel(areaName, *customer);
    Log::Error("Failed to spawn customer.");
    return nullptr;
}

/// One that nobody there has, as long as there is one.
int IdleCustomerManager::ChooseLook(const std::string& areaName) const
{
    std::vector<int> looks(customerTemplates.size());
    std::iota(looks.begin(), looks.end(), 0);
    if (const IdleCustomerAreaData* area = InternalState().areaData.Get(areaName))
        for (const auto& [id, customer] : area->customers)
            if (looks.size() > 1)
                std::erase(looks, customer.modelIndex);
    return looks[std::size_t(Random::Range(0, int(looks.size())))];
}

IdleCustomerViewModel& IdleCustomerManager::AddViewModel(const std::string& areaName, const IdleCustomerData& customer)
{
    const auto viewModel = std::make_shared<IdleCustomerViewModel>();
    viewModel->InstanceID = customer.instanceID;
    viewModel->TemplateIndex = customer.modelIndex;
    viewModel->AreaName = areaName;
    // An id that is already known keeps its view model, and with it those who listen to it. The
    // new one is dropped.
    return *ViewModels.try_emplace(customer.instanceID, viewModel).first->second;
}

void IdleCustomerManager::UpdateCustomerCount()
{
    // Counted from scratch each time, so the sums can't drift away from the record.
    _customerCount = _rewardsReady = 0;
    for (const auto& [areaName, area] : InternalState().areaData)
        for (const auto& [id, customer] : area.customers)
        {
            ++_customerCount;
            _rewardsReady += customer.rewardReady;
        }
}

// ---- Tips

void IdleCustomerManager::OnFrame()
{
    // The two comparisons of plain numbers come first. They end the test early when everybody has
    // a tip ready or the limit is reached.
    if (_rewardsReady < _customerCount && _rewardsReady < maxCustomersReadyPerArea.IntValue() && IsRewardDue() &&
        _rewardPause.IsOver())
    {
        // Begun before the action, so that a reward that stays due is tried again after the pause
        // and not on every frame.
        _rewardPause.Begin();
        AddCustomerRewards();
    }
}

bool IdleCustomerManager::IsRewardDue() const
{
    return GameTime::IsDue(GameTime::ToDateTime(InternalState().nextRewardTs),
                           TimeSpan::FromSeconds(SecondsBetweenRewards()));
}

void IdleCustomerManager::AddCustomerRewards()
{
    DoAction("AddIdleCustomerRewardsAction", {{"rewardTimeIncrement", SecondsBetweenRewards()},
                                              {"currentTs", GameTime::EpochNow()},
                                              {"maxReadyCount", maxCustomersReadyPerArea.IntValue()}});
    UpdateCustomerCount();
    // The view models hold no copy of rewardReady and can't notice the change themselves. Those
    // that were ready before are told again as well.
    for (const auto& [id, customer] : ViewModels)
        if (customer->HasDropsAvailable())
            customer->RaisePropertyChanged("HasDropsAvailable");
}

bool IdleCustomerManager::ClaimCustomerReward(std::int64_t instanceID, const glm::vec3& position)
{
    // All that can refuse the claim is tested before the first change: a tip that is ready, a free
    // cell near the person, and at least one discovered reward.
    IdleCustomerViewModel* customer = GetCustomerViewModel(instanceID);
    if (!customer || !customer->HasDropsAvailable())
        return false;
    GroundManager& ground = *GameLevel::Current->Ground;
    const auto cell =
        ground.GetFreePositionForItemNearPosition(GridUtil::ToGridPoint(position), {1, 1}, GroundType::Default);
    if (!cell)
        return false;
    // A copy, so that leaving out the undiscovered ones doesn't shorten the authored list.
    std::vector<Ref<BaseItemScript>> known = rewards;
    std::erase_if(known, [](const BaseItemScript* item) { return !item->IsDiscovered(); });
    if (known.empty())
        return false;

    const Ref<BaseItemScript> tip = known[std::size_t(Random::Range(0, int(known.size())))];
    if (const BaseItemScript* placed = ground.AddItem(tip->uniqueId, cell)) // in sight of who has tapped
        placed->Renderer()->FlyIn(position);
    Purchasing::Reward{.items = {tip}, .itemAmounts = {1}}.LogGranted("IdleCustomerManager", nullptr);
    DoAction("ClaimIdleCustomerRewardAction",
             {{"areaName", customer->AreaName},
              {"instanceID", instanceID},
              {"nextRewardTs", GameTime::EpochNow() + ToWhole(double(SecondsBetweenRewards()))},
              {"maxReadyCount", maxCustomersReadyPerArea.IntValue()}});
    UpdateCustomerCount();
    // Comes after the action, because the listeners react at once and read the state anew. This is
    // also what sends the person walking out.
    customer->SetClaimed(true);
    return true;
}

// ---- What they do meanwhile

WandererAction* IdleCustomerManager::GenerateAction() const
{
    // Actions and weights are paired by index. When one list is longer, its surplus entries are
    // ignored.
    const std::size_t count = std::min(randomActions.size(), randomActionWeights.size());
    if (count == 0)
        return nullptr;
    const auto weights = std::span(randomActionWeights).first(count);
    float draw = Random::Range(0.f, std::accumulate(weights.begin(), weights.end(), 0.f));
    for (std::size_t i = 0; i < count; ++i)
    {
        // With weights 1 and 3 the draw lies between 0 and 4. A draw of 2.5 leaves 1.5 after the
        // first and -1.5 after the second, so the second is taken. The first wins only for draws
        // up to 1, a quarter of the range.
        draw -= weights[i];
        if (draw <= 0)
            return randomActions[i];
    }
    // Rounding can leave a tiny rest above 0 after the last weight. The last action takes it.
    return randomActions[count - 1];
}
}
