/*
 * Walks an item along a path in a routine, leg by leg at constant speed, and reports the stops
 * through two callbacks.
 */
#include "world/legacy/WalkerScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(WalkerScript)

void WalkerScript::Walk(std::vector<glm::vec3> path)
{
    // Two routines would otherwise pull at the same item.
    CancelWalk();
    _walk = Run(Follow(std::move(path)));
}

Routine WalkerScript::Follow(std::vector<glm::vec3> path)
{
    BaseItemScript& item = *BaseItem();
    for (const glm::vec3& point : path)
    {
        const glm::vec3 start = item.GetPosition();
        const float length = glm::distance(start, point);
        item.LookAt(point);
        // A leg without length skips the loop and its division.
        for (float way = 0; way < length; way += speed * Clock::frameTime)
        {
            item.SetPosition(glm::mix(start, point, way / length), false);
            co_await NextFrame();
        }
        item.SetPosition(point, false);
        // The last point is left to OnFinishWalk.
        if (OnBetweenWalk && &point != &path.back())
            OnBetweenWalk();
    }
    if (OnFinishWalk)
        OnFinishWalk();
}
