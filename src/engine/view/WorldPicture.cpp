/*
 * Draws a frame of the world through the main camera, back to front: one ground picture, the
 * upright pictures with their shadows, a second ground picture, effects and labels. DrawPictures
 * first gathers what is on the screen into Seen records, sorts them and then draws from these
 * alone. Pictures and labels are made at a resting size in pixels and scaled by a zoom while their
 * seen size differs. Screen heights grow upwards here.
 */
#include "engine/view/WorldPicture.h"

#include "engine/draw/Artist.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteArt.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Effect.h"
#include "engine/view/GroundPicture.h"
#include "engine/view/Picture.h"
#include "engine/view/Stance.h"
#include "engine/view/WorldLabel.h"

namespace
{
constexpr float shadowHeight = 0.4f; // as a part of its width
constexpr float letterOutline = 0.13f;

bool IsOnScreen(glm::vec2 center, float reach)
{
    const glm::vec2 size = Screen::Size();
    // The centre may lie outside by less than the reach, so something half over the edge is still
    // drawn.
    return center.x > -reach && center.y > -reach && center.x < size.x + reach && center.y < size.y + reach;
}

glm::vec2 SizeOf(const Texture& texture)
{
    return {texture.Width(), texture.Height()};
}
}

/// A picture that is on the screen.
struct WorldPicture::Seen
{
    const Picture* picture;
    TexturePtr texture;
    int made, contour; // pixels
    float zoom;        // from the size at which it was made to that at which it is seen
    Stance stance;
    float depth;
    std::size_t age; // keeps those at the same place in their order
};

void WorldPicture::Draw()
{
    const Camera* camera = Camera::Main();
    // Cleared even without a camera, to opaque black, so that nothing of the last frame stays.
    Renderer::Clear(camera ? camera->background : Color{0, 0, 0, 1});
    if (!camera)
        return;
    const Lens lens(*camera);
    GroundPicture::Of(false).Draw(lens, camera->background);
    DrawPictures(lens);
    GroundPicture::Of(true).Draw(lens, camera->background);
    DrawEffects(lens);
    DrawLabels(lens);
    Drawn.Raise();
}

void WorldPicture::DrawPictures(const Lens& lens)
{
    static std::vector<Seen> all; // keeps its memory from frame to frame
    all.clear();                  // a frame that failed has left some, and they may be gone by now
    for (Picture* picture : Picture::running)
    {
        const SceneObject& object = picture->Object();
        const glm::vec2 place = lens.ToScreen(object.Position());
        // The object's scale goes into the seen size only. An object that pulses thus leaves the
        // normal size at rest.
        const float normal = picture->size * lens.pixelsPerUnit, now = normal * object.Scale().y;
        if (!picture->sprite || now < 1 || !IsOnScreen(place, now * 2 + picture->lift * lens.pixelsPerUnit))
            continue;
        const int made = picture->_restingSize.For(normal, now);
        // When the seen size rounds to the made one, the zoom is exactly 1: 99.6 seen and 100 made
        // give a plain copy, not a scaling by 0.996.
        const float zoom = int(std::lround(now)) == made ? 1 : now / float(made);
        const auto look = picture->isGrey ? Artist::Look::Grey : Artist::Look::Normal;
        // Measured by the picture as it is made, so that a view that zooms makes no new ones.
        const float line = Picture::contourWidth * float(made) / picture->size;
        // Made at 100 pixels with a size of 1, the line is 2.2 and becomes 2 pixels. Small
        // pictures still get one pixel.
        const int contour = picture->hasContour ? std::max(1, int(std::lround(line))) : 0;
        const Stance stance(*picture, lens, now);
        // The depth takes back what the object has sunk, so it is sorted as if it stood at ground
        // level. The age is the index in the list before this entry is added.
        all.push_back({picture, Artist::Picture(picture->sprite, made, look, contour), made, contour, zoom, stance,
                       place.y + stance.sunk, all.size()});
    }
    // Lower orders come first, then the places higher on the screen, which are farther away. The
    // age decides between equals, because std::sort doesn't keep their order and they could
    // flicker.
    std::sort(all.begin(), all.end(),
              [](const Seen& a, const Seen& b) {
                  return std::tuple(a.picture->order, -a.depth, a.age) < std::tuple(b.picture->order, -b.depth, b.age);
              });
    // All shadows come before the first picture, or the shadow of a near one would fall on those
    // behind it.
    for (const Seen& seen : all)
        DrawShadow(seen);
    for (const Seen& seen : all)
    {
        // Only what is above the ground line is left to see of a picture that has sunk.
        if (seen.stance.sunk > 0)
            Painter::Clip({0, seen.stance.ground.y}, Renderer::Size());
        seen.picture->part.IsWhole() ? DrawPicture(seen) : DrawPart(seen);
        if (seen.stance.sunk > 0)
            Painter::Unclip();
    }
}

void WorldPicture::DrawShadow(const Seen& seen)
{
    // A texture 200 wide with a shadow of 0.9 gives 180 pixels, and without a patch a height of
    // 72. A shadow of 0 ends here.
    const int width = int(std::lround(float(seen.texture->Width()) * seen.picture->shadow));
    if (width <= 0)
        return;
    const Sprite& patch = seen.picture->patch;
    const TexturePtr shadow =
        patch ? Artist::Picture(patch, width) : Artist::Shadow(width, int(std::lround(float(width) * shadowHeight)));
    const glm::vec2 size = SizeOf(*shadow) * seen.zoom;
    // Centred sideways on the ground point, with 0.4 of its height below that point.
    Painter::Draw(*shadow, seen.stance.ground - size * glm::vec2(0.5f, 0.4f), {glm::vec2(seen.zoom)});
}

