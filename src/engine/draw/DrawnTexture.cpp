/*
 * Runs a drawing into plain memory and gives the pixels to the renderer. DrawnPart lends the
 * drawing a cleared sheet for the whole picture or a piece of it; Pixels draws the whole on
 * demand, and Redraw replaces a piece. The sheet is shared, so a drawing must not cause another
 * texture to be drawn while it runs.
 */
#include "engine/draw/DrawnTexture.h"

#include <cairo.h>

namespace
{
/// Empty, and always in the same memory: fresh pages for a large picture cost more than to draw it.
cairo_surface_t* EmptySheet(glm::ivec2 size)
{
    constexpr std::size_t largestScreen = 3840 * 2160; // what has never been written to takes no memory
    static std::vector<std::uint32_t> memory;
    // Does something only the first time. A larger picture still works, but makes the memory move.
    memory.reserve(largestScreen);
    memory.assign(std::size_t(size.x) * std::size_t(size.y), 0);
    return cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(memory.data()), CAIRO_FORMAT_ARGB32,
                                               size.x, size.y, size.x * 4);
}

/// Some pixels of a drawing. One at a time.
class DrawnPart
{
public:
    DrawnPart(const DrawnTexture::Drawing& drawing, glm::ivec2 corner, glm::ivec2 size)
        : _surface(EmptySheet(size)), _count(size.x * size.y)
    {
        // Lets the drawing use the whole picture's coordinates: with a corner at (100, 50), its
        // point (110, 60) lands on (10, 10).
        cairo_surface_set_device_offset(_surface, -corner.x, -corner.y);
        cairo_t* cairo = cairo_create(_surface);
        drawing(cairo);
        cairo_destroy(cairo);
        cairo_surface_flush(_surface);
    }
    ~DrawnPart() { cairo_surface_destroy(_surface); }
    DrawnPart(const DrawnPart&) = delete;

    const std::uint32_t* Pixels() const
    {
        return reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(_surface));
    }
    bool IsOpaque() const
    {
        return std::all_of(Pixels(), Pixels() + _count, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
    }

private:
    cairo_surface_t* _surface;
    int _count;
};
}

// At least one pixel each way, so that an empty text still has a valid size.
DrawnTexture::DrawnTexture(int width, int height, Drawing drawing)
    : Texture(std::max(1, width), std::max(1, height)), _drawing(std::move(drawing))
{
}

const Print& DrawnTexture::Pixels() const
{
    // Also true when the renderer's generation has changed, so the picture is then drawn again.
    if (!HasPixels())
    {
        const glm::ivec2 size{Width(), Height()};
        const DrawnPart whole(_drawing, {0, 0}, size);
        _pixels = Renderer::Get().Keep(size, whole.Pixels(), whole.IsOpaque());
        _generation = Renderer::Generation();
    }
    return *_pixels;
}

void DrawnTexture::Redraw(glm::ivec2 corner, glm::ivec2 size)
{
    // Nothing is lost: the first use draws everything in its current state.
    if (!HasPixels())
        return;
    const DrawnPart part(_drawing, corner, size);
    // The print was kept as opaque, which no longer holds, so it is dropped and the next use draws
    // the whole picture anew.
    if (_pixels->isOpaque && !part.IsOpaque())
        _pixels = nullptr;
    else
        _pixels->Update({corner.x, corner.y, size.x, size.y}, part.Pixels());
}
