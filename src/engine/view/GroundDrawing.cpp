/*
 * Turns the cells of the running grounds into pixels, one square piece at a time. Draw finds which
 * part of the piece is open, CellsAround picks the cells whose shapes can reach into it, and
 * DrawCells paints them layer by layer. World pixels count upwards and cairo's downwards, so y is
 * turned round on the way. A cell at a seam is drawn in both pieces, and its chances come from the
 * cell alone, so the halves fit.
 */
#include "engine/view/GroundDrawing.h"

#include "engine/core/Log.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundKin.h"
#include "engine/view/GroundStyles.h"

#include <cairo.h>

namespace
{
constexpr float reach = 1.75f; // how far a cell's shapes go from its centre, in world units

/// The same for a cell and shape in every run.
float Chance(glm::ivec2 cell, std::size_t shape)
{
    // Unsigned numbers wrap around by the language's rules, so this works for cells below 0 too.
    // The low 16 bits become a number from 0 to just under 1.
    std::uint32_t mixed =
        std::uint32_t(cell.x) * 73856093u ^ std::uint32_t(cell.y) * 19349663u ^ std::uint32_t(shape + 1) * 83492791u;
    mixed = (mixed ^ mixed >> 13) * 1274126177u;
    return float((mixed ^ mixed >> 16) & 0xFFFF) / 65536;
}
}

struct GroundDrawing::Cell
{
    glm::ivec2 cell;
    glm::vec2 center; // pixels, y up, from the world's origin
    const std::vector<GroundShape>* shapes;
    GroundKin kin;
};

GroundDrawing::GroundDrawing(const Lens& lens, int pieceSize, bool coversPictures,
                             const std::optional<Color>& background)
    : _pieceSize(pieceSize), _coversPictures(coversPictures), _background(background), _x(lens.x), _y(lens.y),
      _z(lens.z), _pixelsPerUnit(lens.pixelsPerUnit)
{
}

float GroundDrawing::ZoomTo(const Lens& lens) const
{
    // A pure zoom from 40 to 60 pixels gives 1.5. Axes that still differ by half a pixel or more
    // after scaling mean another direction, which gives 0.
    const float zoom = lens.pixelsPerUnit / _pixelsPerUnit;
    return glm::distance(_x * zoom, lens.x) + glm::distance(_z * zoom, lens.z) < 0.5f ? zoom : 0;
}

GroundDrawing::Area GroundDrawing::AreaOf(glm::ivec2 place) const
{
    const glm::vec2 corner = glm::vec2(place) * float(_pieceSize);
    return {corner, corner + float(_pieceSize)};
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
    // Cells outside the area can reach into it with their shapes. Seen in the world the area is
    // slanted, so the box around its four corners is searched, and the test of the centre below
    // drops the cells that are in the box alone.
    const Area wide{area.low - reach * _pixelsPerUnit, area.high + reach * _pixelsPerUnit};
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const glm::vec2 part : {glm::vec2(0, 0), glm::vec2(1, 0), glm::vec2(0, 1), glm::vec2(1, 1)})
    {
        const glm::vec2 point = toWorld * glm::mix(wide.low, wide.high, part);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }

    const auto& styles = GroundStyles::Get().styles;
    std::vector<Cell> cells;
    for (int z = int(std::ceil(high.y)); z >= int(std::floor(low.y)); --z)
        for (int x = int(std::floor(low.x)); x <= int(std::ceil(high.x)); ++x)
        {
            const std::string& style = ground.CellStyle({x, z});
            const glm::vec2 center = _x * float(x) + _z * float(z);
            if (style.empty() || glm::clamp(center, wide.low, wide.high) != center)
                continue;
            if (const auto shapes = styles.find(style); shapes != styles.end())
                cells.push_back({{x, z}, center, &shapes->second, GroundKin(ground, {x, z})});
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
    // Only what the clip leaves open is drawn. In a piece of 256, a clip from 0 to 64 below the
    // top is 192 to 256 counted upwards.
    const Area area{corner + glm::vec2(start.x, _pieceSize - end.y), corner + glm::vec2(end.x, _pieceSize - start.y)};
    for (const Ground* ground : Ground::running)
        DrawCells(cairo, place, CellsAround(*ground, area));
    cairo_identity_matrix(cairo);
}

