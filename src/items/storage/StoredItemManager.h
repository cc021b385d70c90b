#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/view/Curve.h"

#include <string>
#include <vector>

class BaseItemScript;
class ItemStorageCategoryLimit;

namespace Stats
{
class StatUpgradeChain;
}

struct StoredItemState
{
    OrderedMap<std::string, int> itemCounts; // by the names of the items' templates

    DESCRIBE(StoredItemState, (), (itemCounts))
};

/// The pantry: how many of each kind of item the player has put away. Only this manager changes it.
class StoredItemManager : public QSPersistedManager<StoredItemState>
{
public:
    Ref<ItemStorageCategoryLimit> mainStorageLimit;
    Ref<Stats::StatUpgradeChain> storageUpgradeChain;
    float secondsToShowTapHint = 30; // of what could be put away
    Ref<SceneObject> tapHintTemplate;
    Curve storableScaleCurve; // how everything pulses that wants a tap

    // The item's id and how many.
    Event<int, int> ItemAdded;
    Event<int, int> ItemRemoved;

    // The game state knows an item by its template's name. -1 and empty for one that this version doesn't have.
    static int GetItemIdFromKey(const std::string& key);
    static std::string GetKeyFromItemId(int id);

    /// Where a new one of this kind goes when it is won or cooked; all others go to the board.
    static bool GoesToPantry(const BaseItemScript& item);

    int GetCountOfItem(int id) const;
    int TotalItemsStored() const;
    std::vector<int> GetAllStoredItemIds() const;

    /// Whoever adds asks for room first.
    void AddItemID(int id, int count);
    /// Takes the item off its board.
    void AddItem(BaseItemScript& item);
    /// False, and nothing happens, when fewer are stored.
    bool RemoveItemID(int id, int count);
    void Clear();

    int GetItemCountForCategory(const ItemStorageCategoryLimit& limit) const;
    /// Below zero when more are stored than fit.
    int GetEmptySpaceForCategory(const ItemStorageCategoryLimit& limit) const;
    /// Whether there is a place for one more of this kind.
    bool HasRoomFor(const BaseItemScript& item) const;
    bool HasRoomForAllItems(const std::vector<BaseItemScript*>& items) const; // one entry for each piece
    bool HasRoomForAllItems(const std::vector<BaseItemScript*>& items, const std::vector<int>& counts) const;
    /// Opens the pantry when the player says yes to "Storage Full!".
    void AskToOpenPantry() const;

    void Initialize() override;

    DESCRIBE(StoredItemManager, (ObservableComponent),
             (mainStorageLimit, storageUpgradeChain, secondsToShowTapHint, tapHintTemplate, storableScaleCurve,
              TotalItemsStored))

private:
    std::string StateModelName() const override { return "StoredItem"; }
    bool ShouldAutoUpdateState() const override { return false; }

    void CountByLimit();
    void TellChange(BaseItemScript& item);

    std::unordered_map<const ItemStorageCategoryLimit*, int> StoredCountsPerCategory;
};
