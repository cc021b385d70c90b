/*
 * Converts between world points and grid cells, shifting footprints of even size by half a cell
 * because their centre lies on a cell border.
 */
#include "world/GridUtil.h"

#include <cmath>

namespace
{
float Half(int size)
{
    return size % 2 ? 0.f : 0.5f;
}
}

int GridUtil::Round(float value)
{
    constexpr float farthest = 1e9f; // what lies beyond, or nowhere, is as good as there
    return int(std::lrint(value > -farthest ? std::min(value, farthest) : -farthest));
}

glm::ivec2 GridUtil::ToGridPoint(const glm::vec3& position)
{
    return {Round(position.x), Round(position.z)};
}

glm::ivec2 GridUtil::ToGridPoint(const glm::vec3& position, glm::ivec2 size)
{
    // With size 2 and centre 3.5, 3.5 + 0.5 rounds to 4, minus 1 gives anchor 3; with size 3 and
    // centre 4 it is 4 - 1 = 3.
    return ToGridPoint(position + glm::vec3(Half(size.x), 0, Half(size.y))) - size / 2;
}

glm::vec3 GridUtil::ToCenter(glm::ivec2 gridPoint)
{
    return {gridPoint.x, 0, gridPoint.y};
}

glm::vec3 GridUtil::ToCenter(glm::ivec2 gridPoint, glm::ivec2 size)
{
    return ToCenter(gridPoint + size / 2) - glm::vec3(Half(size.x), 0, Half(size.y));
}
