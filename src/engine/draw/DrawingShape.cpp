#include "engine/draw/DrawingShape.h"

#include "engine/core/Types.h"

#include <cairo.h>
#include <charconv>

REGISTER_TYPE(DrawingShape)

namespace
{
/// Reads "M 10 20 L ..." from left to right.
class PathReader
{
public:
    explicit PathReader(const std::string& path) : _path(path), _at(path.data()), _end(path.data() + path.size()) {}

    void Trace(cairo_t* cairo)
    {
        char command = 0;
        while (SkipSpace())
        {
            if (std::isalpha(static_cast<unsigned char>(*_at)))
                command = *_at++;
            std::array<double, 6> p{};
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
        while (_at != _end && (*_at == ' ' || *_at == ','))
            ++_at;
        return _at != _end;
    }

    double Number()
    {
        SkipSpace();
        double value = 0;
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

void TraceRoundBox(cairo_t* cairo, double x, double y, double width, double height, double radius)
{
    radius = std::max(0.0, std::min({radius, width / 2, height / 2}));
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x + width - radius, y + radius, radius, -M_PI / 2, 0);
    cairo_arc(cairo, x + width - radius, y + height - radius, radius, 0, M_PI / 2);
    cairo_arc(cairo, x + radius, y + height - radius, radius, M_PI / 2, M_PI);
    cairo_arc(cairo, x + radius, y + radius, radius, M_PI, M_PI * 1.5);
    cairo_close_path(cairo);
}

void DrawingShape::Draw(cairo_t* cairo) const
{
    if (!path.empty())
        PathReader(path).Trace(cairo);
    if (oval.size() >= 3)
    {
        cairo_save(cairo);
        cairo_translate(cairo, double(oval[0]), double(oval[1]));
        cairo_scale(cairo, double(oval[2]), double(oval.back()));
        cairo_new_sub_path(cairo);
        cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
        cairo_restore(cairo);
    }
    if (box.size() >= 4)
        TraceRoundBox(cairo, double(box[0]), double(box[1]), double(box[2]), double(box[3]),
                      box.size() > 4 ? double(box[4]) : 0);
    if (fill.size() == 1)
    {
        SetColor(cairo, fill.front());
        cairo_fill_preserve(cairo);
    }
    else if (!fill.empty())
    {
        double left = 0, top = 0, right = 0, bottom = 0;
        cairo_path_extents(cairo, &left, &top, &right, &bottom);
        cairo_pattern_t* colors = cairo_pattern_create_linear(0, top, 0, bottom);
        for (std::size_t i = 0; i < fill.size(); ++i)
        {
            const Color& c = fill[i];
            cairo_pattern_add_color_stop_rgba(colors, double(i) / double(fill.size() - 1), double(c.r), double(c.g),
                                              double(c.b), double(c.a));
        }
        cairo_set_source(cairo, colors);
        cairo_fill_preserve(cairo);
        cairo_pattern_destroy(colors);
    }
    if (!line.empty())
    {
        SetColor(cairo, line.front());
        cairo_set_line_width(cairo, double(width));
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_stroke_preserve(cairo);
    }
    cairo_new_path(cairo);
}
