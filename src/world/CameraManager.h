#pragma once

#include "engine/scene/Component.h"
#include "engine/view/Camera.h"
#include "engine/view/Collider.h"

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class BaseItemTappableUI;

/// The player's eyes and hands in a level: pans, glides and zooms the view, taps and drags what stands there, and moves
/// by script.
class CameraManager : public Component
{
public:
    static inline Ref<CameraManager> instance;

    /// What a dragged item hears in every frame.
    struct CameraEvent
    {
        glm::vec3 point; // on the ground, under the finger
        Ref<BaseItemScript> baseItem;
    };

    enum class RaycastTarget
    {
        BASE_ITEM,
        MERGE_BONUS_ITEM,
        GROUND,
        WORKER_ITEM,
        FLYER_ITEM,
        NOTIFICATION_ITEM,
        REGION,
        HUB
    };

    Ref<CameraView> movableCamera;
    float maxZoomY = 20, minZoomY = 3; // heights
    float screenEdgePanLimit = 10;     // width of the band at the border, as a part of the screen's height
    float screenEdgePanRate = 1;
    float scrollWheelCameraZoomSensitivity = 3;
    float pinchCameraZoomSensitivity = 0.1f;
    float cookingZoomInLevel = 32, cookingZoomOutLevel = 42;

    /// Looks at a point: at once, or over some seconds. A zoom is a distance along the view; below 0 the present one
    /// stays. The camera is locked on the way, and afterwards too unless it `shouldUnlockAtEnd`.
    void MoveCameraToLocation(const glm::vec3& location, float overTime = 0, float zoom = -1,
                              bool shouldUnlockAtEnd = true, bool returnToDefaultZoom = false,
                              std::function<void()> onFinish = nullptr);
    void MoveCameraToObject(const BaseItemScript& target, float overTime = 0, float zoom = -1,
                            bool shouldUnlockAtEnd = true, bool returnToDefaultZoom = false,
                            std::function<void()> onFinish = nullptr);
    Routine ZoomCameraOnItem(Ref<BaseItemScript> item, float zoom);
    /// Ends a move where it is and runs what was to follow it. The lock stays.
    void CancelCameraCoroutine();

    CameraView* CurrentCamera() const { return CameraView::Shown(); }
    void SwapViewToCamera(CameraView& toCamera);
    void SetCameraLocked(bool isLocked) { _isLocked = isLocked; }
    /// While touch is disabled the world answers to nobody. An item that is being dragged is put down first.
    void SetTouchDisabled(bool isTouchDisabled);
    void UpdateOrthoZoomFromY();
    void ShakeCamera(float amount = 0.5f, float duration = 0.5f);
    /// Whether the pointer is over the interface.
    bool IsUsingUI();

    BaseItemScript* ItemAt(glm::vec2 pixel) const;
    /// The point of the ground under a pixel; none beside the land.
    std::optional<glm::vec3> GroundAt(glm::vec2 pixel) const;

    DESCRIBE(CameraManager, (Component),
             (movableCamera, maxZoomY, minZoomY, screenEdgePanLimit, screenEdgePanRate,
              scrollWheelCameraZoomSensitivity, pinchCameraZoomSensitivity, cookingZoomInLevel, cookingZoomOutLevel))

private:
    bool _isLocked = false;
};
