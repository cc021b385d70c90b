/*
 * Draws a pie, a bar, a part of a sheet, a whole sprite or a share of one, as fill and part
 * demand. The cases are tried in this order, so a radial fill ignores the sprite, and a bar
 * appears only without one.
 */
#include "engine/ui/Image.h"

#include "engine/core/Types.h"
#include "engine/draw/Artist.h"
#include "engine/ui/UiPen.h"

REGISTER_TYPE(Image)

void Image::Draw(const UiPen& pen) const
{
    const int size = std::min(pen.Pixels().x, pen.Pixels().y);
    const float filled = std::clamp(fillAmount, 0.f, 1.f);
    if (size < 1 || color.a <= 0)
        return;
    if (fill == Fill::Radial)
    {
        // Rounding lets close amounts share a picture: 0.5 and 0.503 both become 60 of 120 steps.
        constexpr float steps = 120; // each one is a picture of its own
        return pen.Draw(Artist::Pie(size, std::round(filled * steps) / steps, color, hole));
    }
    if (fill == Fill::Horizontal && !sprite)
    {
        // A rectangle of 200 by 20 pixels filled to 0.3 gives a bar 60 wide with corners of 10; at
        // 0.05 it is 10 wide and the corners shrink to 5.
        const glm::ivec2 bar{int(std::lround(float(pen.Pixels().x) * filled)), pen.Pixels().y};
        if (bar.x > 0)
            pen.Draw(Artist::Panel(bar.x, bar.y, {float(std::min(bar.x, bar.y)) / 2, color}), {}, {0, 0.5f});
        return;
    }
    if (!part.IsWhole())
        return DrawPart(pen);
    const TexturePtr picture = Artist::Picture(sprite, size, isGrey ? Artist::Look::Grey : Artist::Look::Normal);
    if (fill == Fill::None || !picture)
    {
        UiPen own = pen;
        own.isFlipped = isFlipped;
        return own.Draw(picture, color);
    }
    pen.DrawPart(picture, filled, color);
}

void Image::DrawPart(const UiPen& pen) const
{
    if (!sprite || part.size.x <= 0 || part.size.y <= 0)
        return;
    // The size of the whole sheet when the part fills the rectangle: half a sheet across 100
    // pixels needs 200.
    const glm::vec2 whole = glm::vec2(pen.Pixels()) / part.size;
    const TexturePtr sheet = Artist::Picture(sprite, std::max(1, int(std::max(whole.x, whole.y))),
                                             isGrey ? Artist::Look::Grey : Artist::Look::Normal);
    // Nothing of the tiles shows outside the rectangle until the Unclip below ends this.
    UiStroke{UiStroke::Kind::Clip, pen.area}.DrawOrKeep(pen.strokes);
    part.Tile(pen.area.corner, pen.area.size,
              [&](glm::vec2 corner, glm::vec2 size)
              {
                  const DrawStyle style{size / glm::vec2(sheet->Width(), sheet->Height()), 0, pen.tint * color};
                  UiStroke{UiStroke::Kind::Picture, {corner, size}, style, sheet}.DrawOrKeep(pen.strokes);
              });
    UiStroke{UiStroke::Kind::Unclip}.DrawOrKeep(pen.strokes);
}
