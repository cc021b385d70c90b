// What windows and other features ask about an item or its kind.

#include "frame/AppInterface.h"
#include "hud/notifications/NotificationManager.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "progression/compendium/CompendiumManager.h"
#include "world/GroundManager.h"

// An item without a renderer gives an empty sprite.
Sprite BaseItemScript::Icon() const
{
    const BaseItemRendererScript* renderer = Renderer();
    return renderer ? renderer->iconSprite : Sprite();
}

bool BaseItemScript::IsDiscovered() const
{
    return AppInterface::CompendiumManager->IsItemUnlocked(uniqueId);
}

int BaseItemScript::StoredQuantity() const
{
    return AppInterface::StoredItemManager->GetCountOfItem(uniqueId);
}

// An item with no next kind is its own last. The chain has to end somewhere, or the loop would
// not.
const BaseItemScript& BaseItemScript::LastItemInMergeChain() const
{
    const BaseItemScript* last = this;
    while (last->nextMergeItem)
        last = last->nextMergeItem;
    return *last;
}

// Needs a ground besides the two flags: an item on no level cannot be transported.
bool BaseItemScript::CanBeTransported() const
{
    const GroundManager* ground = Ground();
    return isDraggable && isTransportable && ground && ground->IsPositionInteractable(GetGridPoint());
}

int BaseItemScript::PointsTowardsFlavor(FlavorType flavor) const
{
    // The two lists belong together by index. With flavors Savory, Sweet and the single value 3 in
    // flavorPoints, Savory gives 3 and Sweet 0, as its index 1 has no partner. A flavor not listed
    // gives 0 too.
    const auto place = std::size_t(std::find(flavors.begin(), flavors.end(), flavor) - flavors.begin());
    return place < flavors.size() && place < flavorPoints.size() ? flavorPoints[place] : 0;
}

// True if any one queued notification still lacks its item and this is that item or a missing
// ingredient for it.
bool BaseItemScript::IsNeeded() const
{
    // Three levels reach the wanted item's ingredients, theirs, and theirs again.
    constexpr int levels = 3;
    const auto& waiting = AppInterface::NotificationManager->QueuedNotifications();
    return std::any_of(waiting.begin(), waiting.end(),
                       [this](const QueuedNotification& notification)
                       {
                           // A negative id means that the notification asks for no item.
                           if (notification.requiredItemId < 0)
                               return false;
                           const BaseItemScript* wanted = ItemFactory::GetPrefabBaseItem(notification.requiredItemId);
                           return wanted && wanted->StoredQuantity() < notification.requiredItemCount &&
                                  (wanted->uniqueId == uniqueId || IsItemNeededToMakeItem(*this, *wanted, levels));
                       });
}

bool BaseItemScript::IsItemNeededToMakeItem(const BaseItemScript& itemToCheck, const BaseItemScript& toMakeItem,
                                            int levels)
{
    // The limit also ends the search where recipes lead back to each other.
    if (levels <= 0)
        return false;
    // Follows only ingredients that are short. If a recipe takes two and two are stored, that
    // branch is dropped, even if the item asked about goes into it.
    for (const auto& recipe : toMakeItem.ObtainingUsage()->GetCraftableFromRecipeInfos())
        for (const auto& [ingredient, count] : RecipeInfoExt::BaseItemIngredients(recipe))
            if (ingredient && ingredient->StoredQuantity() < count &&
                (ingredient->uniqueId == itemToCheck.uniqueId ||
                 IsItemNeededToMakeItem(itemToCheck, *ingredient, levels - 1)))
                return true;
    return false;
}

std::string BaseItemScript::SpriteTag() const
{
    return fmt::format("<sprite name=\"{}\">", SpriteAtlasName());
}

// Falls back to the item's own object when the template names no anchor.
SceneObject& BaseItemScript::TappyHandAnchor() const
{
    return _tappyHandAnchor ? *_tappyHandAnchor : Object();
}
