/*
 * Turns each frame's touches and the calls of scripts into moves of the view and handling of the
 * board. OnFrame gives input first to _boardTouch and then to _viewTouch, each told whether the
 * other is busy. The queries by pixel go through Cast, which asks pictures before colliders except
 * for land. Scripted moves go through Place, which keeps the zoom in step with the height, and
 * hold the lock on the way. A shake adds an offset to whatever position the view has.
 */
#include "world/CameraManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LastPress.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "items/design/DesignWindow.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/rewards/MergeBonusItem.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(CameraManager)

/// Signs and wishes stand on the board: the wheel zooms over them as beside them.
static bool IsWheelOverSign()
{
    // Counts while nothing is pressed, and if the first hit lies below the signs' parent; a sign
    // further down the list isn't enough.
    if (Input::Scroll() == 0 || Input::PointerIsDown() || !AppInterface::UIManager)
        return false;
    const auto hits = Pointer::HitsAt(Input::Pointer());
    const SceneObject* signs = AppInterface::UIManager->screenSpaceItemUIParent;
    return signs && !hits.empty() && hits.front()->Object().IsBelow(*signs);
}

void CameraManager::OnCreated()
{
    instance = this;
}

// ---- The frame

void CameraManager::OnFrame()
{
    if (_isTouchDisabled)
        return;
    // A new press catches a gliding view, and a glide must not go on while another camera is
    // shown.
    if (Input::PointerWentDown() || CurrentCamera() != movableCamera)
        _viewTouch.StopGliding();
    UpdateTouch();
    _viewTouch.Glide(*this);
}

void CameraManager::UpdateTouch()
{
    // The frame of the release still counts as pressed, so that a press begun on the interface
    // doesn't end as a tap on the board.
    const bool isPressed = Input::PointerIsDown() || Input::PointerWentUp();
    if (!GameLevel::Current || (isPressed && LastPress::IsForInterface()) || (IsUsingUI() && !IsWheelOverSign()))
        return;

    _boardTouch.Update(*this, _viewTouch.HasPanStarted());
    if (movableCamera && CurrentCamera() == movableCamera)
        _viewTouch.Update(*this, _boardTouch.IsDragging());
}

bool CameraManager::IsUsingUI()
{
    // A drag or pan under way goes on across the interface.
    if (_boardTouch.IsDragging() || _viewTouch.HasPanStarted())
        return false;
    // The hit test runs at most once in a frame: the exchange stores this frame's number and
    // compares the old one.
    if (std::exchange(_lastFrameRecalc, Clock::frame) != Clock::frame)
        _isOverUI = Pointer::IsOverInterface(Input::Pointer());
    return _isOverUI;
}

void CameraManager::SetTouchDisabled(bool isTouchDisabled)
{
    if (isTouchDisabled)
    {
        PutDown();
        _viewTouch.StopGliding();
    }
    _isTouchDisabled = isTouchDisabled;
}

void CameraManager::OnApplicationFocus(bool hasFocus)
{
    if (!hasFocus)
        PutDown();
}

// ---- What is under the finger

/// An item in the shade doesn't answer, but hides others. While the town is designed, what stands on a plinth hides
/// none.
static bool CanBeTouched(const Picture& picture)
{
    const auto* collider = picture.FindAbove<Collider>();
    return collider && (collider->Find<BaseItemScript>() ? !DesignWindow::IsDesignMode() : collider->IsRunning());
}

