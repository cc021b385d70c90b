/*
 * Finds the picture under a pixel by testing the sprite itself, not just its box. At ranks the
 * running pictures by order, then by how low they stand on the screen, and Shows decides whether
 * one is hit at all.
 */
#include "engine/view/Picture.h"

#include "engine/core/Types.h"
#include "engine/draw/SpriteArt.h"
#include "engine/view/Stance.h"

REGISTER_TYPE(Picture)

const Picture* Picture::At(glm::vec2 pixel, bool (*counts)(const Picture&))
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return nullptr;
    const Lens lens(*camera);
    const auto rank = [&](const Picture& picture)
    { return std::pair(picture.order, -lens.ToScreen(picture.Object().Position()).y); };
    const Picture* top = nullptr;
    // At equal rank the later one wins. `counts` is asked last, only about pictures that would
    // win.
    for (const Picture* picture : running)
        if (picture->isTouchTarget && picture->Shows(pixel, lens) && (!top || rank(*picture) >= rank(*top)) &&
            counts(*picture))
            top = picture;
    return top;
}

bool Picture::Shows(glm::vec2 pixel, const Lens& lens) const
{
    const float height = size * lens.pixelsPerUnit * Object().Scale().y;
    // A cheap test by distance spares most of the work for pictures far from the pixel.
    const float reach = height * 2 + lift * lens.pixelsPerUnit;
    if (!sprite || height < 1 || glm::distance(lens.ToScreen(Object().Position()), pixel) > reach)
        return false;
    const Stance stance(*this, lens, height);
    const glm::vec2 area = SpriteArt::Proportions(sprite) * height * stance.stretch;
    const glm::vec2 way = pixel - stance.Middle(area);
    const float angle = glm::radians(stance.degrees + Spin()), sine = std::sin(angle), cosine = std::cos(angle);
    // The offset is turned instead of the picture, so the sprite can be read upright.
    const glm::vec2 upright(way.x * cosine - way.y * sine, way.x * sine + way.y * cosine);
    const auto covers = [&](glm::vec2 side)
    {
        // The picture spans 0 to 1 from edge to edge; flipped, 0.3 becomes 0.7.
        const glm::vec2 point = (upright + side) / area * glm::vec2(isFlipped ? -1 : 1, 1) + 0.5f;
        return point == glm::clamp(point, 0.f, 1.f) && SpriteArt::Covers(sprite, point);
    };
    // The lines around it belong to it.
    const float line =
        (hasContour ? contourWidth * lens.pixelsPerUnit : 0) + (outline.a > 0 ? outlineWidth * height : 0);
    // The pixel and eight points around it, one line's width away, are tried: a sprite that covers
    // one of them is near enough for its line to be hit.
    constexpr glm::vec2 sides[] = {{0, 0},       {1, 0},        {-1, 0},       {0, 1},        {0, -1},
                                   {0.7f, 0.7f}, {-0.7f, 0.7f}, {0.7f, -0.7f}, {-0.7f, -0.7f}};
    return std::ranges::any_of(sides, [&](glm::vec2 side) { return covers(side * line); });
}
