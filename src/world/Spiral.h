#pragma once

#include <glm/vec2.hpp>

/// A walk over cells: the start, then one square ring after the other, each from its lower left corner up the left side
/// and on around. It takes no notice of bounds.
struct Spiral
{
    glm::ivec2 start{0};
    int radius = 0;

    struct Iterator
    {
        glm::ivec2 start;
        int ring;
        int step;

        glm::ivec2 operator*() const
        {
            const int side = 2 * ring;
            if (step <= side)
                return start + glm::ivec2(-ring, step - ring);
            if (step <= 2 * side)
                return start + glm::ivec2(step - side - ring, ring);
            if (step <= 3 * side)
                return start + glm::ivec2(ring, ring - (step - 2 * side));
            return start + glm::ivec2(ring - (step - 3 * side), -ring);
        }
        Iterator& operator++()
        {
            if (++step >= 8 * ring)
            {
                ++ring;
                step = 0;
            }
            return *this;
        }
        bool operator!=(const Iterator& other) const { return ring != other.ring || step != other.step; }
    };
    Iterator begin() const { return {start, 0, 0}; }
    Iterator end() const { return {start, radius + 1, 0}; }
};
