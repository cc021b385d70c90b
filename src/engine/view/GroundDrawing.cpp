#include "engine/view/GroundDrawing.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundStyles.h"

#include <cairo.h>

REGISTER_TYPE(GroundShape)
REGISTER_TYPE(GroundStyles)

namespace
{
constexpr float reach = 1.5f; // how far a cell's shapes go from its centre, in world units

/// The same for a cell and shape in every run.
float Chance(glm::ivec2 cell, std::size_t shape)
{
    std::uint32_t mixed =
        std::uint32_t(cell.x) * 73856093u ^ std::uint32_t(cell.y) * 19349663u ^ std::uint32_t(shape + 1) * 83492791u;
    mixed = (mixed ^ mixed >> 13) * 1274126177u;
    return float((mixed ^ mixed >> 16) & 0xFFFF) / 65536;
}

bool IsAtEdge(const Ground& ground, glm::ivec2 cell)
{
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            if (ground.CellStyle(cell + glm::ivec2(x, y)).empty())
                return true;
    return false;
}
}

struct GroundDrawing::Cell
{
    glm::ivec2 cell;
    glm::vec2 center; // pixels, y up, from the world's origin
    const std::vector<GroundShape>* shapes;
    bool isAtEdge;
};

GroundDrawing::GroundDrawing(const Lens& lens, bool coversPictures, const std::optional<Color>& background)
    : _coversPictures(coversPictures), _background(background), _x(lens.x), _y(lens.y), _z(lens.z),
      _pixelsPerUnit(lens.pixelsPerUnit)
{
}

float GroundDrawing::ZoomTo(const Lens& lens) const
{
    const float zoom = lens.pixelsPerUnit / _pixelsPerUnit;
    return glm::distance(_x * zoom, lens.x) + glm::distance(_z * zoom, lens.z) < 0.5f ? zoom : 0;
}

GroundDrawing::Area GroundDrawing::AreaOf(glm::ivec2 place)
{
    const glm::vec2 corner = glm::vec2(place) * float(pieceSize);
    return {corner, corner + float(pieceSize)};
}

GroundDrawing::Area GroundDrawing::AreaAround(glm::ivec2 cell) const
{
    const glm::vec2 center = _x * float(cell.x) + _z * float(cell.y);
    return {center - reach * _pixelsPerUnit, center + reach * _pixelsPerUnit};
}

/// Those that can be seen in an area, the furthest first.
std::vector<GroundDrawing::Cell> GroundDrawing::CellsAround(const Ground& ground, const Area& area) const
{
    if (ground.coversPictures != _coversPictures || ground._cells.empty())
        return {};
    const glm::mat2 toWorld = glm::inverse(glm::mat2(_x, _z));
    const Area wide{area.low - reach * _pixelsPerUnit, area.high + reach * _pixelsPerUnit};
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const glm::vec2 part : {glm::vec2(0, 0), glm::vec2(1, 0), glm::vec2(0, 1), glm::vec2(1, 1)})
    {
        const glm::vec2 point = toWorld * glm::mix(wide.low, wide.high, part);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }

    const auto& styles = Content::Asset<GroundStyles>("View/GroundStyles").styles;
    std::vector<Cell> cells;
    for (int z = int(std::ceil(high.y)); z >= int(std::floor(low.y)); --z)
        for (int x = int(std::floor(low.x)); x <= int(std::ceil(high.x)); ++x)
        {
            const std::string& style = ground.CellStyle({x, z});
            const glm::vec2 center = _x * float(x) + _z * float(z);
            if (style.empty() || glm::clamp(center, wide.low, wide.high) != center)
                continue;
            if (const auto shapes = styles.find(style); shapes != styles.end())
                cells.push_back({{x, z}, center, &shapes->second, IsAtEdge(ground, {x, z})});
            else
                Log::Warning("content/View/GroundStyles.json has no style '{}'", style);
        }
    return cells;
}

bool GroundDrawing::HasCells(glm::ivec2 place) const
{
    return std::any_of(Ground::running.begin(), Ground::running.end(),
                       [&](const Ground* ground) { return !CellsAround(*ground, AreaOf(place)).empty(); });
}

void GroundDrawing::Draw(cairo_t* cairo, glm::ivec2 place) const
{
    if (_background)
    {
        SetColor(cairo, *_background);
        cairo_paint(cairo);
    }
    glm::dvec2 start, end;
    cairo_clip_extents(cairo, &start.x, &start.y, &end.x, &end.y);
    const glm::vec2 corner = AreaOf(place).low;
    const Area area{corner + glm::vec2(start.x, pieceSize - end.y), corner + glm::vec2(end.x, pieceSize - start.y)};
    for (const Ground* ground : Ground::running)
        DrawCells(cairo, place, CellsAround(*ground, area));
    cairo_identity_matrix(cairo);
}

void GroundDrawing::DrawCells(cairo_t* cairo, glm::ivec2 place, const std::vector<Cell>& cells) const
{
    const glm::dvec2 x = _x / 100.f, z = _z / 100.f;
    const double unit = double(_pixelsPerUnit) / 100;
    std::size_t layers = 0;
    for (const Cell& cell : cells)
        layers = std::max(layers, cell.shapes->size());
    for (std::size_t layer = 0; layer < layers; ++layer)
        for (const Cell& cell : cells)
        {
            if (layer >= cell.shapes->size())
                continue;
            const GroundShape& shape = (*cell.shapes)[layer];
            if ((shape.height < 0 && !cell.isAtEdge) || (shape.share < 1 && Chance(cell.cell, layer) >= shape.share))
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
