#pragma once

#include "engine/scene/Component.h"
#include "engine/view/Curve.h"

/// Carries an object of the world along an arc, for the eye only.
class Doober3D : public Component
{
public:
    Ref<SceneObject> DooberObjectAttachPoint; // follows the way
    Ref<SceneObject> DooberObjectRoot;        // below it; holds the object and is scaled
    Curve MovementCurve{{0, 0}, {1, 1}}, ScaleCurve{{0, 0}, {1, 1}};
    float Duration = 0.5f;
    Ref<SceneObject> StartTarget, EndTarget;
    float arcHeight = 1;
    bool Loop = false;

    /// With a delay below 0 it waits to be played.
    void Init(const SceneObject& startTarget, const SceneObject& endTarget, SceneObject& attachedObject,
              float startDelay);
    void Play(bool startFromBeginning);
    void Stop(bool pauseCurrentTime);
    void SetPlayMode(bool playing) { isPlaying = playing; }

    DESCRIBE(Doober3D, (Component),
             (DooberObjectAttachPoint, DooberObjectRoot, MovementCurve, ScaleCurve, Duration, StartTarget, EndTarget,
              arcHeight, Loop, Play, Stop, SetPlayMode))

private:
    void OnFrame() override;
    Routine PlayLater(float delay);

    bool isPlaying = false, isPaused = false, isInit = false;
    float currentCurveEval = 0;
};
