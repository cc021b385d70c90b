/*
 * Looks up the styles around a cell once, then answers from them whether a shape belongs there and
 * how its outline runs. Both answers rest on IsKin, which reads the shape's own list, so two
 * shapes of one cell can have different kin. The styles are pointers into the ground, which must
 * not change while this is in use.
 */
#include "engine/view/GroundKin.h"

#include "engine/view/Ground.h"
#include "engine/view/GroundStyles.h"

#include <cairo.h>

namespace
{
glm::ivec2 WayTo(int neighbour)
{
    // 0 is the south-west (-1, -1), 4 the cell itself and 8 the north-east (1, 1).
    return {neighbour % 3 - 1, neighbour / 3 - 1};
}

/// A quarter of a circle from one point to another, bent towards a corner.
void TraceBend(cairo_t* cairo, glm::dvec2 from, glm::dvec2 corner, glm::dvec2 to)
{
    constexpr double bulge = 0.5523;
    // A cubic curve comes very near a quarter circle with its handles this far towards the corner.
    // The line before it starts the path if there is none yet.
    const glm::dvec2 a = glm::mix(from, corner, bulge), b = glm::mix(to, corner, bulge);
    cairo_line_to(cairo, from.x, from.y);
    cairo_curve_to(cairo, a.x, a.y, b.x, b.y, to.x, to.y);
}
}

GroundKin::GroundKin(const Ground& ground, glm::ivec2 cell)
{
    for (std::size_t i = 0; i < _styles.size(); ++i)
        _styles[i] = &ground.CellStyle(cell + WayTo(int(i)));
}

bool GroundKin::IsKin(const GroundShape& shape, glm::ivec2 way) const
{
    // The inverse of WayTo: east (1, 0) becomes (2, 1), which is 1 * 3 + 2 = 5. Ways longer than
    // one cell count as one.
    const glm::ivec2 place = glm::clamp(way, -1, 1) + 1;
    const std::string& style = *_styles[std::size_t(place.y * 3 + place.x)];
    return shape.among.empty() ? !style.empty() : std::ranges::find(shape.among, style) != shape.among.end();
}

bool GroundKin::Allows(const GroundShape& shape) const
{
    const auto isKin = [&](glm::ivec2 way) { return IsKin(shape, way); };
    if (!std::ranges::all_of(shape.beside, isKin) || std::ranges::any_of(shape.apart, isKin))
        return false;
    for (int i = 0; i < int(_styles.size()) && shape.atEdge; ++i)
        if (!isKin(WayTo(i)))
            return true;
    return !shape.atEdge;
}

void GroundKin::TraceFlowing(cairo_t* cairo, const GroundShape& shape) const
{
    constexpr double middle = 50;
    // The box needs at least five values and the fill one colour. The outline is square about the
    // middle: its third value 90 gives an outer of 45.
    const double outer = double(shape.box.at(2)) / 2, radius = double(shape.box.at(4));
    const double inner = shape.fill.at(0).a < 1 ? middle : middle + 1; // no seam, and nothing tinted twice
    const double hollowRadius = std::max(0.0, radius - 2 * (outer - middle));
    for (const glm::ivec2 way : {glm::ivec2(-1, 1), {1, 1}, {1, -1}, {-1, -1}})
    {
        const bool across = IsKin(shape, {way.x, 0}), along = IsKin(shape, {0, way.y});
        const glm::dvec2 out(way.x, -way.y);
        // The outline comes to the corner by one side and leaves it by the other.
        const glm::dvec2 comes = way.x == way.y ? glm::dvec2(out.x, 0) : glm::dvec2(0, out.y), leaves = out - comes;
        const glm::dvec2 corner = middle + out * glm::dvec2(across ? inner : outer, along ? inner : outer);
        if (!across && !along)
            TraceBend(cairo, corner - comes * radius, corner, corner - leaves * radius);
        else if (across && along && !IsKin(shape, way))
        {
            // Both sides go on but the cell between them does not, so the inner corner is rounded,
            // reaching into both neighbours. With an outer of 45, a radius of 10 and an opaque
            // fill, the north-east hollow is (95, 5) and its radius 20: the bend runs from (95,
            // -15) to (115, 5).
            const glm::dvec2 hollow = middle + out * outer, near = hollow - out * 2.0;
            const glm::dvec2 first = near + leaves * (hollowRadius + 2), last = near + comes * (hollowRadius + 2);
            cairo_line_to(cairo, corner.x - comes.x * 3, corner.y - comes.y * 3);
            cairo_line_to(cairo, first.x, first.y);
            TraceBend(cairo, hollow + leaves * hollowRadius, hollow, hollow + comes * hollowRadius);
            cairo_line_to(cairo, last.x, last.y);
            cairo_line_to(cairo, corner.x - leaves.x * 3, corner.y - leaves.y * 3);
        }
        else
            cairo_line_to(cairo, corner.x, corner.y);
    }
    cairo_close_path(cairo);
}
