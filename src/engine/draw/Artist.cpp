/*
 * Turns a description of a picture into a texture and remembers it. A request packs its arguments
 * into a Key; Keep then finds that key in `pictures` or runs a maker, which works out the size and
 * wraps the drawing in a DrawnTexture. The Cairo code runs later, when pixels are needed, so each
 * drawing holds copies of what it uses. The table and the Key's buffer are shared by all requests
 * without a lock, so requests have to come from one thread at a time. Tidy drops what has not been
 * asked for lately.
 */
#include "engine/draw/Artist.h"

#include "engine/core/Clock.h"
#include "engine/draw/DrawingShape.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/RichText.h"
#include "engine/draw/SpriteArt.h"

#include <cairo.h>
#include <cstring>

namespace
{
// Counted from the last request, not from when the picture was made.
constexpr double secondsKept = 20;
// Copies of the shape overlap in DrawSpread, so the line ends up denser than 0.8: two layers
// already give 1 - 0.2 * 0.2 = 0.96.
constexpr Color contourColor{0.24f, 0.17f, 0.12f, 0.8f};

struct Kept
{
    TexturePtr texture;
    double askedAt;
};
// Together with std::equal_to<> this lets the table be searched with a string_view, without
// building a std::string first.
struct KeyHash
{
    using is_transparent = void;
    std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
};
std::unordered_map<std::string, Kept, KeyHash, std::equal_to<>> pictures;

/// Everything that makes a picture what it is, as one text. No memory is taken when the picture is there already.
class Key
{
public:
    template<class... Parts>
    explicit Key(char kind, const Parts&... parts)
    {
        // The buffer is shared by all keys, and assign keeps its memory. Making a second Key
        // overwrites the first, so a Key is good only until the next one is made. The leading
        // letter keeps the kinds apart: Shadow and Panel both begin with a width and a height.
        text.assign(1, kind);
        (Add(parts), ...);
    }
    operator std::string_view() const { return text; }

private:
    void Add(const std::string& part)
    {
        // The length goes first, or the end of a text could be taken for the bytes of the number
        // that follows it.
        Add(int(part.size()));
        text += part;
    }
    void Add(const Color& color) { (Add(color.r), Add(color.g), Add(color.b), Add(color.a)); }
    template<class T>
    requires std::is_scalar_v<T>
    void Add(T part) { text.append(reinterpret_cast<const char*>(&part), sizeof part); }

