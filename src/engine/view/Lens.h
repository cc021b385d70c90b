#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/view/Camera.h"

/// How the world lies on the screen in this frame. The view is orthographic, so four vectors say it all.
struct Lens
{
    glm::vec2 origin;  // whole pixels, so that everything moves together
    glm::vec2 x, y, z; // pixels of one world unit along each axis
    float pixelsPerUnit;

    explicit Lens(const Camera& camera)
        : origin(glm::round(glm::vec2(camera.WorldToScreen({0, 0, 0})))), x(Axis(camera, {1, 0, 0})),
          y(Axis(camera, {0, 1, 0})), z(Axis(camera, {0, 0, 1})), pixelsPerUnit(camera.PixelsPerUnit())
    {
    }

    /// The same view from further away or nearer.
    Lens At(float newPixelsPerUnit) const
    {
        Lens lens(*this);
        for (glm::vec2* axis : {&lens.x, &lens.y, &lens.z})
            *axis *= newPixelsPerUnit / pixelsPerUnit;
        lens.pixelsPerUnit = newPixelsPerUnit;
        return lens;
    }

    glm::vec2 ToScreen(const glm::vec3& point) const { return origin + x * point.x + y * point.y + z * point.z; }

private:
    /// Where the camera stands makes no difference, not even by a rounding: the land would be drawn anew.
    static glm::vec2 Axis(const Camera& camera, const glm::vec3& axis)
    {
        const SceneObject& eye = camera.Object();
        return glm::vec2(glm::dot(axis, eye.Right()), glm::dot(axis, eye.Up())) * camera.PixelsPerUnit();
    }
};
