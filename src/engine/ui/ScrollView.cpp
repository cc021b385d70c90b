/*
 * Moves the content's object behind a fixed rectangle, measured in screen pixels with y upward. A
 * drag moves it at once and adds its motion to _dragged, from which OnFrame works out a velocity.
 * After the drag, OnFrame lets that velocity fade and draws the content back from beyond an end.
 * The wheel only adds to the velocity. Every movement passes through Move, which drops an axis
 * that is switched off and relies on its callers to check that there is content.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiLayout.h"

REGISTER_TYPE(ScrollView)

void ScrollView::OnCreated()
{
    UiRect::Of(Object());
}

void ScrollView::OnEnabled()
{
    Object().Rect()->_scroll = this;
}

void ScrollView::OnDisabled()
{
    Object().Rect()->_scroll = nullptr;
    _isDragged = false;
    _velocity = glm::vec2(0);
}

glm::vec2 ScrollView::NormalizedPosition() const
{
    if (!content)
        return {0, 1};
    const UiRect::Area view = Object().Rect()->OnScreen(), whole = content->OnScreen();
    const glm::vec2 range = whole.size - view.size;
    // With a view 200 high and content 600 high whose lower edge lies 100 below the view's, y is
    // 100 / 400 = 0.25. Content that fits counts as being at the left and at the top.
    return {range.x > 0 ? (view.corner.x - whole.corner.x) / range.x : 0,
            range.y > 0 ? (view.corner.y - whole.corner.y) / range.y : 1};
}

void ScrollView::SetNormalizedPosition(glm::vec2 position)
{
    // Content that changed in this frame still has its old size until the layout has run.
    UiLayout::RunNow();
    if (!content)
        return;
    const glm::vec2 range = glm::max(content->OnScreen().size - Object().Rect()->OnScreen().size, glm::vec2(0));
    _velocity = glm::vec2(0);
    // Content moves against the position: from 1 to 0.5 over a range of 400 it goes up by 200. The
    // velocity is cleared first, or a glide would carry it on from there.
    Move((NormalizedPosition() - position) * range);
}

glm::vec2 ScrollView::ShownPart() const
{
    if (!content)
        return glm::vec2(1);
    constexpr float onePixel = 1; // rounding hides no more than that
    const glm::vec2 view = Object().Rect()->OnScreen().size, whole = content->OnScreen().size;
    return {whole.x > view.x + onePixel ? view.x / whole.x : 1, whole.y > view.y + onePixel ? view.y / whole.y : 1};
}

/// How far the content would have to move so that no gap shows at an end. Short content keeps to the upper left.
glm::vec2 ScrollView::Overshoot() const
{
    const UiRect::Area view = Object().Rect()->OnScreen(), whole = content->OnScreen();
    const glm::vec2 atStart = view.corner - whole.corner; // below 0: a gap at the left or at the bottom
    const glm::vec2 atEnd = atStart + view.size - whole.size;
    // A view from 0 to 200 and content from -450 to 150 give 50 for atEnd.y: a gap at the top,
    // closed by moving up 50.
    return {atStart.x < 0 || whole.size.x <= view.size.x ? atStart.x : std::max(atEnd.x, 0.f),
            atEnd.y > 0 || whole.size.y <= view.size.y ? atEnd.y : std::min(atStart.y, 0.f)};
}

void ScrollView::Move(glm::vec2 pixels)
{
    const glm::vec2 moved = pixels * glm::vec2(horizontal, vertical);
    if (moved != glm::vec2(0))
        content->Object().SetPosition(content->Object().Position() + glm::vec3(moved, 0));
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    if (!content)
        return;
    constexpr float resistance = 0.5f; // beyond an end
    const glm::vec2 beyond = Overshoot();
    Move({event.delta.x * (beyond.x == 0 ? 1 : resistance), event.delta.y * (beyond.y == 0 ? 1 : resistance)});
    _dragged += event.delta;
}

void ScrollView::OnScroll(const PointerEvent&, float notches)
{
    constexpr float pixelsPerSecond = 700;
    // Notches add up, so fast turning glides further. If both axes are on, the wheel moves only
    // the vertical one.
    if (vertical)
        _velocity.y -= notches * pixelsPerSecond;
    else
        _velocity.x += notches * pixelsPerSecond; // away from the player leads to the first
}

void ScrollView::OnFrame()
{
    const float seconds = Clock::realFrameTime;
    if (!content || seconds <= 0)
        return;
    if (_isDragged)
    {
        // Smooths uneven frames: at 60 a second, each new one weighs a third. Frames without
        // motion pull the velocity down, so a finger that rests before it lifts leaves little
        // glide.
        _velocity = glm::mix(_velocity, _dragged / seconds, std::min(1.f, seconds * 20));
        _dragged = glm::vec2(0);
        return;
    }
    constexpr float keptPerSecond = 0.05f, springPerSecond = 14;
    const glm::vec2 beyond = Overshoot();
    // Beyond an end only the spring acts; a glide would work against it.
    for (int axis = 0; axis < 2; ++axis)
        if (beyond[axis] != 0)
            _velocity[axis] = 0;
    // The power makes the fading independent of the frame rate: a twentieth is left after a
    // second.
    _velocity *= std::pow(keptPerSecond, seconds);
    if (glm::length(_velocity) < 4)
        _velocity = glm::vec2(0);
    // At 60 frames a second, 10 pixels beyond shrink by about 2.1 in the first. The last half
    // pixel is taken in one step, since the curve alone would never arrive.
    const glm::vec2 back{std::abs(beyond.x) < 0.5f ? beyond.x : beyond.x * (1 - std::exp(-springPerSecond * seconds)),
                         std::abs(beyond.y) < 0.5f ? beyond.y : beyond.y * (1 - std::exp(-springPerSecond * seconds))};
    Move(_velocity * seconds + back);
}
