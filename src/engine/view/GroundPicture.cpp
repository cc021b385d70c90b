#include "engine/view/GroundPicture.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/Painter.h"
#include "engine/platform/Screen.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundStyles.h"

#include <cairo.h>

REGISTER_TYPE(GroundShape)
REGISTER_TYPE(GroundStyles)

namespace
{
constexpr int pieceSize = 256;
constexpr float reach = 1.5f;           // how far a cell's shapes go from its centre, in world units
constexpr std::size_t mostPieces = 160; // then those out of sight are dropped
constexpr int framesUntilRest = 6;      // a zooming view scales the pieces; then they are made anew

std::int64_t Key(glm::ivec2 place)
{
    return std::int64_t(place.y) << 32 | std::uint32_t(place.x);
}

/// The same for a cell and shape in every run.
float Chance(glm::ivec2 cell, std::size_t shape)
{
    std::uint32_t mixed =
        std::uint32_t(cell.x) * 73856093u ^ std::uint32_t(cell.y) * 19349663u ^ std::uint32_t(shape + 1) * 83492791u;
    mixed = (mixed ^ mixed >> 13) * 1274126177u;
    return float((mixed ^ mixed >> 16) & 0xFFFF) / 65536;
}
}

struct GroundPicture::Cell
{
    glm::ivec2 cell;
    glm::vec2 center; // pixels, y up, from the world's origin
    const std::vector<GroundShape>* shapes;
};

GroundPicture& GroundPicture::Of(bool coversPictures)
{
    static GroundPicture below(false), above(true);
    return coversPictures ? above : below;
}

void GroundPicture::Follow(const Lens& lens)
{
    if (lens.x == _x && lens.z == _z)
        return;
    _framesAtRest = lens.pixelsPerUnit == _lastPixelsPerUnit ? _framesAtRest + 1 : 0;
    _lastPixelsPerUnit = lens.pixelsPerUnit;
    const float zoom = _pixelsPerUnit == 0 ? 0 : lens.pixelsPerUnit / _pixelsPerUnit;
    const bool isOnlyZoomed = glm::distance(_x * zoom, lens.x) + glm::distance(_z * zoom, lens.z) < 0.5f;
    if (isOnlyZoomed && zoom > 0.75f && zoom < 1.5f && _framesAtRest < framesUntilRest)
        return;
    Forget();
    _x = lens.x;
    _y = lens.y;
    _z = lens.z;
    _pixelsPerUnit = lens.pixelsPerUnit;
}

void GroundPicture::Draw(const Lens& lens, const Color& background)
{
    if (background != _background)
        Forget();
    _background = background;
    Follow(lens);

    const float size = pieceSize * lens.pixelsPerUnit / _pixelsPerUnit;
    const glm::ivec2 first = glm::floor(-lens.origin / size), last = glm::floor((Screen::Size() - lens.origin) / size);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
        {
            auto found = _pieces.find(Key({x, y}));
            if (found == _pieces.end())
                found = _pieces.emplace(Key({x, y}), Piece{MakePiece({x, y}), 0}).first;
            found->second.seenInFrame = Clock::frame;
            if (found->second.texture)
                Painter::Stretch(*found->second.texture, lens.origin + glm::vec2(x, y) * size, glm::vec2(size));
        }
    if (_pieces.size() > mostPieces)
        std::erase_if(_pieces, [](const auto& piece) { return piece.second.seenInFrame != Clock::frame; });
}

void GroundPicture::CellChanged(glm::ivec2 cell)
{
    if (_pieces.empty())
        return;
    const glm::vec2 center = _x * float(cell.x) + _z * float(cell.y);
    const glm::ivec2 first = glm::floor((center - reach * _pixelsPerUnit) / float(pieceSize));
    const glm::ivec2 last = glm::floor((center + reach * _pixelsPerUnit) / float(pieceSize));
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x)
            _pieces.erase(Key({x, y}));
}

/// For each ground, from the lowest, its cells that can be seen in a piece, the furthest first.
std::vector<std::vector<GroundPicture::Cell>> GroundPicture::CellsAround(glm::ivec2 place) const
{
    const glm::mat2 toWorld = glm::inverse(glm::mat2(_x, _z));
    const glm::vec2 corner = glm::vec2(place) * float(pieceSize);
    const float margin = reach * _pixelsPerUnit;
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const glm::vec2 part : {glm::vec2(0, 0), glm::vec2(1, 0), glm::vec2(0, 1), glm::vec2(1, 1)})
    {
        const glm::vec2 point = toWorld * (corner - margin + part * (pieceSize + 2 * margin));
        low = glm::min(low, point);
        high = glm::max(high, point);
    }

    const auto& styles = Content::Asset<GroundStyles>("View/GroundStyles").styles;
    std::vector<std::vector<Cell>> grounds;
    for (const Ground* ground : Ground::running)
    {
        if (ground->coversPictures != _coversPictures || ground->_cells.empty())
            continue;
        std::vector<Cell>& cells = grounds.emplace_back();
        for (int z = int(std::ceil(high.y)); z >= int(std::floor(low.y)); --z)
            for (int x = int(std::floor(low.x)); x <= int(std::ceil(high.x)); ++x)
            {
                const std::string& style = ground->CellStyle({x, z});
                const glm::vec2 center = _x * float(x) + _z * float(z);
                const glm::vec2 beyond = glm::abs(center - corner - pieceSize / 2.f) - pieceSize / 2.f;
                if (style.empty() || std::max(beyond.x, beyond.y) > margin)
                    continue;
                if (const auto shapes = styles.find(style); shapes != styles.end())
                    cells.push_back({{x, z}, center, &shapes->second});
                else
                    Log::Warning("content/View/GroundStyles.json has no style '{}'", style);
            }
    }
    return grounds;
}

TexturePtr GroundPicture::MakePiece(glm::ivec2 place)
{
    const auto grounds = CellsAround(place);
    if (std::all_of(grounds.begin(), grounds.end(), [](const auto& cells) { return cells.empty(); }))
        return nullptr;
    return std::make_shared<DrawnTexture>(pieceSize, pieceSize, [=, this](cairo_t* cairo) { DrawPiece(cairo, place); });
}

void GroundPicture::DrawPiece(cairo_t* cairo, glm::ivec2 place) const
{
    if (!_coversPictures)
    {
        SetColor(cairo, _background);
        cairo_paint(cairo);
    }
    const glm::dvec2 x = _x / 100.f, z = _z / 100.f;
    const double unit = double(_pixelsPerUnit) / 100;
    for (const std::vector<Cell>& cells : CellsAround(place))
    {
        std::size_t layers = 0;
        for (const Cell& cell : cells)
            layers = std::max(layers, cell.shapes->size());
        for (std::size_t layer = 0; layer < layers; ++layer)
            for (const Cell& cell : cells)
            {
                if (layer >= cell.shapes->size())
                    continue;
                const GroundShape& shape = (*cell.shapes)[layer];
                if (shape.share < 1 && Chance(cell.cell, layer) >= shape.share)
                    continue;
                const glm::dvec2 center = cell.center + _y * shape.height - glm::vec2(place * pieceSize);
                cairo_matrix_t sheet;
                if (shape.stands)
                    cairo_matrix_init(&sheet, unit, 0, 0, unit, center.x, pieceSize - center.y);
                else
                    cairo_matrix_init(&sheet, x.x, -x.y, -z.x, z.y, center.x, pieceSize - center.y);
                cairo_matrix_translate(&sheet, -50, -50);
                cairo_set_matrix(cairo, &sheet);
                shape.Draw(cairo);
            }
    }
    cairo_identity_matrix(cairo);
}
