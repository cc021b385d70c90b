/*
 * Paints by MemoryCanvas and copies the changed parts to the window's surface. A new window size
 * is taken up only in Clear, so all strokes of a picture share one size; until then Size is
 * already the window's, while the pixels have the old one.
 */
#include "engine/draw/canvas/WindowCanvas.h"

#include <SDL.h>

namespace
{
glm::ivec2 SizeOf(SDL_Window* window)
{
    glm::ivec2 size{0};
    SDL_GetWindowSizeInPixels(window, &size.x, &size.y);
    return size;
}
}

WindowCanvas::WindowCanvas(SDL_Window* window) : MemoryCanvas(SizeOf(window)), _window(window)
{
    // Or the pretended card would put the picture on the screen. Only X can do without it.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11"))
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
}

glm::ivec2 WindowCanvas::Size() const
{
    return SizeOf(_window);
}

void WindowCanvas::Clear(const Color& color)
{
    if (Size() != MemoryCanvas::Size())
        Resize(Size());
    MemoryCanvas::Clear(color);
}

void WindowCanvas::Present()
{
    Paint();
    const glm::ivec2 size = MemoryCanvas::Size();
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(
        pixman_image_get_data(Pixels()), size.x, size.y, 32, pixman_image_get_stride(Pixels()), SDL_PIXELFORMAT_RGB888);
    // Asked for each time, since SDL's old surface is invalid once the window is resized.
    SDL_Surface* screen = SDL_GetWindowSurface(_window); // in whatever format the display has
    // By value, as the blit may write a clipped rectangle back.
    for (SDL_Rect part : changed)
        SDL_BlitSurface(picture, &part, screen, &part);
    SDL_FreeSurface(picture);
    SDL_UpdateWindowSurfaceRects(_window, changed.data(), int(changed.size()));
    changed.clear();
}
