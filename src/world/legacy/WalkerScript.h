#pragma once

#include "items/model/ItemComponent.h"

#include <functional>
#include <glm/vec3.hpp>
#include <vector>

/// Moves its item from point to point. The grid doesn't hear of it.
class WalkerScript : public ItemComponent
{
public:
    float speed = 1; // world units a second
    std::function<void()> OnBetweenWalk, OnFinishWalk;

    void Walk(std::vector<glm::vec3> path);
    void CancelWalk() { _walk.Stop(); }

    DESCRIBE(WalkerScript, (ItemComponent), (speed, CancelWalk))

private:
    Routine Follow(std::vector<glm::vec3> path);

    RoutineHandle _walk;
};
