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
    Hook onClick;

    void Click(); // as if it were pressed, when it can be
    void SetInteractable(bool value) { interactable = value; }

    Color Tint() const { return interactable ? Color() : disabledColor; }

    DESCRIBE(Button, (Component), (interactable, disabledColor, onClick, Click, SetInteractable))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { _isPressed = false; }
    void OnPointerClick(const PointerEvent&) override { Click(); }

    bool CanBePressed() const;
    Routine SinkAndRise();
    void SetSunk(float sunk);

    bool _isPressed = false;
    float _sunk = 0; // from 0 to 1
};
