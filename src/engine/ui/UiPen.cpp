/*
 * Turns pictures and plain fills into strokes within the pen's area, with the colour from above
 * multiplied in. Each stroke is drawn or, if the pen has a place for strokes, kept there.
 */
#include "engine/ui/UiPen.h"

glm::ivec2 UiPen::Pixels() const
{
    return glm::ivec2(glm::round(area.size / zoom));
}

void UiPen::Draw(const TexturePtr& texture, const Color& color, glm::vec2 alignment) const
{
    if (!texture)
        return;
    const glm::vec2 size = glm::vec2(texture->Width(), texture->Height()) * zoom;
    // Alignment shares out the free space: a picture 60 wide in an area of 100 starts 20 from the
    // left at 0.5.
    const glm::vec2 corner = area.corner + (area.size - size) * alignment;
    const DrawStyle style{{isFlipped ? -zoom : zoom, zoom}, degrees, tint * color, zoom != 1};
    // Whole pixels keep a picture sharp at its normal size; while it zooms, rounding would make it
    // jump.
    UiStroke{UiStroke::Kind::Picture, {zoom == 1 ? glm::round(corner) : corner, size}, style, texture}.DrawOrKeep(
        strokes);
}

void UiPen::DrawPart(const TexturePtr& texture, float part, const Color& color) const
{
    if (!texture)
        return;
    const glm::vec2 whole{texture->Width(), texture->Height()};
    const UiRect::Area place{area.corner + (area.size - whole) / 2.f, {whole.x * part, whole.y}};
    UiStroke{UiStroke::Kind::Part, place, {.tint = tint * color}, texture}.DrawOrKeep(strokes);
}

void UiPen::Fill(const Color& color) const
{
    UiStroke{UiStroke::Kind::Fill, area, {.tint = tint * color}}.DrawOrKeep(strokes);
}
