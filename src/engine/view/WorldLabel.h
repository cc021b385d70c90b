#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

#include <string>

/// Text that stands in the world, facing the player.
class WorldLabel : public Component
{
public:
    std::string text;
    float size = 0.4f; // world units
    Color color;
    Color outline{0.353f, 0.275f, 0.196f, 1};

    void SetText(std::string value) { text = std::move(value); }

    DESCRIBE(WorldLabel, (Component), (text, size, color, outline, SetText))

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
