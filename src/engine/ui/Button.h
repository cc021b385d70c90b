#pragma once

#include "engine/ui/Hook.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

/// Something to press. It sinks a little under the finger. The graphics are its own and its children's.
class Button : public Component, public PointerClickHandler
{
public:
    bool interactable = true;
    Hook onClick;

    void Click(); // as if it were pressed, when it can be

    DESCRIBE(Button, (Component), (interactable, onClick, Click))

private:
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    void OnFrame() override;

    bool _isPressed = false;
    float _sunk = 0;
};
