#pragma once

#include "engine/core/Color.h"
#include "engine/view/Lens.h"

#include <optional>
#include <vector>

using cairo_t = struct _cairo;
class Ground;

/// Draws what lies on the ground at one scale, in square pieces of one large sheet.
class GroundDrawing
{
public:
    static constexpr int pieceSize = 256;
    struct Places
    {
        glm::ivec2 first, last;
    };

    /// With a background it covers everything.
    GroundDrawing(const Lens& lens, bool coversPictures, const std::optional<Color>& background);

    /// How much larger the lens shows the world; 0 when it looks from another side.
    float ZoomTo(const Lens& lens) const;
    /// The pieces that a cell can be seen in.
    Places PlacesOf(glm::ivec2 cell) const;
    bool HasCells(glm::ivec2 place) const;
    void Draw(cairo_t* cairo, glm::ivec2 place) const;

private:
    struct Cell;

    std::vector<Cell> CellsAround(const Ground& ground, glm::ivec2 place) const;
    void DrawCells(cairo_t* cairo, glm::ivec2 place, const std::vector<Cell>& cells) const;

    bool _coversPictures;
    std::optional<Color> _background;
    glm::vec2 _x, _y, _z; // pixels of one world unit along each axis
    float _pixelsPerUnit;
};
