#pragma once

#include "engine/view/Curve.h"
#include "quests/hints/TappyHand.h"

/// A hand that shows a drag, also while time stands still: from an item to a cell, or to another of its kind. With a
/// trail it does so again and again.
class DragHand : public TappyHand
{
public:
    float panTime = 0;
    Ref<SceneObject> trailEffect, trailAnchorPoint;
    Curve lerpCurve{{0, 0}, {1, 1}};

    const glm::vec3& Destination() const { return _locationToDragTo; }

    DESCRIBE(DragHand, (TappyHand), (panTime, trailEffect, trailAnchorPoint, lerpCurve))

protected:
    void OnStart() override { Aim(); }
    /// Takes an item and chooses where to go with it.
    virtual void Aim();
    virtual void DragEnded() {}

    glm::vec3 _locationToDragTo{0};

private:
    void OnFrame() override;

    float _panCounter = 0;
    Ref<SceneObject> _spawnedTrailEffect;
};
