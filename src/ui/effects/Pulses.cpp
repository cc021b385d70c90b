/*
 * Makes objects pulse in two ways, and registers PulseSceneObjectScale, whose class is in its
 * header. PulseObjectBetweenColors takes a part from 0 to 1 out of PingPong each frame and blends
 * its image's colour and its own scale by it. PulseObject scales another object along a sine wave,
 * between StartPulsing and StopPulsing. Both compute from the values they began with, so nothing
 * adds up over time.
 */
#include "engine/core/Clock.h"
#include "engine/core/Color.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "ui/effects/PingPong.h"
#include "ui/effects/PulseSceneObjectScale.h"

#include <glm/gtc/constants.hpp>

REGISTER_TYPE(PulseSceneObjectScale)

namespace
{
/// Pulses in size, and its image changes colour with it.
class PulseObjectBetweenColors : public Component
{
public:
    Color targetColor;
    float scaleFactor = 1;
    float cycleSpeed = 0.5f;
    Ref<Image> targetImage; // none: the object's own

    // Leaves _pulse as it is, so the next frame goes on from the same point of the cycle.
    void ResetToInitialValues() { Show(0); }

    DESCRIBE(PulseObjectBetweenColors, (Component),
             (targetColor, scaleFactor, cycleSpeed, targetImage, ResetToInitialValues))

private:
    void OnAuthored() override
    {
        if (!targetImage)
            targetImage = Find<Image>();
    }
    void OnCreated() override
    {
        _initialColor = targetImage->color;
        _initialScale = Object().LocalScale();
    }
    void OnFrame() override { Show(_pulse.Advance(Clock::frameTime, cycleSpeed)); }

    void Show(float part)
    {
        const auto mix = [=](float from, float to) { return glm::mix(from, to, part); };
        targetImage->color = {mix(_initialColor.r, targetColor.r), mix(_initialColor.g, targetColor.g),
                              mix(_initialColor.b, targetColor.b), mix(_initialColor.a, targetColor.a)};
        Object().SetLocalScale(_initialScale * mix(1, scaleFactor));
    }

    Color _initialColor;
    glm::vec3 _initialScale{1};
    PingPong _pulse;
};
REGISTER_TYPE(PulseObjectBetweenColors)

/// Pulses another object between the calls that start and stop it.
class PulseObject : public Component
{
public:
    Ref<SceneObject> transformToPulse;
    float scaleToPulseTo = 1.5f; // added at the height of the pulse
    float pulseFrequency = 1;

    void StartPulsing()
    {
        // A second start during a pulse would take the swollen scale for the initial one.
        if (_pulsing)
            return;
        _pulsing = true;
        _time = 0;
        _initialScale = transformToPulse->LocalScale();
    }
    void StopPulsing()
    {
        // Without a start there is no scale to restore; the object may also be gone by now.
        if (std::exchange(_pulsing, false) && transformToPulse)
            transformToPulse->SetLocalScale(_initialScale);
    }

    DESCRIBE(PulseObject, (Component), (transformToPulse, scaleToPulseTo, pulseFrequency, StartPulsing, StopPulsing))

private:
    void OnFrame() override
    {
        if (!_pulsing || !transformToPulse)
            return;
        _time += Clock::frameTime;
        // Brings the sine from -1..1 to 0..1. At frequency 1 and a time of 0.25 the wave is 1, and
        // a scaleToPulseTo of 1.5 gives 2.5 times the size.
        const float wave = 0.5f * std::sin(glm::two_pi<float>() * pulseFrequency * _time) + 0.5f;
        transformToPulse->SetLocalScale(_initialScale * (scaleToPulseTo * wave + 1));
    }

    bool _pulsing = false;
    float _time = 0;
    glm::vec3 _initialScale{1};
};
REGISTER_TYPE(PulseObject)
}
