#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>

/// A sprite that stands upright on the ground at its object's place, with a soft shadow.
class Picture : public Component
{
public:
    Sprite sprite;
    float size = 1; // height in world units, before the object's scale
    Color tint;
    bool isGrey = false;
    float shadow = 0.8f; // width of the ground shadow as a part of the size; 0 has none
    Color outline{0, 0, 0, 0};
    glm::vec2 squash{1}; // stretches the picture about its foot
    float lift = 0;      // above the ground; the shadow stays
    float tilt = 0;      // degrees, clockwise
    bool isFlipped = false;
    int order = 0; // among things at the same place; a higher one is drawn later

    DESCRIBE(Picture, (Component), (sprite, size, tint, isGrey, shadow, outline, squash, lift, tilt, isFlipped, order))

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
