#include "engine/view/GroundSheet.h"

#include "engine/core/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Screen.h"

namespace
{
constexpr int pieceSize = GroundDrawing::pieceSize;
constexpr std::size_t mostPieces = 160; // then those that are out of sight are dropped

std::int64_t Key(glm::ivec2 place)
{
    return std::int64_t(place.y) << 32 | std::uint32_t(place.x);
}
}

bool GroundSheet::Draw(const Lens& lens, int newPieces)
{
    const float zoom = ZoomTo(lens), size = pieceSize * zoom;
    const glm::ivec2 first = glm::floor(-lens.origin / size), last = glm::floor((Screen::Size() - lens.origin) / size);
    bool isComplete = true, isIdle = true;
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
        {
            if (!_pieces.contains(Key({x, y})) && newPieces-- <= 0)
            {
                isComplete = false;
                continue;
            }
            isIdle &= !Prepare({x, y});
            if (const auto& texture = _pieces.at(Key({x, y})).texture)
                Painter::Stretch(*texture, lens.origin + glm::vec2(x, y) * size, glm::vec2(size));
        }
    if (isComplete && isIdle && zoom == 1)
        PrepareOne(first - 1, last + 1); // so that a view that moves finds it ready
    if (_pieces.size() > mostPieces)
        std::erase_if(_pieces, [](const auto& piece) { return piece.second.neededInFrame != Clock::frame; });
    return isComplete;
}

void GroundSheet::PrepareOne(glm::ivec2 first, glm::ivec2 last)
{
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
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

    if (!_drawing.HasCells(place))
        piece.texture = nullptr;
    else if (piece.texture)
    {
        const auto whole = GroundDrawing::AreaOf(place);
        const glm::ivec2 low = glm::floor(glm::max(changed->low, whole.low) - whole.low);
        const glm::ivec2 high = glm::ceil(glm::min(changed->high, whole.high) - whole.low);
        piece.texture->Redraw({low.x, pieceSize - high.y}, high - low);
    }
    else
    {
        const auto draw = [drawing = _drawing, place](cairo_t* cairo) { drawing.Draw(cairo, place); };
        piece.texture = std::make_shared<DrawnTexture>(pieceSize, pieceSize, draw);
        piece.texture->Prepare();
    }
    return true;
}

void GroundSheet::CellChanged(glm::ivec2 cell)
{
    if (_pieces.empty())
        return;
    const GroundDrawing::Area area = _drawing.AreaAround(cell);
    const glm::ivec2 first = glm::floor(area.low / float(pieceSize)), last = glm::floor(area.high / float(pieceSize));
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            if (const auto piece = _pieces.find(Key({x, y})); piece != _pieces.end())
            {
                auto& changed = piece->second.changed;
                changed = changed ? changed->With(area) : area;
            }
}
