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
    bool IsEmpty() const { return _pieces.empty(); }
    /// Shows the pieces that are seen, and of those that are missing at most some. Below the others goes what `blurred`
    /// has there. Tells whether that was all.
    bool Draw(const Lens& lens, int newPieces, GroundSheet* blurred = nullptr);
    /// Draws one piece, if any is missing so near to the view.
    void PrepareOne(const Lens& lens, int piecesAway);
    void CellChanged(glm::ivec2 cell);

private:
    struct Piece
    {
        std::shared_ptr<DrawnTexture> texture; // none where there is nothing
        std::optional<GroundDrawing::Area> changed;
        std::int64_t neededInFrame;
    };

    struct Places
    {
        glm::ivec2 first, last;
    };
    Places PlacesIn(const Lens& lens, glm::vec2 corner, glm::vec2 size) const;
    /// Shows a part of the screen, and no piece twice in a frame.
    void Fill(const Lens& lens, glm::vec2 corner, glm::vec2 size);
    void Show(const Lens& lens, glm::ivec2 place) const;
    /// Brings a piece up to date. Tells whether there was anything to do.
    bool Prepare(glm::ivec2 place);

    GroundDrawing _drawing;
    std::unordered_map<std::int64_t, Piece> _pieces;
};
