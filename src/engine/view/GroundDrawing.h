#pragma once

#include "engine/core/Color.h"
#include "engine/view/Lens.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

using cairo_t = struct _cairo;
using cairo_surface_t = struct _cairo_surface;
class Ground;
struct GroundShape;

/// Draws what lies on the ground at one scale, in square pieces of one large sheet.
class GroundDrawing
{
public:
    /// Pixels from the world's origin, y up.
    struct Area
    {
        glm::vec2 low, high;

        Area With(const Area& other) const { return {glm::min(low, other.low), glm::max(high, other.high)}; }
    };

    /// With a background it covers everything.
    GroundDrawing(const Lens& lens, int pieceSize, bool coversPictures, const std::optional<Color>& background);

    int PieceSize() const { return _pieceSize; }
    /// How much larger the lens shows the world; 0 when it looks from another side.
    float ZoomTo(const Lens& lens) const;
    Area AreaOf(glm::ivec2 place) const;
    /// Where a cell can be seen.
    Area AreaAround(glm::ivec2 cell) const;
    bool HasCells(glm::ivec2 place) const;
    /// Draws a piece, or as much of it as there is room for.
    void Draw(cairo_t* cairo, glm::ivec2 place) const;

private:
    struct Cell;

    std::vector<Cell> CellsAround(const Ground& ground, const Area& area) const;
    void DrawCells(cairo_t* cairo, glm::ivec2 place, const std::vector<Cell>& cells) const;
    /// What stands is the same on every cell: it is drawn once, about the cell's middle, and copied.
    cairo_surface_t* StampOf(const GroundShape& shape) const;

    using Stamps = std::map<const GroundShape*, std::shared_ptr<cairo_surface_t>>;
    std::shared_ptr<Stamps> _stamps = std::make_shared<Stamps>(); // shared by the copies of this drawing
    int _pieceSize;
    bool _coversPictures;
    std::optional<Color> _background;
    glm::vec2 _x, _y, _z; // pixels of one world unit along each axis
    float _pixelsPerUnit;
};
