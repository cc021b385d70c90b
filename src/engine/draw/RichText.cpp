/*
 * Lays out tagged text with Pango and draws it with Cairo. The Parser splits the text into plain
 * letters and a list of attributes, whose ranges count bytes of the plain text. A sprite becomes
 * one placeholder letter with a shape attribute that reserves its room and carries its
 * InlineSprite. Pango calls DrawSprite for that letter while drawing, and SpriteAt reads the same
 * data to tell what lies under a point.
 */
#include "engine/draw/RichText.h"

#include "engine/draw/Fonts.h"
#include "engine/draw/SpriteArt.h"

#include <optional>
#include <pango/pangocairo.h>

namespace
{
/// A picture between letters: a little larger than a capital and in line with its middle.
struct InlineSprite
{
    Sprite sprite;
    std::optional<Color> tint;
    double size;
};
constexpr double spriteSize = 1.2, capitalMiddle = 0.35; // as parts of the font size
// The letter that stands in for a sprite, a joiner without width that forbids a line break, and a
// space that forbids one too.
constexpr std::string_view spritePlace = "\uFFFC", wordJoiner = "\u2060", firmSpace = "\u00A0";

guint16 Channel(float part)
{
    // Takes 0 to 1, so that 0.5 gives 32768; beyond that the 16 bits would wrap round.
    return guint16(std::lround(part * 65535));
}

std::optional<Color> ParseColor(std::string text)
{
    // "#ff000080" is read as "#ff0000", and the alpha that is returned is always 1.
    if (text.size() == 9 && text[0] == '#') // with an alpha, which Pango takes in a call of its own
        text.resize(7);
    PangoColor color;
    if (!pango_color_parse(&color, text.c_str()))
        return std::nullopt;
    return Color{float(color.red) / 65535, float(color.green) / 65535, float(color.blue) / 65535, 1};
}

/// The value of `name=` in a tag, without its quotes; empty when it isn't there.
std::string Attribute(std::string_view tag, std::string_view name)
{
    std::size_t at = 0;
    while ((at = tag.find(name, at)) != std::string_view::npos)
    {
        // Only a name at the start or after a space counts, so that the end of a longer word isn't
        // taken for it.
        const bool isWhole = at == 0 || tag[at - 1] == ' ';
        at += name.size();
        if (!isWhole || at >= tag.size() || tag[at] != '=')
            continue;
        const bool isQuoted = ++at < tag.size() && tag[at] == '"';
        const std::size_t start = at + isQuoted;
        // Without a closing quote or a further space the value runs to the end of the tag.
        const std::size_t end = std::min(tag.find(isQuoted ? '"' : ' ', start), tag.size());
        return std::string(tag.substr(std::min(start, tag.size()), end - start));
    }
    return {};
}

/// Takes the tags out of a text and remembers what they do to it.
class Parser
{
public:
    // Reads from left to right. A "<" that begins no known tag is kept as a letter, and reading
    // goes on right behind it, so a real tag later on is still found.
    Parser(const std::string& text, double size) : _sizes{size}
    {
        for (std::size_t at = 0; at < text.size();)
        {
            const std::size_t end = text[at] == '<' ? text.find('>', at) : std::string::npos;
            if (end != std::string::npos && TakeTag(std::string_view(text).substr(at + 1, end - at - 1)))
                at = end + 1;
            else
                plain += text[at++];
            // Asked after each step, not just after a sprite's tag: a closing tag between the
            // sprite and its number adds no letter, so the number behind it is still held fast.
            if (plain.ends_with(spritePlace))
                KeepNumber(text, at);
        }
        // Tags left open reach to the end of the text. An attribute enters the list only when it
        // is closed, so none may stay behind.
        while (!_open.empty())
            Close(_open.back().tag);
    }

    std::string plain;
    // The Parser doesn't free the list: whoever reads it must drop this reference.
    PangoAttrList* attributes = pango_attr_list_new();

private:
    struct Open
    {
        std::string tag;
        PangoAttribute* attribute;
    };

    // Returns false for what it doesn't understand, such as an unknown name, an unreadable colour,
    // a size of zero or a closing tag with nothing open. The constructor then shows the tag as
    // text.
    bool TakeTag(std::string_view tag)
    {
        if (tag.starts_with('/'))
            return Close(tag.substr(1));
        const std::string name(tag.substr(0, tag.find_first_of("= ")));
        if (name == "br")
            plain += '\n';
        else if (name == "b")
            Begin(name, pango_attr_weight_new(PANGO_WEIGHT_BOLD));
        else if (name == "i")
            Begin(name, pango_attr_style_new(PANGO_STYLE_ITALIC));
        else if (name == "color")
        {
            const auto color = ParseColor(Attribute(tag, name));
            if (!color)
                return false;
            Begin(name, pango_attr_foreground_new(Channel(color->r), Channel(color->g), Channel(color->b)));
        }
        else if (name == "size")
        {
            const std::string value = Attribute(tag, name);
            const double number = std::strtod(value.c_str(), nullptr);
            if (number <= 0)
                return false;
            // A percentage refers to the style's own size, not to the tag around it: at size 20,
            // 150% gives 30, and 50% inside that gives 10 rather than 15.
            _sizes.push_back(value.ends_with('%') ? _sizes.front() * number / 100 : number);
            Begin(name, pango_attr_size_new_absolute(int(_sizes.back() * PANGO_SCALE)));
        }
        else if (name == "sprite")
            AddSprite(tag);
        else
            return false;
        return true;
    }

