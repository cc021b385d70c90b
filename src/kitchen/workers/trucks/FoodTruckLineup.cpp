#include "kitchen/workers/trucks/FoodTruckLineup.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(FoodTruckLineup)

void FoodTruckLineup::OnCreated()
{
    _level = Find<GameLevel>();
    _level->Entered.Add(this, &FoodTruckLineup::Arrive);
    _level->Exited.Add(this, &FoodTruckLineup::Depart);
}

void FoodTruckLineup::OnStart()
{
    RemoveOldCopies(); // before they get a frame in which to finish a dish that was eaten long ago
}

/// There is one of each kind.
bool FoodTruckLineup::IsOnItsWay(const BaseItemScript& truck)
{
    return std::ranges::find(_foodTrucks.Get(), truck.uniqueId, &ItemData::templateID) != _foodTrucks.Get().end();
}

void FoodTruckLineup::Depart()
{
    for (const BaseItemScript* item : _level->Ground->GetAllItems())
        if (const auto* appliance = item->Find<ApplianceScript>();
            appliance && appliance->isFoodTruck && !IsOnItsWay(*item))
            _foodTrucks.Get().push_back(SerializedDataUtil::DeepClone(item->ItemData()));
}

/// They were saved here before a journey, or before a game that was killed on it.
void FoodTruckLineup::RemoveOldCopies()
{
    for (BaseItemScript* item : _level->Ground->GetAllItems())
        if (IsOnItsWay(*item))
        {
            _oldPlaces[item->uniqueId] = item->GetGridPoint();
            item->DestroySelf(false, false);
        }
}

void FoodTruckLineup::Arrive()
{
    RemoveOldCopies();
    for (auto& trucks = _foodTrucks.Get(); !trucks.empty(); trucks.pop_back())
        Park(trucks.back());
    ReplaceLostTrucks();
}

/// One of this town comes home to where it stood, others line up on the road.
std::optional<glm::ivec2> FoodTruckLineup::PlaceFor(const BaseItemScript& kind) const
{
    const GroundManager& ground = *_level->Ground;
    const auto old = _oldPlaces.find(kind.uniqueId);
    if (old != _oldPlaces.end() && std::ranges::find(ownTrucks, &kind) != ownTrucks.end() &&
        ground.IsPositionPlacable(old->second, kind.gridSize, GroundManager::NoItem, false, kind.placeableGroundTypes,
                                  kind.uniqueId))
        return old->second;
    return ground.GetFreePositionForItemNearPosition(foodTruckLineupStart, kind.gridSize, GroundType::Road,
                                                     GroundManager::NoItem, kind.uniqueId);
}

void FoodTruckLineup::Park(const std::shared_ptr<ItemData>& record) const
{
    GroundManager& ground = *_level->Ground;
    const BaseItemScript& kind = *ItemFactory::GetPrefabBaseItem(record->templateID);
    const auto cell = PlaceFor(kind);
    if (!cell)
        Log::Error("Not enough room for all food trucks, starting with {}, in level {}!", kind.Name(),
                   _level->LevelIdentifier());
    record->SetPosition(cell.value_or(foodTruckLineupStart)); // in another's way rather than lost
    const BaseItemScript* truck = ground.AddItem(record, true, true);
    if (!truck)
        return;
    BaseItemRendererScript& view = *truck->Renderer();
    if (const UnlockArea* area = ground.GetOwningArea(truck->GetGridPoint()))
        view.SetModelRotation(area->itemRotation);
    const SceneObject& model = *view.RenderQuadsContainer;
    view.LerpViewFromPointOverTime(model.Position() - model.Forward() * lineupMoveDistance, 1);
}

/// Version 1.0 could leave them behind on a journey from a town that was grey all over.
void FoodTruckLineup::ReplaceLostTrucks() const
{
    for (const BaseItemScript* kind : ownTrucks)
        if (kind->IsDiscovered() && _level->Ground->GetCountOfItem(kind->uniqueId) == 0)
            Park(ItemData::Create(kind->uniqueId, foodTruckLineupStart, false));
}