void GroundDrawing::DrawCells(cairo_t* cairo, glm::ivec2 place, const std::vector<Cell>& cells) const
{
    const glm::dvec2 x = _x / 100.f, z = _z / 100.f;
    std::size_t layers = 0;
    for (const Cell& cell : cells)
        layers = std::max(layers, cell.shapes->size());
    for (std::size_t layer = 0; layer < layers; ++layer)
        for (const Cell& cell : cells)
        {
            if (layer >= cell.shapes->size())
                continue;
            const GroundShape& shape = (*cell.shapes)[layer];
            // Chance stays below 1, so a share of 0.25 keeps about one cell in four, and the same
            // ones at each redraw.
            if ((shape.share < 1 && Chance(cell.cell, layer) >= shape.share) || !cell.kin.Allows(shape))
                continue;
            // Other shape numbers keep the shift apart from the share. With a scatter of 10 it is
            // at most 0.5 * 10 / 50 = 0.1 units along each axis.
            const glm::vec2 aside(Chance(cell.cell, layer + 100) - 0.5f, Chance(cell.cell, layer + 200) - 0.5f);
            const glm::vec2 point = cell.center + _y * shape.height +
                                    (_x * aside.x + _z * aside.y) * (shape.scatter / 50) -
                                    glm::vec2(place * _pieceSize);
            const glm::dvec2 center(point.x, _pieceSize - point.y);
            if (shape.stands)
            {
                // Stamps are copied upright and to whole pixels, which keeps them sharp.
                cairo_identity_matrix(cairo);
                cairo_set_source_surface(cairo, StampOf(shape), std::round(center.x), std::round(center.y));
                cairo_paint(cairo);
                continue;
            }
            // The sheet's x follows the world's x, and its y runs south, against z. The shift by
            // 50 puts its middle on the centre.
            cairo_matrix_t sheet{x.x, -x.y, -z.x, z.y, center.x, center.y};
            cairo_matrix_translate(&sheet, -50, -50);
            cairo_set_matrix(cairo, &sheet);
            if (shape.flows)
            {
                cell.kin.TraceFlowing(cairo, shape);
                shape.Paint(cairo);
            }
            else
                shape.Draw(cairo);
        }
}

cairo_surface_t* GroundDrawing::StampOf(const GroundShape& shape) const
{
    auto& stamp = (*_stamps)[&shape];
    if (stamp)
        return stamp.get();
    const auto drawOn = [&](cairo_surface_t* surface)
    {
        cairo_t* cairo = cairo_create(surface);
        cairo_scale(cairo, double(_pixelsPerUnit) / 100, double(_pixelsPerUnit) / 100);
        cairo_translate(cairo, -50, -50);
        shape.Draw(cairo);
        cairo_destroy(cairo);
    };
    const double far = std::ceil(double(reach * _pixelsPerUnit));
    // The first drawing only measures the ink, so that the stamp need not be as large as the whole
    // reach.
    cairo_rectangle_t ink{-far, -far, 2 * far, 2 * far};
    cairo_surface_t* trial = cairo_recording_surface_create(CAIRO_CONTENT_COLOR_ALPHA, &ink);
    drawOn(trial);
    cairo_recording_surface_ink_extents(trial, &ink.x, &ink.y, &ink.width, &ink.height);
    cairo_surface_destroy(trial);

    stamp.reset(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(ink.width) + 1, int(ink.height) + 1),
                cairo_surface_destroy);
    // The cell's middle becomes the surface's origin: ink that starts at -12.4 gives an offset of
    // 13. DrawCells can then place the stamp by the centre alone.
    cairo_surface_set_device_offset(stamp.get(), -std::floor(ink.x), -std::floor(ink.y));
    drawOn(stamp.get());
    return stamp.get();
}
