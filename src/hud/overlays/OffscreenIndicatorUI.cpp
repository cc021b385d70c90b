/*
 * Pins a tracked marker inside the screen's border while its point lies outside, and turns an
 * arrow towards that point. Track places the marker first; the clamp then overrides that place,
 * LeaveHud shifts it out from under the HUD, and PointFrom comes last because it measures the
 * direction from where the marker ended up.
 */
#include "hud/overlays/OffscreenIndicatorUI.h"

#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"

REGISTER_TYPE(OffscreenIndicatorUI::ScreenPart)
REGISTER_TYPE(OffscreenIndicatorUI)

void OffscreenIndicatorUI::TrackAndClampToScreen()
{
    Track();
    const ScreenPart& part = stayOnScreenBorderPercents;
    // The margin comes from the height on both axes: at 1920 by 1080 and 0.1 it is 108 each way.
    const glm::vec2 screen = Screen::Size(), margin(screenEdgeBorder * screen.y);
    const UiRect::Area border{glm::vec2(part.x, part.y) * screen, glm::vec2(part.width, part.height) * screen};
    const glm::vec2 place = Object().Position();

    // The margin plays no part in this test, only in the pinned place below.
    _isOffscreen = IsVisible() && OffscreenEnabled && !border.Contains(place);
    if (edgeArrowObject)
        edgeArrowObject->SetActive(_isOffscreen);
    if (_isOffscreen)
    {
        const glm::vec2 pinned = glm::clamp(place, border.corner + margin, border.corner + border.size - margin);
        Object().SetPosition({pinned, 0});
        // Undoes the shrinking by camera height that Track has just applied.
        Object().SetLocalScale(OriginalScale());
        LeaveHud();
        PointFrom(Object().Position(), place);
    }
}

void OffscreenIndicatorUI::LeaveHud()
{
    const UIManager* interface = AppInterface::UIManager;
    const GameOverlayHudMenu* hud = interface ? ActiveGameOverlayHudMenu() : nullptr;
    const UiRect* marker = edgeArrowObject ? edgeArrowObject->Rect() : nullptr;
    if (!hud || !marker)
        return;
    constexpr int steps = 40;
    const auto withTip = [marker]
    {
        const UiRect::Area area = marker->OnScreen();
        // Adds 30 percent on every side, so a width of 100 becomes 160, starting 30 earlier.
        return UiRect::Area{area.corner - 0.3f * area.size, 1.6f * area.size};
    };
    const glm::vec2 start = Object().Position(), middle = Screen::Size() / 2.f;
    // Moves in fortieths of the way to the middle and stops at the first place the HUD leaves
    // free, or after 39 steps.
    for (int step = 1; step < steps && hud->Covers(withTip()); ++step)
        Object().SetPosition({glm::mix(start, middle, float(step) / steps), 0});
}

void OffscreenIndicatorUI::PointFrom(glm::vec2 border, glm::vec2 to)
{
    const glm::vec2 way = to - border;
    // The angle is counted from straight up: a way of (1, 0) gives minus 90 degrees.
    if (edgeArrowObject)
        edgeArrowObject->SetRotation(glm::angleAxis(std::atan2(-way.x, way.y), glm::vec3(0, 0, 1)));
    if (edgeArrowIcon)
        edgeArrowIcon->SetRotation(glm::quat(1, 0, 0, 0));
}

void OffscreenIndicatorUI::OnTap()
{
    if (!_isOffscreen)
        ScreenSpaceItemUI::OnTap();
    else if (CameraManager::instance && TrackedPoint())
        CameraManager::instance->MoveCameraToLocation(TrackedPoint()->Position(), 0.5f);
}
