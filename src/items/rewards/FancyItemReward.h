#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <glm/vec3.hpp>

class BaseItemScript;
class Image;

/// A reward that shows itself for a moment before it drops.
class FancyItemReward : public Component
{
public:
    Ref<SceneObject> dooberFrom; // where it drops; a piece on the screen drops at what it follows
    float lifetime = 1.5f;
    Ref<Image> icon;

    void Populate(const BaseItemScript& item, std::function<void(const glm::vec3&)> dooberAction);

    DESCRIBE(FancyItemReward, (Component), (dooberFrom, lifetime, icon))

private:
    Routine DropLater(std::function<void(const glm::vec3&)> dooberAction);
};
