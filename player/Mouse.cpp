/*
 * Turns a player's wishes into pointer moves on DrivenGame. The pattern is the same throughout:
 * bring the target into view, search around it with SpotNear for a pixel where it is really on
 * top, then touch, count and rest. Pixels are measured as the camera and the interface give them,
 * and pass through FromTop just before they reach the game. Since Rest lets the game run on,
 * targets are held in a Ref and checked again after each step that may have rested.
 */
#include "Mouse.h"

#include "Sight.h"
#include "app/DrivenGame.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemTappableUI.h"
#include "world/CameraManager.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

namespace
{
// A brisk person's pace, in seconds.
constexpr float afterPress = 2, afterTap = 2.5f, afterDrag = 3;
constexpr float farthestDrag = 5; // cells
constexpr float usualCell = 80;   // pixels

using Sight::FromTop;

glm::vec2 PixelOf(glm::vec3 point)
{
    return Camera::Main()->WorldToScreen(point);
}

glm::vec2 MiddleOf(const UiRect::Area& area)
{
    return area.corner + area.size / 2.f;
}

/// Right of the quest card.
glm::vec2 MiddleOfView()
{
    // On a screen of 1000 by 500 this is (560, 240).
    return glm::vec2(Screen::Size()) * glm::vec2(0.56f, 0.48f);
}

bool IsOnBoard(glm::vec2 pixel)
{
    return Sight::IsOnScreen(pixel) && !Pointer::IsOverInterface(pixel) &&
           !CameraManager::instance->MergeBonusItemAt(pixel);
}

bool Shows(glm::vec2 pixel, const BaseItemScript* item)
{
    const CameraManager& camera = *CameraManager::instance;
    // The item must be the one found at that pixel, with no sign or marker in front that would
    // take the tap.
    return IsOnBoard(pixel) && camera.ItemAt(pixel) == item && !camera.NotificationAt(pixel);
}

/// Fog counts: a drag on it buys nothing.
bool IsBareLand(glm::vec2 pixel)
{
    const BaseItemTappableUI* thing = CameraManager::instance->NotificationAt(pixel);
    return IsOnBoard(pixel) && !CameraManager::instance->ItemAt(pixel) &&
           (!thing || dynamic_cast<const TapToClear*>(thing));
}

std::optional<glm::vec2> SpotNear(glm::vec2 pixel, float step, const std::function<bool(glm::vec2)>& isGood)
{
    // Takes the first offset that passes. With a step of 14, for example, the offset (2, -1) tries
    // the pixel 28 to the right and 14 down the axis.
    for (const glm::ivec2 offset : GroundManager::SpiralGridPoints(0, 0, 4))
        if (const glm::vec2 spot = pixel + glm::vec2(offset) * step; isGood(spot))
            return spot;
    return {};
}

std::optional<glm::vec2> SpotOn(const SceneObject& button)
{
    const UiRect::Area area = button.Rect()->OnScreen();
    // The step follows the button's shorter side, so 200 by 60 is searched every 6 pixels and
    // small buttons aren't stepped over.
    return SpotNear(MiddleOf(area), std::min(area.size.x, area.size.y) / 10,
                    [&](glm::vec2 pixel)
                    {
                        const auto hits = Pointer::HitsAt(pixel);
                        const auto* inner = hits.empty() ? nullptr : hits.front()->FindAbove<Button>();
                        // If the topmost part belongs to a button, that must be this one or one
                        // around it, so a smaller button nested inside it is avoided. Without any
                        // button there, the part itself must lie within this one.
                        return Sight::IsOnScreen(pixel) && !hits.empty() &&
                               (inner ? button.IsBelow(inner->Object()) : hits.front()->Object().IsBelow(button));
                    });
}
}

// ---- The interface

bool Mouse::Press(const std::string& name)
{
    const auto found = Sight::Buttons(name);
    // A press rests, and buttons further down the list may vanish meanwhile. The Refs let the loop
    // skip those.
    const std::vector<Ref<SceneObject>> buttons(found.begin(), found.end());
    return std::ranges::any_of(buttons, [this](const SceneObject* button) { return button && Press(*button); });
}

