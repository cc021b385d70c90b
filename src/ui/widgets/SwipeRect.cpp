/*
 * Moves the content sideways behind a view. A drag places it directly; once the finger is gone,
 * OnLateFrame either lets it glide by _velocity or springs it by the offset from CalculateOffset,
 * back into range or onto a stop. _velocity links these phases: with inertia the drag measures it,
 * gliding wears it down, and the spring takes it over. OnLateFrame ends by telling listeners of a
 * changed normalised position.
 */
#include "ui/widgets/SwipeRect.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiLayout.h"

REGISTER_TYPE(SwipeRect)

namespace
{
constexpr float tiny = 0.001f;

/// The further beyond an end, the less it gives way.
float RubberDelta(float beyond, float viewLength)
{
    constexpr float give = 0.55f;
    // However far the pull goes, the result stays within one view length.
    return (1 - 1 / (std::abs(beyond) * give / viewLength + 1)) * viewLength * (beyond < 0 ? -1.f : 1.f);
}
}

// ---- Places

UiRect& SwipeRect::View() const
{
    return viewport ? *viewport : *Object().Rect();
}

SwipeRect::Range SwipeRect::ViewBounds(int axis) const
{
    const UiRect::Area area = View().OnScreen();
    const float unit = View().Object().Scale()[axis];
    return {area.corner[axis] / unit, (area.corner[axis] + area.size[axis]) / unit};
}

/// Content that is smaller than the view counts as large as it.
SwipeRect::Range SwipeRect::ContentBounds(int axis) const
{
    const UiRect::Area area = content->OnScreen();
    // The view's scale serves here too, so that both ranges are in the same units.
    const float unit = View().Object().Scale()[axis];
    Range bounds{area.corner[axis] / unit, (area.corner[axis] + area.size[axis]) / unit};
    if (const float missing = ViewBounds(axis).Length() - bounds.Length(); missing > 0)
    {
        // The pivot shares out what is missing: of 40 units, a pivot of 0.5 puts 20 on either
        // side.
        bounds.min -= missing * content->Pivot()[axis];
        bounds.max = bounds.min + ViewBounds(axis).Length();
    }
    return bounds;
}

float SwipeRect::Position() const
{
    return content->Object().LocalPosition().x;
}

void SwipeRect::SetContentAnchoredPosition(float position)
{
    const glm::vec3& place = content->Object().LocalPosition();
    if (position != place.x)
        content->Object().SetLocalPosition({position, place.y, place.z});
}

glm::vec2 SwipeRect::NormalizedPosition() const
{
    glm::vec2 position{0};
    for (int axis = 0; content && axis < 2; ++axis)
    {
        const Range view = ViewBounds(axis), whole = ContentBounds(axis);
        const float range = whole.Length() - view.Length();
        // Content of 500 in a view of 100 has a range of 400; with its left end 100 outside it
        // stands at 0.25. Without a range the answer is just 0 or 1.
        position[axis] = range > tiny ? (view.min - whole.min) / range : float(view.min > whole.min);
    }
    return position;
}

void SwipeRect::SetNormalizedPosition(glm::vec2 position)
{
    SetNormalizedPosition(position.x, 0);
    SetNormalizedPosition(position.y, 1);
}

void SwipeRect::SetNormalizedPosition(float value, int axis)
{
    // The bounds are read below, so the layout has to be up to date.
    UiLayout::RunNow();
    if (axis == 0)
        StopMovement();
    if (!content)
        return;
    constexpr float smallestMove = 0.01f;
    const Range view = ViewBounds(axis), whole = ContentBounds(axis);
    glm::vec3 move(0);
    move[axis] = view.min - value * (whole.Length() - view.Length()) - whole.min;
    if (std::abs(move[axis]) > smallestMove)
        content->Object().SetLocalPosition(content->Object().LocalPosition() + move);
}

