/*
 * Fills one patch of land with strolling customers, each shown by a model that carries an
 * IdleCustomerInstance. Once the required item is discovered, the people already on record are
 * shown again, and from then on OnFrame asks the manager for one newcomer at a time. The manager
 * keeps the records and view models, this component only the models, and the instance id joins the
 * two. The ad customer is held apart in _adCustomer and comes without a record.
 */
#include "kitchen/customers/idle/IdleCustomerArea.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/idle/IdleCustomerInstance.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"
#include "kitchen/customers/idle/IdleCustomerViewModel.h"
#include "progression/compendium/CompendiumManager.h"
#include "store/MarketCategory.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(IdleCustomers::IdleCustomerArea)

namespace IdleCustomers
{
// Compared with the gap between a person's place and the centre of a cell. A cell 0.5 aside and
// 1.5 further north is ruled out, one that is 1.0 aside stays free whatever its distance to the
// north.
constexpr glm::vec2 elbowRoom(0.9f, 1.9f); // more to the north, where one is hidden by the other

void IdleCustomerArea::OnStart()
{
    // GetRandomDestination reads the grid points of this area, so it must be found before
    // InitializeArea places anybody.
    _area = Find<UnlockArea>();
    if (!requiredItemToUnlock || requiredItemToUnlock->IsDiscovered())
        return InitializeArea();
    AppInterface::CompendiumManager->ItemDiscovered.Add(this, &IdleCustomerArea::ItemDiscovered);
    // OnFrame itself doesn't ask about requiredItemToUnlock, so the component is turned off for as
    // long as it waits.
    SetEnabled(false);
}

void IdleCustomerArea::ItemDiscovered(int itemID)
{
    if (itemID != requiredItemToUnlock->uniqueId)
        return;
    // Listening ends with the first match. A second InitializeArea would show everybody on record
    // twice.
    AppInterface::CompendiumManager->ItemDiscovered.RemoveAll(this);
    SetEnabled(true);
    InitializeArea();
}

void IdleCustomerArea::InitializeArea()
{
    // The first newcomer comes a full spawnDelay after the area opens. Those on record don't wait
    // and start out spread over the area, not at the entrance.
    _lastSpawnTime = Clock::time;
    IdleCustomerManager& manager = *AppInterface::IdleCustomerManager;
    if (const IdleCustomerAreaData* data = manager.GetAreaData(Name()))
        for (const auto& [id, customer] : data->customers)
            if (const IdleCustomerViewModel* viewModel = manager.GetCustomerViewModel(customer.instanceID))
                SpawnCustomerInstance(*viewModel, GetRandomDestination());
}

void IdleCustomerArea::OnFrame()
{
    // Somebody who is walking out still counts until the model is destroyed. The ad customer isn't
    // in _instances and takes nobody's place.
    if (int(_instances.size()) < maxCustomers && Clock::time - _lastSpawnTime > double(spawnDelay))
    {
        _lastSpawnTime = Clock::time; // first, so that a failure waits too
        if (const IdleCustomerViewModel* customer = AppInterface::IdleCustomerManager->SpawnCustomer(Name()))
            SpawnCustomerInstance(*customer, customerStartPos);
    }
    // A check that finds nobody to send, or finds the ad customer still there, puts the next one
    // off by adCustomerCheckFrequency seconds.
    if (spawnAdCustomer && Clock::time - _lastAdCustomerCheck > double(adCustomerCheckFrequency))
    {
        if (!_adCustomer && CanSpawnAdCustomer())
            SpawnAdCustomerInstance();
        else
            _lastAdCustomerCheck = Clock::time;
    }
}

void IdleCustomerArea::SpawnCustomerInstance(const IdleCustomerViewModel& customer, const glm::vec3& position)
{
    const auto& looks = AppInterface::IdleCustomerManager->customerTemplates;
    // A recorded index can lie beyond the list: with 4 templates, index 7 gives the last look, 3.
    // The list needs at least one entry.
    const auto look = std::size_t(std::clamp(customer.TemplateIndex, 0, int(looks.size()) - 1));
    _instances[customer.InstanceID] = &ShowCustomer(*looks.at(look), position, customer.InstanceID);
}

bool IdleCustomerArea::CanSpawnAdCustomer() const
{
    const Purchasing::MarketCategory* rewards = AppInterface::IdleCustomerManager->adRewardMarketCategory;
    return rewards && GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementFlyer) &&
           !AppInterface::MarketManager->GetAvailableItems(*rewards).empty();
}

void IdleCustomerArea::SpawnAdCustomerInstance()
{
    _adCustomer = &ShowCustomer(*AppInterface::IdleCustomerManager->adCustomerTemplate, customerStartPos,
                                IdleCustomerInstance::AdCustomerID);
}

IdleCustomerInstance& IdleCustomerArea::ShowCustomer(const BaseItemScript& look, const glm::vec3& position,
                                                     std::int64_t instanceID)
{
    SceneObject& model = *look.InstantiateModel(customerParent);
    model.SetPosition(position);
    auto& instance = model.Add<IdleCustomerInstance>();
    // Has to happen before the instance's OnStart, which reads the id and draws destinations from
    // the area.
    instance.Initialize(*this, instanceID);
    return instance;
}

glm::vec3 IdleCustomerArea::GetRandomDestination() const
{
    std::vector<glm::ivec2> cells(_area->gridPoints.begin(), _area->gridPoints.end());
    const GroundManager& ground = *GameLevel::Current->Ground;
    std::erase_if(cells,
                  [&](glm::ivec2 cell)
                  {
                      // A person stands in front of the cell to the north, so a cell is dropped
                      // too when an item lies right behind it.
                      const glm::ivec2 behind = cell + glm::ivec2(0, 1);
                      return ground.IsKeptFree(cell) || ground.GetItemInPosition(cell) ||
                             ground.GetItemInPosition(behind);
                  });
    const auto keepClearOf = [&](const IdleCustomerInstance* customer)
    {
        if (customer)
            std::erase_if(cells,
                          [place = customer->Place()](glm::ivec2 cell)
                          {
                              // Place is the destination of somebody who is walking, so two people
                              // don't pick the same spot while both are on their way.
                              const glm::vec3 gap = glm::abs(GridUtil::ToCenter(cell) - place);
                              return gap.x < elbowRoom.x && gap.z < elbowRoom.y;
                          });
    };
    for (const auto& [id, customer] : _instances)
        keepClearOf(customer);
    keepClearOf(_adCustomer);
    // When every cell is ruled out, people go to the way in, which may then hold several of them.
    return cells.empty() ? customerStartPos
                         : GridUtil::ToCenter(cells[std::size_t(Random::Range(0, int(cells.size())))]);
}

void IdleCustomerArea::DestroyCustomerInstance(IdleCustomerInstance& instance)
{
    if (&instance == _adCustomer)
        _adCustomer = nullptr;
    // The id is read before the object goes. For the ad customer nothing is found under its id,
    // and the map stays as it is.
    _instances.erase(instance.CustomerInstanceID());
    Destroy(&instance.Object());
}
}
