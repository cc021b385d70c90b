/*
 * Moves item records between a level's ground, a saved list and the overflow bubble. On leaving,
 * SaveItems turns what can be transported into stored records. On arriving, LoadImmediateItems and
 * LoadItems hand records to SpawnItemList, which places them singly or by the barrel through
 * SpawnItem and gives back what found no cell, and that goes to the overflow. LoadImmediateItems
 * keeps the records of other kinds in the list while LoadItems empties it, so where both are used
 * the immediate one has to run first. Both need a current level with its ground.
 */
#include "items/storage/ItemTransportManager.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(ItemTransportManagerState)
REGISTER_TYPE(ItemTransportManager)

namespace
{
constexpr float dooberInterval = 0.3f;

/// A record without more state than its looks is like any other of its kind.
bool HasStateOfItsOwn(const ItemData& data)
{
    // A barrel is told only which templates to drop, so a record with two or more entries of
    // component data would lose them there and has to be placed by itself.
    return data.componentData.size() >= 2;
}

/// One container that drops them all later; false when it finds no cell.
bool PlaceInBarrel(const ItemTransportManager::Items& items, std::optional<glm::vec3> source, float delay,
                   bool useDoobers)
{
    const ItemTransportManager* manager = AppInterface::ItemTransportManager;
    // The first record speaks for all of them: the group must not be empty and must share one
    // templateID.
    BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(items.front()->templateID);
    if (!kind || !manager || !manager->barrelTemplate)
        return false;
    // The position 0, 0 is only a start value; SpawnItem writes the cell it finds into the record.
    const auto record = ItemData::Create(manager->barrelTemplate->BaseItem()->uniqueId, {0, 0}, false);
    const BaseItemScript* barrel = ItemTransportManager::SpawnItem(record, source, delay, useDoobers);
    if (!barrel)
        return false;
    // Three equal records become three pointers to the same template; the records themselves are
    // not kept.
    barrel->Find<Consumable>()->SetItemsToDrop(std::vector(items.size(), kind));
    return true;
}

// The first truck in the ground's list counts. Without one the result is empty: then nothing
// flies, and the search for cells starts at grid point 0, 0.
std::optional<glm::vec3> TruckPosition()
{
    for (const BaseItemScript* item : GameLevel::Current->Ground->GetAllItems())
        if (const auto* appliance = item->Find<ApplianceScript>(); appliance && appliance->isFoodTruck)
            return item->GetPosition();
    return {};
}
}

// ---- Leaving

void ItemTransportManager::SetWillTransportItems(bool value)
{
    // The exchange gives back the old value, so repeating the same answer sends no notice.
    if (std::exchange(InternalState->willTransportItems, value) != value)
        NotifyStateChanged();
}

bool ItemTransportManager::AnyTransportableItems() const
{
    return std::ranges::any_of(GameLevel::Current->Ground->GetAllItems(), &BaseItemScript::CanBeTransported);
}

void ItemTransportManager::SaveItems()
{
    if (!WillTransportItems())
        return;
    for (BaseItemScript* item : GameLevel::Current->Ground->GetAllItems())
        if (item->CanBeTransported())
        {
            // The record is taken before the item is destroyed; the list then shares in owning it.
            InternalState->storedItems.push_back(item->ItemData());
            item->DestroySelf(false, true);
        }
    // One notice for the whole load, not one for each item as AddItemData would send.
    NotifyStateChanged();
}

void ItemTransportManager::StoreItem(BaseItemScript& item)
{
    if (!item.isTransportable)
        Log::Error("Non-transportable item {0} ({1}) added to ItemTransportManager.", item.Name(), item.uniqueId);
    AddItemData(item.ItemData());
    item.DestroySelf(false, true);
}

void ItemTransportManager::AddItemData(const std::shared_ptr<ItemData>& data)
{
    InternalState->storedItems.push_back(data);
    NotifyStateChanged();
}

// ---- Arriving

