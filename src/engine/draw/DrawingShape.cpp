/*
 * Draws one authored shape with Cairo. Trace adds path, oval and box to Cairo's current path, and
 * Draw then hands it to Paint, which fills and strokes it, or to DrawSprite, which uses it to cut
 * out a sprite. Both leave no path behind, so that the next shape starts afresh. Mistakes in the
 * authored data, such as an unknown path command or a sprite without a place, are thrown as
 * JsonError. The colour and box helpers also serve other drawing code.
 */
#include "engine/draw/DrawingShape.h"

#include "engine/core/Types.h"
#include "engine/draw/SpriteArt.h"

#include <cairo.h>
#include <charconv>

REGISTER_TYPE(DrawingShape)

namespace
{
/// Reads "M 10 20 L ..." from left to right.
class PathReader
{
public:
    // Keeps a reference and pointers into the text, so the string must outlive the reader and stay
    // unchanged.
    explicit PathReader(const std::string& path) : _path(path), _at(path.data()), _end(path.data() + path.size()) {}

    void Trace(cairo_t* cairo)
    {
        char command = 0;
        while (SkipSpace())
        {
            // Without a new letter the last command goes on: "L 10 20 30 40" draws two lines. A
            // further pair after M moves again.
            if (std::isalpha(static_cast<unsigned char>(*_at)))
                command = *_at++;
            std::array<double, 6> p{};
            // Anything unknown also reads two numbers before it fails below, so a missing number
            // is reported first.
            const std::size_t count = command == 'C' ? 6 : command == 'Z' ? 0 : 2;
            for (std::size_t i = 0; i < count; ++i)
                p[i] = Number();
            if (command == 'M')
                cairo_move_to(cairo, p[0], p[1]);
            else if (command == 'L')
                cairo_line_to(cairo, p[0], p[1]);
            else if (command == 'C')
                cairo_curve_to(cairo, p[0], p[1], p[2], p[3], p[4], p[5]);
            else if (command == 'Z')
                cairo_close_path(cairo);
            else
                Fail("a path knows M, L, C and Z");
        }
    }

private:
    bool SkipSpace()
    {
        // Only blanks and commas separate.
        while (_at != _end && (*_at == ' ' || *_at == ','))
            ++_at;
        return _at != _end;
    }

    double Number()
    {
        SkipSpace();
        double value = 0;
        // Doesn't depend on the locale, so the decimal sign is a point everywhere. Reading stops
        // where the number ends, so "10-5" gives 10 and then -5.
        const auto [end, error] = std::from_chars(_at, _end, value);
        if (error != std::errc())
            Fail("a number is missing");
        _at = end;
        return value;
    }

    [[noreturn]] void Fail(const char* why) const
    {
        throw JsonError(fmt::format("A drawing's path is wrong, {}: \"{}\"", why, _path));
    }

    const std::string& _path;
    const char* _at;
    const char* _end;
};
}

void SetColor(cairo_t* cairo, const Color& color)
{
    cairo_set_source_rgba(cairo, double(color.r), double(color.g), double(color.b), double(color.a));
}

void SetGradient(cairo_t* cairo, cairo_pattern_t* gradient, std::span<const Color> colors)
{
    // Three colours lie at 0, 0.5 and 1. The lower limit of 1 avoids dividing by zero for a single
    // colour.
    const double step = 1 / std::max(1.0, double(colors.size()) - 1);
    for (std::size_t i = 0; i < colors.size(); ++i)
    {
        const Color& c = colors[i];
        cairo_pattern_add_color_stop_rgba(gradient, double(i) * step, double(c.r), double(c.g), double(c.b),
                                          double(c.a));
    }
    cairo_set_source(cairo, gradient);
    // Cairo has its own reference by now; the caller must not use or destroy the gradient after
    // this call.
    cairo_pattern_destroy(gradient);
}

void TraceRoundBox(cairo_t* cairo, double x, double y, double width, double height, double radius)
{
    // Half the shorter side is the most that fits: a box of 40 x 20 with a radius of 28 gets 10,
    // and so round ends.
    radius = std::max(0.0, std::min({radius, width / 2, height / 2}));
    // Otherwise a line would run here from wherever the path had ended. The straight sides need no
    // calls, since each arc is joined to the one before.
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x + width - radius, y + radius, radius, -M_PI / 2, 0);
    cairo_arc(cairo, x + width - radius, y + height - radius, radius, 0, M_PI / 2);
    cairo_arc(cairo, x + radius, y + height - radius, radius, M_PI / 2, M_PI);
    cairo_arc(cairo, x + radius, y + radius, radius, M_PI, M_PI * 1.5);
    cairo_close_path(cairo);
}

