#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/view/Lens.h"
#include "engine/view/Picture.h"

/// How a picture of some height stands on the screen: it may be lifted and stretched, and leans about its foot.
struct Stance
{
    glm::vec2 ground, foot;
    glm::vec2 stretch;
    float degrees; // clockwise

    Stance(const Picture& picture, const Lens& lens, float height)
        : ground(lens.ToScreen(picture.Object().Position()) - glm::vec2(0, footDepth * height)),
          foot(ground + lens.y * (picture.lift + picture._pose.lift)), stretch(picture.squash * picture._pose.squash),
          degrees(picture.tilt + picture._pose.tilt)
    {
    }

    glm::vec2 Middle(glm::vec2 size) const
    {
        const float angle = glm::radians(degrees);
        return foot + glm::vec2(std::sin(angle), std::cos(angle)) * size.y / 2.f;
    }

private:
    static constexpr float footDepth = 0.2f; // the foot stands this much nearer than its place, as a part of the height
};
