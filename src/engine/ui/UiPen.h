#pragma once

#include "engine/ui/UiStroke.h"

/// Where and how a graphic is put on the screen.
struct UiPen
{
    UiRect::Area area; // pixels
    float pixelsPerUnit = 1;
    /// How much larger or smaller it is just now, as when a window grows in. Pictures are made for its normal size.
    float zoom = 1;
    float degrees = 0;            // clockwise
    Color tint{};                 // from what lies above, with the groups' transparency
    UiStrokes* strokes = nullptr; // where they are kept; none: they go to the screen
    bool isFlipped = false;

    /// The normal size in whole pixels.
    glm::ivec2 Pixels() const;
    /// Puts a picture into the area: (0, 0) lower left, (1, 1) upper right.
    void Draw(const TexturePtr& texture, const Color& color = {}, glm::vec2 alignment = glm::vec2(0.5f)) const;
    /// Only the left part of it.
    void DrawPart(const TexturePtr& texture, float part, const Color& color) const;
    void Fill(const Color& color) const;
};
