#pragma once

#include "engine/draw/canvas/Canvas.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

/// Lets the graphics card draw.
class CardCanvas final : public Canvas
{
public:
    /// A card that the machine only pretends to have draws slower than plain memory. Tests have no other.
    static inline bool takesPretendedCards = false;

    /// None where the window has no card.
    static std::unique_ptr<Canvas> Open(SDL_Window* window);

    std::string Name() const override;
    std::string CardName() const override;
    glm::ivec2 Size() const override;
    bool WaitsForScreen() const override { return true; }
    std::unique_ptr<Print> Keep(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque) override;
    void Clear(const Color& color) override;
    void Clip(const SDL_Rect& area) override;
    void Fill(const SDL_Rect& place, const Color& color) override;
    void Put(const Print& print, const Placing& placing) override;
    void Multiply(const std::function<void()>& paint) override;
    void Present() override;
    std::vector<std::uint32_t> Read(const SDL_Rect& area) override;

private:
    explicit CardCanvas(std::shared_ptr<SDL_Renderer> renderer) : _renderer(std::move(renderer)) {}

    std::shared_ptr<SDL_Renderer> _renderer; // its textures end with it
    SDL_Texture* _sheet = nullptr;           // of the screen's size, to multiply by
    glm::ivec2 _sheetSize{0};
};
