/*
 * Links a thumb to a ScrollView in both directions. Late in each frame it reads how much the view
 * shows and where it stands, hides the thumb if all is in view, and otherwise anchors it along the
 * bar. A drag only sets the view's position; the thumb follows when it is next placed.
 */
#include "engine/ui/ScrollBar.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ScrollView.h"

REGISTER_TYPE(ScrollBar)

void ScrollBar::OnLateFrame()
{
    if (!view || !thumb)
        return;
    const int axis = view->vertical;
    const float shown = view->ShownPart()[axis];
    thumb->Object().SetActive(shown < 1);
    if (shown >= 1)
        return;
    constexpr float shortest = 0.12f;
    const float length = std::max(shown, shortest);
    // Clamped because the view can stand beyond its ends. With a tenth in view the length is 0.12,
    // and at position 0.5 the thumb spans 0.44 to 0.56.
    const float from = std::clamp(view->NormalizedPosition()[axis], 0.f, 1.f) * (1 - length);
    Place(axis, from, from + length);
}

void ScrollBar::Place(int axis, float from, float to)
{
    constexpr float thickness = 7, end = 8; // clear of the list's round corners
    UiAnchor place{glm::vec2(axis), glm::vec2(axis)}; // the right side of one, the bottom of the other
    place.min[axis] = from;
    place.max[axis] = to;
    // A list at rest stops here and asks for no new layout.
    if (thumb->anchor.min == place.min && thumb->anchor.max == place.max)
        return;
    thumb->anchor = place;
    thumb->size[axis] = -2 * end;
    thumb->size[1 - axis] = thickness;
    thumb->MarkChanged();
}

void ScrollBar::OnDrag(const PointerEvent& event)
{
    if (!view || !thumb)
        return;
    const int axis = view->vertical;
    // The thumb can travel the bar's length less its own: with 300 and 60 pixels, a drag of 24
    // scrolls by a tenth.
    const float way = Object().Rect()->OnScreen().size[axis] - thumb->OnScreen().size[axis];
    glm::vec2 position = view->NormalizedPosition();
    position[axis] += way > 0 ? event.delta[axis] / way : 0;
    view->SetNormalizedPosition(glm::clamp(position, 0.f, 1.f));
}
