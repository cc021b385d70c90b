/*
 * Finds, measures and draws the picture that belongs to a sprite's name. ArtOf is the way in: it
 * makes an Art once, from a drawing's shapes or from an emoji, trims it to its visible part and
 * keeps it by name. Proportions and Draw work from that, and Covers keeps a small alpha picture
 * besides. Forget drops what was made but not the names given with AddName.
 */
#include "engine/draw/SpriteArt.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/draw/Fonts.h"

#include <cstring>
#include <hb-ot.h>
#include <pango/pangocairo.h>

REGISTER_TYPE(Drawings)

namespace
{
// The side of the square on which shapes are drawn, in their own units.
constexpr float sheet = 100;
constexpr int largestBitmap = 109; // the font size at which the emoji font's own bitmaps are used as they are
constexpr int drawingPixels = 256; // drawings are made at this size when only their extent is looked for
constexpr int outlinePixels = 64;  // along the longer side
constexpr int faint = 24;          // of 255; what is fainter doesn't count

/// A sprite's art with nothing but its visible part.
struct Art
{
    std::shared_ptr<cairo_surface_t> bitmap; // an emoji; none for a drawing
    std::vector<DrawingShape> shapes{};      // copied: pictures outlive a game's content
    glm::vec2 corner{0}, size{1};            // of the visible part, on the bitmap or sheet
};
// References into this map survive further insertions, which lets ArtOf return them; only Forget
// ends them.
std::unordered_map<std::string, Art> arts;
std::unordered_map<std::string, std::shared_ptr<cairo_surface_t>> outlines; // of what has been pointed at
std::unordered_map<std::string, Sprite> otherNames;

std::shared_ptr<cairo_surface_t> MakeBitmap(int size, cairo_format_t format = CAIRO_FORMAT_ARGB32)
{
    // A new surface is wholly transparent, so nothing needs clearing.
    return {cairo_image_surface_create(format, size, size), cairo_surface_destroy};
}

struct Cairo
{
    explicit Cairo(const std::shared_ptr<cairo_surface_t>& surface) : cairo(cairo_create(surface.get())) {}
    ~Cairo() { cairo_destroy(cairo); }
    Cairo(const Cairo&) = delete;
    operator cairo_t*() const { return cairo; }

    cairo_t* cairo;
};

void FindVisiblePart(cairo_surface_t* bitmap, Art& art, int faintest = faint)
{
    // Cairo may hold back drawing until a flush, and the bytes are read directly here.
    cairo_surface_flush(bitmap);
    const unsigned char* rows = cairo_image_surface_get_data(bitmap);
    const int stride = cairo_image_surface_get_stride(bitmap);
    const glm::ivec2 whole(cairo_image_surface_get_width(bitmap), cairo_image_surface_get_height(bitmap));
    glm::ivec2 first = whole, last(-1);
    for (int y = 0; y < whole.y; ++y)
    {
        // The fourth byte is the alpha of an ARGB32 pixel on little-endian machines; other formats
        // don't fit.
        const auto isVisible = [&](int x) { return rows[y * stride + x * 4 + 3] > faintest; };
        int left = 0, right = whole.x - 1;
        while (left <= right && !isVisible(left))
            ++left;
        while (left < right && !isVisible(right))
            --right;
        // In an empty row `left` has run past `right`, and the row doesn't count.
        if (left > right)
            continue;
        first = glm::min(first, {left, y});
        last = glm::max(last, {right, y});
    }
    // With nothing visible the corner and the size of 1 by 1 stay, so later divisions by the size
    // still work.
    if (last.x < 0)
        return;
    art.corner = first;
    // Both ends belong to it: columns 10 to 29 are 20 wide.
    art.size = last - first + 1;
}

std::shared_ptr<cairo_surface_t> ReadPng(std::string_view file)
{
    const auto read = [](void* rest, unsigned char* to, unsigned int count)
    {
        // The view itself is the reading position: each call takes its bytes off the front.
        auto& left = *static_cast<std::string_view*>(rest);
        if (left.size() < count)
            return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, left.data(), count);
        left.remove_prefix(count);
        return CAIRO_STATUS_SUCCESS;
    };
    return {cairo_image_surface_create_from_png_stream(read, &file), cairo_surface_destroy};
}

