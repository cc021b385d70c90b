/*
 * Measures and draws text, in smaller letters where the rectangle is too small. Measuring and
 * drawing share one look, so that they agree. The size found last stays in `_fitted`, which Draw
 * and SpriteAt fill and FitsItsRoom judges.
 */
#include "engine/ui/Label.h"

#include "engine/core/Types.h"
#include "engine/draw/RichText.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/TextStyles.h"
#include "engine/ui/UiPen.h"

REGISTER_TYPE(Label)

namespace
{
/// How many times too large it is. Rounding may cost a pixel or two; a room without a width or height sets no limit.
float Excess(const Texture& picture, glm::ivec2 room)
{
    // With a room of 100, a picture 102 wide gives exactly 1, which still counts as fitting.
    const float tooWide = room.x > 0 ? float(picture.Width()) / float(room.x + 2) : 0;
    const float tooHigh = room.y > 0 ? float(picture.Height()) / float(room.y + 2) : 0;
    return std::max(tooWide, tooHigh);
}
}

void Label::SetText(std::string value)
{
    if (text == value)
        return;
    text = std::move(value);
    ContentChanged();
}

Artist::TextStyle Label::Look(float letterPixels) const
{
    const TextStyles::Style& look = TextStyles::Find(style);
    // The outline is a share of the letters' size and shrinks with them: 0.1 of 24 pixels is 2.4,
    // rounded to 2.
    return {letterPixels,
            isBold,
            look.color.value_or(color),
            look.outline,
            std::round(look.outlineWidth * letterPixels),
            Artist::Align(align)};
}

TexturePtr Label::Picture(float letterPixels, int width) const
{
    return Artist::Text(text, Look(letterPixels), wraps ? width : 0);
}

glm::vec2 Label::WantedSize() const
{
    if (text.empty())
        return {0, 0};
    const float pixelsPerUnit = Object().Scale().x;
    // Wrapped text gets its height from the width the rectangle has now; with a width of 0 it is
    // measured as if it didn't wrap.
    const float width = std::max(0.f, Object().Rect()->Size().x * pixelsPerUnit);
    const TexturePtr picture = Picture(size * pixelsPerUnit, int(std::ceil(width)));
    return picture ? glm::vec2(picture->Width(), picture->Height()) / pixelsPerUnit : glm::vec2(0);
}

float Label::FittingSize(float letterPixels, glm::ivec2 room) const
{
    if (_fitted.text == text && _fitted.wanted == letterPixels && _fitted.room == room)
        return _fitted.letters;
    float letters = letterPixels;
    for (int tries = 0; tries < 8; ++tries)
    {
        const TexturePtr picture = Picture(letters, room.x);
        if (!picture)
            break;
        const float excess = Excess(*picture, room);
        if (excess <= 1)
            break;
        // A single line shrinks in proportion: twice too wide makes the factor 0.495. Wrapped text
        // breaks differently at each size, so it goes down in small steps, after eight of them to
        // about 0.51 of the wanted size.
        letters *= wraps ? 0.92f : 0.99f / excess;
    }
    _fitted = {text, letterPixels, letters, room};
    return letters;
}

bool Label::FitsItsRoom() const
{
    constexpr float smallestShare = 0.55f;
    if (text.empty() || _fitted.text != text) // nothing, or never drawn
        return true;
    // Measured again, because the search can run out of tries without having looked at its last
    // size.
    const TexturePtr picture = Picture(_fitted.letters, _fitted.room.x);
    return !picture || (Excess(*picture, _fitted.room) <= 1 && _fitted.letters >= smallestShare * _fitted.wanted);
}

std::string Label::SpriteAt(glm::vec2 pixel) const
{
    const UiRect::Area area = Object().Rect()->OnScreen();
    const glm::ivec2 room(glm::round(area.size));
    const RichText drawn(text, Look(FittingSize(size * Object().Scale().x, room)), wraps ? room.x : 0, 0);
    const glm::vec2 covered = drawn.Size();
    // Left, center and right become 0, 0.5 and 1 of the free room, the same anchor that Draw uses,
    // so the pixel meets what is seen there.
    const glm::vec2 corner = area.corner + (area.size - covered) * glm::vec2(float(align) / 2, 0.5f);
    // The height is counted down from the text's upper edge.
    return drawn.SpriteAt({pixel.x - corner.x, corner.y + covered.y - pixel.y});
}

void Label::Draw(const UiPen& pen) const
{
    if (text.empty())
        return;
    const glm::ivec2 room = pen.Pixels();
    const float letters = FittingSize(size * pen.pixelsPerUnit, room);
    pen.Draw(Picture(letters, room.x), {}, {float(align) / 2, 0.5f});
}
