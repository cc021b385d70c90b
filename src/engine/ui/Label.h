#pragma once

#include "engine/draw/Artist.h"
#include "engine/ui/Graphic.h"

/// Rich text; see Artist::Text for its tags. `color` is that of the letters.
class Label : public Graphic
{
public:
    enum class Align
    {
        Left,
        Center,
        Right
    };
    DESCRIBE_NESTED_ENUM(Align, Left, Center, Right)

    Label() { color = {0.353f, 0.275f, 0.196f, 1}; }

    std::string text;
    float size = 24; // canvas units
    bool isBold = true;
    Align align = Align::Center;
    /// Breaks lines at the rectangle's width. What still doesn't fit is drawn smaller.
    bool wraps = false;
    /// A named look of content/UI/TextStyles.json that goes before colour and outline: "Disabled", "Title".
    std::string style;

    void SetText(std::string value);
    void SetStyle(std::string value) { style = std::move(value); }

    /// False when its text leaves the rectangle even in smaller letters, or had to shrink beyond reading.
    bool FitsItsRoom() const;
    /// The name of the picture between its letters that is seen at a pixel; empty: none is.
    std::string SpriteAt(glm::vec2 pixel) const;

    DESCRIBE(Label, (Graphic), (text, size, isBold, align, wraps, style, SetText, SetStyle))

private:
    void Draw(const UiPen& pen) const override;
    glm::vec2 WantedSize() const override;
    Artist::TextStyle Look(float letterPixels) const;
    TexturePtr Picture(float letterPixels, int width) const;
    float FittingSize(float letterPixels, glm::ivec2 room) const;

    /// The size of the letters with which a text has fitted its room.
    struct Fitted
    {
        std::string text;
        float wanted = 0, letters = 0;
        glm::ivec2 room{0};
    };
    mutable Fitted _fitted;
};
