#pragma once

#include "frame/save/ItemData.h"
#include "frame/save/PersistedManager.h"

#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class Consumable;

class ItemTransportManagerState : public StateRecord
{
public:
    std::vector<std::shared_ptr<ItemData>> storedItems; // on their way home
    bool willTransportItems = true;

    DESCRIBE(ItemTransportManagerState, (StateRecord), (storedItems, willTransportItems))
};

/// Carries what was found on a journey home, and puts saved items back on the board, also those of an overflow bubble.
class ItemTransportManager : public PersistedManager<ItemTransportManagerState>
{
public:
    using Items = std::vector<std::shared_ptr<ItemData>>;

    float loadDelay = 1;            // before the first pickup leaves the truck
    Ref<Consumable> barrelTemplate; // holds several of a kind

    void Initialize() override { LoadDefaultState(); }

    /// What the player has answered last.
    bool WillTransportItems() const { return InternalState->willTransportItems; }
    void SetWillTransportItems(bool value);
    bool AnyTransportableItems() const;
    const Items& StoredItems() const { return InternalState->storedItems; }

    /// Packs what can be carried away from the current level.
    void SaveItems();
    void StoreItem(BaseItemScript& item);
    void AddItemData(const std::shared_ptr<ItemData>& data);
    /// Unloads everything around the food truck.
    void LoadItems();
    /// Only the assistant cooks.
    void LoadImmediateItems();

    /// Places what it can on the free cells nearest to `source`; what is left stays in `items`. Gives the delay of
    /// the next pickup.
    static float SpawnItemList(Items& items, std::optional<glm::vec3> source, float delay, bool useDoobers);
    /// None when there is no cell for it.
    static BaseItemScript* SpawnItem(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source,
                                     float delay, bool spawnDoober);
    static void AddItemToOverflow(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source, float delay);

    DESCRIBE(ItemTransportManager, (ObservableComponent), (loadDelay, barrelTemplate))
};