void WorldPicture::DrawPicture(const Seen& seen)
{
    const Picture& picture = *seen.picture;
    DrawStyle style{seen.stance.stretch * seen.zoom, seen.stance.degrees + picture.Spin(), picture.tint};
    // Size and middle are taken before the flip turns the scale negative; afterwards the middle
    // would lie on the wrong side of the foot.
    const glm::vec2 size = SizeOf(*seen.texture) * style.scale, middle = seen.stance.Middle(size);
    if (picture.isFlipped)
        style.scale.x = -style.scale.x;

    if (picture.outline.a > 0)
    {
        // The outline reaches beyond the contour: made at 100 with a contour of 2, it is 2 + 5 = 7
        // pixels wide. It is drawn first, so the picture covers its inner part.
        const int width = seen.contour + std::max(2, int(std::lround(float(seen.made) * Picture::outlineWidth)));
        const TexturePtr outline = Artist::Outline(picture.sprite, seen.made, width, picture.outline);
        Painter::Draw(*outline, middle - SizeOf(*outline) * glm::abs(style.scale) / 2.f, {style.scale, style.degrees});
    }
    Painter::Draw(*seen.texture, middle - size / 2.f, style);
}

/// Upright and without a line around it: a clip can't turn.
void WorldPicture::DrawPart(const Seen& seen)
{
    const Picture& picture = *seen.picture;
    const glm::vec2 shape = SpriteArt::Proportions(picture.sprite) * picture.part.size;
    if (shape.x <= 0 || shape.y <= 0)
        return;
    // The whole sheet is made so large that the longer side of the part gets the made size. A part
    // of 0.5 by 0.25 made at 100 needs a sheet size of 200.
    const float sheetSize = float(seen.made) / std::max(shape.x, shape.y);
    const TexturePtr sheet =
        Artist::Picture(picture.sprite, int(sheetSize), picture.isGrey ? Artist::Look::Grey : Artist::Look::Normal);
    const glm::vec2 size = shape * sheetSize * seen.stance.stretch * seen.zoom;
    // The part stands with the middle of its lower edge on the foot.
    const glm::vec2 corner = seen.stance.foot - glm::vec2(size.x / 2, 0);
    Painter::Clip(corner, size);
    picture.part.Tile(corner, size,
                      [&](glm::vec2 from, glm::vec2 tile) {
                          Painter::Draw(*sheet, from, {tile / SizeOf(*sheet), 0, picture.tint});
                      });
    Painter::Unclip();
}

void WorldPicture::DrawEffects(const Lens& lens)
{
    for (const Effect* effect : Effect::running)
    {
        const float normal = effect->size * effect->Object().Scale().y * lens.pixelsPerUnit;
        // Made for the largest size it will reach, in steps of 8 pixels: 45 becomes 40, and
        // anything below 16 becomes 8.
        const int made = std::max(8, int(normal * std::max(1.f, effect->endSize) / 8) *
                                         8); // few sizes are enough for what is gone in a moment
        for (const Effect::Particle& particle : effect->_particles)
        {
            // Falls from 1 at birth to 0 at the end of the particle's life.
            const float left = 1 - particle.age / effect->seconds;
            // With an end size, it grows or shrinks towards that, fast at first: for 2, it is at
            // 1.75 after half its life. Without one, it keeps its full size until 0.625 of its
            // life is left and then shrinks to nothing.
            const float now = normal * (effect->endSize > 0 ? glm::mix(effect->endSize, 1.f, left * left)
                                                            : std::min(1.f, left * 1.6f));
            const glm::vec2 place = lens.ToScreen(particle.position);
            if (now < 1 || !IsOnScreen(place, now))
                continue;
            const TexturePtr texture = Artist::Picture(effect->sprites[particle.sprite], made);
            if (!texture)
                continue;
            const float zoom = now / float(made);
            // Fades during the last third of its life.
            const Color tint = effect->tint.WithAlpha(effect->tint.a * std::min(1.f, left * 3));
            Painter::Draw(*texture, place - SizeOf(*texture) * zoom / 2.f, {glm::vec2(zoom), 0, tint});
        }
    }
}

void WorldPicture::DrawLabels(const Lens& lens)
{
    for (WorldLabel* label : WorldLabel::running)
    {
        const glm::vec2 place = lens.ToScreen(label->Object().Position());
        const float normal = label->size * lens.pixelsPerUnit, now = normal * label->Object().Scale().y;
        // The reach takes each byte of the text to be as wide as the label is high, a rough bound
        // that needs no measuring.
        if (label->text.empty() || now < 1 || !IsOnScreen(place, now * float(label->text.size())))
            continue;
        const int made = label->_restingSize.For(normal, now);
        const float zoom = int(std::lround(now)) == made ? 1 : now / float(made);
        const Artist::TextStyle style{float(made), true, label->color, label->outline, float(made) * letterOutline};
        const TexturePtr text = Artist::Text(label->text, style);
        Painter::Draw(*text, place - SizeOf(*text) * zoom / 2.f, {glm::vec2(zoom)});
    }
}
