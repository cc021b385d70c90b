/*
 * Small independent helpers: making copies of objects, an angle and a screen position, and tidying
 * typed numbers.
 */
#include "frame/util/Utilities.h"

#include "engine/scene/SceneObject.h"
#include "engine/view/Camera.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

using TV::Utilities;

SceneObject& Utilities::CreateInstance(const SceneObject& original, SceneObject* parent, bool isActive)
{
    SceneObject& instance = Instantiate(original, parent);
    instance.SetActive(isActive);
    return instance;
}

float Utilities::ClockwiseAngleOf3Points(glm::vec2 a, glm::vec2 b, glm::vec2 c)
{
    const glm::vec2 u = a - b, v = c - b;
    const float cross = u.x * v.y - u.y * v.x;
    const float angle = glm::degrees(std::atan2(std::abs(cross), glm::dot(u, v)));
    // A positive cross product means that C lies counterclockwise of A, so the clockwise way is
    // the rest of the circle. With A at (1, 0), B at the origin and C at (0, 1), 90 becomes 270.
    // An angle of 0 stays 0 and never becomes 360.
    return cross >= 0 && angle > 0 ? 360 - angle : angle;
}

glm::vec2 Utilities::GetScreenPosition(const glm::vec3& position)
{
    return glm::vec2(Camera::Main()->WorldToScreen(position));
}

std::string Utilities::CleanStringForFloat(const std::string& text)
{
    const std::size_t digits = text.starts_with('-') ? 1 : 0;
    const bool isNumber =
        text.find_first_not_of("0123456789.", digits) == text.npos && std::count(text.begin(), text.end(), '.') <= 1;
    // Half-typed text such as "" or "-" passes unchanged, while "1.2.3" is replaced as a whole.
    return isNumber ? text : "0";
}

std::string Utilities::CleanStringForInt(const std::string& text)
{
    return text.empty() || text.find_first_of("0123456789") != text.npos ? text : "0";
}

int Utilities::ToPercent(float value)
{
    return int(std::nearbyint(value * 100));
}
