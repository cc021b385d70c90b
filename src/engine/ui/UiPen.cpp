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
    const glm::vec2 corner = area.corner + (area.size - size) * alignment;
    Put({UiStroke::Kind::Picture,
         {zoom == 1 ? glm::round(corner) : corner, size},
         {{isFlipped ? -zoom : zoom, zoom}, degrees, tint * color},
         texture});
}

void UiPen::DrawPart(const TexturePtr& texture, float part, const Color& color) const
{
    if (!texture)
        return;
    const glm::vec2 whole{texture->Width(), texture->Height()};
    const UiRect::Area place{area.corner + (area.size - whole) / 2.f, {whole.x * part, whole.y}};
    Put({UiStroke::Kind::Part, place, {.tint = tint * color}, texture});
}

void UiPen::Fill(const Color& color) const
{
    Put({UiStroke::Kind::Fill, area, {.tint = tint * color}});
}

void UiPen::Put(const UiStroke& stroke) const
{
    if (strokes)
        strokes->push_back(stroke);
    else
        stroke.Draw();
}
