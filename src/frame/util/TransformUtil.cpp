/*
 * Destroys the children of an object, measures the distance between two rectangles, and scrolls a
 * list to one of its elements. ScrollTo builds on the measured offset and either sets the position
 * at once or leaves it to a routine that runs on the view.
 */
#include "frame/util/TransformUtil.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiLayout.h"

namespace
{
Routine Glide(Ref<ScrollView> view, glm::vec2 to, float overTime)
{
    const glm::vec2 from = view->NormalizedPosition();
    // The view is tested again after each wait, as it may be gone by the next frame.
    for (float passed = 0; view && passed < overTime;)
    {
        co_await NextFrame();
        passed += Clock::frameTime;
        if (view)
            view->SetNormalizedPosition(glm::mix(from, to, std::min(passed / overTime, 1.f)));
    }
}
}

void TransformUtil::DestroyChildrenImmediate(SceneObject& parent)
{
    // Of a copy: a parent that is dying itself keeps its children until the frame ends.
    const std::vector<SceneObject*> children = parent.Children();
    std::for_each(children.rbegin(), children.rend(), DestroyNow);
}

glm::vec2 TransformUtil::GetOffsetFromTopLeft(const SceneObject& parent, const SceneObject& child)
{
    const UiRect::Area outer = parent.Rect()->OnScreen(), inner = child.Rect()->OnScreen();
    const auto upperLeft = [](const UiRect::Area& area) { return area.corner + glm::vec2(0, area.size.y); };
    // Both areas are measured on screen, so this scale brings their distance back to the parent's
    // units. The lower bounds prevent a division by zero.
    const float pixelsPerUnit = outer.size.x / std::max(parent.Rect()->Size().x, 1.f);
    return (upperLeft(inner) - upperLeft(outer)) / std::max(pixelsPerUnit, 0.01f);
}

void TransformUtil::ScrollTo(ScrollView& scrollView, const SceneObject& target, float spacing, float overTime)
{
    // Sizes and places are read below, so a pending layout has to be done first.
    UiLayout::RunNow();
    const UiRect& content = *scrollView.content;
    const glm::vec2 offset = GetOffsetFromTopLeft(content.Object(), target) + glm::vec2(-spacing, spacing);
    const glm::vec2 range = glm::max(content.Size() - scrollView.Object().Rect()->Size(), glm::vec2(1));
    // A normalized y of 1 is the top, and offsets downwards are negative. With content 1000 high
    // in a view of 400 the range is 600; a target 150 below the top without spacing gives 1 - 150
    // / 600 = 0.75.
    const glm::vec2 position = glm::clamp(offset / range + glm::vec2(0, 1), glm::vec2(0), glm::vec2(1));
    if (overTime > 0)
        scrollView.Run(Glide(&scrollView, position, overTime));
    else
        scrollView.SetNormalizedPosition(position);
}
