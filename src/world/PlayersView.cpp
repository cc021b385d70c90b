/*
 * Judges where a world point falls on the screen and moves the camera only if needed.
 * BringIntoSight glides to points that are not well in sight, while PlayersZoom notes the viewing
 * distance when constructed and GiveBack restores it later.
 */
#include "world/PlayersView.h"

#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"

static float DistanceOfView()
{
    // Measures along the line of view down to height 0. From a height of 10 with a forward y of
    // -0.5 that is 20. The camera manager must exist, which the callers check first.
    const SceneObject& view = CameraManager::instance->movableCamera->Object();
    return -view.Position().y / view.Forward().y;
}

bool IsWellInSight(const glm::vec3& point, glm::vec2 around)
{
    // Parts of the screen's height. Above are the purse and the level, below is what somebody says.
    constexpr float above = 0.16f, below = 0.33f, beside = 0.2f;
    const Camera* camera = Camera::Main();
    if (!camera)
        return false;
    const glm::vec2 size = Screen::Size();
    for (const glm::vec2 corner : {around, -around})
    {
        const glm::vec2 pixel = camera->WorldToScreen(point + glm::vec3(corner.x, 0, corner.y));
        // The side margins are also parts of the height. On a screen of 2000 by 1000, x must lie
        // between 200 and 1800 and y between 330 and 840.
        if (pixel.x < beside * size.y || pixel.x > size.x - beside * size.y || pixel.y < below * size.y ||
            pixel.y > size.y - above * size.y)
            return false;
    }
    return !Pointer::IsOverInterface(camera->WorldToScreen(point));
}

bool IsInPicture(const glm::vec3& point)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return false;
    const glm::vec2 pixel = camera->WorldToScreen(point);
    // Clamping leaves a pixel unchanged only if it lies on the screen, edges included.
    return glm::clamp(pixel, glm::vec2(0), Screen::Size()) == pixel;
}

void BringIntoSight(const glm::vec3& point)
{
    constexpr float glideTime = 0.5f;
    const bool isExplained = AppInterface::UIManager->Object().FindBelow<TutorialPanelScript>();
    if (CameraManager::instance && !isExplained && !IsWellInSight(point))
        CameraManager::instance->MoveCameraToLocation(point, glideTime);
}

PlayersZoom::PlayersZoom()
{
    if (CameraManager::instance)
        _distance = DistanceOfView();
}

void PlayersZoom::GiveBack(const BaseItemScript& item) const
{
    constexpr float glideTime = 0.5f, noticeable = 0.5f;
    // A distance still at -1 means there was no camera to measure, so there is nothing to restore.
    // Differences of up to half a unit are left alone.
    if (CameraManager::instance && _distance > 0 && std::abs(DistanceOfView() - _distance) > noticeable)
        CameraManager::instance->MoveCameraToObject(item, glideTime, _distance);
}
