#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "engine/draw/Texture.h"

#include <string>

/// Draws what the game shows: emoji, rich text, panels and shapes. Drawing takes milliseconds, so each picture is
/// made once and kept for as long as somebody asks for it; asking again is a look into a table. Sizes are pixels.
class Artist
{
public:
    enum class Look
    {
        Normal,
        Grey // for what is shaded or can't be used
    };

    enum class Align
    {
        Left,
        Center,
        Right
    };

    struct TextStyle
    {
        float size = 24; // pixels
        bool isBold = true;
        Color color{};
        Color outline{0, 0, 0, 0};
        float outlineWidth = 0;
        Align align = Align::Center;

        bool operator==(const TextStyle&) const = default;
    };

    struct PanelStyle
    {
        float radius = 28;
        Color color{1, 0.97f, 0.9f, 1};
        Color border{0, 0, 0, 0};
        float borderWidth = 0;
        float shadow = 0; // how far the soft shadow reaches; the picture is larger by it on every side
        float lip = 0;    // a darker edge along the bottom, which makes it look thick
        float gloss = 0;  // how much lighter it is at the top, from 0 to 1

        bool operator==(const PanelStyle&) const = default;
    };

    /// As large as fits into `size` x `size`. None for an empty sprite. A dark line of the width `contour` around
    /// it makes it that much larger on every side.
    static TexturePtr Picture(const Sprite& sprite, int size, Look look = Look::Normal, int contour = 0);

    /// The sprite's shape in one colour, `width` larger on every side: drawn below the picture, a line around it.
    static TexturePtr Outline(const Sprite& sprite, int size, int width, const Color& color);

    /// Rich text: <b>, <i>, <size=..>, <color=#RRGGBB>, <sprite name="Coin"> or <sprite="Atlas" name="Coin"> (also with
    /// a color), line breaks. The picture is as large as the text.
    /// It wraps at `width`; 0 never wraps. What doesn't fit into `height` ends with "…"; 0 has no limit.
    static TexturePtr Text(const std::string& text, const TextStyle& style, int width = 0, int height = 0);
    /// For what a player has typed: shown as it stands, whatever tags are in it.
    static std::string Plain(std::string text);

    static TexturePtr Panel(int width, int height, const PanelStyle& style);
    /// A soft round shadow.
    static TexturePtr Shadow(int width, int height);
    /// The part of a full ring or disc that `fill` (0 to 1) covers, clockwise from the top.
    static TexturePtr Pie(int size, float fill, const Color& color, float innerPart = 0);

    /// Forgets pictures that nobody has asked for in a while, or all of them.
    static void Tidy(bool everything = false);
};