void DrawingShape::Trace(cairo_t* cairo) const
{
    if (!path.empty())
        PathReader(path).Trace(cairo);
    if (oval.size() >= 3)
    {
        cairo_save(cairo);
        cairo_translate(cairo, double(oval[0]), double(oval[1]));
        // With three numbers the last is the radius both ways; with four, the third goes across
        // and the last up.
        cairo_scale(cairo, double(oval[2]), double(oval.back()));
        cairo_new_sub_path(cairo);
        cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
        // The path keeps its stretched form, while the scale is gone again, so a later stroke has
        // the same width all round.
        cairo_restore(cairo);
    }
    if (box.size() >= 4)
        TraceRoundBox(cairo, double(box[0]), double(box[1]), double(box[2]), double(box[3]),
                      box.size() > 4 ? double(box[4]) : 0);
}

void DrawingShape::Draw(cairo_t* cairo) const
{
    Trace(cairo);
    if (sprite)
        DrawSprite(cairo);
    else
        Paint(cairo);
}

void DrawingShape::DrawSprite(cairo_t* cairo) const
{
    if (at.size() < 3)
        throw JsonError(fmt::format("A drawing doesn't say where '{}' is at", sprite.name));
    cairo_save(cairo);
    // An empty path would clip away everything, so without an outline the sprite stays whole.
    if (cairo_has_current_point(cairo))
        cairo_clip(cairo);
    cairo_translate(cairo, double(at[0]), double(at[1]));
    cairo_rotate(cairo, at.size() > 3 ? double(glm::radians(at[3])) : 0);
    // Cairo applies the latest change first, so the sprite is mirrored before it is turned. A size
    // of -20 gives a mirrored sprite of 20.
    cairo_scale(cairo, at[2] < 0 ? -1 : 1, 1);
    const glm::vec2 size = SpriteArt::Proportions(sprite) * std::abs(at[2]);
    if (fill.empty())
        SpriteArt::Draw(cairo, sprite, -size / 2.f, size);
    else
    {
        const glm::dvec2 half = size / 2.f;
        // Limits the group to the sprite's own area, so Cairo needs no layer as large as the whole
        // picture.
        cairo_rectangle(cairo, -half.x, -half.y, 2 * half.x, 2 * half.y);
        cairo_clip(cairo);
        cairo_push_group(cairo);
        SpriteArt::Draw(cairo, sprite, -size / 2.f, size);
        cairo_pattern_t* silhouette = cairo_pop_group(cairo);
        SetGradient(cairo, cairo_pattern_create_linear(0, -half.y, 0, half.y), fill);
        // The gradient shows only where the sprite has pixels; of the sprite itself just the alpha
        // counts.
        cairo_mask(cairo, silhouette);
        cairo_pattern_destroy(silhouette);
    }
    cairo_restore(cairo);
}

void DrawingShape::Paint(cairo_t* cairo) const
{
    glm::dvec2 low{0}, high{0};
    // One plain colour needs no extents, so measuring is skipped for it.
    if (!glow.empty() || fill.size() > 1)
        cairo_path_extents(cairo, &low.x, &low.y, &high.x, &high.y);
    // Glow wins over fill. A shape without width or height, such as a straight line, can't be
    // scaled to a circle and goes on to the fill.
    if (!glow.empty() && low.x < high.x && low.y < high.y)
    {
        cairo_save(cairo);
        cairo_translate(cairo, (low.x + high.x) / 2, (low.y + high.y) / 2);
        // Makes the shape's box reach from -1 to 1, so the round gradient becomes an ellipse
        // touching its sides. Corners beyond it take the last colour.
        cairo_scale(cairo, (high.x - low.x) / 2, (high.y - low.y) / 2);
        SetGradient(cairo, cairo_pattern_create_radial(0, 0, 0, 0, 0, 1), glow);
        cairo_fill_preserve(cairo);
        cairo_restore(cairo);
    }
    else if (fill.size() == 1)
    {
        SetColor(cairo, fill.front());
        cairo_fill_preserve(cairo);
    }
    else if (!fill.empty())
    {
        SetGradient(cairo, cairo_pattern_create_linear(0, low.y, 0, high.y), fill);
        cairo_fill_preserve(cairo);
    }
    // Drawn after the fill, so the inner half of the line covers its edge.
    if (!line.empty())
    {
        SetColor(cairo, line.front());
        cairo_set_line_width(cairo, double(width));
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_stroke_preserve(cairo);
    }
    // The calls above preserve the path for one another, so it has to be dropped here.
    cairo_new_path(cairo);
}
