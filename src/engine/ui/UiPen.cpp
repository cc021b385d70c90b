#include "engine/ui/UiPen.h"

#include "engine/draw/Painter.h"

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
    Painter::Draw(*texture, zoom == 1 ? glm::round(corner) : corner, {glm::vec2(zoom), degrees, tint * color});
}
