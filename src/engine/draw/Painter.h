#pragma once

#include "engine/core/Color.h"
#include "engine/draw/Texture.h"

#include <functional>
#include <glm/vec2.hpp>

/// How a picture is put down. Anything but a plain copy costs time.
struct DrawStyle
{
    glm::vec2 scale{1}; // a negative one mirrors
    float degrees = 0;  // clockwise, about the centre
    Color tint{};
    bool mayComeLate = false; // it is just appearing, and is left out while too many others are new in this frame
};

/// Puts pictures on the screen while a frame is drawn. Pixels from the lower left corner, y up.
class Painter
{
public:
    /// A new frame: whatever the last one left behind, nothing is clipped.
    static void Begin();

    /// `corner` is the picture's lower left one, after scaling and before turning.
    static void Draw(const Texture& texture, glm::vec2 corner, const DrawStyle& style = {});
    /// Part of a picture: from the lower left, in its own pixels.
    static void DrawPart(const Texture& texture, glm::vec2 from, glm::vec2 size, glm::vec2 corner,
                         const Color& tint = {});
    /// Covers whole pixels, so that pictures side by side leave no gap.
    static void Stretch(const Texture& texture, glm::vec2 corner, glm::vec2 size);
    static void Fill(glm::vec2 corner, glm::vec2 size, const Color& color);
    /// What `paint` puts down goes on a white sheet, by which everything drawn so far is then multiplied: where the
    /// sheet stays white, nothing changes.
    static void Multiply(const std::function<void()>& paint);

    /// Nothing is drawn outside until the matching Unclip. Clips narrow each other.
    static void Clip(glm::vec2 corner, glm::vec2 size);
    static void Unclip();
};
