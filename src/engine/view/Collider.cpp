/*
 * Finds the nearest box on a layer by taking the ray into each box's own space and intersecting
 * the spans between its pairs of sides.
 */
#include "engine/view/Collider.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Collider)

Collider::Hit Collider::Cast(const Ray& ray, std::string_view layer, float distance)
{
    Hit nearest;
    for (Collider* collider : running)
    {
        if (collider->Object().layer != layer)
            continue;
        const auto met = collider->Meet(ray);
        if (!met || *met > distance)
            continue;
        // The reach shrinks with each hit, so a farther box drops out whatever the order.
        distance = *met;
        nearest = {collider, ray.origin + ray.direction * distance};
    }
    return nearest;
}

std::optional<float> Collider::Meet(const Ray& ray) const
{
    // In the box's own space its sides lie along the axes.
    const SceneObject& object = Object();
    const glm::quat back = glm::conjugate(object.Rotation());
    const glm::vec3 from = back * (ray.origin - object.Position()) / object.Scale() - center;
    // Not normalized after scaling, so distances along it stay those of the world ray.
    const glm::vec3 way = back * ray.direction / object.Scale();
    // Starting from 0 leaves out what lies behind; a ray that begins inside is met at 0.
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis)
    {
        const float half = size[axis] / 2;
        if (std::abs(way[axis]) < 1e-6f)
        {
            // A ray parallel to these sides never crosses them and must already be between them.
            if (std::abs(from[axis]) > half)
                return std::nullopt;
            continue;
        }
        const float low = (-half - from[axis]) / way[axis], high = (half - from[axis]) / way[axis];
        enter = std::max(enter, std::min(low, high));
        leave = std::min(leave, std::max(low, high));
    }
    if (enter > leave)
        return std::nullopt;
    return enter;
}
