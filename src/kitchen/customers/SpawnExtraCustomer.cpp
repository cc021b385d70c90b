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
    glm::ivec2 targetLocation{0}, spawnPoint{0};
    float moveTime = 1;
    Ref<BaseItemScript> desiredItem;
    NPCTrader::Items rewardItemsOverride;

    void Activate()
    {
        const BaseItemScript* item =
            GameLevel::Current->Ground->AddItem(customerTemplate->BaseItem()->uniqueId, targetLocation);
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
             (customerTemplate, targetLocation, spawnPoint, moveTime, desiredItem, rewardItemsOverride, Activate))
};
REGISTER_TYPE(SpawnExtraCustomer)
}
