/*
 * Keeps the enabled canvases sorted for drawing and fits each to the screen. CoverScreen scales
 * the object and gives its rectangle the screen's size in units; it runs on creation, on enabling,
 * on a new match and whenever the screen is resized.
 */
#include "engine/ui/UiCanvas.h"

#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiLayout.h"
#include "engine/ui/UiRect.h"

REGISTER_TYPE(UiCanvas)

namespace
{
std::vector<UiCanvas*> shown;
}

const std::vector<UiCanvas*>& UiCanvas::Shown()
{
    return shown;
}

float UiCanvas::ScaleFactor() const
{
    // Mixing logarithms lets a doubled and a halved side cancel out. On 2560 x 720 with the
    // default reference they are 1 and 0, so a match of 0.5 scales by about 1.41.
    const glm::vec2 logs = glm::log2(Screen::Size() / reference);
    const glm::vec2 most = Screen::Size() / smallest;
    return std::min({std::exp2(glm::mix(logs.x, logs.y, match)), most.x, most.y});
}

void UiCanvas::SetMatch(float value)
{
    match = value;
    CoverScreen();
}

void UiCanvas::OnCreated()
{
    CoverScreen();
}

void UiCanvas::OnEnabled()
{
    // Goes before the first canvas of a higher order, so among equals the one enabled last is
    // drawn on top.
    const auto above =
        std::find_if(shown.begin(), shown.end(), [this](const UiCanvas* other) { return other->order > order; });
    shown.insert(above, this);
    Screen::Resized.Add(this, &UiCanvas::CoverScreen);
    CoverScreen();
    UiLayout::RunNow(); // what opens in this very frame finds its place
}

void UiCanvas::OnDisabled()
{
    std::erase(shown, this);
    Screen::Resized.Remove(this, &UiCanvas::CoverScreen);
}

void UiCanvas::CoverScreen()
{
    if (Screen::Size().x < 1 || Screen::Size().y < 1)
        return; // a minimised window keeps its last layout
    UiRect& rect = UiRect::Of(Object());
    Object().SetLocalScale({ScaleFactor(), ScaleFactor(), 1});
    rect._size = Screen::Size() / ScaleFactor();
    Object().SetPosition({rect.Pivot() * Screen::Size(), 0});
    rect.MarkChanged();
}
