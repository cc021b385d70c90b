#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerHandler.h"

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class BaseItemScript;
class UiGroup;

/// A piece of interface that follows a point of the world over the screen. It gets smaller as the camera rises.
class ScreenSpaceItemUI : public Component, public PointerClickHandler
{
public:
    glm::vec3 worldOffset{0};
    glm::vec2 trackingOffset{0}; // as parts of the screen's size
    float scaleStartDistance = 10;

    bool Tappable = true;
    float ScaleFactor = 1; // animations of what it belongs to drive it

    void SetupTracking(SceneObject* trackedPoint, std::function<void()> tapThroughAction);
    SceneObject* TrackedPoint() const { return _trackedPoint; }
    void SetTrackedPoint(const Ref<SceneObject>& point) { _trackedPoint = point; }
    /// Hides, and lets taps through, so that this item can be seen and tapped: until a finger is lifted and no hand
    /// points at it any more.
    void MakeWayFor(const BaseItemScript& item);
    /// Its point is before the camera, and it makes way for nothing.
    bool IsVisible() const { return _isVisible; }
    const glm::vec3& OriginalScale() const { return _originalScale; }

    /// A tap goes through to what it belongs to.
    virtual void OnTap();

    DESCRIBE(ScreenSpaceItemUI, (Component), (worldOffset, trackingOffset, scaleStartDistance, Tappable, OnTap))

protected:
    void OnCreated() override;
    void OnLateFrame() override { Track(); }
    void Track();

private:
    void OnPointerClick(const PointerEvent&) override;

    Ref<UiGroup> _canvasGroup;
    Ref<SceneObject> _trackedPoint;
    std::function<void()> _tapThroughAction;
    glm::vec3 _originalScale{1};
    Ref<const BaseItemScript> _wayIsFor;
    bool _isVisible = false;
};
