/*
 * Edits a UTF-8 string with the keys of each frame and mirrors it in a label. Focus starts the
 * typing; from the next frame on, OnFrame reads keys until Enter, Tab, a click elsewhere or a lost
 * permission ends it. Within a frame onChanged comes first, then onSubmit, then the move to the
 * next field, and onEnter last.
 */
#include "engine/ui/TextField.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/core/Types.h"
#include "engine/draw/Artist.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(TextField)

namespace
{
bool IsContinuation(char byte)
{
    return (byte & 0xC0) == 0x80;
}

int Letters(const std::string& text)
{
    // Each letter has one byte that isn't a continuation: "é" takes two bytes and counts as 1.
    return int(text.size()) - int(std::count_if(text.begin(), text.end(), IsContinuation));
}

void RemoveLastLetter(std::string& text)
{
    // Continuation bytes go first, then the byte that leads them, so no broken letter stays
    // behind.
    while (!text.empty() && IsContinuation(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

std::string Dots(int count)
{
    std::string dots;
    while (count-- > 0)
        dots += "\u2022";
    return dots;
}
}

void TextField::OnStart()
{
    Show();
}

void TextField::OnDisabled()
{
    _focused = false;
}

void TextField::SetText(std::string value)
{
    text = std::move(value);
    Show();
}

int TextField::Length() const
{
    return Letters(text);
}

void TextField::Show()
{
    if (placeholder)
        placeholder->Object().SetActive(text.empty() && !_focused);
    const bool caret = _focused && std::fmod(Clock::realTime, 1.0) < 0.5;
    if (label)
        label->SetText((isPassword ? Dots(Letters(text)) : Artist::Plain(text)) + (caret ? "|" : ""));
}

bool TextField::CanBeTypedIn() const
{
    return interactable && Object().IsActive() && UiGroup::IsInteractable(Object());
}

void TextField::Focus()
{
    // Focusing a field that is already being typed in keeps its old frame, so no keys are skipped.
    if (!std::exchange(_focused, CanBeTypedIn()))
        _frameOfFocus = Clock::frame;
}

void TextField::FocusNext() const
{
    TextField* field = next;
    // Skips fields that can't be typed in. A ring that leads back here ends the search at this
    // field.
    while (field && field != this && !field->CanBeTypedIn())
        field = field->next;
    if (field)
        field->Focus();
}

void TextField::Type()
{
    const std::string before = text;
    for (const char letter : Input::Text())
        if (!isNumber || std::isdigit(static_cast<unsigned char>(letter)) || (letter == '-' && text.empty()))
            text += letter;
    if (Input::KeyWentDown(Key::Backspace))
        RemoveLastLetter(text);
    // Cuts whole letters, and also shortens a text that was too long before the typing began.
    while (Letters(text) > maxLength)
        RemoveLastLetter(text);
    if (text != before)
        onChanged.Raise(text);
}

void TextField::OnFrame()
{
    // Without the frame check, the Tab that led here could lead straight on to the next field.
    if (!_focused || _frameOfFocus == Clock::frame)
        return;
    // Typing that is no longer allowed ends without onSubmit.
    _focused = CanBeTypedIn();
    if (!_focused)
        return Show();
    Type();

    const bool clickedElsewhere = Input::PointerWentDown() && !Object().Rect()->OnScreen().Contains(Input::Pointer());
    if (clickedElsewhere || Input::KeyWentDown(Key::Enter) || Input::KeyWentDown(Key::Tab))
    {
        // Cleared before the event, so that a listener may focus this field again.
        _focused = false;
        onSubmit.Raise(text);
    }
    if (Input::KeyWentDown(Key::Tab))
        FocusNext();
    Show();
    if (Input::KeyWentDown(Key::Enter))
        onEnter.Raise();
}
