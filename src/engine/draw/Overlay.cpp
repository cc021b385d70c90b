/*
 * Multiplies the screen by what `paint` draws on a sheet of the same size: white changes nothing,
 * black leaves black.
 */
#include "engine/draw/Overlay.h"

#include <SDL.h>

void Overlay::Multiply(const std::function<void()>& paint)
{
    SDL_Renderer* renderer = Renderer::Get();
    const glm::ivec2 size = Renderer::Size();
    if (std::exchange(_size, size) != size || !_sheet.Get())
        _sheet = RendererTexture(
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, size.x, size.y));
    // On failure `paint` isn't called and the screen stays as it is.
    if (!_sheet.Get() || SDL_SetRenderTarget(renderer, _sheet.Get()) != 0)
        return;
    Renderer::Clear({});
    paint();
    SDL_SetRenderTarget(renderer, nullptr);
    SDL_SetTextureBlendMode(_sheet.Get(), SDL_BLENDMODE_MOD);
    SDL_RenderCopy(renderer, _sheet.Get(), nullptr, nullptr);
}