bool Mouse::Press(const SceneObject& button)
{
    const Ref<SceneObject> kept = const_cast<SceneObject*>(&button);
    // Each turn either clicks or scrolls one notch. The bound ends the search in a list that never
    // uncovers the button.
    for (int turns = 0; kept && turns < 12; ++turns)
        if (const auto spot = SpotOn(button))
            return Click(*spot, button.Name(), afterPress), true;
        else if (!ScrollTo(button))
            break;
    return false;
}

bool Mouse::ScrollTo(const SceneObject& button)
{
    const auto* list = button.FindAbove<ScrollView>();
    if (!list)
        return false;
    const UiRect::Area view = list->Object().Rect()->OnScreen();
    const glm::vec2 target = MiddleOf(button.Rect()->OnScreen()), way = target - MiddleOf(view);
    const auto hits = Pointer::HitsAt(MiddleOf(view));
    // If the middle is already in view, something else covers the button and scrolling won't help.
    // If the list itself is covered, the wheel wouldn't reach it.
    if (view.Contains(target) || hits.empty() || !hits.front()->Object().IsBelow(list->Object()))
        return false;
    _game.MoveTo(FromTop(MiddleOf(view)));
    // A button above the view, or to the left in a sideways list, needs "scroll 1". With the
    // view's middle at 300 and the button at 420, way.y is 120 and the list scrolls up.
    _game.Play((list->vertical ? way.y > 0 : way.x < 0) ? "scroll 1" : "scroll -1");
    Rest(1, 0.05f);
    return true;
}

void Mouse::Escape()
{
    Count("Escape");
    _game.Play("key escape");
    Rest(afterPress);
}

// ---- The board

bool Mouse::Tap(const BaseItemScript& item)
{
    const Ref<BaseItemScript> kept = const_cast<BaseItemScript*>(&item);
    // Copied now, because the item may be gone after the zoom.
    const std::string name = item.Name();
    ZoomTo(usualCell);
    if (!kept)
        return false;
    return TapNear(
        item.GetPosition(), [&](glm::vec2 pixel) { return kept && Shows(pixel, kept); }, name);
}

bool Mouse::Tap(const BaseItemTappableUI& thing, glm::vec3 point)
{
    const auto hits = [&](glm::vec2 pixel)
    {
        // A cloud's price sign is part of the interface, so a hit there counts for a cloud.
        // Anything else of the interface blocks the tap.
        if (const auto parts = Pointer::HitsAt(pixel); !parts.empty())
            return dynamic_cast<const TapToClear*>(&thing) && parts.front()->FindAbove<InteractionCostUI>();
        return IsOnBoard(pixel) && CameraManager::instance->NotificationAt(pixel) == &thing;
    };
    return TapNear(point, hits, "Sign");
}

bool Mouse::TapNear(glm::vec3 point, const PixelTest& hits, const std::string& name)
{
    // The first try moves the view little and is often enough. The second brings the point close
    // to the middle, away from what covers the edges.
    for (const float leeway : {0.25f, 0.05f})
    {
        BringIntoView(point, leeway);
        // The level may have been left while the view was dragged.
        if (!CameraManager::instance)
            break;
        if (const auto spot = SpotNear(PixelOf(point + glm::vec3(0, 0.3f, 0)), 14, hits))
            return Click(*spot, name, afterTap), true;
    }
    return false;
}

bool Mouse::Carry(const BaseItemScript& item, glm::ivec2 cell)
{
    const Ref<BaseItemScript> kept = const_cast<BaseItemScript*>(&item);
    ZoomTo(usualCell);
    if (!kept)
        return false;
    const glm::vec3 from = item.GetPosition();
    glm::vec3 to = GridUtil::ToCenter(cell);
    if (glm::distance(from, to) > farthestDrag)
    {
        // Stops one cell short of the longest drag. Over a distance of 12 the first leg is 4
        // cells, and further calls do the rest.
        const glm::ivec2 onTheWay = GridUtil::ToGridPoint(from + glm::normalize(to - from) * (farthestDrag - 1));
        // Here SpotNear searches cells, not pixels, for one that can take the item. A stop that
        // isn't at least one cell nearer is refused, so that repeated calls don't wander about.
        const auto rest = SpotNear(onTheWay, 1, [&](glm::ivec2 near) { return item.IsPositionValid(near); });
        if (!rest || glm::distance(GridUtil::ToCenter(*rest), to) > glm::distance(from, to) - 1)
            return false;
        to = GridUtil::ToCenter(*rest);
    }
    // Centres the middle of the way, so that both ends are likely to be on screen.
    BringIntoView((from + to) / 2.f, 0.08f);
    const auto grip = SpotNear(PixelOf(from), 10, [&](glm::vec2 pixel) { return kept && Shows(pixel, kept); });
    if (!grip)
        return false;
    Count("Drag" + item.Name());
    // The drop is shifted as much as the grip is. An item at (400, 300) held at (410, 300) and
    // bound for (560, 300) is let go at (570, 300). True means that the drag was made, not that
    // the item landed.
    _game.Drag(FromTop(*grip), FromTop(*grip + PixelOf(to) - PixelOf(from)));
    Rest(afterDrag);
    return true;
}

