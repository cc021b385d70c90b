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
    bool isNumber = false;
    bool isPassword = false; // shows a dot for each letter
    bool interactable = true;
    int maxLength = 64;
    Ref<Label> label;
    Ref<Label> placeholder; // seen while the field is empty and nobody types
    Ref<TextField> next;    // where the tab key leads
    Hook onChanged;         // with every change
    Hook onSubmit;          // Enter, Tab, or a click elsewhere
    Hook onEnter;           // after onSubmit

    void SetText(std::string value); // raises no event
    int Length() const;              // in letters
    /// Starts typing, where that is allowed.
    void Focus();

    DESCRIBE(TextField, (Component),
             (text, isNumber, isPassword, interactable, maxLength, label, placeholder, next, onChanged, onSubmit,
              onEnter, SetText))

private:
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerEvent&) override { Focus(); }
    bool CanBeTypedIn() const;
    void Type();
    void FocusNext() const;
    void Show();

    bool _focused = false;
    std::int64_t _frameOfFocus = 0; // its keys were meant for somebody else
};
