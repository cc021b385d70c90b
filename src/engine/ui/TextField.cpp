#include "engine/ui/TextField.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/core/Types.h"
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
    return int(text.size()) - int(std::count_if(text.begin(), text.end(), IsContinuation));
}

void RemoveLastLetter(std::string& text)
{
    while (!text.empty() && IsContinuation(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

/// A player's text is no markup: a blank without width after each bracket keeps it from being a tag.
std::string Plain(std::string text)
{
    for (std::size_t at = 0; (at = text.find('<', at)) != std::string::npos;)
        text.insert(++at, "\u200B");
    return text;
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

void TextField::Show()
{
    if (!label)
        return;
    const bool caret = _focused && std::fmod(Clock::realTime, 1.0) < 0.5;
    label->SetText(text.empty() && !_focused ? "<color=#B5A58F>" + Plain(placeholder) + "</color>"
                                             : Plain(text) + (caret ? "|" : ""));
}

void TextField::OnPointerClick(const PointerEvent&)
{
    _focused = UiGroup::IsInteractable(Object());
}

void TextField::OnFrame()
{
    if (!_focused)
        return;
    const std::string before = text;
    for (const char letter : Input::Text())
        if (!isNumber || std::isdigit(static_cast<unsigned char>(letter)) || (letter == '-' && text.empty()))
            text += letter;
    if (Input::KeyWentDown(Key::Backspace))
        RemoveLastLetter(text);
    while (Letters(text) > maxLength)
        RemoveLastLetter(text);
    if (text != before)
        onChanged.Raise(text);

    const bool clickedElsewhere = Input::PointerWentDown() && !Object().Rect()->OnScreen().Contains(Input::Pointer());
    if (clickedElsewhere || Input::KeyWentDown(Key::Enter))
    {
        _focused = false;
        onSubmit.Raise(text);
    }
    Show();
}
