#pragma once

#include "engine/core/Event.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

/// Pages side by side: the finger drags them, and they come to rest on one of some evenly spaced stops. Lengths are
/// canvas units.
class SwipeRect : public Component, public PointerDragHandler
{
public:
    Ref<UiRect> content;
    Ref<UiRect> viewport; // none: the pager's own rectangle
    float elasticity = 0.1f;
    bool inertia = true;
    float minVelocity = 5; // a faster page flies on instead of turning back
    float decelerationRate = 0.135f;

    Event<glm::vec2> onValueChanged; // the normalised position

    int NumSteps() const { return _numSteps; }
    void SetNumSteps(int steps) { _numSteps = std::max(1, steps); }
    /// A second's way. It only moves sideways.
    glm::vec2 Velocity() const { return {_velocity, 0}; }
    void SetVelocity(glm::vec2 velocity) { _velocity = velocity.x; }
    void StopMovement() { _velocity = 0; }

    /// 0 shows the left end, 1 the right one.
    glm::vec2 NormalizedPosition() const;
    void SetNormalizedPosition(glm::vec2 position);
    void SetNormalizedPosition(float value, int axis);
    float HorizontalNormalizedPosition() const { return NormalizedPosition().x; }
    float VerticalNormalizedPosition() const { return NormalizedPosition().y; }
    void SetHorizontalNormalizedPosition(float value) { SetNormalizedPosition(value, 0); }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(value, 1); }

    /// What would bring the content, moved by `delta`, to rest: inside its range or, `rounded`, on a stop.
    float CalculateOffset(float delta, bool rounded) const;

    DESCRIBE(SwipeRect, (Component),
             (content, viewport, elasticity, inertia, minVelocity, decelerationRate, NumSteps, SetNumSteps,
              HorizontalNormalizedPosition, SetHorizontalNormalizedPosition, VerticalNormalizedPosition,
              SetVerticalNormalizedPosition))

private:
    void OnDragPossible(const PointerEvent&) override { StopMovement(); }
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { _isDragging = false; }
    void OnStart() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    struct Range
    {
        float min, max;
        float Length() const { return max - min; }
    };
    UiRect& View() const;
    Range ViewBounds(int axis = 0) const;
    Range ContentBounds(int axis = 0) const;
    float Position() const;
    void SetContentAnchoredPosition(float position);
    void Settle(float target, float seconds);

    int _numSteps = 5;
    float _velocity = 0; // a second
    bool _isDragging = false;
    float _dragStart = 0, _contentStart = 0;
    float _previousPosition = 0;
    glm::vec2 _told{-1};
};
