#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>

class Graphic;
class Image;

/// One reward of a newly opened region.
class RewardItemInfoCell : public Component
{
public:
    Ref<Image> icon;
    Ref<Graphic> background;

    /// To a point of the screen, where it is gone.
    void LerpToPositionAndFadeOut(const glm::vec3& position, float totalTime) { Run(FadeTo(position, totalTime)); }

    DESCRIBE(RewardItemInfoCell, (Component), (icon, background))

private:
    Routine FadeTo(glm::vec3 position, float totalTime);
};
