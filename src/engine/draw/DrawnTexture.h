#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/canvas/Canvas.h"

#include <functional>
#include <optional>

using cairo_t = struct _cairo;

/// A texture that Cairo draws when it is first put on the screen. Until then it only has its size, so that layouts
/// and tests without a screen pay for no pixels.
class DrawnTexture final : public Texture
{
public:
    /// In pixels, y down from the upper left corner.
    using Drawing = std::function<void(cairo_t*)>;

    DrawnTexture(int width, int height, Drawing drawing);

    /// A large picture may say that it is of one colour inside a margin: filling costs far less than copying.
    struct FlatMiddle
    {
        int margin;
        Color color;
    };
    std::optional<FlatMiddle> flatMiddle;

    /// Draws it now rather than when it is first put on the screen.
    void Prepare() const { Pixels(); }
    /// The drawing has changed within these pixels, y down as well.
    void Redraw(glm::ivec2 corner, glm::ivec2 size);

private:
    const Print& Pixels() const override;
    bool HasPixels() const override { return _pixels && _generation == Renderer::Generation(); }

    Drawing _drawing;
    mutable std::unique_ptr<Print> _pixels;
    mutable int _generation = 0; // of the renderer that has them
};
