#pragma once

#include "engine/core/Color.h"
#include "engine/draw/Texture.h"
#include "engine/view/Lens.h"

#include <unordered_map>

using cairo_t = struct _cairo;

/// What lies on the ground as one large picture. It is drawn in square pieces when they are first seen, and copied ever
/// after; a cell that changes spoils only the pieces around it.
class GroundPicture
{
public:
    /// There are two: below everything that stands in the world, and above it.
    static GroundPicture& Of(bool coversPictures);

    void Draw(const Lens& lens, const Color& background);
    void CellChanged(glm::ivec2 cell);
    void Forget() { _pieces.clear(); }

private:
    struct Piece
    {
        TexturePtr texture; // none where there is nothing
        std::int64_t seenInFrame;
    };
    struct Cell;

    explicit GroundPicture(bool coversPictures) : _coversPictures(coversPictures) {}

    void Follow(const Lens& lens);
    TexturePtr MakePiece(glm::ivec2 place);
    void DrawPiece(cairo_t* cairo, glm::ivec2 place) const;
    std::vector<std::vector<Cell>> CellsAround(glm::ivec2 place) const;

    const bool _coversPictures;
    Color _background;
    glm::vec2 _x{1, 0}, _y{0}, _z{0, 1}; // pixels of one world unit when the pieces were made
    float _pixelsPerUnit = 0, _lastPixelsPerUnit = 0;
    int _framesAtRest = 0;
    std::unordered_map<std::int64_t, Piece> _pieces;
};
