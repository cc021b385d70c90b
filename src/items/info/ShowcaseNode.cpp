/*
 * Draws a scene object into a texture and shows that in the UI. SetDisplayedObject hangs the
 * object below an inactive root and drops the texture. OnLateFrame renders a new one if there is
 * none or the size has changed, but only while the node is on the screen, and Draw paints it. A
 * later change to the object alone doesn't renew the texture.
 */
#include "items/info/ShowcaseNode.h"

#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/SpriteArt.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiPen.h"
#include "engine/view/Picture.h"

REGISTER_TYPE(ShowcaseNode)

void ShowcaseNode::OnCreated()
{
    Graphic::OnCreated();
    if (!showcaseRoot)
        showcaseRoot = &SceneObject::Create("Showcase", &Object());
    // Render still finds the parts shown, as its check for active parents stops short of this
    // root.
    showcaseRoot->SetActive(false);
}

void ShowcaseNode::SetDisplayedObject(SceneObject& object)
{
    DestroyChildren(*showcaseRoot);
    object.SetParent(showcaseRoot, false);
    object.SetLocalRotation({1, 0, 0, 0});
    object.SetLocalPosition(modelOffset);
    _texture = nullptr;
}

glm::ivec2 ShowcaseNode::DesiredRenderTextureSize() const
{
    const glm::vec2 size = Object().Rect()->Size() * FindAbove<UiCanvas>()->ScaleFactor() * resolutionScaleFactor;
    return {ToNearest(double(size.x)), ToNearest(double(size.y))};
}

void ShowcaseNode::OnLateFrame()
{
    _isOnScreen = Object().Rect()->OnScreen().Overlaps({{0, 0}, Screen::Size()});
    if (!_isOnScreen)
        return;
    const glm::ivec2 size = DesiredRenderTextureSize();
    // A side that rounds to 0 gives no new texture.
    if (size.x > 0 && size.y > 0 && (!_texture || size != glm::ivec2(_texture->Width(), _texture->Height())))
        _texture = Render(size);
}

TexturePtr ShowcaseNode::Render(glm::ivec2 size) const
{
    struct Part
    {
        Sprite sprite;
        glm::vec2 corner, size;
    };
    std::vector<Part> parts;
    // The shorter side spans viewSize units: 200 by 100 pixels with a viewSize of 2 make 50 pixels
    // per unit.
    const float pixelsPerUnit = float(std::min(size.x, size.y)) / viewSize;
    for (const Picture* picture : showcaseRoot->FindAllBelow<Picture>())
    {
        glm::vec3 foot(0);
        float height = picture->size;
        bool isShown = bool(picture->sprite);
        for (const SceneObject* part = &picture->Object(); part != showcaseRoot; part = part->Parent())
        {
            // Climbs from the picture to the root, without regard to rotation. A part at 1 in a
            // parent with scale 2 and position 3 ends up at 5.
            foot = foot * part->LocalScale() + part->LocalPosition();
            height *= part->LocalScale().y;
            isShown = isShown && part->IsActive();
        }
        if (!isShown)
            continue;
        const glm::vec2 extent = SpriteArt::Proportions(picture->sprite) * height * pixelsPerUnit;
        // The root's origin falls in the middle of the texture, and y is flipped because it grows
        // downwards there.
        const glm::vec2 place = glm::vec2(size) / 2.f + glm::vec2(foot.x, -foot.y) * pixelsPerUnit;
        // `place` is the middle of the lower edge, the corner is the upper left: an extent of 40
        // by 60 at (100, 100) starts at (80, 40).
        parts.push_back({picture->sprite, place - glm::vec2(extent.x / 2, extent.y), extent});
    }
    // The parts are captured by value, so the drawing doesn't reach back into the scene objects.
    return std::make_shared<DrawnTexture>(size.x, size.y,
                                          [parts](cairo_t* cairo)
                                          {
                                              for (const Part& part : parts)
                                                  SpriteArt::Draw(cairo, part.sprite, part.corner, part.size);
                                          });
}

void ShowcaseNode::Draw(const UiPen& pen) const
{
    UiPen own = pen;
    // Undoes the factor from DesiredRenderTextureSize, so a finer texture still covers the same
    // area.
    own.zoom /= resolutionScaleFactor;
    if (_texture)
        own.Draw(_texture, color);
}
