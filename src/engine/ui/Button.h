#pragma once

#include "engine/core/Color.h"
#include "engine/ui/Hook.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

/// Something to press. It sinks a little under the finger. The graphics are its own and its children's.
class Button : public Component, public PointerClickHandler
{
public:
    bool interactable = true;
    Color disabledColor{1, 1, 1, 0.45f}; // tints everything below while it can't be pressed
    /// For a button that spends: who was still clicking on what lay here before it came must first pause this long.
    float secondsOfCalm = 0;
    Hook onClick;

    void Click(); // as if it were pressed, when it can be
    void SetInteractable(bool value) { interactable = value; }

    Color Tint() const { return interactable ? Color() : disabledColor; }

    DESCRIBE(Button, (Component), (interactable, disabledColor, secondsOfCalm, onClick, Click, SetInteractable))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { _isPressed = false; }
    void OnPointerClick(const PointerEvent&) override;

    bool CanBePressed() const;
    Routine SinkAndRise();
    void SetSunk(float sunk);

    double _calmAt = 0;
    bool _isStray = false; // the last press came before that
    bool _isPressed = false;
    float _sunk = 0; // from 0 to 1
};
