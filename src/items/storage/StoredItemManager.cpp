/*
 * Keeps the pantry's counts and answers how much room is left. The saved state counts by template
 * name, while callers work with ids, so the lookups translate between the two. A change goes
 * through DoAction, then CountByLimit rebuilds the sums for each limit, and only then do the
 * events and property notices go out, so that listeners see sums that match the state. Room is
 * never checked on adding; callers ask HasRoomFor or HasRoomForAllItems beforehand.
 */
#include "items/storage/StoredItemManager.h"

#include "engine/core/Types.h"
#include "items/ItemWindows.h"
#include "items/kinds/Decoration.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemStorageCategory.h"
#include "progression/stats/StatUpgradeChain.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(StoredItemState)
REGISTER_TYPE(StoredItemManager)

namespace
{
// Null when the item has no category or its category has no limit; callers take both to mean
// unlimited room.
const ItemStorageCategoryLimit* LimitOf(const BaseItemScript& item)
{
    return item.storageCategory ? item.storageCategory->limit.Get() : nullptr;
}
}

void StoredItemManager::Initialize()
{
    QSPersistedManager::Initialize();
    if (storageUpgradeChain)
        storageUpgradeChain->Initialize();
    // Counted before the events below, so that a listener that asks for room gets a right answer.
    CountByLimit();
    const auto counts = InternalState().itemCounts; // a listener may change them
    // Replays the saved stock to listeners as if it had just been added: three of a kind raise one
    // event with a count of 3. Names without a template are passed over.
    for (const auto& [name, count] : counts)
        if (const BaseItemScript* item = ItemFactory::GetPrefabBaseItemByName(name))
            ItemAdded.Raise(item->uniqueId, count);
}

int StoredItemManager::GetItemIdFromKey(const std::string& key)
{
    const BaseItemScript* item = ItemFactory::GetPrefabBaseItemByName(key);
    return item ? item->uniqueId : -1;
}

std::string StoredItemManager::GetKeyFromItemId(int id)
{
    const BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id);
    return item ? item->Name() : std::string();
}

bool StoredItemManager::GoesToPantry(const BaseItemScript& item)
{
    return item.Find<Storable>() || item.Find<Decoration>();
}

int StoredItemManager::GetCountOfItem(int id) const
{
    const int* count = InternalState().itemCounts.Get(GetKeyFromItemId(id));
    return count ? *count : 0;
}

int StoredItemManager::TotalItemsStored() const
{
    // Names without a template count here too, although the list of ids and the sums by limit
    // leave them out. The total can therefore be higher than what the shelves show.
    int total = 0;
    for (const auto& [name, count] : InternalState().itemCounts)
        total += count;
    return total;
}

std::vector<int> StoredItemManager::GetAllStoredItemIds() const
{
    std::vector<int> ids;
    for (const auto& [name, count] : InternalState().itemCounts)
        if (const int id = GetItemIdFromKey(name); id >= 0)
            ids.push_back(id);
    return ids;
}

// ---- In and out

void StoredItemManager::AddItemID(int id, int count)
{
    BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id);
    if (!item)
        return;
    // The action names the item by its template, as the state does, and not by its id.
    DoAction("AddStoredItemAction", {{"count", count}, {"itemId", item->Name()}});
    CountByLimit();
    ItemAdded.Raise(id, count);
    TellChange(*item);
}

void StoredItemManager::AddItem(BaseItemScript& item)
{
    // The id is read first, because the item must not be used after DestroySelf.
    const int id = item.uniqueId;
    item.DestroySelf(false, true);
    AddItemID(id, 1);
}

bool StoredItemManager::RemoveItemID(int id, int count)
{
    BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id);
    const int* stored = item ? InternalState().itemCounts.Get(item->Name()) : nullptr;
    // All or nothing: with 3 stored, a call for 5 returns false and leaves the 3 in place.
    if (!stored || *stored < count)
        return false;
    DoAction("RemoveStoredItemAction", {{"count", count}, {"itemId", item->Name()}});
    CountByLimit();
    ItemRemoved.Raise(id, count);
    TellChange(*item);
    return true;
}

void StoredItemManager::Clear()
{
    // A copy from before the action, since the events afterwards have to tell what was there.
    const auto counts = InternalState().itemCounts;
    DoAction("ClearStoredItemsAction");
    CountByLimit();
    for (const auto& [name, count] : counts)
        if (const BaseItemScript* item = ItemFactory::GetPrefabBaseItemByName(name))
            ItemRemoved.Raise(item->uniqueId, count);
    RaisePropertyChanged("TotalItemsStored");
}

// The item is the template of its kind, not a piece on the board, so whatever shows the stored
// quantity has to listen to the template.
void StoredItemManager::TellChange(BaseItemScript& item)
{
    item.RaisePropertiesChanged({"StoredQuantity", "HasAnyStored"});
    RaisePropertyChanged("TotalItemsStored");
}

// ---- Room

void StoredItemManager::CountByLimit()
{
    // Rebuilt from nothing each time, which leaves no stale sums. Categories with a common limit
    // add up: 4 on one shelf and 3 on another make 7 for that limit.
    StoredCountsPerCategory.clear();
    for (const auto& [name, count] : InternalState().itemCounts)
        if (const BaseItemScript* item = ItemFactory::GetPrefabBaseItemByName(name))
            if (const auto* limit = LimitOf(*item))
                StoredCountsPerCategory[limit] += count;
}

int StoredItemManager::GetItemCountForCategory(const ItemStorageCategoryLimit& limit) const
{
    const auto count = StoredCountsPerCategory.find(&limit);
    // A limit without an entry has nothing stored under it.
    return count == StoredCountsPerCategory.end() ? 0 : count->second;
}

int StoredItemManager::GetEmptySpaceForCategory(const ItemStorageCategoryLimit& limit) const
{
    // With a maximum of 10 and 12 stored this gives -2.
    return limit.maxStored.IntValue() - GetItemCountForCategory(limit);
}

bool StoredItemManager::HasRoomFor(const BaseItemScript& item) const
{
    const auto* limit = LimitOf(item);
    return !limit || GetEmptySpaceForCategory(*limit) > 0;
}

bool StoredItemManager::HasRoomForAllItems(const std::vector<BaseItemScript*>& items) const
{
    // Each entry stands for one piece, so a kind wanted twice must be listed twice.
    return HasRoomForAllItems(items, std::vector(items.size(), 1));
}

bool StoredItemManager::HasRoomForAllItems(const std::vector<BaseItemScript*>& items,
                                           const std::vector<int>& counts) const
{
    // What is wanted is summed for each limit before comparing, because the items compete for the
    // same room. With 2 places free, one item wanted once and another twice make 3 and don't fit,
    // though either would alone.
    std::unordered_map<const ItemStorageCategoryLimit*, int> wanted;
    // Counts run beside the items and must have at least as many entries.
    for (std::size_t i = 0; i < items.size(); ++i)
        if (const auto* limit = LimitOf(*items[i]))
            wanted[limit] += counts[i];
    return std::all_of(wanted.begin(), wanted.end(),
                       [&](const auto& entry) { return GetEmptySpaceForCategory(*entry.first) >= entry.second; });
}

void StoredItemManager::AskToOpenPantry() const
{
    const auto open = [] { ShowPantryWindow(); };
    AppInterface::UIManager->ShowQuestionWindow(
        "Storage Full!", "Your storage is full! Do you want to view all your items?", open, nullptr);
}
