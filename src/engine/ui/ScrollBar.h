#pragma once

#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

class ScrollView;

/// Shows along the edge of a list that there is more of it, and where one is. It can be dragged. Its rectangle is the
/// list's; the thumb runs on the right side, or at the bottom of a list that scrolls sideways.
class ScrollBar : public Component, public PointerDragHandler
{
public:
    Ref<ScrollView> view;
    Ref<UiRect> thumb;

    DESCRIBE(ScrollBar, (Component), (view, thumb))

private:
    void OnLateFrame() override;
    void OnDrag(const PointerEvent& event) override;
    void Place(int axis, float from, float to);
};
