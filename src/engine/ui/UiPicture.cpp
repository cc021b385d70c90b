#include "engine/ui/UiPicture.h"

#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiPen.h"

/// How everything below an object is seen.
struct UiPicture::View
{
    float pixelsPerUnit;
    Color tint{};
    const UiRect::Area* window = nullptr; // of the scroll view around it
};

void UiPicture::Draw()
{
    for (const UiCanvas* canvas : UiCanvas::Shown())
        DrawObject(canvas->Object(), {canvas->ScaleFactor()});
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
    const float zoom = object.Scale().x / view.pixelsPerUnit;
    const UiRect::Area area = rect->OnScreen();
    if (view.tint.a <= 0 || zoom <= 0 || (view.window && !view.window->Overlaps(area)))
        return;

    if (!rect->_graphics.empty())
    {
        UiPen pen{area, view.pixelsPerUnit, std::abs(zoom - 1) < 0.001f ? 1 : zoom, 0, view.tint};
        if (const glm::quat& rotation = object.Rotation(); rotation.z != 0)
        {
            const glm::vec2 middle = (glm::vec2(0.5f) - rect->Pivot()) * area.size;
            pen.degrees = -glm::degrees(2 * std::atan2(rotation.z, rotation.w));
            pen.area.corner += glm::vec2(rotation * glm::vec3(middle, 0)) - middle;
        }
        for (const Graphic* graphic : rect->_graphics)
            graphic->Draw(pen);
    }

    if (rect->_scroll)
    {
        Painter::Clip(area.corner, area.size);
        view.window = &area;
    }
    for (const SceneObject* child : object.Children())
        DrawObject(*child, view);
    if (rect->_scroll)
        Painter::Unclip();
}
