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

    DESCRIBE(ScrollView, (Component), (content, horizontal, vertical))

private:
    void OnDragBegin(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnDragEnd(const PointerEvent&) override;
    void OnScroll(const PointerEvent&, float notches) override;
    void OnFrame() override;

    glm::vec2 _velocity{0};
    bool _dragged = false;
};
