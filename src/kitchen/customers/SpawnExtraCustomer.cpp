#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Lets one more customer walk in when the story calls for it.
class SpawnExtraCustomer : public Component
{
public:
    Ref<NPCTrader> customerTemplate;
    std::vector<Ref<NPCTrader>> substitutes; // one of them comes when that customer is in town already
    glm::ivec2 targetLocation{0}, spawnPoint{0};
    float moveTime = 1;
    Ref<BaseItemScript> desiredItem;
    NPCTrader::Items rewardItemsOverride;

    void Activate()
    {
        std::vector<Ref<NPCTrader>> kinds{customerTemplate};
        kinds.insert(kinds.end(), substitutes.begin(), substitutes.end());
        const BaseItemScript& kind = *kinds[NPCTrader::FirstAbsent(kinds, 0)]->BaseItem();

        // As near as what lies there allows, and off the road, which belongs to the trucks.
        GroundManager& ground = *GameLevel::Current->Ground;
        const auto cell = ground.GetFreePositionForItemNearPosition(targetLocation, kind.gridSize, GroundType::Default,
                                                                    GroundManager::NoItem, kind.uniqueId);
        const BaseItemScript* item = cell ? ground.AddItem(kind.uniqueId, *cell) : nullptr;
        if (!item)
            return;
        NPCTrader& customer = *item->Find<NPCTrader>();
        if (desiredItem)
            customer.SetDesiredItem(*desiredItem);
        if (!rewardItemsOverride.empty())
            customer.SetRewardItems(rewardItemsOverride);
        customer.WalkIn(spawnPoint, moveTime);
    }

    DESCRIBE(SpawnExtraCustomer, (Component),
             (customerTemplate, substitutes, targetLocation, spawnPoint, moveTime, desiredItem, rewardItemsOverride,
              Activate))
};
REGISTER_TYPE(SpawnExtraCustomer)
}