void Mouse::BringIntoView(glm::vec3 point, float leeway)
{
    const glm::vec2 screen(Screen::Size());
    for (int drags = 0; drags < 12 && CameraManager::instance; ++drags)
    {
        const glm::vec2 way = MiddleOfView() - PixelOf(point), share = glm::abs(way) / screen;
        const float farthest = std::max(share.x, share.y);
        // A single drag covers at most 0.55 of the screen. A point 1100 pixels off on a width of
        // 1000 has a share of 1.1, so half the way is dragged and the next round measures again.
        if (farthest <= leeway || !Pan(way * std::min(1.f, 0.55f / farthest)))
            return;
    }
}

void Mouse::ZoomTo(float pixelsOfACell)
{
    const auto cell = [] { return PixelOf({1, 0, 0}).x - PixelOf({0, 0, 0}).x; };
    // Ends once a notch changes a cell by no more than a pixel, which means that the wheel has
    // reached its limit.
    for (float before = 0; CameraManager::instance && std::abs(cell() - before) > 1;)
    {
        const bool isTooFar = (before = cell()) < pixelsOfACell;
        // Within a quarter of the wanted size nothing is done: for 80 pixels that is from 60 to
        // 100.
        const auto spot =
            std::abs(before / pixelsOfACell - 1) > 0.25f ? SpotNear(MiddleOfView(), 40, IsOnBoard) : std::nullopt;
        if (!spot)
            return;
        _game.MoveTo(FromTop(*spot));
        _game.Play(isTooFar ? "scroll 1" : "scroll -1");
        Rest(0.5f, 0.1f);
    }
}

bool Mouse::Pan(glm::vec2 pixels)
{
    // Starts half the way back, so that the drag is centred on the view. Bare land is needed, or
    // an item would be dragged instead.
    const auto grip = SpotNear(MiddleOfView() - pixels / 2.f, 40, IsBareLand);
    if (!grip)
        return false;
    const glm::vec3 before = LevelItems::CameraPosition();
    _game.MoveTo(FromTop(*grip));
    _game.Press(true);
    for (const float part : {0.3f, 0.6f, 1.f, 1.f, 1.f, 1.f}) // it comes to rest, or the view would glide on
        _game.MoveTo(FromTop(*grip + pixels * part));
    _game.Press(false);
    Rest(0.5f);
    // Judged by the camera, not by the drag: at the edge of the land it stays put, and
    // BringIntoView gives up.
    return glm::distance(before, LevelItems::CameraPosition()) > 0.1f;
}

// ---- Time

void Mouse::Click(glm::vec2 pixel, const std::string& name, float pause)
{
    // Counted before the tap, so that beforeMove is told while the target still stands.
    Count(name);
    _game.Tap(FromTop(pixel));
    Rest(pause);
}

void Mouse::Count(const std::string& name)
{
    ++_moves;
    if (beforeMove)
        beforeMove(name);
}

void Mouse::Rest(float seconds, float secondsOfFrame)
{
    // The frame time is changed for this wait alone and then put back, because other moves rely on
    // it. SecondsPlayed adds up these rests and leaves out the moves themselves.
    const float usual = std::exchange(_game.frameTime, secondsOfFrame);
    _game.Wait(seconds);
    _game.frameTime = usual;
    _seconds += double(seconds);
}