/// An emoji as it lies in its font. None for what the font draws with lines or puts together.
std::shared_ptr<cairo_surface_t> BitmapOfFont(PangoLayout* layout)
{
    const GSList* runs = pango_layout_get_line_readonly(layout, 0)->runs;
    // Only a single run with a single glyph can be one ready bitmap; an empty text has no run at
    // all.
    const auto* run = runs && !runs->next ? static_cast<const PangoLayoutRun*>(runs->data) : nullptr;
    if (!run || run->glyphs->num_glyphs != 1)
        return nullptr;
    hb_blob_t* png =
        hb_ot_color_glyph_reference_png(pango_font_get_hb_font(run->item->analysis.font), run->glyphs->glyphs[0].glyph);
    unsigned int size = 0;
    const char* data = hb_blob_get_data(png, &size);
    const auto bitmap = ReadPng({data, size});
    hb_blob_destroy(png);
    // A PNG that couldn't be read has no such format either, so that case also ends in null and
    // the emoji is drawn by Pango instead.
    return cairo_image_surface_get_format(bitmap.get()) == CAIRO_FORMAT_ARGB32 ? bitmap : nullptr;
}

Art ReadEmoji(const std::string& text)
{
    // The context below keeps its own reference to this surface, so `art.bitmap` can be replaced
    // while it is in use.
    Art art{MakeBitmap(160)};
    const Cairo cairo(art.bitmap);
    PangoLayout* layout = pango_cairo_create_layout(cairo);
    PangoFontDescription* font = pango_font_description_from_string(Fonts::emoji);
    pango_font_description_set_absolute_size(font, largestBitmap * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);
    pango_layout_set_text(layout, text.data(), int(text.size()));
    if (const auto own = BitmapOfFont(layout)) // Cairo would keep a copy of what it draws for ever
        art.bitmap = own;
    else
        pango_cairo_show_layout(cairo, layout);
    g_object_unref(layout);
    FindVisiblePart(art.bitmap.get(), art);
    return art;
}

Art ReadDrawing(const std::vector<DrawingShape>& shapes)
{
    Art art;
    art.shapes = shapes;
    const auto bitmap = MakeBitmap(drawingPixels);
    const Cairo cairo(bitmap);
    cairo_scale(cairo, double(drawingPixels / sheet), double(drawingPixels / sheet));
    for (const DrawingShape& shape : shapes)
        shape.Draw(cairo);
    // What fades away would end at straight edges if its last breath were cut off.
    const bool fades = std::ranges::any_of(shapes, [](const DrawingShape& shape) { return !shape.glow.empty(); });
    FindVisiblePart(bitmap.get(), art, fades ? 6 : faint);
    // Back from pixels to sheet units: 64 of 256 pixels become 25 of 100.
    art.corner *= sheet / drawingPixels;
    art.size *= sheet / drawingPixels;
    return art;
}

const Art& ArtOf(const Sprite& sprite)
{
    if (const auto known = arts.find(sprite.name); known != arts.end())
        return known->second;
    // The art is kept under the final name only. Names must not lead back to each other, or this
    // would never end.
    if (const auto other = otherNames.find(sprite.name); other != otherNames.end())
        return ArtOf(other->second);
    if (!SpriteArt::Exists(sprite))
        Log::Mistake("There is no picture \"{}\": it is no emoji, and content/Pictures doesn't draw it", sprite.name);
    const Drawings& drawings = Content::Asset<Drawings>("Pictures/Drawings");
    const auto* shapes = drawings.ShapesOf(sprite.name);
    const auto emoji = drawings.emoji.find(sprite.name);
    // A drawing goes before an emoji of the same name; what is neither is itself taken as the
    // emoji's text.
    Art art = shapes ? ReadDrawing(*shapes) : ReadEmoji(emoji != drawings.emoji.end() ? emoji->second : sprite.name);
    return arts.emplace(sprite.name, std::move(art)).first->second;
}
}

