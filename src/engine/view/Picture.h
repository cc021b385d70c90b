#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/view/RestingSize.h"

#include "engine/draw/SheetPart.h"
#include <glm/vec2.hpp>
#include <vector>

struct Lens;

/// A sprite that stands upright on the ground at its object's place, with a soft shadow.
class Picture : public Component
{
public:
    Sprite sprite;
    SheetPart part; // of a flipbook, or of what flows
    float size = 1; // height in world units, before the object's scale
    Color tint;
    bool isGrey = false;
    float shadow = 0.9f;     // width of the ground shadow as a part of the picture's; 0 has none
    Sprite patch;            // lies on the ground in place of the shadow
    bool hasContour = false; // a thin dark line around it, which sets it off from the ground
    Color outline{0, 0, 0, 0};
    glm::vec2 squash{1}; // stretches the picture about its foot
    float lift = 0;      // above the ground; the shadow stays
    float tilt = 0;      // degrees, clockwise
    float spin = 0;      // the same about its middle
    bool isFlipped = false;
    int order = 0; // a higher one is drawn above all lower ones; among equals the nearest is on top
    bool isTouchTarget = true;

    /// The topmost one that shows something at a pixel, of those that count.
    static const Picture* At(glm::vec2 pixel, bool (*counts)(const Picture&));

    DESCRIBE(Picture, (Component),
             (sprite, part, size, tint, isGrey, shadow, patch, hasContour, outline, squash, lift, tilt, spin, isFlipped,
              order, isTouchTarget))

private:
    friend class Animator;
    friend struct Stance;
    friend class WorldPicture;

    void OnEnabled() override { running.push_back(this); }
    void OnDisabled() override { std::erase(running, this); }
    bool Shows(glm::vec2 pixel, const Lens& lens) const;
    float Spin() const { return spin + _pose.spin; }

    static constexpr float contourWidth = 0.022f; // world units
    static constexpr float outlineWidth = 0.05f;  // as a part of the size

    /// What an animator adds to the fields above.
    struct Pose
    {
        float lift = 0, tilt = 0, spin = 0;
        glm::vec2 squash{1};
    };
    Pose _pose;
    RestingSize _restingSize;

    static inline std::vector<Picture*> running;
};
