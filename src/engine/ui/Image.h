#pragma once

#include "engine/core/Sprite.h"
#include "engine/ui/Graphic.h"

/// A sprite, as large as fits into its rectangle.
class Image : public Graphic
{
public:
    enum class Fill
    {
        None,
        Horizontal, // from the left
        Radial      // clockwise from the top
    };
    DESCRIBE_NESTED_ENUM(Fill, None, Horizontal, Radial)

    Sprite sprite;
    Fill fill = Fill::None;
    float fillAmount = 1;
    bool isGrey = false;

    DESCRIBE(Image, (Graphic), (sprite, fill, fillAmount, isGrey))

private:
    void Draw(const UiRect::Area& area, float alpha) override;
};
