/*
 * Shows an item's icon for `lifetime` seconds, then gives the caller's action the world position
 * to drop from and destroys its own object.
 */
#include "items/rewards/FancyItemReward.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "hud/overlays/ScreenSpaceItemUI.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(FancyItemReward)

void FancyItemReward::Populate(const BaseItemScript& item, std::function<void(const glm::vec3&)> dooberAction)
{
    icon->sprite = item.Icon();
    Run(DropLater(std::move(dooberAction)));
}

Routine FancyItemReward::DropLater(std::function<void(const glm::vec3&)> dooberAction)
{
    co_await Seconds(lifetime);
    // On the screen it has no place in the world, but what it follows has.
    const auto* onScreen = Find<ScreenSpaceItemUI>();
    const SceneObject* from = onScreen ? onScreen->TrackedPoint() : dooberFrom.Get();
    // With no point to drop from the action is not called, yet the object still goes.
    if (dooberAction && from)
        dooberAction(from->Position());
    Destroy(&Object());
}
