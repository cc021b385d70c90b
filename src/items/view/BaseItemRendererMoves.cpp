// How an item's model is carried, glides and walks.

#include "engine/core/Clock.h"
#include "engine/view/Animator.h"
#include "engine/view/Easing.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/view/BaseItemRendererScript.h"

namespace
{
constexpr float liftedHeight = 0.3f;
constexpr int liftedOrder = 100;
constexpr float landingTime = 0.3f, landingStretch = 0.75f;
constexpr float hopHeight = 0.3f; // of a glide, as a part of its length
}

// ---- In a hand

void BaseItemRendererScript::SetLifted(bool lifted)
{
    // The order is shifted by a difference, so a repeated call has to stop here or the 100 would
    // be added twice.
    if (_isLifted == lifted)
        return;
    _isLifted = lifted;
    for (Picture* picture : _pictures)
        if (picture)
            picture->order += lifted ? liftedOrder : -liftedOrder;
    // Letting go starts nothing here: Float sees the cleared flag, leaves its loop and goes on to
    // Land.
    if (lifted)
        Run(Float());
}

// Measures how far the item has moved since the last frame and eases lift, tilt and stretch
// towards goals taken from that speed, so the model trails behind the hand instead of jumping.
Routine BaseItemRendererScript::Float()
{
    constexpr float swing = 5, maxTilt = 20, stretching = 0.012f, maxStretch = 0.15f, ease = 14;
    float lift = 0, tilt = 0, stretch = 1;
    for (glm::vec3 before = Object().Position(); _isLifted; before = Object().Position())
    {
        co_await NextFrame();
        // The share of the remaining way that is covered this frame: 0.28 for a frame of 0.02 s.
        // The cap at 1 keeps a long frame from overshooting the goal.
        const float step = std::min(1.f, ease * Clock::frameTime);
        // The lower bound keeps a frame of no length from dividing by zero.
        const glm::vec3 speed = (Object().Position() - before) / std::max(Clock::frameTime, 0.001f);
        lift += (liftedHeight - lift) * step;
        // A sideways speed of 2 aims at a tilt of 10; from 4 on the goal stays at 20.
        tilt += (std::clamp(speed.x * swing, -maxTilt, maxTilt) - tilt) * step;
        stretch += (1 + std::min(glm::length(speed) * stretching, maxStretch) - stretch) * step;
        Pose(lift, tilt, stretch);
    }
    co_await Land(lift);
}

// Ends both a drag and a glide, the latter with no lift left. If the item is picked up again
// meanwhile, the loop stops and the final Pose is left out, because Float poses the pictures from
// then on.
Routine BaseItemRendererScript::Land(float lift)
{
    for (float time = 0; time < landingTime && !_isLifted; time += Clock::frameTime)
    {
        const float part = time / landingTime;
        // The lift is used up after a quarter of the time, when the model touches the ground; the
        // stretch begins squashed at 0.75 and springs past 1 before it settles.
        Pose(lift * std::max(0.f, 1 - part * 4), 0, glm::mix(landingStretch, 1.f, Ease(Easing::OutBack, part)));
        co_await NextFrame();
    }
    if (!_isLifted)
        Pose(0);
}

void BaseItemRendererScript::Pose(float lift, float tilt, float stretch)
{
    for (Picture* picture : _pictures)
        if (picture)
        {
            picture->lift = lift;
            picture->tilt = tilt;
            // Width is the inverse of height, so the area stays the same: a stretch of 0.8 gives
            // 1.25 by 0.8. The stretch must therefore not be zero.
            picture->squash = {1 / stretch, stretch};
        }
}

// ---- Away from the item

/// Shows the model walking for as long as it lives.
class BaseItemRendererScript::Walking
{
public:
    explicit Walking(BaseItemRendererScript& renderer) : _renderer(renderer)
    {
        // A counter and not a flag, since moves can overlap and IsMovingView has to hold until the
        // last one ends.
        ++_renderer._movesRunning;
        Show(true);
    }
    ~Walking()
    {
        --_renderer._movesRunning;
        Show(false);
    }
    // A copy would count down once more than was counted up.
    Walking(const Walking&) = delete;

private:
    void Show(bool isWalking) const
    {
        if (_renderer.animator && !_renderer.walkAnimationName.empty())
            _renderer.animator->SetFlag(_renderer.walkAnimationName, isWalking);
    }

    BaseItemRendererScript& _renderer;
};

