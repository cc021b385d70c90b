#pragma once

#include <glm/vec2.hpp>

struct PointerEvent
{
    glm::vec2 position;  // pixels
    glm::vec2 pressedAt; // where this gesture began
    glm::vec2 delta;     // since the last event
};

/// What a component implements to hear the pointer. An event goes to the nearest object above the touched graphic
/// that handles it: a drag that begins on a button scrolls the list around it, and then the button is not clicked.
class PointerClickHandler
{
public:
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    /// Pressed and released on the same object, without a drag.
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

class PointerDragHandler
{
public:
    virtual ~PointerDragHandler() = default;
    /// A press that may become a drag.
    virtual void OnDragPossible(const PointerEvent&) {}
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent&) {}
};

class PointerScrollHandler
{
public:
    virtual ~PointerScrollHandler() = default;
    virtual void OnScroll(const PointerEvent& event, float notches) = 0;
};
