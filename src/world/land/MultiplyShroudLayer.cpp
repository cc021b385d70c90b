/*
 * Multiplies the drawn world by a mask made of pictures. OnStart gathers the pictures and adds
 * Draw to WorldPicture::Drawn; Draw, while the component is running, has Painter::Multiply call
 * PaintMask.
 */
#include "engine/core/Types.h"
#include "engine/draw/Artist.h"
#include "engine/draw/Painter.h"
#include "engine/view/Lens.h"
#include "engine/view/Picture.h"
#include "engine/view/WorldPicture.h"

namespace
{
/// Darkens the world by a mask.
class MultiplyShroudLayer : public Component
{
public:
    Ref<Camera> shroudCamera; // sees the mask, and is disabled; none: the main one
    Ref<SceneObject> mask;    // inactive, with the pictures that the mask is made of
    float intensity = 1;

    DESCRIBE(MultiplyShroudLayer, (Component), (shroudCamera, mask, intensity))

private:
    void OnStart() override
    {
        // Gathered once: pictures put below the mask afterwards aren't painted.
        for (Picture* picture : mask->FindAllBelow<Picture>())
            _pictures.emplace_back(picture);
        WorldPicture::Drawn.Add(this, &MultiplyShroudLayer::Draw);
    }

    void Draw()
    {
        if (IsRunning())
            Painter::Multiply([this] { PaintMask(); });
    }

    void PaintMask() const
    {
        const Lens lens(shroudCamera ? *shroudCamera : *Camera::Main());
        for (const Picture* picture : _pictures)
        {
            // From world units to whole pixels: 2 units at 50 pixels per unit give 100. A picture
            // that is gone, or smaller than a pixel, gives 0 and is skipped.
            const int size = picture ? int(picture->size * lens.pixelsPerUnit) : 0;
            // Half the texture's size is taken off to centre it on its position. Intensity scales
            // the alpha alone: 0.8 at intensity 0.5 is drawn with 0.4.
            if (const TexturePtr texture = size > 0 ? Artist::Picture(picture->sprite, size) : nullptr)
                Painter::Draw(*texture,
                              lens.ToScreen(picture->Object().Position()) -
                                  glm::vec2(texture->Width(), texture->Height()) / 2.f,
                              {.tint = picture->tint.WithAlpha(picture->tint.a * intensity)});
        }
    }

    std::vector<Ref<Picture>> _pictures;
};
REGISTER_TYPE(MultiplyShroudLayer)
}
