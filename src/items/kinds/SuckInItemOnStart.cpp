#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemComponent.h"
#include "items/storage/ItemTransportManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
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
    static constexpr float secondsUntilSeen = 2; // behind the loading screen

    void OnStart() override
    {
        const GameLevel* level = BaseItem() ? BaseItem()->Level.Get() : nullptr;
        if (!level || level->Type() == LevelType::HOME || !itemToSuckIn)
            return;
        const auto items = level->Ground->GetItemsWithId(itemToSuckIn->uniqueId, true);
        if (items.empty())
            return;
        AppInterface::ItemTransportManager->StoreItem(*items.front());
        // Whoever closed the game beside it would miss it.
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("In your truck: {0}",
                                                 StringExtensions::GetLocalizedString(itemToSuckIn->displayName)),
            itemToSuckIn->Icon(), {}, secondsUntilSeen);
    }
};
REGISTER_TYPE(SuckInItemOnStart)
}
