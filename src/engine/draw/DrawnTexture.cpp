#include "engine/draw/DrawnTexture.h"

#include <SDL.h>
#include <cairo.h>

namespace
{
/// Cairo multiplies colours by their alpha; the renderer wants them whole. Tells whether no pixel lets light through.
bool DividePixels(std::uint32_t* pixels, int count)
{
    bool isOpaque = true;
    for (std::uint32_t* pixel = pixels; pixel != pixels + count; ++pixel)
    {
        const std::uint32_t alpha = *pixel >> 24;
        if (alpha == 255)
            continue;
        isOpaque = false;
        if (alpha == 0)
            continue;
        const auto whole = [&](int shift)
        { return std::min(255u, ((*pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift; };
        *pixel = alpha << 24 | whole(16) | whole(8) | whole(0);
    }
    return isOpaque;
}

/// Empty, and always in the same memory: fresh pages for a large picture cost more than to draw it.
cairo_surface_t* EmptySheet(glm::ivec2 size)
{
    static std::vector<std::uint32_t> memory;
    memory.assign(std::size_t(size.x) * std::size_t(size.y), 0);
    return cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(memory.data()), CAIRO_FORMAT_ARGB32,
                                               size.x, size.y, size.x * 4);
}

/// Some pixels of a drawing, as the renderer wants them. One at a time.
class DrawnPart
{
public:
    DrawnPart(const DrawnTexture::Drawing& drawing, glm::ivec2 corner, glm::ivec2 size) : _surface(EmptySheet(size))
    {
        cairo_surface_set_device_offset(_surface, -corner.x, -corner.y);
        cairo_t* cairo = cairo_create(_surface);
        drawing(cairo);
        cairo_destroy(cairo);
        cairo_surface_flush(_surface);
        _isOpaque =
            DividePixels(reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(_surface)), size.x * size.y);
    }
    ~DrawnPart() { cairo_surface_destroy(_surface); }
    DrawnPart(const DrawnPart&) = delete;

    bool IsOpaque() const { return _isOpaque; }
    void CopyTo(SDL_Texture* texture, const SDL_Rect* place) const
    {
        SDL_UpdateTexture(texture, place, cairo_image_surface_get_data(_surface),
                          cairo_image_surface_get_stride(_surface));
    }

private:
    cairo_surface_t* _surface;
    bool _isOpaque;
};
}

DrawnTexture::DrawnTexture(int width, int height, Drawing drawing)
    : Texture(std::max(1, width), std::max(1, height)), _drawing(std::move(drawing))
{
}

SDL_Texture* DrawnTexture::Pixels() const
{
    if (SDL_Texture* ready = _pixels.Get())
        return ready;

    const DrawnPart whole(_drawing, {0, 0}, {Width(), Height()});
    // Without alpha it has the screen's own format, and a copy is nothing but a copy.
    SDL_Texture* texture =
        SDL_CreateTexture(Renderer::Get(), whole.IsOpaque() ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888,
                          SDL_TEXTUREACCESS_STATIC, Width(), Height());
    whole.CopyTo(texture, nullptr);
    SDL_SetTextureBlendMode(texture, whole.IsOpaque() ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    _pixels = RendererTexture(texture);
    return texture;
}

void DrawnTexture::Redraw(glm::ivec2 corner, glm::ivec2 size)
{
    SDL_Texture* texture = _pixels.Get();
    if (!texture)
        return;
    const DrawnPart part(_drawing, corner, size);
    Uint32 format = 0;
    SDL_QueryTexture(texture, &format, nullptr, nullptr, nullptr);
    const SDL_Rect place{corner.x, corner.y, size.x, size.y};
    if (part.IsOpaque() || format == SDL_PIXELFORMAT_ARGB8888)
        part.CopyTo(texture, &place);
    else
        _pixels = {}; // it had no alpha until now
}