Collider::Hit CameraManager::Cast(glm::vec2 pixel, RaycastTarget target)
{
    // In the order of RaycastTarget, which serves as the index.
    static constexpr const char* layers[] = {"BaseItemCollider", "MergeBonusItemCollider", "GroundCollider",
                                             "WorkerCollider",   "FlyerCollider",          "NotificationCollider",
                                             "RegionLayer",      "BattleHubLayer"};
    const Camera* camera = Camera::Main();
    if (!camera)
        return {};
    const std::string_view layer = layers[std::size_t(target)];
    pixel = glm::clamp(pixel, glm::vec2(0), Screen::Size());
    const bool isLand = target == RaycastTarget::GROUND || target == RaycastTarget::REGION;
    if (const Picture* picture = isLand ? nullptr : Picture::At(pixel, CanBeTouched))
    {
        // A picture on the wanted layer answers if its collider runs and ends the search if not.
        // One on another layer ends it if it runs; otherwise the ray decides. So an item in the
        // shade stops a search for its own layer, but not one for NOTIFICATION_ITEM.
        auto* seen = picture->FindAbove<Collider>();
        const bool isWanted = seen->Object().layer == layer;
        if (isWanted && seen->IsRunning())
            return {seen, seen->Object().Position()};
        if (isWanted || seen->IsRunning())
            return {};
    }
    return Collider::Cast(camera->ScreenPointToRay(pixel), layer);
}

BaseItemScript* CameraManager::ItemAt(glm::vec2 pixel) const
{
    // Workers come first, so one wins over an item where the ray could meet both.
    for (const RaycastTarget target : {RaycastTarget::WORKER_ITEM, RaycastTarget::BASE_ITEM})
        if (const auto hit = Cast(pixel, target))
            if (auto* item = hit.collider->FindAbove<BaseItemScript>())
                return item;
    return nullptr;
}

MergeBonusItem* CameraManager::MergeBonusItemAt(glm::vec2 pixel) const
{
    const auto hit = Cast(pixel, RaycastTarget::MERGE_BONUS_ITEM);
    return hit ? hit.collider->Find<MergeBonusItem>() : nullptr;
}

BaseItemTappableUI* CameraManager::NotificationAt(glm::vec2 pixel) const
{
    const auto hit = Cast(pixel, RaycastTarget::NOTIFICATION_ITEM);
    auto* tappable = hit ? hit.collider->FindAbove<BaseItemTappableUI>() : nullptr;
    // Fog lies flat, and what stands before it rises into its picture.
    return dynamic_cast<TapToClear*>(tappable) && ItemAt(pixel) ? nullptr : tappable;
}

UnlockArea* CameraManager::RegionAt(glm::vec2 pixel) const
{
    const auto hit = Cast(pixel, RaycastTarget::REGION);
    return hit ? hit.collider->FindAbove<UnlockArea>() : nullptr;
}

std::optional<glm::vec3> CameraManager::GroundAt(glm::vec2 pixel) const
{
    const auto hit = Cast(pixel, RaycastTarget::GROUND);
    return hit ? std::optional(hit.point) : std::nullopt;
}

// ---- Moves by script

void CameraManager::MoveCameraToLocation(const glm::vec3& location, float overTime, float zoom, bool shouldUnlockAtEnd,
                                         bool, std::function<void()> onFinish)
{
    const SceneObject& view = movableCamera->Object();
    const glm::vec3 forward = view.Forward();
    // Below 0, zoom gives way to the distance along the view to the location's height, which keeps
    // the camera's height: from y 10 with forward.y -0.5 to ground at 0 it is (0 - 10) / -0.5 =
    // 20. A level view has no such distance and takes 0.
    const float distance = zoom >= 0 ? zoom : forward.y ? (location.y - view.Position().y) / forward.y : 0;
    const glm::vec3 target = location - forward * std::max(0.f, distance);

    // What follows the move before this one may start yet another; that gives way as well.
    for (int i = 0; i < 8 && _move.IsRunning(); ++i)
        CancelCameraCoroutine();
    // Set after the loop, because a callback run there may have changed the lock.
    _isLocked = true;
    _viewTouch.StopGliding();
    if (overTime > 0)
    {
        currentCameraOnFinish = std::move(onFinish);
        _move = Run(Move(target, overTime, shouldUnlockAtEnd));
        return;
    }
    Place(target);
    _isLocked = !shouldUnlockAtEnd;
    if (onFinish)
        onFinish();
}

