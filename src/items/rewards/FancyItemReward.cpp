#include "items/rewards/FancyItemReward.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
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
    if (dooberAction)
        dooberAction(dooberFrom->Position());
    Destroy(&Object());
}
