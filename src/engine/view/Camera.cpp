/*
 * Copies place, rotation and size from the chosen view in the late frame, and converts between
 * pixels and world units for an orthographic eye.
 */
#include "engine/view/Camera.h"

#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CameraView)
REGISTER_TYPE(Camera)

CameraView* CameraView::Shown()
{
    CameraView* shown = nullptr;
    for (CameraView* view : running)
        if (!shown || view->priority >= shown->priority)
            shown = view;
    return shown;
}

void Camera::OnLateFrame()
{
    const CameraView* view = CameraView::Shown();
    if (!view)
        return;
    Object().SetPosition(view->Object().Position());
    Object().SetRotation(view->Object().Rotation());
    orthographicSize = view->orthographicSize;
}

float Camera::PixelsPerUnit() const
{
    // A height of 720 pixels and a size of 5 give 72 pixels per unit.
    return Screen::Size().y / (2 * orthographicSize);
}

Ray Camera::ScreenPointToRay(glm::vec2 pixel) const
{
    const glm::vec2 offset = (pixel - Screen::Size() / 2.f) / PixelsPerUnit();
    const SceneObject& eye = Object();
    // Rays run parallel; the pixel moves the origin, not the direction.
    return {eye.Position() + eye.Right() * offset.x + eye.Up() * offset.y, eye.Forward()};
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& point) const
{
    const SceneObject& eye = Object();
    const glm::vec3 way = point - eye.Position();
    // Undoes ScreenPointToRay; without perspective, depth does not affect x and y.
    const glm::vec2 offset(glm::dot(way, eye.Right()), glm::dot(way, eye.Up()));
    return {Screen::Size() / 2.f + offset * PixelsPerUnit(), glm::dot(way, eye.Forward())};
}
