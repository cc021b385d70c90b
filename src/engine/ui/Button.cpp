#include "engine/ui/Button.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(Button)

void Button::OnCreated()
{
    UiRect::Of(Object());
}

void Button::OnEnabled()
{
    Object().Rect()->_button = this;
    _calmAt = Clock::realTime + double(secondsOfCalm);
}

void Button::OnDisabled()
{
    Object().Rect()->_button = nullptr;
    _isPressed = false;
    SetSunk(0);
}

bool Button::CanBePressed() const
{
    return interactable && IsRunning() && !IsDying() && UiGroup::IsInteractable(Object());
}

void Button::Click()
{
    if (CanBePressed())
        onClick.Raise();
}

void Button::OnPointerDown(const PointerEvent&)
{
    _isStray = secondsOfCalm > 0 && Clock::realTime < _calmAt;
    if (_isStray)
        _calmAt = Clock::realTime + double(secondsOfCalm);
    if (_isStray || !CanBePressed())
        return;
    _isPressed = true;
    if (_sunk == 0)
        Run(SinkAndRise());
}

void Button::OnPointerClick(const PointerEvent&)
{
    if (!_isStray)
        Click();
}

/// In real time: windows work while the game stands still.
Routine Button::SinkAndRise()
{
    constexpr float sinkTime = 0.06f, riseTime = 0.12f;
    do
    {
        SetSunk(std::clamp(_sunk + Clock::realFrameTime / (_isPressed ? sinkTime : -riseTime), 0.f, 1.f));
        co_await NextFrame();
    } while (_isPressed || _sunk > 0);
}

/// By what it changes, so that others may scale the button, too.
void Button::SetSunk(float sunk)
{
    constexpr float depth = 0.06f;
    if (sunk == _sunk)
        return;
    Object().SetLocalScale(Object().LocalScale() * ((1 - depth * sunk) / (1 - depth * _sunk)));
    _sunk = sunk;
}
