#pragma once

#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

/// A window onto content that is larger than its own rectangle. Drag or turn the wheel; it glides and springs back.
class ScrollView : public Component, public PointerDragHandler, public PointerScrollHandler
{
public:
    Ref<UiRect> content;
    bool horizontal = false;
    bool vertical = true;

    /// (0, 0) shows the lower left end of the content, (1, 1) the upper right one.
    glm::vec2 NormalizedPosition() const;
    void SetNormalizedPosition(glm::vec2 position);
    /// How much of the content's width and height is in view, from 0 to 1.
    glm::vec2 ShownPart() const;

    DESCRIBE(ScrollView, (Component), (content, horizontal, vertical))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDragPossible(const PointerEvent&) override { _velocity = glm::vec2(0); }
    void OnDragBegin(const PointerEvent&) override { _isDragged = true; }
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { _isDragged = false; }
    void OnScroll(const PointerEvent&, float notches) override;
    void OnFrame() override;

    glm::vec2 Overshoot() const;
    void Move(glm::vec2 pixels);

    glm::vec2 _velocity{0}; // pixels a second
    glm::vec2 _dragged{0};  // in this frame
    bool _isDragged = false;
};
