#pragma once

#include "engine/core/Described.h"

#include <glm/common.hpp>
#include <glm/vec2.hpp>

/// What is shown of a sprite, from (0, 0) lower left to (1, 1) upper right. Beyond its edges the sprite repeats.
struct SheetPart
{
    glm::vec2 offset{0};
    glm::vec2 size{1};

    bool IsWhole() const { return offset == glm::vec2(0) && size == glm::vec2(1); }

    /// Lays whole sprites side by side so that this part fills a rectangle: `draw(corner, size)` for each.
    /// The caller clips what sticks out.
    template<class Draw>
    void Tile(glm::vec2 corner, glm::vec2 area, const Draw& draw) const
    {
        if (size.x <= 0 || size.y <= 0)
            return;
        const glm::vec2 whole = area / size, start = glm::fract(offset);
        const glm::ivec2 count(glm::ceil(start + size));
        for (glm::ivec2 tile(0); tile.y < count.y; ++tile.y)
            for (tile.x = 0; tile.x < count.x; ++tile.x)
            {
                const glm::vec2 from = corner + (glm::vec2(tile) - start) * whole;
                draw(glm::round(from), glm::round(from + whole) - glm::round(from)); // no gaps between them
            }
    }

    DESCRIBE(SheetPart, (), (offset, size))
};
