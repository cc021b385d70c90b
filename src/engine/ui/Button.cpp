#include "engine/ui/Button.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LastPress.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(Button)

namespace
{
constexpr double timeToSee = 0.7, pauseBetweenPresses = 0.35;
}

void Button::OnCreated()
{
    UiRect::Of(Object());
}

void Button::OnEnabled()
{
    Object().Rect()->_button = this;
    if (spends || endsMessage)
        Run(WatchSight());
}

void Button::OnDisabled()
{
    Object().Rect()->_button = nullptr;
    _isPressed = false;
    SetSunk(0);
}

bool Button::TakesPresses() const
{
    return IsRunning() && !IsDying() && UiGroup::IsInteractable(Object());
}

bool Button::CanBePressed() const
{
    return interactable && TakesPresses();
}

void Button::Click()
{
    if (CanBePressed())
        onClick.Raise();
}

void Button::OnPointerDown(const PointerEvent&)
{
    _wasOn = interactable;
    _isStray = SecondsToWait() > 0 || (once && LastPress::IsSecondClick());
    if (_isStray && !endsMessage)
        _seenSince = Clock::realTime;
    if (_isStray || !CanBePressed())
        return;
    _isPressed = true;
    if (_sunk == 0)
        Run(SinkAndRise());
}

void Button::OnPointerClick(const PointerEvent&)
{
    if (_isStray || _wasOn != interactable) // it has changed under the finger
        return;
    if (!interactable && TakesPresses())
        return onRefused.Raise();
    if (spends)
        LookAgain();
    Click();
}

// ---- The wait of a button that spends

double Button::SecondsToWait() const
{
    if (!spends && !endsMessage)
        return 0;
    const double seenAt = std::max(_seenSince, *_lookedAgainAt) + timeToSee;
    const double calmAt = endsMessage ? seenAt : std::max(seenAt, LastPress::Time() + pauseBetweenPresses);
    return std::max(0.0, calmAt - Clock::realTime);
}

void Button::LookAgain()
{
    _lookedAgainAt = Clock::realTime;
}

/// One that is switched on must be seen anew.
Routine Button::WatchSight()
{
    bool wasOn = interactable;
    for (_seenSince = Clock::realTime;; co_await NextFrame())
        if (std::exchange(wasOn, interactable) != interactable || !IsInSight())
            _seenSince = Clock::realTime;
}

/// Neither out of reach nor scrolled away.
bool Button::IsInSight() const
{
    const UiRect::Area area = Object().Rect()->OnScreen();
    for (const SceneObject* above = &Object(); above; above = above->Parent())
        if (const UiRect* rect = above->Rect();
            rect && rect->_scroll && !rect->OnScreen().Contains(area.corner + area.size / 2.f))
            return false;
    return TakesPresses();
}

// ---- Its look

/// It grows out of paleness while it waits, which nobody does who can't be pressed.
Color Button::Tint() const
{
    constexpr float paleness = 0.55f;
    Color tint = interactable ? Color() : disabledColor;
    if (UiGroup::IsInteractable(Object()))
        tint.a *= 1 - paleness * float(SecondsToWait() / timeToSee);
    return tint;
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
