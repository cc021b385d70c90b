#pragma once

#include "engine/scene/Component.h"
#include "engine/view/Camera.h"
#include "engine/view/Collider.h"
#include "world/touch/BoardTouch.h"
#include "world/touch/ViewTouch.h"

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class BaseItemTappableUI;
class MergeBonusItem;
class UnlockArea;

/// The player's eyes and hands in a level: it moves the view by script and hands each frame's touches to those who know
/// what they mean, `BoardTouch` for what stands there and `ViewTouch` for the view itself.
class CameraManager : public Component
{
public:
    /// What a ray can look for; each has a layer of colliders.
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

    static inline Ref<CameraManager> instance;

    Ref<CameraView> movableCamera;
    float maxZoomY = 20, minZoomY = 3; // heights
    float screenEdgePanLimit = 10;     // width of the band at the border, as a part of the screen's height
    float screenEdgePanRate = 1;
    float scrollWheelCameraZoomSensitivity = 3;
    float pinchCameraZoomSensitivity = 0.1f;
    float cookingZoomInLevel = 32, cookingZoomOutLevel = 42; // distances

    /// Looks at a point: at once, or over some seconds. A zoom is a distance along the view; below 0 the present one
    /// stays. The camera is locked on the way, and afterwards too unless it `shouldUnlockAtEnd`.
    void MoveCameraToLocation(const glm::vec3& location, float overTime = 0, float zoom = -1,
                              bool shouldUnlockAtEnd = true, bool returnToDefaultZoom = false,
                              std::function<void()> onFinish = nullptr);
    void MoveCameraToObject(const BaseItemScript& target, float overTime = 0, float zoom = -1,
                            bool shouldUnlockAtEnd = true, bool returnToDefaultZoom = false,
                            std::function<void()> onFinish = nullptr);
    /// At once where there is no camera.
    static Routine ZoomCameraOnItem(Ref<BaseItemScript> item, float zoom);
    /// Ends a move where it is and runs what was to follow it. The lock stays.
    void CancelCameraCoroutine();

    CameraView* CurrentCamera() const { return CameraView::Shown(); }
    void SwapViewToCamera(CameraView& toCamera);
    /// At its end a window may open.
    bool IsMoving() const { return _move.IsRunning(); }
    bool IsLocked() const { return _isLocked; }
    void SetCameraLocked(bool isLocked) { _isLocked = isLocked; }
    /// The player looks as they like: no script moves the view, and no scene is played.
    bool IsPlayersOwnView() const { return !_isLocked && !_isTouchDisabled; }
    void UpdateOrthoZoomFromY();
    /// Moves the view back when its middle has left the level.
    void ClampCamera();
    void ShakeCamera(float amount = 0.5f, float duration = 0.5f);

    /// While touch is disabled the world answers to nobody.
    void SetTouchDisabled(bool isTouchDisabled);
    /// Puts down what is being dragged.
    void PutDown() { _boardTouch.PutDown(); }
    /// Whether the pointer is over the interface.
    bool IsUsingUI();

    // What is under a pixel: whose picture is seen there, or whose collider reaches there where none is.
    static Collider::Hit Cast(glm::vec2 pixel, RaycastTarget target);
    BaseItemScript* ItemAt(glm::vec2 pixel) const;
    MergeBonusItem* MergeBonusItemAt(glm::vec2 pixel) const;
    /// Bubbles, clouds and others that are no items.
    BaseItemTappableUI* NotificationAt(glm::vec2 pixel) const;
    UnlockArea* RegionAt(glm::vec2 pixel) const;
    /// None beside the land.
    std::optional<glm::vec3> GroundAt(glm::vec2 pixel) const;

    DESCRIBE(CameraManager, (Component),
             (movableCamera, maxZoomY, minZoomY, screenEdgePanLimit, screenEdgePanRate,
              scrollWheelCameraZoomSensitivity, pinchCameraZoomSensitivity, cookingZoomInLevel, cookingZoomOutLevel))

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnApplicationFocus(bool hasFocus) override;

    void UpdateTouch();
    void Place(const glm::vec3& position);
    Routine Move(glm::vec3 target, float overTime, bool shouldUnlockAtEnd);
    Routine Shake();

    BoardTouch _boardTouch;
    ViewTouch _viewTouch;
    bool _isLocked = false;
    bool _isTouchDisabled = false;

    std::int64_t _lastFrameRecalc = -1;
    bool _isOverUI = false;

    RoutineHandle _move;
    std::function<void()> currentCameraOnFinish;

    RoutineHandle _shake;
    float _shakeAmount = 0, _shakeDuration = 0;
};
