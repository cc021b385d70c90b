#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/view/Lens.h"
#include "engine/view/Picture.h"

/// How a picture of some height stands on the screen: it may be lifted and stretched, and leans about its foot.
struct Stance
{
    float sunk; // below the ground, which hides all but what hovers above everything
    glm::vec2 ground, foot;
    glm::vec2 stretch;
    float degrees; // clockwise

    Stance(const Picture& picture, const Lens& lens, float height)
        : sunk(picture.order == 0 ? std::max(0.f, -picture.Object().Position().y) * lens.y.y : 0),
          ground(lens.ToScreen(picture.Object().Position()) + glm::vec2(0, sunk - footDepth * height)),
          foot(ground - glm::vec2(0, sunk) + lens.y * (picture.lift + picture._pose.lift)),
          stretch(picture.squash * picture._pose.squash), degrees(picture.tilt + picture._pose.tilt)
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
