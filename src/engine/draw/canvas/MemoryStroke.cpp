/*
 * Turns a fill, a print or a factor into one pixman operation that can be repeated for any part of
 * the canvas. The constructors settle the area, the source and the way from canvas pixels to
 * source pixels; Paint only cuts the area to the part and composites. MemoryCanvas may shrink the
 * area in between, but the origin stays, so the picture doesn't shift.
 */
#include "engine/draw/canvas/MemoryStroke.h"

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

namespace
{
/// The whole pixels that a place covers.
SDL_Rect Covered(const SDL_FRect& place)
{
    // Edges are rounded, not the width, so that neighbours meet without a gap: from 0.4 with width
    // 1.2 it covers pixels 0 and 1, and a neighbour at 1.6 begins at 2.
    const int left = int(std::lround(place.x)), top = int(std::lround(place.y));
    return {left, top, int(std::lround(place.x + place.w)) - left, int(std::lround(place.y + place.h)) - top};
}

/// Those that it touches when it is turned about its centre.
SDL_Rect CoveredTurned(const SDL_FRect& place, float angle)
{
    const float sine = std::abs(std::sin(angle)), cosine = std::abs(std::cos(angle));
    // Half of the upright box around the turned place: 10 by 4 turned by 90 degrees gives (2, 5).
    // The extra pixel on each side below leaves room for soft edges.
    const glm::vec2 half = glm::vec2(place.w * cosine + place.h * sine, place.w * sine + place.h * cosine) / 2.f;
    const glm::vec2 centre = glm::vec2(place.x, place.y) + glm::vec2(place.w, place.h) / 2.f;
    const glm::ivec2 from = glm::floor(centre - half - 1.f), to = glm::ceil(centre + half + 1.f);
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

bool IsPlainCopy(const Placing& placing, const SDL_Rect& covered)
{
    const auto& [part, place, degrees, isMirrored, isUpsideDown, tint] = placing;
    return degrees == 0 && !isMirrored && !isUpsideDown && place.w == float(part.w) && place.h == float(part.h) &&
           place.x == float(covered.x) && place.y == float(covered.y);
}

/// Leads from the pixels of the canvas, counted from `origin`, to those of the print.
std::optional<pixman_transform_t> ToPrint(const Placing& placing, SDL_Point origin)
{
    const auto& [part, place, degrees, isMirrored, isUpsideDown, tint] = placing;
    const double angle = glm::radians(double(degrees)), sine = std::sin(angle), cosine = std::cos(angle);
    // Print pixels for each canvas pixel: a part 64 wide in a place 32 wide gives 2, mirrored -2.
    const double x = (isMirrored ? -part.w : part.w) / double(place.w);
    const double y = (isUpsideDown ? -part.h : part.h) / double(place.h);
    const double centreX = double(place.x + place.w / 2) - origin.x, centreY = double(place.y + place.h / 2) - origin.y;
    // Turns back by the angle, then scales. The last column is chosen so that the centre of the
    // place meets the centre of the part.
    const pixman_f_transform_t exact{
        {{x * cosine, x * sine, part.x + part.w / 2. - x * (cosine * centreX + sine * centreY)},
         {-y * sine, y * cosine, part.y + part.h / 2. - y * (cosine * centreY - sine * centreX)},
         {0, 0, 1}}};
    pixman_transform_t transform;
    // Fails when a number doesn't fit pixman's 16.16 fixed point.
    return pixman_transform_from_pixman_f_transform(&transform, &exact) ? std::optional(transform) : std::nullopt;
}
}

MemoryStroke::MemoryStroke(const SDL_Rect& place, const Color& color) : area(place), _source(PlainImage(color))
{
}

// The origin stays at zero, so each pixel of the factor meets the same pixel of the canvas.
MemoryStroke::MemoryStroke(const SDL_Rect& place, const PixmanImage& factor)
    : area(place), _source(factor), _operation(PIXMAN_OP_MULTIPLY)
{
}

MemoryStroke::MemoryStroke(const MemoryPrint& print, const Placing& placing)
    : area(Covered(placing.place)), _source(print.In(placing.tint)),
      _opacity(placing.tint.a < 1 ? PlainImage(placing.tint) : nullptr)
{
    // Also keeps a width or height of 0 from ToPrint, which divides by them.
    if (SDL_RectEmpty(&area))
        return;
    if (IsPlainCopy(placing, area))
    {
        // With the area at 100 and the part at 16 this is 84, so canvas pixel 100 takes pixel 16
        // of the print.
        _origin = {area.x - placing.part.x, area.y - placing.part.y};
        return;
    }
    if (placing.degrees != 0)
    {
        area = CoveredTurned(placing.place, glm::radians(placing.degrees));
        _beyondEdge = PIXMAN_REPEAT_NONE; // which makes the edges smooth
    }
    _origin = {area.x, area.y};
    _transform = ToPrint(placing, _origin);
    if (!_transform)
        area = {}; // far too small to be seen
}

void MemoryStroke::Paint(pixman_image_t* canvas, const SDL_Rect& part) const
{
    SDL_Rect shown;
    if (!SDL_IntersectRect(&area, &part, &shown))
        return;
    // These settings belong to the image, which other strokes may share, so they are set anew each
    // time.
    pixman_image_set_transform(_source.get(), _transform ? &*_transform : nullptr);
    pixman_image_set_filter(_source.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
    pixman_image_set_repeat(_source.get(), _beyondEdge);
    pixman_image_composite32(_operation, _source.get(), _opacity.get(), canvas, shown.x - _origin.x,
                             shown.y - _origin.y, 0, 0, shown.x, shown.y, shown.w, shown.h);
}