    void AddSprite(std::string_view tag)
    {
        // The name may stand in an attribute of its own or directly behind the tag's name, as in
        // sprite=coin. Without either the tag vanishes and nothing is put in its place.
        std::string name = Attribute(tag, "name");
        if (name.empty())
            name = Attribute(tag, "sprite");
        if (name.empty())
            return;
        const double size = _sizes.back();
        auto* sprite = new InlineSprite{{name}, ParseColor(Attribute(tag, "color")), size * spriteSize};
        const int width = int(sprite->size * PANGO_SCALE);
        // Measured from the baseline, with negative numbers above it. At size 20 the square is 24
        // wide and reaches from 19 above the baseline to 5 below, so its middle is 7 above, which
        // is 0.35 of the size.
        const PangoRectangle area{0, int(-size * capitalMiddle * PANGO_SCALE) - width / 2, width, width};
        // Pango copies and frees attributes as it likes, so each copy gets an InlineSprite of its
        // own and deletes it.
        PangoAttribute* shape = pango_attr_shape_new_with_data(
            &area, &area, sprite,
            [](gconstpointer data) -> gpointer { return new InlineSprite(*static_cast<const InlineSprite*>(data)); },
            [](gpointer data) { delete static_cast<InlineSprite*>(data); });
        shape->start_index = guint(plain.size());
        plain += spritePlace;
        shape->end_index = guint(plain.size());
        pango_attr_list_insert(attributes, shape);
    }

    /// No line ends between a coin and how many of them.
    void KeepNumber(const std::string& text, std::size_t& at)
    {
        const auto isDigit = [&](std::size_t place)
        { return place < text.size() && text[place] >= '0' && text[place] <= '9'; };
        // Directly before a digit a joiner is put in; a single space before a digit is swapped for
        // the firm one and skipped in the source.
        if (isDigit(at))
            plain += wordJoiner;
        else if (isDigit(at + 1) && text[at] == ' ')
        {
            plain += firmSpace;
            ++at;
        }
    }

    void Begin(const std::string& tag, PangoAttribute* attribute)
    {
        // The end isn't known yet, so the attribute waits in `_open` and not in the list.
        attribute->start_index = guint(plain.size());
        _open.push_back({tag, attribute});
    }

    bool Close(std::string_view tag)
    {
        // Searched from the innermost outwards, so tags may overlap: closing b while a later i is
        // open ends only the b.
        const auto open = std::find_if(_open.rbegin(), _open.rend(), [&](auto& o) { return o.tag == tag; });
        if (open == _open.rend())
            return false;
        // Each open size tag has pushed one size, so the two stay in step and the style's own size
        // remains at the front.
        if (tag == "size")
            _sizes.pop_back();
        open->attribute->end_index = guint(plain.size());
        // Of two attributes with the same start, the later in the list wins. With blue directly
        // inside red, blue closes first and red is inserted before it, so the letters are blue.
        pango_attr_list_insert_before(attributes, open->attribute); // inner tags go before outer ones
        // The constructor passes a `tag` that points into this very entry, so it must not be read
        // after the erase.
        _open.erase(std::next(open).base());
        return true;
    }

    std::vector<Open> _open;
    std::vector<double> _sizes;
};

void DrawSprite(cairo_t* cairo, PangoAttrShape* shape, gboolean isPath, gpointer)
{
    // Pango asks for a path when the outline is made; sprites add nothing to it and so get no
    // outline.
    if (isPath)
        return;
    const auto& inlined = *static_cast<const InlineSprite*>(shape->data);
    double x = 0, y = 0;
    cairo_get_current_point(cairo, &x, &y);
    // The longer side takes 0.92 of the square, which leaves a narrow gap to the letters.
    const glm::vec2 size = SpriteArt::Proportions(inlined.sprite) * float(inlined.size) * 0.92f;
    const glm::vec2 middle(x + inlined.size / 2, y + shape->ink_rect.y / double(PANGO_SCALE) + inlined.size / 2);
    // For a tint the sprite is drawn aside first, and only its alpha is then used, as a mask for
    // the one colour. The group pushed here must be popped below.
    if (inlined.tint)
        cairo_push_group(cairo);
    SpriteArt::Draw(cairo, inlined.sprite, middle - size / 2.f, size);
    if (inlined.tint)
    {
        cairo_pattern_t* silhouette = cairo_pop_group(cairo);
        cairo_set_source_rgb(cairo, double(inlined.tint->r), double(inlined.tint->g), double(inlined.tint->b));
        cairo_mask(cairo, silhouette);
        cairo_pattern_destroy(silhouette);
    }
}

// Made at the first call and shared by every layout from then on; it is never freed.
PangoContext* Context()
{
    static PangoContext* context = []
    {
        PangoContext* made = pango_font_map_create_context(pango_cairo_font_map_get_default());
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        // Without hinting, letters keep their exact widths instead of being fitted to whole
        // pixels.
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(made, options);
        cairo_font_options_destroy(options);
        pango_cairo_context_set_shape_renderer(made, DrawSprite, nullptr, nullptr);
        return made;
    }();
    return context;
}
}

