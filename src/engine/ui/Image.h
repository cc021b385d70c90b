#pragma once

#include "engine/core/Sprite.h"
#include "engine/draw/SheetPart.h"
#include "engine/ui/Graphic.h"

/// A sprite, as large as fits into its rectangle.
class Image : public Graphic
{
public:
    enum class Fill
    {
        None,
        Horizontal, // the sprite from the left; without one, a round bar of this colour
        Radial      // a disc of this colour, clockwise from the top
    };
    DESCRIBE_NESTED_ENUM(Fill, None, Horizontal, Radial)

    Sprite sprite;
    SheetPart part; // any but the whole is stretched over the rectangle
    Fill fill = Fill::None;
    float fillAmount = 1;
    float hole = 0; // of a disc, as a part of its radius
    bool isGrey = false;
    bool isFlipped = false;

    DESCRIBE(Image, (Graphic), (sprite, part, fill, fillAmount, hole, isGrey, isFlipped))

private:
    void Draw(const UiPen& pen) const override;
    void DrawPart(const UiPen& pen) const;
};
