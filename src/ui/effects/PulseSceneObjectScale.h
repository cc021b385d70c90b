/*
 * Scales an object between its first size and scaleFactor times that size, back and forth.
 */
#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "ui/effects/PingPong.h"

/// Grows and shrinks its object for as long as it is enabled.
class PulseSceneObjectScale : public Component
{
public:
    float scaleFactor = 1;
    float cycleSpeed = 0.5f;

    DESCRIBE(PulseSceneObjectScale, (Component), (scaleFactor, cycleSpeed))

private:
    void OnCreated() override { _initialScale = Object().LocalScale(); }
    void OnFrame() override
    {
        // Taken from the first scale, not the current one: factor 1.5 at half way gives 1.25.
        Object().SetLocalScale(_initialScale *
                               glm::mix(1.f, scaleFactor, _pulse.Advance(Clock::frameTime, cycleSpeed)));
    }
    // The pulse is not reset, so enabling resumes where it stopped.
    void OnDisabled() override { Object().SetLocalScale(_initialScale); }

    glm::vec3 _initialScale{1};
    PingPong _pulse;
};
