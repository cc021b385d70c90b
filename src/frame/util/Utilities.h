#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>

class SceneObject;

namespace TV
{
class Utilities
{
public:
    static SceneObject& CreateInstance(const SceneObject& original, SceneObject* parent, bool isActive = true);

    /// At B, from the ray to A clockwise to the ray to C: from 0 up to 360 degrees.
    static float ClockwiseAngleOf3Points(glm::vec2 a, glm::vec2 b, glm::vec2 c);
    /// Where the player sees a point of the world, in pixels.
    static glm::vec2 GetScreenPosition(const glm::vec3& position);

    // What a player types into a field for numbers.
    static std::string CleanStringForFloat(const std::string& text);
    static std::string CleanStringForInt(const std::string& text);

    /// Halves go to the even neighbour.
    static int ToPercent(float value);
};
}