    static inline std::string text;
};

template<class Make>
TexturePtr Keep(std::string_view key, Make make)
{
    if (const auto known = pictures.find(key); known != pictures.end())
    {
        known->second.askedAt = Clock::realTime;
        return known->second.texture;
    }
    // The key only views the shared buffer, which a nested request overwrites, so it has to be
    // copied before make() runs.
    std::string name(key); // making a picture may ask for others
    return pictures.emplace(std::move(name), Kept{make(), Clock::realTime}).first->second.texture;
}

/// Darkest below the middle of the panel and fading to nothing at `reach`. It is soft, so a small picture of it,
/// drawn larger, looks the same and costs a fraction. Further inside than `rim` nobody sees it.
void DrawPanelShadow(cairo_t* cairo, int width, int height, float radius, float reach, int rim)
{
    constexpr int step = 4;
    // Rounding down loses up to three pixels, and the two extra cells make up for it: a width of
    // 230 gives 59 columns, which cover 236 pixels.
    const int columns = width / step + 2, rows = height / step + 2;
    cairo_surface_t* small = cairo_image_surface_create(CAIRO_FORMAT_A8, columns, rows);
    unsigned char* data = cairo_image_surface_get_data(small);
    const int stride = cairo_image_surface_get_stride(small);
    // The given size includes the shadow's room on both sides, so taking `reach` off leaves half
    // of the panel itself.
    const glm::vec2 half = glm::vec2(float(width), float(height)) / 2.f - reach;
    const float drop = reach * 0.3f;
    const float corner = std::min({radius, half.x, half.y});
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
        {
            const glm::vec2 at = (glm::vec2(x, y) + 0.5f) * float(step) - glm::vec2(width, height) / 2.f;
            // Distance to a round box, worked out in one quarter by symmetry and moved down by
            // `drop`. Inside the box it stays at -corner instead of falling further.
            const glm::vec2 beyond = glm::abs(at - glm::vec2(0, drop)) - half + corner;
            const float distance = glm::length(glm::max(beyond, 0.f)) - corner;
            // Full strength lasts until 0.3 of the reach inside the edge, and nothing is left 0.7
            // outside it. With the drop of 0.3 added, the shadow ends just at the lower border of
            // the picture. On the edge itself the strength is 0.7, which gives 0.49 * 90, an alpha
            // of 44.
            const float strength = std::clamp(1 - (distance + reach * 0.3f) / reach, 0.f, 1.f);
            data[y * stride + x] = static_cast<unsigned char>(strength * strength * 90);
        }
    // Cairo has to be told that the bytes were written behind its back.
    cairo_surface_mark_dirty(small);
    cairo_save(cairo);
    cairo_rectangle(cairo, 0, 0, width, height);
    // Under the even-odd rule this second rectangle is a hole in the first, which saves blending
    // where the panel will cover the shadow. A rim too large for the picture gives an empty hole,
    // and the whole shadow is drawn.
    cairo_rectangle(cairo, rim, rim, std::max(0, width - 2 * rim), std::max(0, height - 2 * rim));
    cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
    cairo_clip(cairo);
    cairo_scale(cairo, step, step);
    cairo_set_source_rgb(cairo, 0.25, 0.17, 0.1);
    cairo_mask_surface(cairo, small, 0, 0);
    cairo_restore(cairo);
    cairo_surface_destroy(small);
}

// Works on the whole target, which must be an image with 32 bits per pixel, so it belongs after
// everything else has been drawn.
void TurnGrey(cairo_t* cairo)
{
    cairo_surface_t* surface = cairo_get_target(cairo);
    cairo_surface_flush(surface);
    auto* pixel = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    const int count = cairo_image_surface_get_stride(surface) / 4 * cairo_image_surface_get_height(surface);
    for (const auto* end = pixel + count; pixel != end; ++pixel)
    {
        // The weights add up to 256, so the shift brings the sum back to a byte: opaque red gives
        // 255 * 77 >> 8 = 76. The colours are premultiplied by alpha, and a weighted mean of them
        // can't exceed that alpha, so the pixel stays valid.
        const std::uint32_t light = ((*pixel >> 16 & 255) * 77 + (*pixel >> 8 & 255) * 150 + (*pixel & 255) * 29) >> 8;
        *pixel = (*pixel & 0xFF000000) | light * 0x010101;
    }
    cairo_surface_mark_dirty(surface);
}

/// The sprite's shape in one colour, `width` larger on every side. Gives the sprite itself, to be laid on top.
std::shared_ptr<cairo_pattern_t> DrawSpread(cairo_t* cairo, const Sprite& sprite, glm::vec2 area, int width,
                                            const Color& color)
{
    cairo_push_group(cairo);
    // Moved in by `width`, so that the copies shifted left and up still begin inside the picture.
    SpriteArt::Draw(cairo, sprite, glm::vec2(width), area);
    std::shared_ptr<cairo_pattern_t> shape(cairo_pop_group(cairo), cairo_pattern_destroy);
    SetColor(cairo, color);
    // A thin line closes with eight copies, while a wider one would show gaps between them.
    const int directions = width <= 2 ? 8 : 16;
    for (int i = 0; i < directions; ++i)
    {
        const double angle = 2 * M_PI * i / directions;
        cairo_save(cairo); // by whole pixels, which is many times faster
        cairo_translate(cairo, std::round(width * std::cos(angle)), std::round(width * std::sin(angle)));
        cairo_mask(cairo, shape.get());
        cairo_restore(cairo);
    }
    return shape;
}

// Paints from the back to the front: the lip as a darker box of full height, the face shortened by
// the lip, then the border around both.
void DrawPanelFace(cairo_t* cairo, double width, double height, const Artist::PanelStyle& style)
{
    const Color& color = style.color;
    const double line = style.border.a > 0 ? double(style.borderWidth) : 0;
    // A stroke lies half on either side of its path, so the path is moved in by half the line to
    // keep the border within the panel. `lower` is what the box loses at the bottom.
    const auto trace = [&](double lower)
    { TraceRoundBox(cairo, line / 2, line / 2, width - line, height - line - lower, double(style.radius) - line / 2); };
    if (style.lip > 0)
    {
        // Each part darkens by its own measure, so that the lip is richer than the face and not greyer.
        const auto deep = [](float part) { return part * (0.5f + 0.32f * part); };
        trace(0);
        SetColor(cairo, {deep(color.r), deep(color.g) * 0.95f, deep(color.b) * 0.9f, color.a});
        cairo_fill(cairo);
    }
    trace(double(style.lip));
    if (style.gloss > 0)
    {
        const auto light = [&](float part) { return glm::mix(part, 1.f, style.gloss * (0.4f + 0.6f * part)); };
        // The stops fall at 0, 0.5 and 1 of a gradient 1.4 times as high as the panel, so the
        // gloss has faded out at 0.7 of the height.
        const Color colors[] = {{light(color.r), light(color.g), light(color.b), color.a}, color, color};
        SetGradient(cairo, cairo_pattern_create_linear(0, 0, 0, height * 1.4), colors);
    }
    else
        SetColor(cairo, color);
    cairo_fill(cairo);
    if (line <= 0)
        return;
    trace(0);
    SetColor(cairo, style.border);
    cairo_set_line_width(cairo, line);
    cairo_stroke(cairo);
}
}

