/*
 * Builds the rectangle's list of running graphics anew whenever one is switched on or off, and
 * tells the layout when content has changed.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Graphic)

void Graphic::OnCreated()
{
    UiRect::Of(Object());
}

void Graphic::OnEnabled()
{
    ListGraphics();
    ContentChanged();
}

void Graphic::OnDisabled()
{
    ListGraphics();
}

/// In authored order, which is the order in which they are drawn.
void Graphic::ListGraphics()
{
    auto& graphics = Object().Rect()->_graphics;
    graphics.clear();
    for (Graphic* graphic : Object().FindAll<Graphic>())
        if (graphic->IsRunning())
            graphics.push_back(graphic);
}

void Graphic::ContentChanged()
{
    if (!IsRunning())
        return;
    UiRect& rect = *Object().Rect();
    const UiRect* parent = rect.Above();
    // Only a rectangle that fits its content, or one that stands in a list, is laid out anew.
    if (rect._fit || (parent && parent->_list))
        rect.MarkChanged();
}
