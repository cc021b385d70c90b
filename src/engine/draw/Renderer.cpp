#include "engine/draw/Renderer.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <cairo.h>

namespace
{
SDL_Surface* memory = nullptr;

/// Some machines only pretend to have a graphics card. Drawing without it costs a fraction there.
bool IsPretended()
{
    const std::string name = Renderer::CardName();
    return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

std::runtime_error Failure(const char* what)
{
    return std::runtime_error(fmt::format("{}: {}", what, SDL_GetError()));
}
}

RendererTexture::~RendererTexture()
{
    if (SDL_Texture* texture = Get())
        SDL_DestroyTexture(texture);
}

SDL_Renderer* Renderer::Get()
{
    if (!renderer)
        throw std::logic_error("Nothing can be drawn: no renderer is open");
    return renderer;
}

glm::ivec2 Renderer::Size()
{
    glm::ivec2 size{0};
    SDL_GetRendererOutputSize(Get(), &size.x, &size.y);
    return size;
}

void Renderer::Open(SDL_Window* window)
{
    Close();
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (renderer && IsPretended())
        SDL_DestroyRenderer(std::exchange(renderer, nullptr));
    if (!renderer)
    {
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    }
    if (!renderer)
        throw Failure("The window can't be drawn on");
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

void Renderer::OpenWithoutWindow(glm::ivec2 size)
{
    Close();
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    memory = SDL_CreateRGBSurfaceWithFormat(0, size.x, size.y, 32, SDL_PIXELFORMAT_RGB888);
    renderer = memory ? SDL_CreateSoftwareRenderer(memory) : nullptr;
    if (!renderer)
        throw Failure("Nothing can be drawn without a window");
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

void Renderer::Close()
{
    if (!renderer)
        return;
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(std::exchange(memory, nullptr));
    renderer = nullptr;
    ++generation;
}

void Renderer::Clear(const Color& color)
{
    const auto byte = [](float part) { return Uint8(std::lround(part * 255)); };
    SDL_SetRenderDrawColor(Get(), byte(color.r), byte(color.g), byte(color.b), 255);
    SDL_RenderClear(renderer);
}

void Renderer::Present()
{
    SDL_RenderPresent(Get());
}

bool Renderer::WaitsForScreen()
{
    SDL_RendererInfo info;
    return SDL_GetRendererInfo(Get(), &info) == 0 && info.flags & SDL_RENDERER_ACCELERATED;
}

std::string Renderer::Name()
{
    SDL_RendererInfo info{};
    return renderer && SDL_GetRendererInfo(renderer, &info) == 0 ? info.name : "none";
}

std::string Renderer::CardName()
{
    if (!renderer || !WaitsForScreen())
        return "none";
    constexpr unsigned rendererName = 0x1F01; // GL_RENDERER
    using GetString = const char* (*)(unsigned);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(rendererName) : nullptr;
    return name ? name : "none";
}

void Renderer::Save(const std::filesystem::path& file)
{
    const glm::ivec2 size = Size();
    cairo_surface_t* picture = cairo_image_surface_create(CAIRO_FORMAT_RGB24, size.x, size.y);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGB888, cairo_image_surface_get_data(picture),
                         cairo_image_surface_get_stride(picture));
    cairo_surface_mark_dirty(picture);
    if (file.has_parent_path())
        std::filesystem::create_directories(file.parent_path());
    const cairo_status_t status = cairo_surface_write_to_png(picture, file.c_str());
    cairo_surface_destroy(picture);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(fmt::format("{}: {}", file.string(), cairo_status_to_string(status)));
}