TexturePtr Artist::Picture(const Sprite& sprite, int size, Look look, int contour)
{
    if (!sprite || size <= 0)
        return nullptr;
    // The sprite enters the key by its name alone.
    return Keep(Key('P', sprite.name, size, look, contour),
                [&]
                {
                    // Rounded to whole pixels and at least one each way, so that a very narrow
                    // sprite doesn't vanish.
                    const glm::vec2 area = glm::max(glm::round(SpriteArt::Proportions(sprite) * float(size)), 1.f);
                    const auto draw = [=](cairo_t* cairo)
                    {
                        if (contour > 0)
                        {
                            // Cairo takes its own reference to the pattern, so it outlives the
                            // temporary pointer returned here.
                            cairo_set_source(cairo, DrawSpread(cairo, sprite, area, contour, contourColor).get());
                            cairo_paint(cairo);
                        }
                        else
                            SpriteArt::Draw(cairo, sprite, {0, 0}, area);
                        // Comes last, so the contour turns grey too.
                        if (look == Look::Grey)
                            TurnGrey(cairo);
                    };
                    return std::make_shared<DrawnTexture>(int(area.x) + 2 * contour, int(area.y) + 2 * contour, draw);
                });
}

TexturePtr Artist::Outline(const Sprite& sprite, int size, int width, const Color& color)
{
    if (!sprite || size <= 0 || width <= 0)
        return nullptr;
    return Keep(Key('O', sprite.name, size, width, color),
                [&]
                {
                    // The same measure as in Picture, so an outline placed `width` further left
                    // and up fits around the picture. A square sprite of 64 with a width of 3
                    // gives 70 x 70.
                    const glm::vec2 area = glm::max(glm::round(SpriteArt::Proportions(sprite) * float(size)), 1.f);
                    const auto draw = [=](cairo_t* cairo) { DrawSpread(cairo, sprite, area, width, color); };
                    return std::make_shared<DrawnTexture>(int(area.x) + 2 * width, int(area.y) + 2 * width, draw);
                });
}

/// A blank without width after each bracket keeps it from being a tag.
std::string Artist::Plain(std::string text)
{
    // `at` steps past the bracket before the blank goes in, so the next search starts behind it
    // and the same bracket isn't found again.
    for (std::size_t at = 0; (at = text.find('<', at)) != std::string::npos;)
        text.insert(++at, "\u200B");
    return text;
}

TexturePtr Artist::Text(const std::string& text, const TextStyle& style, int width, int height)
{
    // Each field of the style has to be in here. One left out would let texts that differ only in
    // it share a picture.
    const Key key('T', text, style.size, style.isBold, style.color, style.outline, style.outlineWidth, style.align,
                  width, height);
    return Keep(key,
                [&]
                {
                    // Laid out at once because the texture needs its size, and copied into the
                    // drawing because that runs after this function has returned.
                    const RichText laidOut(text, style, width, height);
                    return std::make_shared<DrawnTexture>(laidOut.Size().x, laidOut.Size().y,
                                                          [laidOut](cairo_t* cairo) { laidOut.Draw(cairo); });
                });
}

