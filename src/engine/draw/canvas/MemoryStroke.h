#pragma once

#include "engine/draw/canvas/MemoryPrint.h"

#include <optional>

/// One step of painting a picture in memory. Painted bit by bit it leaves the same pixels as at once.
class MemoryStroke
{
public:
    MemoryStroke(const SDL_Rect& place, const Color& color);
    MemoryStroke(const MemoryPrint& print, const Placing& placing);
    /// What is there is multiplied by an image of the canvas's size.
    MemoryStroke(const SDL_Rect& place, const PixmanImage& factor);

    /// For each part of a picture most strokes lie elsewhere.
    bool Touches(const SDL_Rect& part) const
    {
        return area.x < part.x + part.w && part.x < area.x + area.w && area.y < part.y + part.h &&
               part.y < area.y + area.h;
    }
    void Paint(pixman_image_t* canvas, const SDL_Rect& part) const;

    SDL_Rect area; // beyond it nothing changes

private:
    PixmanImage _source, _opacity;
    pixman_op_t _operation = PIXMAN_OP_OVER;
    SDL_Point _origin{}; // of the source's pixels, or of the transform's
    std::optional<pixman_transform_t> _transform;
    pixman_repeat_t _beyondEdge = PIXMAN_REPEAT_PAD;
};
