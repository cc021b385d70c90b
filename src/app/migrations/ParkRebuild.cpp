/*
 * Works out a new layout of the park on a deep copy of its items, so the caller's save stays as it
 * was. Old items are looked up by template through _instances. The Migrate calls create and move
 * items at once, but only mark the old ones in _discarded. RemoveOldItems must come last, and
 * erases the marked ones that were not moved. On the way newItemIds gathers what the player is to
 * know afterwards.
 */
#include "app/migrations/ParkRebuild.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/save/ItemData.h"
#include "frame/save/SerializedDataUtil.h"
#include "items/model/ItemFactory.h"
#include "kitchen/customers/CustomerSpawnerScript.h"

REGISTER_TYPE(Migrations::FoodTruckMigration)
REGISTER_TYPE(Migrations::ItemMigration)

using namespace Migrations;

namespace
{
CustomerSpawnerState* SpawnerStateOf(const ItemData& item)
{
    for (const auto& [id, state] : item.componentData)
        if (auto* spawner = dynamic_cast<CustomerSpawnerState*>(state.get()))
            return spawner;
    return nullptr;
}
}

ParkRebuild::ParkRebuild(const LevelData::Items& oldItems)
{
    for (const auto& [instanceId, item] : oldItems)
    {
        items[instanceId] =
            std::static_pointer_cast<ItemData>(SerializedDataUtil::DeepClone(std::shared_ptr<StateRecord>(item)));
        // Holds one instance for each template: with several of a kind, the one met last is found,
        // and the others are neither moved nor discarded by template.
        _instances[item->templateID] = instanceId;
    }
}

/// They would wait where their truck no longer is. Each comes again.
void ParkRebuild::SendCustomersAway()
{
    // Changes the spawner's state in the copy. A customer who is among the items is marked for
    // removal, the id becomes -1 for nobody, and the index goes one back, say from 4 to 3.
    for (const auto& [instanceId, item] : items)
        if (CustomerSpawnerState* spawner = SpawnerStateOf(*item); spawner && spawner->currentCustomerID >= 0)
        {
            if (items.contains(spawner->currentCustomerID))
                _discarded.insert(spawner->currentCustomerID);
            spawner->currentCustomerID = -1;
            --spawner->currentCustomerIndex;
        }
}

void ParkRebuild::Migrate(const FoodTruckMigration& truck, bool isRebuiltAlready)
{
    if (!isRebuiltAlready)
        Discard(truck.floorBrokenUniqueId);
    // Marking leaves items and _instances as they are, so the stages below can still be told from
    // the old parts.
    for (const int old : {truck.floorFixedUniqueId, truck.decoSignBrokenUniqueId, truck.decoSignFixedUniqueId,
                          truck.seatingBroken1UniqueId, truck.seatingBroken2UniqueId})
        Discard(old);

    const int areas[] = {truck.truckArea1UniqueId, truck.truckArea2UniqueId, truck.truckArea3UniqueId,
                         truck.truckArea4UniqueId};
    // A stage counts only when its floor, sign and seating are all there. For stage 2, areas 0 and
    // 1 become known without being placed, and area 2 is created, which makes it known as well.
    const auto becomes = [&](int stage, int floor, int sign, int seating)
    {
        if (!Has(floor) || !Has(sign) || !Has(seating))
            return;
        newItemIds.insert(areas, areas + stage);
        Create(areas[stage], truck.newPosition);
    };
    becomes(0, truck.floorBrokenUniqueId, truck.decoSignBrokenUniqueId, truck.seatingBroken1UniqueId);
    becomes(1, truck.floorFixedUniqueId, truck.decoSignBrokenUniqueId, truck.seatingBroken1UniqueId);
    becomes(2, truck.floorFixedUniqueId, truck.decoSignFixedUniqueId, truck.seatingBroken1UniqueId);
    becomes(3, truck.floorFixedUniqueId, truck.decoSignFixedUniqueId, truck.seatingBroken2UniqueId);

    // With the spawner there, all four areas count as known, and it moves to the new position
    // itself.
    if (Has(truck.customerSpawnerUniqueId))
    {
        newItemIds.insert(std::begin(areas), std::end(areas));
        Move(truck.customerSpawnerUniqueId, truck.newPosition);
    }
    // An id of -1 means that this truck has none.
    if (truck.gormUniqueId != -1 && Has(truck.gormUniqueId))
        Move(truck.gormUniqueId, truck.newGormPosition);
    if (truck.hasNewFoodTruckPosition && Has(truck.foodTruckUniqueId))
        Move(truck.foodTruckUniqueId, truck.newFoodTruckPosition);
}

