/*
 * Finds the characters of a text that neither of the game's two fonts can show. Both are loaded on
 * the first call and kept, and each character beyond ASCII is looked up in them.
 */
#include "engine/draw/Fonts.h"

#include <memory>
#include <pango/pangocairo.h>

namespace
{
/// Emoji that Debian 13 has and Debian 12 lacks.
constexpr std::u32string_view newEmoji = U"\U0001F6D8\U0001FA89\U0001FA8A\U0001FA8E\U0001FA8F\U0001FABE\U0001FAC6"
                                         U"\U0001FAC8\U0001FACD\U0001FADC\U0001FADF\U0001FAE9\U0001FAEA\U0001FAEF";

std::shared_ptr<PangoFont> Load(const char* name)
{
    PangoFontMap* map = pango_cairo_font_map_get_default();
    PangoContext* context = pango_font_map_create_context(map);
    PangoFontDescription* description = pango_font_description_from_string(name);
    // Any size would do, since only the font's coverage is asked for.
    pango_font_description_set_size(description, 16 * PANGO_SCALE);
    const std::shared_ptr<PangoFont> font(pango_font_map_load_font(map, context, description), g_object_unref);
    pango_font_description_free(description);
    g_object_unref(context);
    return font;
}
}

std::set<std::string> Fonts::MissingSigns(const std::string& text)
{
    static const auto lettersFont = Load(letters), emojiFont = Load(emoji);
    const auto isKnown = [](gunichar sign)
    {
        // Joiners and other signs without width need no picture of their own. An emoji from the
        // list counts as missing even if the font here has it.
        return g_unichar_iszerowidth(sign) || pango_font_has_char(lettersFont.get(), sign) ||
               (pango_font_has_char(emojiFont.get(), sign) && newEmoji.find(sign) == newEmoji.npos);
    };
    std::set<std::string> missing;
    for (const char *sign = text.c_str(), *next = sign; *sign; sign = next)
    {
        // Steps by whole characters, so the text must be valid UTF-8.
        next = g_utf8_next_char(sign);
        if (const gunichar character = g_utf8_get_char(sign); character >= 0x80 && !isKnown(character))
            missing.emplace(sign, next);
    }
    return missing;
}
