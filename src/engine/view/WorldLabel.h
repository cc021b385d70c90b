#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"
#include "engine/view/RestingSize.h"

#include <string>
#include <vector>

/// Rich text that stands in the world, facing the player, above everything else there.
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
    friend class WorldPicture;

    void OnEnabled() override { running.push_back(this); }
    void OnDisabled() override { std::erase(running, this); }

    RestingSize _restingSize;

    static inline std::vector<WorldLabel*> running;
};
