#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <string>

using cairo_t = struct _cairo;
class Ground;
struct GroundShape;

/// The neighbours of a cell, and what they mean for its shapes: coasts, rims and rails are made of this.
class GroundKin
{
public:
    GroundKin(const Ground& ground, glm::ivec2 cell);

    /// Whether the cell has the neighbours that the shape asks for.
    bool Allows(const GroundShape& shape) const;
    /// The outline of a box that flows: it ends at the cell's edge where kin goes on, and is round where none does.
    void TraceFlowing(cairo_t* cairo, const GroundShape& shape) const;

private:
    bool IsKin(const GroundShape& shape, glm::ivec2 way) const;

    std::array<const std::string*, 9> _styles; // row by row from the south-west
};