float SwipeRect::CalculateOffset(float delta, bool rounded) const
{
    const Range view = ViewBounds(), whole = ContentBounds();
    // A negative low is a gap at the left, a positive high one at the right, and each is also the
    // move that closes it.
    const float low = view.min - whole.min - delta, high = view.max - whole.max - delta;
    if (low < -tiny)
        return low;
    if (high > tiny)
        return high;
    const float range = whole.Length() - view.Length();
    if (!rounded || range <= tiny)
        return 0;
    const int gaps = _numSteps - 1;
    // Five steps over a range of 400 put a stop at every 100: a low of 130 rounds to 100, which
    // leaves an offset of 30.
    const float stop = gaps > 0 ? std::nearbyint(low / range * float(gaps)) / float(gaps) * range : 0;
    const float offset = low - stop;
    // A fast page isn't pulled back against its motion; it glides until it slows down or the
    // nearest stop lies ahead.
    const bool turnsBack = std::abs(_velocity) > minVelocity && (offset < 0) != (_velocity < 0);
    return std::abs(offset) < tiny || turnsBack ? 0 : offset;
}

// ---- The finger

void SwipeRect::OnDragBegin(const PointerEvent& event)
{
    if (!content)
        return;
    _isDragging = true;
    _dragStart = event.position.x;
    _contentStart = Position();
}

void SwipeRect::OnDrag(const PointerEvent& event)
{
    if (!_isDragging || !content)
        return;
    float position = _contentStart + (event.position.x - _dragStart) / View().Object().Scale().x;
    // A finger 100 beyond the end of a view of 100 leaves the content about 35.5 beyond it.
    if (const float beyond = CalculateOffset(position - Position(), false); beyond != 0)
        position += beyond - RubberDelta(beyond, ViewBounds().Length());
    SetContentAnchoredPosition(position);
}

// ---- On its own

void SwipeRect::OnStart()
{
    UiLayout::RunNow();
}

void SwipeRect::OnDisabled()
{
    // Otherwise a drag that was cut short would still count when the pager is enabled again.
    _isDragging = false;
    StopMovement();
}

void SwipeRect::OnLateFrame()
{
    const float seconds = Clock::realFrameTime;
    if (!content || seconds <= 0)
        return;
    const float offset = _isDragging ? 0 : CalculateOffset(0, true);
    // The speed follows the finger smoothly: in a frame of 0.02 seconds the new measurement counts
    // for a fifth.
    if (_isDragging && inertia)
        _velocity = glm::mix(_velocity, (Position() - _previousPosition) / seconds, std::min(1.f, seconds * 10));
    else if (offset != 0)
        Settle(Position() + offset, seconds);
    else if (_velocity != 0)
    {
        // The rate is what remains after a second: at 0.135, a speed of 1000 falls to 135,
        // whatever the frame rate.
        _velocity = inertia ? _velocity * std::pow(decelerationRate, seconds) : 0;
        if (std::abs(_velocity) < 1)
            StopMovement();
        SetContentAnchoredPosition(Position() + _velocity * seconds);
    }
    // Noted after the pager's own moves, so that the next measurement doesn't include them.
    _previousPosition = Position();
    if (const glm::vec2 now = NormalizedPosition(); now != _told)
        onValueChanged.Raise(_told = now);
}

/// A spring that comes to rest without swinging.
void SwipeRect::Settle(float target, float seconds)
{
    const float stiffness = 2 / elasticity, x = stiffness * seconds;
    // This approximates e to the power of -x and stays between 0 and 1 even in a long frame.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float distance = Position() - target;
    const float push = (_velocity + stiffness * distance) * seconds;
    _velocity = (_velocity - stiffness * push) * decay;
    float next = target + (distance + push) * decay;
    // Having crossed the target, it is put right on it.
    if ((distance > 0) != (next > target))
    {
        next = target;
        StopMovement();
    }
    if (std::abs(_velocity) < 1)
        StopMovement();
    SetContentAnchoredPosition(next);
}