void ItemTransportManager::LoadItems()
{
    if (StoredItems().empty())
        return;
    const auto source = TruckPosition();
    if (source) // with two trucks it may be the one at the far end of the road
        BringIntoSight(*source);
    // A copy, because SpawnItemList cuts its list down to what found no cell.
    Items items = StoredItems();
    float delay = SpawnItemList(items, source, loadDelay, true);
    for (const std::shared_ptr<ItemData>& data : items)
    {
        // The leftovers keep the rhythm: after three pickups at 1, 1.3 and 1.6 seconds the first
        // one leaves for the bubble at 1.9.
        AddItemToOverflow(data, source, delay);
        delay += dooberInterval;
    }
    // By now each record has been placed or handed to the overflow; one kept here would be
    // unloaded a second time.
    InternalState->storedItems.clear();
    NotifyStateChanged();
}

void ItemTransportManager::LoadImmediateItems()
{
    Items cooks;
    // The list is emptied first so that the loop can put back what is no cook, also records whose
    // template isn't found.
    for (const std::shared_ptr<ItemData>& data : std::exchange(InternalState->storedItems, {}))
    {
        const BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(data->templateID);
        (kind && kind->isSousGorm ? cooks : InternalState->storedItems).push_back(data);
    }
    const auto source = TruckPosition();
    SpawnItemList(cooks, source, 0, false);
    for (const std::shared_ptr<ItemData>& data : cooks)
        AddItemToOverflow(data, source, 0);
    NotifyStateChanged();
}

// ---- Placing records

float ItemTransportManager::SpawnItemList(Items& items, std::optional<glm::vec3> source, float delay, bool useDoobers)
{
    Items left;
    // Delay and leftovers are captured by reference, so single items and barrels share one
    // timeline. A record that finds no cell uses up no interval.
    const auto place = [&](const std::shared_ptr<ItemData>& data)
    {
        if (SpawnItem(data, source, delay, useDoobers))
            delay += dooberInterval;
        else
            left.push_back(data);
    };

    OrderedMap<int, Items> plain;
    for (const std::shared_ptr<ItemData>& data : items)
        if (HasStateOfItsOwn(*data))
            place(data);
        else
            plain[data->templateID].push_back(data);
    // A single item needs no barrel. When the barrel can't be placed, the group is tried piece by
    // piece, since a smaller item may still fit.
    for (const auto& [templateID, equal] : plain)
        if (equal.size() >= 2 && PlaceInBarrel(equal, source, delay, useDoobers))
            delay += dooberInterval;
        else
            std::for_each(equal.begin(), equal.end(), place);
    items = std::move(left);
    return delay;
}

BaseItemScript* ItemTransportManager::SpawnItem(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source,
                                                float delay, bool spawnDoober)
{
    // What a placeholder stands for may be drawn by lot: draw once, so that the cell fits what comes.
    const BaseItemScript* kind = ItemFactory::GetRealItem(ItemFactory::GetPrefabBaseItem(data->templateID));
    if (!kind)
        return nullptr;
    GroundManager& ground = *GameLevel::Current->Ground;
    const glm::ivec2 start = source ? GridUtil::ToGridPoint(*source) : glm::ivec2(0);
    const auto cell = ground.GetFreePositionForItemNearPosition(start, kind->gridSize, kind->placeableGroundTypes);
    if (!cell)
        return nullptr;
    // The record stays untouched until a cell is found, so one that finds none goes to the
    // overflow with its old templateID.
    data->templateID = kind->uniqueId;
    data->SetPosition(*cell);
    BaseItemScript* item = ground.AddItem(data, true, true);
    if (item && source && spawnDoober)
        item->Renderer()->FlyIn(*source, delay);
    return item;
}

void ItemTransportManager::AddItemToOverflow(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source,
                                             float delay)
{
    // Without a source there is no point to fly from, and the delay goes unused.
    if (source)
        GameLevel::Current->AddItemToOverflowWithDoober(data, *source, delay);
    else
        GameLevel::Current->AddItemToOverflow(data);
}
