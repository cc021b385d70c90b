#include "engine/view/GroundPicture.h"

#include "engine/core/Clock.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Screen.h"

namespace
{
constexpr std::size_t mostPieces = 160; // then those out of sight are dropped
constexpr int framesUntilRest = 6;
constexpr int newPiecesAFrame = 3; // after a zoom
constexpr int anyNumber = 1000;

std::int64_t Key(int x, int y)
{
    return std::int64_t(y) << 32 | std::uint32_t(x);
}
}

GroundPicture& GroundPicture::Of(bool coversPictures)
{
    static GroundPicture below(false), above(true);
    return coversPictures ? above : below;
}

void GroundPicture::Forget()
{
    _sheet.reset();
    _scaled.reset();
}

void GroundPicture::Draw(const Lens& lens, const Color& background)
{
    if (background != _background)
        Forget();
    _background = background;
    Follow(lens);
    const bool hasTime = _scaled && Draw(*_scaled, lens, 0); // otherwise there would be holes
    if (Draw(*_sheet, lens, hasTime ? newPiecesAFrame : anyNumber))
        _scaled.reset();
}

void GroundPicture::Follow(const Lens& lens)
{
    _framesAtRest = lens.pixelsPerUnit == _lastPixelsPerUnit ? _framesAtRest + 1 : 0;
    _lastPixelsPerUnit = lens.pixelsPerUnit;
    const float zoom = _sheet ? _sheet->drawing.ZoomTo(lens) : 0;
    if (zoom == 1 || (zoom > 0.7f && zoom < 1.5f && _framesAtRest < framesUntilRest))
        return;
    if (zoom == 0)
        Forget();
    else if (!_scaled)
        _scaled = std::move(_sheet);
    _sheet.emplace(Sheet{{lens, _coversPictures, _coversPictures ? std::nullopt : std::optional(_background)}});
}

bool GroundPicture::Draw(Sheet& sheet, const Lens& lens, int newPieces) const
{
    const float size = GroundDrawing::pieceSize * sheet.drawing.ZoomTo(lens);
    const glm::ivec2 first = glm::floor(-lens.origin / size), last = glm::floor((Screen::Size() - lens.origin) / size);
    bool isComplete = true;
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
        {
            auto found = sheet.pieces.find(Key(x, y));
            if (found == sheet.pieces.end())
            {
                if (newPieces-- <= 0)
                {
                    isComplete = false;
                    continue;
                }
                const auto draw = [drawing = sheet.drawing, x, y](cairo_t* cairo) { drawing.Draw(cairo, {x, y}); };
                TexturePtr texture;
                if (sheet.drawing.HasCells({x, y}))
                    texture = std::make_shared<DrawnTexture>(GroundDrawing::pieceSize, GroundDrawing::pieceSize, draw);
                found = sheet.pieces.emplace(Key(x, y), Piece{std::move(texture), 0}).first;
            }
            found->second.seenInFrame = Clock::frame;
            if (found->second.texture)
                Painter::Stretch(*found->second.texture, lens.origin + glm::vec2(x, y) * size, glm::vec2(size));
        }
    if (sheet.pieces.size() > mostPieces)
        std::erase_if(sheet.pieces, [](const auto& piece) { return piece.second.seenInFrame != Clock::frame; });
    return isComplete;
}

void GroundPicture::CellChanged(glm::ivec2 cell)
{
    _scaled.reset(); // it would show the cell as it was
    if (!_sheet || _sheet->pieces.empty())
        return;
    const auto [first, last] = _sheet->drawing.PlacesOf(cell);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            _sheet->pieces.erase(Key(x, y));
}
