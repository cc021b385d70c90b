#pragma once

#include "engine/draw/canvas/MemoryCanvas.h"

struct SDL_Window;

/// Draws in memory and shows that in a window.
class WindowCanvas final : public MemoryCanvas
{
public:
    explicit WindowCanvas(SDL_Window* window);

    glm::ivec2 Size() const override;
    void Clear(const Color& color) override;
    void Present() override;

private:
    SDL_Window* _window;
};