void ParkRebuild::Migrate(const std::vector<ItemMigration>& rows)
{
    std::vector<const ItemMigration*> applying;
    for (const ItemMigration& row : rows)
    {
        // Done before the row is judged, so the old items go even when the row does not apply or
        // is skipped.
        for (const int old : row.oldUniqueIds)
            Discard(old);
        if (!Applies(row))
            continue;
        if (row.newUniqueIds.size() != row.newPositions.size())
        {
            Log::Error("Item migration {} has mismatched new IDs and positions count", row.name);
            continue;
        }
        // Kept even if a later row replaces this one: an earlier stage is then known, though not
        // placed.
        newItemIds.insert(row.precedingUniqueIdsToDiscover.begin(), row.precedingUniqueIdsToDiscover.end());
        if (row.newPositions.empty())
            continue;
        // Rows with the same first cell are stages of one thing, and only the latest may stand there.
        std::erase_if(applying,
                      [&](const ItemMigration* earlier) { return earlier->newPositions[0] == row.newPositions[0]; });
        applying.push_back(&row);
    }
    // Placing waits until all rows are read; otherwise a stage that is replaced later would
    // already have been created or moved.
    for (const ItemMigration* row : applying)
        Place(*row);
}

bool ParkRebuild::Applies(const ItemMigration& row) const
{
    const auto has = [this](int templateId) { return Has(templateId); };
    // A row without old ids passes the first test, and then only the forbidden ones can stop it.
    return std::ranges::all_of(row.oldUniqueIds, has) && std::ranges::none_of(row.oldUniqueIdsThatShouldNotExist, has);
}

void ParkRebuild::Place(const ItemMigration& row)
{
    // An item that exists already is moved and keeps its instance and state, rather than being
    // made twice. Both lists are equally long here, as Migrate has checked.
    for (std::size_t i = 0; i < row.newUniqueIds.size(); ++i)
        if (Has(row.newUniqueIds[i]))
            Move(row.newUniqueIds[i], row.newPositions[i]);
        else
            Create(row.newUniqueIds[i], row.newPositions[i]);
}

void ParkRebuild::Create(int templateId, glm::ivec2 cell)
{
    // A template without a prefab is passed over, and its id does not become known either.
    if (!ItemFactory::GetPrefabBaseItem(templateId))
        return;
    const auto item = ItemData::Create(templateId, cell, true);
    items[item->instanceID] = item;
    newItemIds.insert(templateId);
}

void ParkRebuild::Move(int templateId, glm::ivec2 cell)
{
    // The template must be in _instances, or at() throws; callers ask Has first. Items made by
    // Create are not entered there.
    const std::int64_t instanceId = _instances.at(templateId);
    items[instanceId]->SetPosition(cell);
    _moved.insert(instanceId);
}

void ParkRebuild::Discard(int templateId)
{
    if (Has(templateId))
        _discarded.insert(_instances.at(templateId));
}

/// What has been given a new place is no old item, though a row names it as one.
void ParkRebuild::RemoveOldItems()
{
    for (const std::int64_t instanceId : _discarded)
        if (!_moved.contains(instanceId))
            items.erase(instanceId);
}
