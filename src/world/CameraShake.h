#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>

/// Makes an object tremble for as long as somebody asks for it.
class CameraShake : public Component
{
public:
    static inline float shakeDuration = 0;
    static inline float shakeAmount = 0.7f;

    Ref<SceneObject> camTransform; // none: its own object
    float decreaseFactor = 1;

    DESCRIBE(CameraShake, (Component), (camTransform, decreaseFactor))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

    glm::vec3 originalPos{0};
};
