/*
 * Gathers changed rectangles and places each with all the active ones below it. Parents come
 * before children, whose sizes derive from theirs. PlaceAll clears the mark of what it places, so
 * a rectangle that was already reached through its parent is skipped in the list.
 */
#include "engine/ui/UiLayout.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/FitContent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ListLayout.h"

namespace
{
std::vector<Ref<UiRect>> changed;
}

void UiLayout::Add(UiRect& rect)
{
    changed.emplace_back(&rect);
}

void UiLayout::Run()
{
    // Counts by index because placing may add to the list, which would invalidate iterators.
    // Whatever is added is handled in the same run.
    for (std::size_t i = 0; i < changed.size(); ++i)
        if (UiRect* rect = changed[i]; rect && rect->_isChanged && rect->IsRunning() && !rect->IsDying())
            PlaceAll(*rect);
    changed.clear();
}

void UiLayout::Size(UiRect& rect, glm::vec2 size, bool fitsWidth, bool fitsHeight)
{
    // Sides that fit start at 0, so the old size can't influence the new one.
    rect._size = {fitsWidth ? 0 : size.x, fitsHeight ? 0 : size.y};
    if (fitsWidth)
        rect._size.x = ContentSize(rect).x;
    if (fitsHeight)
        rect._size.y = ContentSize(rect).y; // texts wrap at the width
}

glm::vec2 UiLayout::ContentSize(UiRect& rect)
{
    glm::vec2 size = rect._list ? rect._list->ContentSize() : glm::vec2(0);
    for (const Graphic* graphic : rect._graphics)
        size = glm::max(size, graphic->WantedSize());
    return size;
}

void UiLayout::PlaceAlone(UiRect& rect)
{
    const UiRect* parent = rect.Above();
    if (!parent || parent->_list)
        return; // a canvas places itself, a list its children
    SceneObject& object = rect.Object();
    const glm::vec3 local = object.LocalPosition();
    // _placed is where the layout last put the object. If code has since moved it from 20 to 30,
    // the 10 goes into position and survives this run.
    rect.position += glm::vec2(local) - rect._placed;
    // Size adds to the span between the anchors: the full width of a parent of 200 with a size of
    // -16 gives 184.
    Size(rect, (rect.anchor.max - rect.anchor.min) * parent->_size + rect.size, rect._fit && rect._fit->horizontal,
         rect._fit && rect._fit->vertical);
    rect._placed = rect.Reference() + rect.position;
    if (glm::vec2(local) != rect._placed)
        object.SetLocalPosition({rect._placed, local.z});
}

void UiLayout::PlaceAll(UiRect& rect)
{
    rect._isChanged = false;
    PlaceAlone(rect);
    // Comes before the descent, as grandchildren need the sizes that the list gives its children.
    if (rect._list)
        rect._list->Arrange();
    for (const SceneObject* child : rect.Object().Children())
        if (child->Rect() && child->IsActiveInHierarchy())
            PlaceAll(*child->Rect());
}
