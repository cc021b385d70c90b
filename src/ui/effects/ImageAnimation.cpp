/*
 * Steps an image through a list of sprites and, after the last one, starts over, stops or destroys
 * the object.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace
{
/// A flip book: the next picture after so many frames.
class ImageAnimation : public Component
{
public:
    std::vector<Sprite> sprites;
    // Frames between changes: with 6, the first sprite is set on the sixth frame, the second on
    // the twelfth.
    int spritePerFrame = 6;
    bool loop = true;
    bool destroyOnEnd = false;
    Ref<Image> image; // none: the object's own

    DESCRIBE(ImageAnimation, (Component), (sprites, spritePerFrame, loop, destroyOnEnd, image))

private:
    void OnAuthored() override
    {
        if (!image)
            image = Find<Image>();
    }

    void OnFrame() override
    {
        // Holds for an empty list, and after the last sprite without loop.
        if (_index >= sprites.size() || ++_frame < spritePerFrame)
            return;
        _frame = 0;
        image->sprite = sprites[_index++];
        if (_index < sprites.size())
            return;
        if (loop)
            _index = 0;
        if (destroyOnEnd)
            Destroy(&Object());
    }

    std::size_t _index = 0;
    int _frame = 0;
};
REGISTER_TYPE(ImageAnimation)
}