void SpriteArt::AddName(const std::string& name, const Sprite& sprite)
{
    // Replaces an earlier meaning, but art already kept under this very name goes first until
    // Forget.
    otherNames[name] = sprite;
}

const std::vector<DrawingShape>* Drawings::ShapesOf(const std::string& name) const
{
    if (const auto found = shapes.find(name); found != shapes.end())
        return &found->second;
    // The files are asked in order, each with its own `more`, and the first match wins. They must
    // not refer to each other in a circle.
    for (const std::string& file : more)
        if (const auto* found = Content::Asset<Drawings>(file).ShapesOf(name))
            return found;
    return nullptr;
}

bool SpriteArt::Exists(const Sprite& sprite)
{
    const Drawings& drawings = Content::Asset<Drawings>("Pictures/Drawings");
    // Later bytes of a letter stay below 0xC0, and "é" begins with 0xC3, so accented words don't
    // pass for symbols.
    const auto beginsSymbol = [](char byte) { return std::uint8_t(byte) >= 0xE2; }; // in UTF-8, from U+2000 on
    return otherNames.contains(sprite.name) || drawings.ShapesOf(sprite.name) || drawings.emoji.contains(sprite.name) ||
           std::ranges::any_of(sprite.name, beginsSymbol);
}

glm::vec2 SpriteArt::Proportions(const Sprite& sprite)
{
    const glm::vec2 size = ArtOf(sprite).size;
    // The longer side becomes 1: 40 by 20 gives (1, 0.5).
    return size / std::max(size.x, size.y);
}

bool SpriteArt::Covers(const Sprite& sprite, glm::vec2 point)
{
    const glm::vec2 size = Proportions(sprite) * float(outlinePixels);
    auto& outline = outlines[sprite.name];
    if (!outline)
    {
        outline = MakeBitmap(outlinePixels, CAIRO_FORMAT_A8);
        Draw(Cairo(outline), sprite, {0, 0}, size);
        cairo_surface_flush(outline.get());
    }
    // The point counts from the lower left and the rows from the top. For a sprite twice as wide
    // as high, (0.5, 0.25) is column 32 in row 24. The clamp keeps a point at 1 inside the
    // picture.
    const glm::ivec2 pixel = glm::clamp(glm::ivec2(glm::vec2(point.x, 1 - point.y) * size), 0, outlinePixels - 1);
    constexpr int faintest = 8;
    // A row takes exactly 64 bytes because Cairo pads rows to multiples of four; another side
    // length must keep to that.
    return cairo_image_surface_get_data(outline.get())[pixel.y * outlinePixels + pixel.x] > faintest;
}

void SpriteArt::Draw(cairo_t* cairo, const Sprite& sprite, glm::vec2 corner, glm::vec2 size)
{
    const Art& art = ArtOf(sprite);
    cairo_save(cairo);
    // Cairo applies these from last to first: the visible part's corner moves to the origin, is
    // scaled to `size` and then goes to `corner`.
    cairo_translate(cairo, double(corner.x), double(corner.y));
    cairo_scale(cairo, double(size.x / art.size.x), double(size.y / art.size.y));
    cairo_translate(cairo, double(-art.corner.x), double(-art.corner.y));
    if (art.bitmap)
    {
        cairo_set_source_surface(cairo, art.bitmap.get(), 0, 0);
        cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_GOOD); // "best" enlarges into blocks
        cairo_paint(cairo);
    }
    else
        for (const DrawingShape& shape : art.shapes)
            shape.Draw(cairo);
    cairo_restore(cairo);
}

void SpriteArt::Forget()
{
    // Both go together, since the outlines were drawn from the arts.
    arts.clear();
    outlines.clear();
}