// A width or height of zero or less sets no limit. Otherwise the text wraps within the width and
// ends in an ellipsis when the height is used up.
RichText::RichText(const std::string& text, const Artist::TextStyle& style, int width, int height)
    : _layout(pango_layout_new(Context()), g_object_unref), _style(style)
{
    PangoLayout* layout = _layout.get();
    PangoFontDescription* font = pango_font_description_from_string(Fonts::letters);
    pango_font_description_set_weight(font, style.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_MEDIUM);
    pango_font_description_set_absolute_size(font, double(style.size) * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);

    const Parser parsed(text, double(style.size));
    pango_layout_set_text(layout, parsed.plain.data(), int(parsed.plain.size()));
    pango_layout_set_attributes(layout, parsed.attributes);
    // The layout holds a reference of its own, so the Parser's can go.
    pango_attr_list_unref(parsed.attributes);

    const int margin = int(std::ceil(style.outlineWidth));
    pango_layout_set_alignment(layout, style.align == Artist::Align::Left    ? PANGO_ALIGN_LEFT
                                       : style.align == Artist::Align::Right ? PANGO_ALIGN_RIGHT
                                                                             : PANGO_ALIGN_CENTER);
    pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    // At least 1, because a negative width would mean to Pango that there is no limit.
    if (width > 0)
        pango_layout_set_width(layout, std::max(1, width - 2 * margin) * PANGO_SCALE);
    if (height > 0)
    {
        pango_layout_set_height(layout, std::max(1, height - 2 * margin) * PANGO_SCALE);
        pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
    }

    PangoRectangle area;
    pango_layout_get_extents(layout, nullptr, &area);
    const double scale = PANGO_SCALE;
    // A text of 100.3 by 24 with an outline of 1.5 has a margin of 2 and gives a picture of 105 by
    // 28.
    _size = glm::ivec2(glm::ceil(glm::dvec2(area.width, area.height) / scale)) + 2 * margin;
    // In a wide layout centred text begins well to the right. Taking off `area.x` brings it to the
    // picture's edge, since the picture is only as large as the text.
    _offset = glm::dvec2(-area.x, -area.y) / scale + double(margin);
}

void RichText::Draw(cairo_t* cairo) const
{
    if (_style.outlineWidth > 0 && _style.outline.a > 0)
    {
        const Color& color = _style.outline;
        cairo_move_to(cairo, _offset.x, _offset.y);
        pango_cairo_layout_path(cairo, _layout.get());
        cairo_set_source_rgba(cairo, double(color.r), double(color.g), double(color.b), double(color.a));
        // The line lies half inside the letters, and the fill drawn afterwards covers that half.
        // Doubling the width leaves the full outline outside.
        cairo_set_line_width(cairo, 2 * double(_style.outlineWidth));
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(cairo);
    }
    const Color& color = _style.color;
    cairo_set_source_rgba(cairo, double(color.r), double(color.g), double(color.b), double(color.a));
    // Stroking has used up the path and its current point, so the start is set again.
    cairo_move_to(cairo, _offset.x, _offset.y);
    pango_cairo_show_layout(cairo, _layout.get());
}

std::string RichText::SpriteAt(glm::vec2 point) const
{
    const glm::ivec2 place((glm::dvec2(point) - _offset) * double(PANGO_SCALE));
    int letter = 0, half = 0;
    // False outside the text, where Pango would still name the nearest letter.
    if (!pango_layout_xy_to_index(_layout.get(), place.x, place.y, &letter, &half))
        return {};
    std::string name;
    PangoAttrIterator* run = pango_attr_list_get_iterator(pango_layout_get_attributes(_layout.get()));
    do
    {
        int start = 0, end = 0;
        pango_attr_iterator_range(run, &start, &end);
        const PangoAttribute* shape = pango_attr_iterator_get(run, PANGO_ATTR_SHAPE);
        // `letter` and the run's range both count bytes of the plain text. Every shape in the list
        // was made by AddSprite, so its data is an InlineSprite.
        if (shape && letter >= start && letter < end)
            name = static_cast<const InlineSprite*>(reinterpret_cast<const PangoAttrShape*>(shape)->data)->sprite.name;
    } while (pango_attr_iterator_next(run));
    pango_attr_iterator_destroy(run);
    return name;
}
