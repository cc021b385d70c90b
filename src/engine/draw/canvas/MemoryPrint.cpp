/*
 * Keeps a picture's pixels in an image that strokes share, along with a copy in the last tint
 * asked for. Each update drops that copy and takes a new version, by which MemoryCanvas notices
 * the change.
 */
#include "engine/draw/canvas/MemoryPrint.h"

MemoryPrint::MemoryPrint(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque)
    : Print(isOpaque), _size(size), _image(NewImage(isOpaque ? PIXMAN_x8r8g8b8 : PIXMAN_a8r8g8b8, size))
{
    Update({0, 0, size.x, size.y}, pixels);
}

void MemoryPrint::Update(const SDL_Rect& place, const std::uint32_t* pixels)
{
    // Pixman counts the stride in bytes, here it is in pixels. The place must lie within the
    // print, as nothing checks it.
    const std::ptrdiff_t stride = pixman_image_get_stride(_image.get()) / 4;
    std::uint32_t* row = pixman_image_get_data(_image.get()) + place.y * stride + place.x;
    for (int y = 0; y < place.h; ++y, row += stride, pixels += place.w)
        std::copy_n(pixels, place.w, row);
    _tinted = nullptr;
    _version = ++versions;
}

const PixmanImage& MemoryPrint::In(const Color& tint) const
{
    const Color color = tint.WithAlpha(1);
    if (color == Color())
        return _image;
    if (!_tinted || _tint != color)
    {
        _tint = color;
        // A new image rather than the old one painted over, since strokes not yet painted may
        // still hold that.
        _tinted = NewImage(pixman_image_get_format(_image.get()), _size);
        const PixmanImage filter = PlainImage(color);
        // Each colour is multiplied by its own part of the filter, not all by the filter's alpha:
        // (1, 0.5, 0) keeps red, halves green and removes blue.
        pixman_image_set_component_alpha(filter.get(), true);
        // A stroke may have left its transform on the image.
        pixman_image_set_transform(_image.get(), nullptr);
        pixman_image_composite32(PIXMAN_OP_SRC, _image.get(), filter.get(), _tinted.get(), 0, 0, 0, 0, 0, 0, _size.x,
                                 _size.y);
    }
    return _tinted;
}