TexturePtr Artist::Panel(int width, int height, const PanelStyle& style)
{
    const Key key('B', width, height, style.radius, style.color, style.border, style.borderWidth, style.shadow,
                  style.lip, style.gloss);
    return Keep(key,
                [&]
                {
                    // Whole pixels, so that the panel itself stays on the pixel grid.
                    const int room = int(std::ceil(style.shadow));
                    // How far corners, border and lip reach inwards, with two pixels to spare:
                    // radius 28, border 4 and lip 6 give 36.
                    const int rim = int(std::max(style.radius + style.lip, style.borderWidth + style.lip)) + 2;
                    // The shadow shows through a translucent panel, so there the hole should
                    // close. For 200 x 100 with a room of 20, a rim of 200 leaves 240 - 400, which
                    // counts as 0.
                    const int shadowRim = style.color.a >= 1 ? room + rim : std::max(width, height);
                    const auto draw = [=](cairo_t* cairo)
                    {
                        if (room > 0)
                            DrawPanelShadow(cairo, width + 2 * room, height + 2 * room, style.radius, float(room),
                                            shadowRim);
                        cairo_translate(cairo, room, room);
                        DrawPanelFace(cairo, width, height, style);
                    };
                    auto panel = std::make_shared<DrawnTexture>(width + 2 * room, height + 2 * room, draw);
                    // Only an opaque face without gloss has one colour throughout its middle. The
                    // size limit keeps this to panels whose middle is worth it: with a rim of 36
                    // the shorter side must exceed 144.
                    if (style.gloss <= 0 && style.color.a >= 1 && std::min(width, height) > 4 * rim)
                        panel->flatMiddle = {room + rim, style.color};
                    return panel;
                });
}

TexturePtr Artist::Shadow(int width, int height)
{
    return Keep(Key('S', width, height),
                [&]
                {
                    const auto draw = [=](cairo_t* cairo)
                    {
                        // Stretches a circle of radius 1 around (1, 1) to the full size, which
                        // makes it an ellipse when the sides differ. Beyond the circle the last
                        // stop goes on, so the corners stay empty.
                        cairo_scale(cairo, width / 2.0, height / 2.0);
                        cairo_pattern_t* soft = cairo_pattern_create_radial(1, 1, 0, 1, 1, 1);
                        cairo_pattern_add_color_stop_rgba(soft, 0, 0.13, 0.16, 0.1, 0.42);
                        cairo_pattern_add_color_stop_rgba(soft, 0.55, 0.13, 0.16, 0.1, 0.27);
                        cairo_pattern_add_color_stop_rgba(soft, 1, 0.13, 0.16, 0.1, 0);
                        cairo_set_source(cairo, soft);
                        cairo_paint(cairo);
                        cairo_pattern_destroy(soft);
                    };
                    return std::make_shared<DrawnTexture>(width, height, draw);
                });
}

// Each different `fill` is a picture of its own, even above 1, since it is limited only when
// drawn.
TexturePtr Artist::Pie(int size, float fill, const Color& color, float innerPart)
{
    return Keep(Key('R', size, fill, color, innerPart),
                [&]
                {
                    const auto draw = [=](cairo_t* cairo)
                    {
                        const double radius = size / 2.0, inner = radius * double(innerPart);
                        // Angles grow clockwise because y points down, and -90 degrees is the top.
                        // A fill of 0.25 ends at 0, on the right.
                        const double start = -M_PI / 2, end = start + 2 * M_PI * double(std::clamp(fill, 0.f, 1.f));
                        cairo_arc(cairo, radius, radius, radius, start, end);
                        // Runs back along the inner circle, so that filling closes a ring. Without
                        // an inner circle the centre closes a slice.
                        if (inner > 0)
                            cairo_arc_negative(cairo, radius, radius, inner, end, start);
                        else
                            cairo_line_to(cairo, radius, radius);
                        SetColor(cairo, color);
                        cairo_fill(cairo);
                    };
                    return std::make_shared<DrawnTexture>(size, size, draw);
                });
}

void Artist::Tidy(bool everything)
{
    if (everything)
    {
        pictures.clear();
        SpriteArt::Forget();
        return;
    }
    // Holding on to a picture doesn't count as asking: its entry still goes after the time is up,
    // and the next request makes a new one.
    std::erase_if(pictures, [](const auto& entry) { return Clock::realTime - entry.second.askedAt > secondsKept; });
}
