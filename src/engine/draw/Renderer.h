#pragma once

#include "engine/core/Color.h"

#include <filesystem>
#include <glm/vec2.hpp>
#include <string>
#include <utility>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

/// What Painter draws on: a window, or plain memory for driven games, tests and figures. While none is open, nothing
/// is drawn and pictures cost nothing.
class Renderer
{
public:
    static void Open(SDL_Window* window);
    static void OpenWithoutWindow(glm::ivec2 size);
    static void Close();

    static bool IsOpen() { return renderer != nullptr; }
    static SDL_Renderer* Get();
    /// In pixels.
    static glm::ivec2 Size();
    /// Grows with each renderer; textures of earlier ones are gone.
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
    static inline SDL_Renderer* renderer = nullptr;
    static inline int generation = 0;
};

/// A texture of the present renderer. It is gone as soon as that closes.
class RendererTexture
{
public:
    RendererTexture() = default;
    explicit RendererTexture(SDL_Texture* texture) : _texture(texture), _generation(Renderer::Generation()) {}
    RendererTexture(RendererTexture&& other) noexcept
        : _texture(std::exchange(other._texture, nullptr)), _generation(other._generation)
    {
    }
    RendererTexture& operator=(RendererTexture&& other) noexcept
    {
        std::swap(_texture, other._texture);
        std::swap(_generation, other._generation);
        return *this;
    }
    ~RendererTexture();

    SDL_Texture* Get() const { return _generation == Renderer::Generation() ? _texture : nullptr; }

private:
    SDL_Texture* _texture = nullptr;
    int _generation = 0;
};
