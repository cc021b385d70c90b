/*
 * Bobs beside or inside its parent, which is the target it points at. OnFrame places it on the
 * side that FreeSide finds, looking again only when a new bob starts. Presses on it are handed on:
 * OnPointerDown finds the button under the target's middle, and release and click go to that same
 * button.
 */
#include "ui/widgets/UIPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiGroup.h"
#include "ui/menus/DefaultMenu.h"

#include <glm/gtc/constants.hpp>

REGISTER_TYPE(UIPointer)

void UIPointer::OnFrame()
{
    const UiRect* parent = Object().Parent() ? Object().Parent()->Rect() : nullptr;
    if (!parent || !Object().Rect())
        return;
    const double bobs = Clock::realTime / seconds;
    // With seconds at 1, going from 4.9 to 5.1 turns bob 4 into bob 5, which counts as new.
    const bool isNewBob = std::exchange(_bobs, int(bobs)) != int(bobs);
    if (isInside)
    {
        _side = {1, 0};
        Object().SetLocalScale(0.75f); // beside the button's word
    }
    else if (isNewBob && UiGroup::IsInteractable(parent->Object())) // behind a window nothing can be found
        _side = FreeSide(*parent);

    const UiRect::Area target = parent->OnScreen();
    const float height = Object().Rect()->OnScreen().size.y, reach = distance * Object().Scale().y;
    const float bob = float(std::abs(std::sin(bobs * glm::pi<double>()))) * reach;
    // For a height of 100 and a reach of 20 it moves between 30 and 50 outside the edge, or
    // between 70 and 50 inside it.
    const float away = isInside ? bob - reach - 0.5f * height : bob + 0.3f * height; // the fingertip lies on the target
    Object().SetPosition({target.corner + target.size * (1.f + _side) / 2.f + _side * away, 0});
    // A side of (0, 1) leaves it unturned, and (1, 0) turns it by -90 degrees.
    Object().SetLocalRotation(glm::angleAxis(std::atan2(-_side.x, _side.y), glm::vec3(0, 0, 1)));
}

glm::vec2 UIPointer::FreeSide(const UiRect& target) const
{
    const UiRect::Area area = target.OnScreen();
    const float height = Object().Rect()->OnScreen().size.y;
    // The first side wins on which it fits the screen and covers no other button of the same menu.
    for (const glm::vec2 side : {glm::vec2(0, 1), {0, -1}, {-1, 0}, {1, 0}})
    {
        const glm::vec2 edge = area.corner + area.size * (1.f + side) / 2.f, end = edge + side * height;
        if (glm::clamp(end, glm::vec2(0), Screen::Size()) != end)
            continue;
        const auto isOtherButton = [&](const Graphic* graphic)
        {
            const auto* button = graphic->FindAbove<Button>();
            // A button that holds the target itself is no obstacle.
            return button && !target.Object().IsBelow(button->Object()) &&
                   button->FindAbove<DefaultMenu>() == target.FindAbove<DefaultMenu>();
        };
        if (std::ranges::none_of(Pointer::HitsAt(edge + side * 0.4f * height), isOtherButton))
            return side;
    }
    return {0, 1};
}

void UIPointer::OnPointerDown(const PointerEvent& event)
{
    const UiRect::Area target = Object().Parent()->Rect()->OnScreen();
    const auto hits = Pointer::HitsAt(target.corner + target.size / 2.f);
    // Its own graphics are passed over, or it could find itself.
    const auto below =
        std::ranges::find_if(hits, [this](const Graphic* graphic) { return !graphic->Object().IsBelow(Object()); });
    // Null when no button is there, so that release and click don't reach an earlier one.
    _pressed = below == hits.end() ? nullptr : (*below)->FindAbove<Button>();
    if (_pressed)
        _pressed->OnPointerDown(event);
}

void UIPointer::OnPointerUp(const PointerEvent& event)
{
    if (_pressed)
        _pressed->OnPointerUp(event);
}

void UIPointer::OnPointerClick(const PointerEvent& event)
{
    if (_pressed)
        _pressed->OnPointerClick(event);
}
