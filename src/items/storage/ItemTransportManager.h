#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"
#include "frame/save/ItemData.h"

#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class Consumable;

/// Puts saved items back on the board, from an overflow bubble or from a journey.
class ItemTransportManager : public Component, public IManager
{
public:
    using Items = std::vector<std::shared_ptr<ItemData>>;

    Ref<Consumable> barrelTemplate; // holds several of a kind

    void Initialize() override {}

    /// Places what it can on the free cells nearest to `source`; what is left stays in `items`. Gives the delay of
    /// the next pickup.
    static float SpawnItemList(Items& items, std::optional<glm::vec3> source, float delay, bool useDoobers);
    /// None when there is no cell for it.
    static BaseItemScript* SpawnItem(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source,
                                     float delay, bool spawnDoober);
    static void AddItemToOverflow(const std::shared_ptr<ItemData>& data, std::optional<glm::vec3> source, float delay);

    DESCRIBE(ItemTransportManager, (Component), (barrelTemplate))
};
