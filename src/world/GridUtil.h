#pragma once

#include "engine/core/Described.h"

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

/// What a cell of the ground is good for. A cell has the kinds of its area; an item lists those that it may stand on.
enum class GroundType : std::int32_t
{
    None = 0,
    Default = 1,
    Road = 2,
    DefaultOrRoad = 3,
    Restaurant = 4,
    DefaultOrRestaurant = 5,
    DecoFurniture = 8,
    DecoFloor = 16,
    DecoFence = 32,
    DecoHanging = 64,
    DecoTable = 128,
    DecoSign = 256,
    DecoArchway = 512,
    Pets = 1024
};
DESCRIBE_ENUM(GroundType, None, Default, Road, DefaultOrRoad, Restaurant, DefaultOrRestaurant, DecoFurniture, DecoFloor,
              DecoFence, DecoHanging, DecoTable, DecoSign, DecoArchway, Pets)

constexpr GroundType operator|(GroundType a, GroundType b)
{
    return GroundType(std::int32_t(a) | std::int32_t(b));
}
constexpr GroundType operator&(GroundType a, GroundType b)
{
    return GroundType(std::int32_t(a) & std::int32_t(b));
}

namespace GroundTypeUtils
{
/// They share at least one kind.
constexpr bool Intersects(GroundType value, GroundType test)
{
    return (value & test) != GroundType::None;
}
/// Every kind of `test` is also in `value`.
constexpr bool Contains(GroundType value, GroundType test)
{
    return (value & test) == test;
}
}

/// A rectangle of cells. A loop over it goes row by row, x fastest.
struct CellRect
{
    glm::ivec2 min{0};
    glm::ivec2 size{0};

    bool Contains(glm::ivec2 cell) const
    {
        return cell.x >= min.x && cell.y >= min.y && cell.x < min.x + size.x && cell.y < min.y + size.y;
    }
    int Count() const { return size.x > 0 && size.y > 0 ? size.x * size.y : 0; }

    struct Iterator
    {
        const CellRect& rect;
        int index;

        glm::ivec2 operator*() const { return rect.min + glm::ivec2(index % rect.size.x, index / rect.size.x); }
        Iterator& operator++()
        {
            ++index;
            return *this;
        }
        bool operator!=(const Iterator& other) const { return index != other.index; }
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, Count()}; }

    DESCRIBE(CellRect, (), (min, size))
};

/// How the world and its cells fit together. Cell (x, z), written as a pair x, y, is one unit square around the world
/// point (x, 0, z). What is larger is anchored at its cell with the lowest x and z.
namespace GridUtil
{
inline constexpr std::array<glm::ivec2, 4> OrthogonalNeighbors{{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
inline constexpr std::array<glm::ivec2, 4> DiagonalNeighbors{{{1, 1}, {1, -1}, {-1, -1}, {-1, 1}}};
inline constexpr std::array<glm::ivec2, 8> AllNeighbors{
    {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}}};

/// Halves go to the even number, everywhere on the board.
int Round(float value);

glm::ivec2 ToGridPoint(const glm::vec3& position);
/// The anchor of a footprint whose centre is here.
glm::ivec2 ToGridPoint(const glm::vec3& position, glm::ivec2 size);
glm::vec3 ToCenter(glm::ivec2 gridPoint);
glm::vec3 ToCenter(glm::ivec2 gridPoint, glm::ivec2 size);
}
