#pragma once

#include "engine/core/Color.h"
#include "engine/core/PerGame.h"
#include "engine/ui/Hook.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

/// Something to press. It sinks a little under the finger. The graphics are its own and its children's.
class Button : public Component, public PointerClickHandler
{
public:
    bool interactable = true;
    Color disabledColor{1, 1, 1, 0.45f}; // tints everything below while it can't be pressed
    /// It takes money, goods from the pantry or a free draw, starts a video, or says yes to such a thing. No stray
    /// click does that: it waits until it has been seen for a moment and no press is just over, and is pale so long.
    bool spends = false;
    /// Its message, too, must have been seen for a moment. It waits so long once, however often it is pressed.
    bool endsMessage = false;
    bool once = false; // a double-click presses it once: the second half would take what comes next
    Hook onClick;
    Hook onRefused; // it was pressed while it is off: for who tells why

    void Click(); // as if it were pressed, when it can be
    void SetInteractable(bool value) { interactable = value; }
    double SecondsToWait() const;

    /// A window came or went, or something was spent: what spends must be seen anew.
    static void LookAgain();

    Color Tint() const;

    DESCRIBE(Button, (Component),
             (interactable, disabledColor, spends, endsMessage, once, onClick, onRefused, Click, SetInteractable))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { _isPressed = false; }
    void OnPointerClick(const PointerEvent&) override;

    bool TakesPresses() const; // also one that is off, and tells why
    bool CanBePressed() const;
    bool IsInSight() const;
    Routine WatchSight();
    Routine SinkAndRise();
    void SetSunk(float sunk);

    static inline PerGame<double> _lookedAgainAt;
    double _seenSince = 0;
    bool _isStray = false, _wasOn = true; // at the last press
    bool _isPressed = false;
    float _sunk = 0; // from 0 to 1
};
