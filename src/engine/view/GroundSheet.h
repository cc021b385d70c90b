#pragma once

#include "engine/draw/DrawnTexture.h"
#include "engine/view/GroundDrawing.h"

#include <unordered_map>

/// What lies on the ground, made at one scale. Its pieces are drawn shortly before they come into sight and copied ever
/// after. Where a cell changes, only what is around it is drawn anew.
class GroundSheet
{
public:
    explicit GroundSheet(const GroundDrawing& drawing) : _drawing(drawing) {}

    float ZoomTo(const Lens& lens) const { return _drawing.ZoomTo(lens); }
    /// Shows the pieces that are seen, and of those that are missing at most some. Tells whether that was all.
    bool Draw(const Lens& lens, int newPieces);
    void CellChanged(glm::ivec2 cell);

private:
    struct Piece
    {
        std::shared_ptr<DrawnTexture> texture; // none where there is nothing
        std::optional<GroundDrawing::Area> changed;
        std::int64_t neededInFrame;
    };

    /// Brings a piece up to date. Tells whether there was anything to do.
    bool Prepare(glm::ivec2 place);
    void PrepareOne(glm::ivec2 first, glm::ivec2 last);

    GroundDrawing _drawing;
    std::unordered_map<std::int64_t, Piece> _pieces;
};