void BaseItemRendererScript::LerpViewFromPointOverTime(const glm::vec3& from, float time, bool faceDirection,
                                                       float delay, bool visibility)
{
    // The goal is read now, not after the delay. The model is always put back on its item at the
    // end.
    Run(Glide(from, Object().Position(), time, true, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewToPointOverTime(const glm::vec3& to, float time, bool revertPosition,
                                                     bool faceDirection, float delay, bool visibility)
{
    Run(Glide(Object().Position(), to, time, revertPosition, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewBetweenPointsOverTime(const glm::vec3& from, const glm::vec3& to, float time,
                                                           bool revertAfter, bool faceDirection, float delay,
                                                           bool visibility)
{
    Run(Glide(from, to, time, revertAfter, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewAlongPathOverTime(std::vector<glm::ivec2> path, float time, bool revertPosition,
                                                       bool faceDirection, float delay, bool visibility)
{
    // Walk reads the first cell and divides by the number of steps, so a shorter path is ignored.
    if (path.size() >= 2)
        Run(Walk(std::move(path), time, revertPosition, faceDirection, delay, visibility));
}

Routine BaseItemRendererScript::Appear(glm::vec3 start, float delay, bool visibility)
{
    if (visibility)
        SetVisible(false);
    if (delay <= 0)
        RenderQuadsContainer->SetPosition(start); // or it would be seen at its goal for a frame
    co_await Seconds(delay);
    // With a delay this is the first time the model is placed; until then one that is not hidden
    // stays where it was.
    RenderQuadsContainer->SetPosition(start);
    if (visibility)
        SetVisible(true);
}

// The points are taken by value because the routine goes on after its caller has returned, when
// references to the caller's points could be dangling.
Routine BaseItemRendererScript::Glide(glm::vec3 from, glm::vec3 to, float time, bool revertAfter, bool faceDirection,
                                      float delay, bool visibility)
{
    co_await Appear(from, delay, visibility);
    // Optional, so that the walk can be ended before the landing: IsMovingView no longer counts
    // this move while the model springs back.
    std::optional<Walking> walking(std::in_place, *this);
    if (faceDirection)
        SetModelRotation(Yaw(to - from));
    const bool hops = !faceDirection && BaseItem()->isDraggable; // a truck keeps its wheels on the road
    const float hop = hops ? hopHeight * glm::distance(from, to) : 0;
    // Without a distance the loop is skipped, and only the return and the landing remain.
    if (from == to)
        time = 0;
    for (float passed = 0; passed < time; passed += Clock::fixedStep)
    {
        const float part = passed / time;
        RenderQuadsContainer->SetPosition(glm::mix(from, to, part));
        // The factor 4 * part * (1 - part) is 0 at both ends and 1 half way, which makes an arc: a
        // hopping glide over 2 units rises to 0.45 after a quarter and to 0.6 in the middle.
        Pose(hop * 4 * part * (1 - part));
        co_await NextFixedStep();
    }
    if (revertAfter)
        ResetRenderQuadsPosition(faceDirection);
    walking.reset();
    if (!faceDirection)
        co_await Land(0);
}

Routine BaseItemRendererScript::Walk(std::vector<glm::ivec2> path, float time, bool revertPosition, bool faceDirection,
                                     float delay, bool visibility)
{
    co_await Appear(GridUtil::ToCenter(path.front()), delay, visibility);
    const Walking walking(*this);
    // The time is for the whole path and is shared out evenly: 5 cells in 2 s are 4 steps of 0.5
    // s, whatever the length of each step.
    const float stepTime = time / float(path.size() - 1);
    for (std::size_t i = 1; i < path.size(); ++i)
    {
        const glm::vec3 start = GridUtil::ToCenter(path[i - 1]), end = GridUtil::ToCenter(path[i]);
        if (faceDirection)
            SetModelRotation(Yaw(end - start));
        for (float passed = 0; passed < stepTime; passed += Clock::frameTime)
        {
            RenderQuadsContainer->SetPosition(glm::mix(start, end, passed / stepTime));
            co_await NextFrame();
        }
        // The loop ends before its part reaches 1, so the cell's centre is set exactly before the
        // next step starts from it.
        RenderQuadsContainer->SetPosition(end);
    }
    if (revertPosition)
        ResetRenderQuadsPosition(true);
}

void BaseItemRendererScript::FlyIn(const glm::vec3& from, float delay, bool fromUI, float tappableEffectSeconds)
{
    SetVisible(false);
    // The item may be gone when the icon arrives, so the callback holds a Ref and checks it before
    // use.
    const auto show = [view = Ref(this), tappableEffectSeconds]
    {
        if (!view)
            return;
        view->SetVisible(true);
        if (tappableEffectSeconds > 0)
            view->SpawnTappableEffect(tappableEffectSeconds);
    };
    AppInterface::DooberManager->SpawnDoober(from, &Object(), delay, DooberManager::ItemDooberSize, show,
                                             BaseItem()->Icon(), fromUI, false);
}

void BaseItemRendererScript::TugViewTowardsItem(const BaseItemScript& target)
{
    const glm::vec3 home = Object().Position(), now = RenderQuadsContainer->Position();
    const glm::vec3 way = target.GetPosition() - home;
    // A target at the very same spot gives no direction to normalize, so the aim is then home
    // itself.
    const glm::vec3 aim = glm::length(way) > 0 ? home + TugDistance * glm::normalize(way) : home;
    const float distance = glm::distance(now, aim), step = TugSpeed * Clock::frameTime;
    // A step that would reach or pass the aim lands on it. This also covers a distance of zero,
    // which must not get to the division.
    RenderQuadsContainer->SetPosition(distance <= step ? aim : now + (aim - now) * (step / distance));
}
