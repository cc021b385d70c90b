#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>

class Ground;

/// Moves two banks of clouds to the edges of the land: the more of it is closed, the further out they are.
class CloudMonitor : public Component
{
public:
    Ref<SceneObject> zClouds, xClouds;
    Ref<Ground> shadowContainer; // what lies on it is closed
    float cloudMoveAmount = 2;
    float cloudMoveTime = 1; // seconds

    // One step further out.
    void MoveXClouds();
    void MoveZClouds();

    DESCRIBE(CloudMonitor, (Component),
             (zClouds, xClouds, shadowContainer, cloudMoveAmount, cloudMoveTime, MoveXClouds, MoveZClouds))

private:
    void OnFrame() override;
    Routine Move(Ref<SceneObject> bank, glm::vec3 distance);

    std::size_t shadowCount = 0;
    bool _isPlaced = false;
};
