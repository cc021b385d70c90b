#pragma once

#include <glm/vec2.hpp>
#include <vector>

class Graphic;
class SceneObject;

/// Where the pointer meets the interface.
class Pointer
{
public:
    /// Touch targets under a pixel, the topmost first. What a group lets through, or awaits destruction, is not there.
    static std::vector<Graphic*> HitsAt(glm::vec2 pixel);
    static bool IsOverInterface(glm::vec2 pixel);

    /// Tells the interface what this frame's input does to it.
    static void Process();

private:
    static void Collect(const SceneObject& object, glm::vec2 pixel, std::vector<Graphic*>& hits);
};
