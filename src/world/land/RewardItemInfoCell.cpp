/*
 * Glides a cell to a position while its icon and background fade together, then destroys its
 * object. After a quarter of totalTime the alpha is 0.75; a totalTime of 0 destroys it at once.
 */
#include "world/land/RewardItemInfoCell.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(RewardItemInfoCell)

Routine RewardItemInfoCell::FadeTo(glm::vec3 position, float totalTime)
{
    const glm::vec3 start = Object().Position();
    for (float time = 0; time < totalTime; time += Clock::frameTime)
    {
        Object().SetPosition(glm::mix(start, position, time / totalTime));
        icon->color.a = background->color.a = 1 - time / totalTime;
        co_await NextFrame();
    }
    Destroy(&Object());
}
