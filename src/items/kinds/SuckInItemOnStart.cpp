#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemComponent.h"
#include "items/storage/ItemTransportManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// When its item appears on a journey, one item of another kind is packed for home.
class SuckInItemOnStart : public ItemComponent
{
public:
    Ref<BaseItemScript> itemToSuckIn;

    DESCRIBE(SuckInItemOnStart, (ItemComponent), (itemToSuckIn))

private:
    void OnStart() override
    {
        const GameLevel* level = BaseItem() ? BaseItem()->Level.Get() : nullptr;
        if (!level || level->Type() == LevelType::HOME || !itemToSuckIn)
            return;
        if (const auto items = level->Ground->GetItemsWithId(itemToSuckIn->uniqueId, true); !items.empty())
            AppInterface::ItemTransportManager->StoreItem(*items.front());
    }
};
REGISTER_TYPE(SuckInItemOnStart)
}
