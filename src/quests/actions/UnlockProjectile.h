#pragma once

#include "engine/scene/Component.h"
#include "engine/view/Curve.h"

#include <glm/vec3.hpp>

/// Flies to a point in an arc, and bursts there.
class UnlockProjectile : public Component
{
public:
    Ref<SceneObject> hitVFX;
    Curve yCurve{{0, 0}, {0.5f, 1}, {1, 0}};
    float maxHeight = 1;
    float travelTime = 0.75f;

    /// From where it is.
    void Initialize(const glm::vec3& targetPos);

    DESCRIBE(UnlockProjectile, (Component), (hitVFX, yCurve, maxHeight, travelTime))

private:
    void OnFrame() override;

    float timeElapsed = 0, heightDiff = 0;
    glm::vec3 startLocation{0}, targetLocation{0};
};
