/*
 * Keeps the one canvas that everything is drawn on and passes calls on to it. One of the Open
 * methods comes first; until then Get throws, and so does what goes through it, while Name and
 * CardName answer "none".
 */
#include "engine/draw/Renderer.h"

#include "engine/core/Log.h"
#include "engine/draw/canvas/CardCanvas.h"
#include "engine/draw/canvas/WindowCanvas.h"

#include <cairo.h>

std::unique_ptr<Canvas> Renderer::canvas;

void Renderer::Open(SDL_Window* window)
{
    Close(); // a window has one at a time
    canvas = CardCanvas::Open(window);
    // CardCanvas::Open may come back empty, and then the window is drawn on without it.
    if (!canvas)
        canvas = std::make_unique<WindowCanvas>(window);
}

void Renderer::OpenWithoutWindow(glm::ivec2 size)
{
    Close();
    canvas = std::make_unique<MemoryCanvas>(size);
}

void Renderer::Close()
{
    // Counted only when a canvas really goes, so closing twice raises the generation once.
    if (canvas)
        ++generation;
    canvas = nullptr;
}

Canvas& Renderer::Get()
{
    if (!canvas)
        throw std::logic_error("Nothing can be drawn: no renderer is open");
    return *canvas;
}

glm::ivec2 Renderer::Size()
{
    return Get().Size();
}

void Renderer::Clear(const Color& color)
{
    Get().Clear(color);
}

void Renderer::Present()
{
    Get().Present();
}

bool Renderer::WaitsForScreen()
{
    return Get().WaitsForScreen();
}

std::string Renderer::Name()
{
    return canvas ? canvas->Name() : "none";
}

std::string Renderer::CardName()
{
    return canvas ? canvas->CardName() : "none";
}

void Renderer::Save(const std::filesystem::path& file)
{
    const glm::ivec2 size = Size();
    std::vector<std::uint32_t> pixels = Get().Read({0, 0, size.x, size.y});
    // Cairo doesn't copy the pixels: the vector must live until the surface is destroyed.
    cairo_surface_t* picture = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data()),
                                                                   CAIRO_FORMAT_RGB24, size.x, size.y, size.x * 4);
    if (file.has_parent_path())
        std::filesystem::create_directories(file.parent_path());
    const cairo_status_t status = cairo_surface_write_to_png(picture, file.c_str());
    cairo_surface_destroy(picture);
    // Thrown only after the surface is freed, so a failed write leaks nothing.
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(fmt::format("{}: {}", file.string(), cairo_status_to_string(status)));
}
