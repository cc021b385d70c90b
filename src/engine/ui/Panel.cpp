/*
 * Fills a plain, unturned rectangle directly and has a picture made for any other look, with units
 * turned into pixels.
 */
#include "engine/ui/Panel.h"

#include "engine/core/Types.h"
#include "engine/draw/Artist.h"
#include "engine/ui/UiPen.h"

REGISTER_TYPE(Panel)

void Panel::Draw(const UiPen& pen) const
{
    const glm::ivec2 size = pen.Pixels();
    if (color.a <= 0 || size.x < 1 || size.y < 1)
        return;
    const bool isPlain = radius <= 0 && shadow <= 0 && borderWidth <= 0 && lip <= 0 && gloss <= 0;
    if (isPlain && pen.degrees == 0)
        return pen.Fill(color);
    const float unit = pen.pixelsPerUnit;
    // At most half the shorter side: 20 units at 2 pixels each become 30, not 40, in a panel 60
    // high.
    const float round = std::min(radius * unit, float(std::min(size.x, size.y)) / 2);
    pen.Draw(Artist::Panel(
        size.x, size.y,
        {round, color, border, borderWidth * unit, std::round(shadow * unit), std::round(lip * unit), gloss}));
}
