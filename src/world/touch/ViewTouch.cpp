/*
 * Turns touches, the pointer and the wheel into moves of the camera. Update first reads the
 * touches, and the panning and zooming steps work from what that stored. A pan shifts the view
 * against the finger's way over the ground and measures a velocity, which Glide carries on and
 * wears down once the pan has ended. While something is dragged, only the border of the screen
 * moves the view.
 */
#include "world/touch/ViewTouch.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "world/CameraManager.h"

namespace
{
constexpr float smallestMove = 0.05f; // on the ground
constexpr float slowestGlide = 3;     // a second
constexpr float glideStep = 1.f / 60; // of time: it grows slower by steps, however often the screen is drawn

glm::vec3 OnGround(const glm::vec3& direction)
{
    return glm::normalize(glm::vec3(direction.x, 0, direction.z));
}
}

void ViewTouch::Update(CameraManager& camera, bool isDragging)
{
    RefreshTouchValues(camera);
    if (isDragging)
        return UpdateScenePanOnEdge(camera);
    UpdateScenePan(camera);
    if (!camera.IsLocked())
        UpdateSceneZoom(camera);
}

void ViewTouch::RefreshTouchValues(const CameraManager& camera)
{
    const auto& touches = Input::Touches();
    const std::size_t count = touches.empty() ? Input::PointerIsDown() : touches.size();
    // Two or more fingers act as one, at the middle of the first two.
    _touchPosition = touches.size() > 1 ? (touches[0].position + touches[1].position) / 2.f : Input::Pointer();
    // The end of the last touch may have gone to a window.
    _touchCountChanged = count != 0 && (count != _previousTouchCount || Input::PointerWentDown());
    _previousTouchCount = count;
    _canPan = count > 0 && !camera.IsLocked();
}

void ViewTouch::Shift(CameraManager& camera, const glm::vec3& distance)
{
    SceneObject& view = camera.movableCamera->Object();
    view.SetPosition(view.Position() + distance);
    camera.ClampCamera();
}

// ---- Panning

void ViewTouch::UpdateScenePan(CameraManager& camera)
{
    if (!_canPan)
    {
        _isPanningSceneStarted = false;
        return;
    }
    const auto point = camera.GroundAt(_touchPosition);
    // Another number of fingers moves the touch point though no finger has moved. Both anchors
    // start afresh, or the view would leap by that distance.
    if (_touchCountChanged)
        _tapGroundStartPosition = _previousPanPoint = point;
    if (!_isPanningSceneStarted)
    {
        if (!point || !_tapGroundStartPosition || glm::distance(*point, *_tapGroundStartPosition) < smallestMove)
            return;
        _isPanningSceneStarted = true;
        // Without this the view would jump by the way the finger needed to start the pan.
        _previousPanPoint = point;
    }
    if (!point)
        return;
    if (!_previousPanPoint)
        _previousPanPoint = point;
    const glm::vec3 before = camera.movableCamera->Object().Position();
    // The anchor isn't moved on: once the view has shifted, the same ground lies under the finger
    // again.
    Shift(camera, *_previousPanPoint - *point);
    // Measured after the clamp, so a view held at its limit gathers no velocity. In the mix below
    // a frame of 1/240 second weighs a quarter, and one of 1/60 or longer replaces the old value.
    const glm::vec3 moved = camera.movableCamera->Object().Position() - before;
    // A mouse reports no move in many of the frames of a fast screen.
    if (Clock::frameTime > 0)
        _panVelocity = glm::mix(_panVelocity, moved / Clock::frameTime, std::min(1.f, Clock::frameTime / glideStep));
}

void ViewTouch::Glide(CameraManager& camera)
{
    if (_isPanningSceneStarted)
        return;
    if (camera.IsLocked() || _panVelocity == glm::vec3(0))
        return StopGliding();
    glm::vec3 way(0);
    // A frame of 1/20 second is cut into three parts with a slowdown before each; at 120 frames a
    // second only every other frame slows down.
    for (float left = Clock::frameTime, part; left > 0; left -= part, _untilSlower -= part)
    {
        if (_untilSlower <= 0)
            SlowDown();
        part = std::min(left, _untilSlower);
        way += _panVelocity * part;
    }
    Shift(camera, way);
}

void ViewTouch::SlowDown()
{
    _untilSlower = glideStep;
    dampeningTimer += glideStep;
    const bool isOver = glm::length(_panVelocity) < slowestGlide;
    // The share taken away grows with the timer: 12 a second becomes 11.8 in the first step, then
    // about 11.4. A speed below slowestGlide ends at once.
    _panVelocity *= isOver ? 0 : 1 - std::min(1.f, dampeningTimer / VelocityDampeningTime);
}

void ViewTouch::StopGliding()
{
    _panVelocity = glm::vec3(0);
    dampeningTimer = _untilSlower = 0;
}

void ViewTouch::UpdateScenePanOnEdge(CameraManager& camera) const
{
    const glm::vec2 screen = Screen::Size(), pointer = Input::Pointer();
    const float band = camera.screenEdgePanLimit * screen.y;
    const auto sense = [&](float at, float end) { return at < band ? -1.f : at > end - band ? 1.f : 0.f; };
    const float right = sense(pointer.x, screen.x), forward = sense(pointer.y, screen.y);
    if (!_canPan || (right == 0 && forward == 0))
        return;
    const SceneObject& view = camera.movableCamera->Object();
    Shift(camera, (OnGround(view.Forward()) * forward + view.Right() * right) *
                      (Clock::frameTime * camera.screenEdgePanRate * view.Position().y));
}

// ---- Zooming

void ViewTouch::UpdateSceneZoom(CameraManager& camera)
{
    float amount = Input::Scroll() * camera.scrollWheelCameraZoomSensitivity;
    const auto& touches = Input::Touches();
    if (touches.size() == 2)
    {
        const float distance = glm::distance(touches[0].position, touches[1].position);
        // The first frame of a pinch has no earlier distance and zooms by 0.
        amount = (distance - _previousPinchDistance.value_or(distance)) * camera.pinchCameraZoomSensitivity;
        _previousPinchDistance = distance;
    }
    else
        _previousPinchDistance.reset();

    if (amount != 0)
    {
        SceneObject& view = camera.movableCamera->Object();
        const glm::vec3 forward = view.Forward();
        const float height = view.Position().y;
        // The height is clamped, then turned back into a way along the view. At height 20, with
        // forward.y -0.8 and amount 5, wanted is 16 and the view moves 5; if minZoomY is 18, it
        // moves 2.5. A level view, with forward.y 0, would divide by zero.
        const float wanted = std::clamp(height + forward.y * amount, camera.minZoomY, camera.maxZoomY);
        view.SetPosition(view.Position() + forward * ((wanted - height) / forward.y));
    }
    camera.UpdateOrthoZoomFromY();
}
