#pragma once

#include "engine/core/Color.h"

#include <filesystem>
#include <glm/vec2.hpp>
#include <memory>
#include <string>

class Canvas;
struct SDL_Window;

/// What Painter draws on: a window, or plain memory for driven games, tests and figures. While none is open, nothing
/// is drawn and pictures cost nothing.
class Renderer
{
public:
    static void Open(SDL_Window* window);
    static void OpenWithoutWindow(glm::ivec2 size);
    static void Close();

    static bool IsOpen() { return canvas != nullptr; }
    static Canvas& Get();
    /// In pixels.
    static glm::ivec2 Size();
    /// Grows with each renderer; what earlier ones kept is gone.
    static int Generation() { return generation; }

    static void Clear(const Color& color);
    /// Shows what was drawn since Clear. With a graphics card it waits for the screen's next refresh.
    static void Present();
    static bool WaitsForScreen();
    /// What draws, "software" or "opengl", and by which graphics card.
    static std::string Name();
    static std::string CardName();
    /// What was drawn since Clear, as a PNG file.
    static void Save(const std::filesystem::path& file);

private:
    static std::unique_ptr<Canvas> canvas;
    static inline int generation = 0;
};
