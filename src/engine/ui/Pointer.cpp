/*
 * Turns each frame's pointer input into calls on components. Process hit-tests the shown canvases
 * at a press and stores the click and drag handlers it finds in the one shared gesture. Later
 * motion and the release go to those same handlers, wherever the pointer is by then. Once a drag
 * begins, the click handler is let go, so a gesture ends as a click or as a drag, not both. The
 * wheel keeps no such state and looks for its handler anew each time.
 */
#include "engine/ui/Pointer.h"

#include "engine/core/Input.h"
#include "engine/core/Log.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LastPress.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

namespace
{
/// From a press to its release.
struct Gesture
{
    Ref<PointerClickHandler> pressed;
    Ref<PointerDragHandler> dragged;
    glm::vec2 pressedAt{0}, last{0};
    bool isDrag = false;
    Ref<UiRect> touched = {};
    UiRect::Area areaAtPress = {};
};
Gesture gesture;

// Walks from the graphic's own object up to the root, so the nearest running handler wins. A null
// graphic gives null. The result of the cast is used unchecked, so whatever implements a handler
// must be a Component too.
template<class Handler>
Handler* HandlerAbove(const Graphic* graphic)
{
    for (const SceneObject* object = graphic ? &graphic->Object() : nullptr; object; object = object->Parent())
        for (Handler* handler : object->FindAll<Handler>())
            if (dynamic_cast<Component*>(handler)->IsRunning())
                return handler;
    return nullptr;
}

Graphic* TopmostAt(glm::vec2 pixel)
{
    const auto hits = Pointer::HitsAt(pixel);
    return hits.empty() ? nullptr : hits.front();
}

/// A button shrinks under the finger, which must not slip off its rim by that.
glm::vec2 PlaceOfRelease(const Gesture& ended, glm::vec2 pixel)
{
    // A release outside the area at the press stays where it is and can miss. One inside is pulled
    // half a pixel within the present area: if a button spanned 100 to 200 and now spans 105 to
    // 195, a release at 102 counts as 105.5.
    if (!ended.touched || !ended.areaAtPress.Contains(pixel))
        return pixel;
    const UiRect::Area area = ended.touched->OnScreen();
    return glm::min(glm::max(pixel, area.corner + 0.5f), area.corner + area.size - 0.5f);
}

template<class Handler, class Call>
void Tell(const Ref<Handler>& handler, Call call)
{
    if (handler)
        Guarded("A pointer event failed", [&] { call(*handler); });
}

// Grows with the screen's height: 9 pixels at a height of 720.
float DragThreshold()
{
    return Screen::Size().y / 80;
}
}

std::vector<Graphic*> Pointer::HitsAt(glm::vec2 pixel)
{
    std::vector<Graphic*> hits;
    for (const UiCanvas* canvas : UiCanvas::Shown())
        Collect(canvas->Object(), pixel, hits);
    // Collect adds parents before their children, and canvases come lowest first, so the reversed
    // list begins with the topmost.
    std::reverse(hits.begin(), hits.end());
    return hits;
}

void Pointer::Collect(const SceneObject& object, glm::vec2 pixel, std::vector<Graphic*>& hits)
{
    const UiRect* rect = object.Rect();
    // Leaving here skips the whole subtree, not just this object.
    if (!rect || !rect->IsRunning() || (rect->_group && !rect->_group->blocksTouches))
        return;
    const bool isInside = rect->OnScreen().Contains(pixel);
    if (isInside)
        for (Graphic* graphic : rect->_graphics)
            if (graphic->isTouchTarget)
                hits.push_back(graphic);
    // Only a scroll view cuts off what lies outside it. Elsewhere a child that sticks out of its
    // parent can still be touched.
    if (isInside || !rect->_scroll)
        for (const SceneObject* child : object.Children())
            Collect(*child, pixel, hits);
}

bool Pointer::IsOverInterface(glm::vec2 pixel)
{
    static std::vector<Graphic*> hits; // asked in every frame, it keeps its memory
    hits.clear();
    for (const UiCanvas* canvas : UiCanvas::Shown())
        Collect(canvas->Object(), pixel, hits);
    return !hits.empty();
}

void Pointer::Process()
{
    const glm::vec2 position = Input::Pointer();
    PointerEvent event{position, gesture.pressedAt, position - gesture.last};
    if (Input::Scroll() != 0)
        Tell(Ref<PointerScrollHandler>(HandlerAbove<PointerScrollHandler>(TopmostAt(position))),
             [&](PointerScrollHandler& handler) { handler.OnScroll(event, Input::Scroll()); });

    if (Input::PointerWentDown())
    {
        const Graphic* touched = TopmostAt(position);
        gesture = {HandlerAbove<PointerClickHandler>(touched), HandlerAbove<PointerDragHandler>(touched), position,
                   position};
        gesture.touched = touched ? touched->Object().Rect() : nullptr;
        // Must be read before OnPointerDown, which may already shrink the button.
        if (gesture.touched)
            gesture.areaAtPress = gesture.touched->OnScreen();
        LastPress::Begin(touched);
        // The handler loses its click here, but a drag from the same press stays possible.
        if (touched && !LastPress::IsMeantFor(dynamic_cast<const Component*>(gesture.pressed.Get())))
            gesture.pressed = nullptr;
        // Built anew, because the event above still holds the start and the last place of the
        // gesture before.
        event = {position, position, {0, 0}};
        Tell(gesture.dragged, [&](PointerDragHandler& handler) { handler.OnDragPossible(event); });
        Tell(gesture.pressed, [&](PointerClickHandler& handler) { handler.OnPointerDown(event); });
        LastPress::Remember();
    }
    else if ((Input::PointerIsDown() || Input::PointerWentUp()) && position != gesture.last)
    {
        // Measured from the press, so slow motion adds up over many frames. Motion in the frame of
        // the release counts too, so a quick swipe still becomes a drag.
        if (!gesture.isDrag && gesture.dragged && glm::distance(position, gesture.pressedAt) > DragThreshold())
        {
            gesture.isDrag = true;
            // The click handler hears its release now. Cleared after that, it gets neither a
            // second one nor a click when the finger lifts.
            Tell(gesture.pressed, [&](PointerClickHandler& handler) { handler.OnPointerUp(event); });
            gesture.pressed = nullptr;
            Tell(gesture.dragged, [&](PointerDragHandler& handler) { handler.OnDragBegin(event); });
        }
        if (gesture.isDrag)
            Tell(gesture.dragged, [&](PointerDragHandler& handler) { handler.OnDrag(event); });
        gesture.last = position;
    }

    if (Input::PointerWentUp())
    {
        LastPress::End();
        // Emptied before the handlers run, so nothing they do leaves parts of this gesture to the
        // next press.
        const Gesture ended = std::exchange(gesture, {});
        Tell(ended.pressed, [&](PointerClickHandler& handler) { handler.OnPointerUp(event); });
        // Handlers are compared, not graphics: a press on a button's text and a release on its
        // background is still a click.
        if (ended.pressed &&
            HandlerAbove<PointerClickHandler>(TopmostAt(PlaceOfRelease(ended, position))) == ended.pressed)
            Tell(ended.pressed, [&](PointerClickHandler& handler) { handler.OnPointerClick(event); });
        if (ended.isDrag)
            Tell(ended.dragged, [&](PointerDragHandler& handler) { handler.OnDragEnd(event); });
    }
}
