#pragma once

#include "engine/scene/SceneObject.h"

/// An action that a step spawns. Its object is gone with its first frame, and then it acts.
class SpawnedEffect : public Component
{
protected:
    virtual void TakeEffect() {}

private:
    void OnStart() final
    {
        _hasStarted = true;
        Destroy(&Object());
    }
    void OnDestroyed() final
    {
        if (_hasStarted)
            TakeEffect();
    }

    bool _hasStarted = false;
};
