#pragma once

#include "engine/draw/Renderer.h"

#include <functional>

/// A second picture of the screen's size that darkens the first: where it is white, nothing changes.
class Overlay
{
public:
    /// What `paint` puts down goes on a white sheet, by which everything drawn so far is then multiplied.
    void Multiply(const std::function<void()>& paint);

private:
    RendererTexture _sheet;
    glm::ivec2 _size{0};
};
