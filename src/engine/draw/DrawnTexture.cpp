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
}

DrawnTexture::DrawnTexture(int width, int height, Drawing drawing)
    : Texture(std::max(1, width), std::max(1, height)), _drawing(std::move(drawing))
{
}

SDL_Texture* DrawnTexture::Pixels() const
{
    if (SDL_Texture* ready = _pixels.Get())
        return ready;

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, Width(), Height());
    cairo_t* cairo = cairo_create(surface);
    _drawing(cairo);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);
    auto* pixels = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    const bool isOpaque = DividePixels(pixels, Width() * Height());

    // Without alpha it has the screen's own format, and a copy is nothing but a copy.
    SDL_Texture* texture =
        SDL_CreateTexture(Renderer::Get(), isOpaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888,
                          SDL_TEXTUREACCESS_STATIC, Width(), Height());
    SDL_UpdateTexture(texture, nullptr, pixels, cairo_image_surface_get_stride(surface));
    SDL_SetTextureBlendMode(texture, isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    cairo_surface_destroy(surface);
    _pixels = RendererTexture(texture);
    return texture;
}
