/*
 * Keeps the drawn pieces of one scale by their place and makes or mends them when they are needed.
 * Draw, Fill and PrepareOne all go through Prepare, which also notes the frame; by that note Fill
 * avoids showing a piece twice and Draw knows which to drop. CellChanged draws nothing: it widens
 * the changed area of the pieces it touches, and the next Prepare redraws that part.
 */
#include "engine/view/GroundSheet.h"

#include "engine/core/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Screen.h"

namespace
{
constexpr std::size_t mostPieces = 160; // then those that are out of sight are dropped

std::int64_t Key(glm::ivec2 place)
{
    return std::int64_t(place.y) << 32 | std::uint32_t(place.x);
}
}

GroundSheet::Places GroundSheet::PlacesIn(const Lens& lens, glm::vec2 corner, glm::vec2 size) const
{
    // Needs a lens whose zoom is not 0. Rounding down keeps places left of the origin right: with
    // the origin at 300, a screen 1000 wide and pieces of 256, x goes from -2 to 2, both included.
    const float pieceSize = float(_drawing.PieceSize()) * ZoomTo(lens);
    const glm::vec2 start = corner - lens.origin;
    return {glm::floor(start / pieceSize), glm::floor((start + size) / pieceSize)};
}

void GroundSheet::Show(const Lens& lens, glm::ivec2 place) const
{
    const float size = float(_drawing.PieceSize()) * ZoomTo(lens);
    const auto piece = _pieces.find(Key(place));
    if (piece != _pieces.end() && piece->second.texture)
        Painter::Stretch(*piece->second.texture, lens.origin + glm::vec2(place) * size, glm::vec2(size));
}

bool GroundSheet::Draw(const Lens& lens, int newPieces, GroundSheet* blurred)
{
    const float size = float(_drawing.PieceSize()) * ZoomTo(lens);
    const auto [first, last] = PlacesIn(lens, {0, 0}, Screen::Size());
    bool isComplete = true, isIdle = true;
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            if (_pieces.contains(Key({x, y})) || newPieces-- > 0)
                isIdle &= !Prepare({x, y});
            else
            {
                isComplete = false;
                if (blurred)
                    blurred->Fill(lens, lens.origin + glm::vec2(x, y) * size, glm::vec2(size));
            }
    // A second pass, so that the sharp pieces cover blurred ones that reach over from a gap beside
    // them.
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            Show(lens, {x, y});
    // Work ahead waits for a frame in which nothing else had to be drawn, and then does one piece.
    if (isComplete && isIdle && ZoomTo(lens) == 1)
        PrepareOne(lens, 1); // so that a view that moves finds it ready
    if (_pieces.size() > mostPieces)
        std::erase_if(_pieces, [](const auto& piece) { return piece.second.neededInFrame != Clock::frame; });
    return isComplete;
}

void GroundSheet::Fill(const Lens& lens, glm::vec2 corner, glm::vec2 size)
{
    const auto [first, last] = PlacesIn(lens, corner, size);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
        {
            // Gaps beside each other can ask for the same piece.
            const auto piece = _pieces.find(Key({x, y}));
            if (piece != _pieces.end() && piece->second.neededInFrame == Clock::frame)
                continue;
            Prepare({x, y});
            Show(lens, {x, y});
        }
}

void GroundSheet::PrepareOne(const Lens& lens, int piecesAway)
{
    const auto [first, last] = PlacesIn(lens, {0, 0}, Screen::Size());
    // Those it passes on the way are marked as needed too, which saves them from being dropped in
    // this frame.
    for (int y = first.y - piecesAway; y <= last.y + piecesAway; ++y)
        for (int x = first.x - piecesAway; x <= last.x + piecesAway; ++x)
            if (Prepare({x, y}))
                return;
}

bool GroundSheet::Prepare(glm::ivec2 place)
{
    const auto [found, isNew] = _pieces.try_emplace(Key(place));
    Piece& piece = found->second;
    piece.neededInFrame = Clock::frame;
    const auto changed = std::exchange(piece.changed, {});
    if (!isNew && !changed)
        return false;

    // A piece without cells stays in the map with no texture, so it is not searched again until a
    // cell changes there.
    if (!_drawing.HasCells(place))
        piece.texture = nullptr;
    else if (piece.texture)
    {
        // Only a piece that is not new has a texture, so `changed` is set here. Rows count from
        // the top: a change from 200 to 340 in a piece that spans 0 to 256 is cut to 200 to 256
        // and starts at row 0.
        const auto whole = _drawing.AreaOf(place);
        const glm::ivec2 low = glm::floor(glm::max(changed->low, whole.low) - whole.low);
        const glm::ivec2 high = glm::ceil(glm::min(changed->high, whole.high) - whole.low);
        piece.texture->Redraw({low.x, _drawing.PieceSize() - high.y}, high - low);
    }
    else
    {
        // The drawing is copied, not reached through this sheet, because GroundPicture moves
        // sheets. The copies share their stamps.
        const auto draw = [drawing = _drawing, place](cairo_t* cairo) { drawing.Draw(cairo, place); };
        piece.texture = std::make_shared<DrawnTexture>(_drawing.PieceSize(), _drawing.PieceSize(), draw);
        piece.texture->Prepare();
    }
    return true;
}

void GroundSheet::CellChanged(glm::ivec2 cell)
{
    if (_pieces.empty())
        return;
    const GroundDrawing::Area area = _drawing.AreaAround(cell);
    const float size = float(_drawing.PieceSize());
    // An area may touch several pieces: with a size of 256, x from 180 to 320 gives 0 and 1.
    // Missing pieces need no mark, as they are drawn whole.
    const glm::ivec2 first = glm::floor(area.low / size), last = glm::floor(area.high / size);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            if (const auto piece = _pieces.find(Key({x, y})); piece != _pieces.end())
            {
                auto& changed = piece->second.changed;
                changed = changed ? changed->With(area) : area;
            }
}
