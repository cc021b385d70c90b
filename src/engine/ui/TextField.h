#pragma once

#include "engine/ui/Hook.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

class Label;

/// A line of text that the player types. A click starts typing; Enter submits.
class TextField : public Component, public PointerClickHandler
{
public:
    std::string text;
    std::string placeholder;
    bool isNumber = false;
    int maxLength = 64;
    Ref<Label> label;
    Hook onChanged; // with every change
    Hook onSubmit;  // Enter, or a click elsewhere

    void SetText(std::string value); // raises no event

    DESCRIBE(TextField, (Component), (text, placeholder, isNumber, maxLength, label, onChanged, onSubmit, SetText))

private:
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerEvent&) override;
    void Show();

    bool _focused = false;
};
