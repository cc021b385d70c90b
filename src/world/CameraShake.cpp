/*
 * Offsets camTransform at random while the shared shakeDuration lasts, measured from the place it
 * had when enabled. Amount and duration shrink by the same step; once the amount is used up, both
 * become 0 and the object returns.
 */
#include "world/CameraShake.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CameraShake)

void CameraShake::OnCreated()
{
    if (!camTransform)
        camTransform = &Object();
}

void CameraShake::OnEnabled()
{
    originalPos = camTransform->LocalPosition();
}

void CameraShake::OnFrame()
{
    const float less = Clock::frameTime * decreaseFactor;
    if (shakeDuration > 0)
    {
        camTransform->SetLocalPosition(originalPos + Random::InsideUnitSphere() * shakeAmount);
        shakeDuration -= less;
    }
    if (shakeAmount > 0)
    {
        shakeAmount -= less;
        return;
    }
    shakeAmount = shakeDuration = 0;
    camTransform->SetLocalPosition(originalPos);
}
