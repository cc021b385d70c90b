// How an item's model bounces, pops up and pulses.

#include "engine/core/Clock.h"
#include "engine/view/Easing.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"

namespace
{
constexpr float bounceIn = 0.15f, bounceOut = 0.25f, bounceScale = 0.6f;
}

void BaseItemRendererScript::SetScaleFactor(float factor)
{
    if (_scaleFactor == factor)
        return;
    _scaleFactor = factor;
    // A running animation picks up the new factor with its next ShowScale; without one it has to
    // be shown here.
    if (!_scaleAnimation.IsRunning())
        ShowScale(1);
}

void BaseItemRendererScript::ShowScale(float scale)
{
    _animatedScale = scale;
    // The three factors are kept apart so that none overwrites another: a factor of 1.2, a bounce
    // at 0.6 and a finished pop give 0.72.
    RenderQuadsContainer->SetLocalScale(_scaleFactor * scale * _popScale);
}

void BaseItemRendererScript::AnimateBounce()
{
    // A bounce never interrupts a running scale animation, whereas StartNudging replaces it.
    if (!_scaleAnimation.IsRunning())
        _scaleAnimation = Run(Bounce());
}

Routine BaseItemRendererScript::Bounce()
{
    for (float time = 0; time < bounceIn; time += Clock::fixedStep)
    {
        ShowScale(glm::mix(1.f, bounceScale, Ease(Easing::InCubic, time / bounceIn)));
        co_await NextFixedStep();
    }
    for (float time = 0; time < bounceOut; time += Clock::fixedStep)
    {
        ShowScale(glm::mix(bounceScale, 1.f, Ease(Easing::OutBack, time / bounceOut)));
        co_await NextFixedStep();
    }
    // The loop ends just short of its goal, so the exact size is set last.
    ShowScale(1);
}

Routine BaseItemRendererScript::Pop(float delay)
{
    constexpr float popTime = 0.45f;
    static const Curve size{{0, 0.4f}, {0.3f, 1.3f}, {0.7f, 0.95f}, {1, 1}};
    const auto show = [this](float scale)
    {
        _popScale = scale;
        // Passing on the last animated scale lets a pop and a bounce or pulse run together.
        ShowScale(_animatedScale);
    };
    show(0);
    co_await Seconds(delay);
    for (float time = 0; time < popTime; time += Clock::frameTime)
    {
        show(size.At(double(time / popTime)));
        co_await NextFrame();
    }
    show(1);
}

void BaseItemRendererScript::StartPulsing(float time)
{
    StartNudging(AppInterface::StoredItemManager->storableScaleCurve, time);
}

void BaseItemRendererScript::StartNudging(const Curve& curve, float time)
{
    _scaleAnimation.Stop();
    _scaleAnimation = Run(ScaleByCurve(curve, time));
}

// The curve is copied, as the routine can outlast the caller's own.
Routine BaseItemRendererScript::ScaleByCurve(Curve curve, float time)
{
    for (const double start = Clock::time; time < 0 || Clock::time - start < double(time);)
    {
        // Read at the clock's time and not at the time since the start, so items that share a
        // curve pulse in step whenever they began.
        const float scale = curve.At(Clock::time);
        ShowScale(scale);
        if (InteractionCostUI* cost = CostUI())
            cost->ScaleFactor = scale;
        co_await NextFrame();
    }
}

void BaseItemRendererScript::StopScaleAnimation()
{
    _scaleAnimation.Stop();
    // Stopping leaves the size wherever the curve had it, so the item and its cost display are
    // both put back.
    ShowScale(1);
    if (InteractionCostUI* cost = CostUI())
        cost->ScaleFactor = 1;
}

InteractionCostUI* BaseItemRendererScript::CostUI() const
{
    const UIScript* ui = BaseItem()->UI();
    return ui ? ui->CostUIInstance() : nullptr;
}