void CameraManager::MoveCameraToObject(const BaseItemScript& target, float overTime, float zoom, bool shouldUnlockAtEnd,
                                       bool returnToDefaultZoom, std::function<void()> onFinish)
{
    MoveCameraToLocation(target.GetPosition(), overTime, zoom, shouldUnlockAtEnd, returnToDefaultZoom,
                         std::move(onFinish));
}

Routine CameraManager::Move(glm::vec3 target, float overTime, bool shouldUnlockAtEnd)
{
    const glm::vec3 start = movableCamera->Object().Position();
    // With 0.5 seconds and frames of 0.25 the view stands at the start, then at half the way; the
    // Place after the loop brings it to the end.
    for (float passed = 0; passed < overTime; passed += Clock::frameTime)
    {
        Place(glm::mix(start, target, passed / overTime));
        co_await NextFrame();
    }
    Place(target); // however long the last frame was
    // Unlocks before the callback runs, so that the callback can lock the view again.
    if (shouldUnlockAtEnd)
        _isLocked = false;
    CancelCameraCoroutine();
}

void CameraManager::CancelCameraCoroutine()
{
    _move.Stop();
    // Emptied before the call, so that a callback that starts another move can leave its own here,
    // and none runs twice.
    if (const auto onFinish = std::exchange(currentCameraOnFinish, nullptr))
        onFinish();
}

Routine CameraManager::ZoomCameraOnItem(Ref<BaseItemScript> item, float zoom)
{
    if (!instance)
        co_return;
    if (item)
        instance->MoveCameraToObject(*item, 0.5f, zoom);
    co_await Seconds(0.5f);
}

void CameraManager::Place(const glm::vec3& position)
{
    movableCamera->Object().SetPosition(position);
    UpdateOrthoZoomFromY();
}

void CameraManager::UpdateOrthoZoomFromY()
{
    movableCamera->orthographicSize = movableCamera->Object().Position().y / 2;
}

void CameraManager::ClampCamera()
{
    SceneObject& view = movableCamera->Object();
    const glm::vec3 forward = view.Forward(), position = view.Position();
    if (forward.y >= 0 || !GameLevel::Current)
        return;
    // The point at height 0 in the middle of the view. The camera moves by what clamping changes
    // there: with land up to x = 30 and a middle at 33 it goes back by 3, and its height stays.
    const glm::vec3 middle = position - forward * (position.y / forward.y);
    const CellRect& bounds = GameLevel::Current->Ground->nodeBounds;
    const glm::vec3 low(bounds.min.x, 0, bounds.min.y), size(bounds.size.x, 0, bounds.size.y);
    view.SetPosition(position + glm::clamp(middle, low, low + size) - middle);
}

void CameraManager::SwapViewToCamera(CameraView& toCamera)
{
    // Lowered first, so that swapping to the camera already shown still leaves it at 10.
    if (CameraView* shown = CurrentCamera())
        shown->priority = 0;
    toCamera.priority = 10;
}

// ---- Shaking

void CameraManager::ShakeCamera(float amount, float duration)
{
    _shakeAmount = amount;
    _shakeDuration = duration;
    // A running shake takes up the new values; a second one would fight it over the resting place.
    if (!_shake.IsRunning())
        _shake = Run(Shake());
}

/// Whoever moves the view meanwhile, a hand or a script, has the last word on where it comes to rest.
Routine CameraManager::Shake()
{
    SceneObject& view = movableCamera->Object();
    glm::vec3 atRest = view.LocalPosition(), shown = atRest;
    for (; _shakeDuration > 0.01f; _shakeDuration -= Clock::frameTime)
    {
        // A position other than the one set last comes from somebody else and becomes the new
        // place of rest. Offsets start from there and so don't add up.
        if (view.LocalPosition() != shown)
            atRest = view.LocalPosition();
        shown = atRest + Random::InsideUnitSphere() * _shakeAmount;
        view.SetLocalPosition(shown);
        co_await NextFrame();
    }
    _shakeDuration = 0;
    if (view.LocalPosition() == shown)
        view.SetLocalPosition(atRest);
}
