/*
 * Walks the tree of objects below each shown canvas, parents before children, and turns what their
 * rectangles hold into strokes. The view is passed by value, so tint and scroll window reach the
 * objects below but not the siblings. With a stroke list in the view the steps are recorded
 * instead of drawn; that is how a leaving object gets a copy that outlives it and fades above the
 * live interface.
 */
#include "engine/ui/UiPicture.h"

#include "engine/core/Clock.h"
#include "engine/core/PerGame.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiPen.h"

namespace
{
constexpr float fadeTime = 0.15f;

/// What is left to see of an object that has gone.
struct Fading
{
    double start;
    UiStrokes strokes;
};
PerGame<std::vector<Fading>> fadings;
}

/// How everything below an object is seen.
struct UiPicture::View
{
    float pixelsPerUnit;
    UiStrokes* strokes = nullptr; // see UiPen
    Color tint{};
    const UiRect::Area* window = nullptr; // of the scroll view around it
};

void UiPicture::Draw()
{
    for (const UiCanvas* canvas : UiCanvas::Shown())
        DrawObject(canvas->Object(), {canvas->ScaleFactor()});
    if (!fadings.Get().empty())
        DrawFading();
}

void UiPicture::FadeOut(const SceneObject& object)
{
    const UiCanvas* canvas = object.FindAbove<UiCanvas>();
    if (!canvas || !Renderer::IsOpen())
        return;
    // The view keeps a pointer to this entry's list, so nothing may add to the fadings until the
    // walk below has ended.
    Fading& fading = fadings.Get().emplace_back();
    fading.start = Clock::realTime;
    DrawObject(object, {canvas->ScaleFactor(), &fading.strokes});
}

void UiPicture::DrawFading()
{
    // Old entries go first, which keeps the factor below above zero: 0.05 s after the start it is
    // 1 - 0.05 / 0.15, about 0.67.
    std::erase_if(fadings.Get(), [](const Fading& fading) { return Clock::realTime - fading.start >= fadeTime; });
    for (const Fading& fading : fadings.Get())
        for (const UiStroke& stroke : fading.strokes)
            stroke.Draw(1 - float(Clock::realTime - fading.start) / fadeTime);
}

void UiPicture::DrawObject(const SceneObject& object, View view)
{
    const UiRect* rect = object.Rect();
    if (!rect || !rect->IsRunning())
        return;
    if (rect->_group)
        view.tint.a *= rect->_group->alpha;
    if (rect->_button)
        view.tint = view.tint * rect->_button->Tint();
    // 1 for an object that is not scaled beyond its canvas.
    const float zoom = object.Scale().x / view.pixelsPerUnit;
    const UiRect::Area area = rect->OnScreen();
    const bool isPicture = !rect->_graphics.empty(); // what only holds others says nothing of where they are
    // Returning here drops the children too, so a picture outside the window hides even those that
    // reach into it.
    if (view.tint.a <= 0 || zoom == 0 || (isPicture && view.window && !view.window->Overlaps(area)))
        return;

    if (zoom > 0 && isPicture) // a mirrored object only places what it holds
    {
        UiPen pen{area, view.pixelsPerUnit, std::abs(zoom - 1) < 0.001f ? 1 : zoom, 0, view.tint, view.strokes};
        if (const glm::quat& rotation = object.Rotation(); rotation.z != 0)
        {
            const glm::vec2 middle = (glm::vec2(0.5f) - rect->Pivot()) * area.size;
            // For a turn about z, z = w = 0.7071 gives 90, handed to the pen as -90.
            pen.degrees = -glm::degrees(2 * std::atan2(rotation.z, rotation.w));
            // Moves the unturned area so that its middle lands where a turn about the pivot takes
            // it. With pivot (0, 0), size (100, 20) and a quarter turn, (50, 10) becomes (-10,
            // 50), a shift of (-60, 40).
            pen.area.corner += glm::vec2(rotation * glm::vec3(middle, 0)) - middle;
        }
        for (const Graphic* graphic : rect->_graphics)
            graphic->Draw(pen);
    }

    if (rect->_scroll)
    {
        UiStroke{UiStroke::Kind::Clip, area}.DrawOrKeep(view.strokes);
        // Points to a local, which lives until the children are done.
        view.window = &area;
    }
    for (const SceneObject* child : object.Children())
        DrawObject(*child, view);
    if (rect->_scroll)
        UiStroke{UiStroke::Kind::Unclip}.DrawOrKeep(view.strokes);
}
