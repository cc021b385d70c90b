#pragma once

#include "engine/core/Color.h"
#include "engine/core/Described.h"
#include "engine/core/Sprite.h"

#include <span>
#include <string>
#include <vector>

using cairo_t = struct _cairo;
using cairo_pattern_t = struct _cairo_pattern;

/// One shape of an authored drawing, on a sheet of 100 x 100, y down.
struct DrawingShape
{
    std::string path;        // "M 10 20 L 30 40 C x y x y x y Z", as in SVG, in absolute points
    std::vector<float> oval; // or the centre and radius: [x, y, radius], or [x, y, across, up]
    std::vector<float> box;  // or a box with round corners: [left, top, width, height, radius]
    std::vector<Color> fill; // one colour, or several from top to bottom
    std::vector<Color> glow; // or from the middle to the rim
    std::vector<Color> line; // one colour or none
    float width = 4;         // of the line

    /// An emoji or another drawing. An outline from above cuts it out, and a fill makes it a silhouette.
    Sprite sprite;
    std::vector<float>
        at; // its centre and larger side: [x, y, size], or [x, y, size, degrees]; a negative size mirrors

    void Draw(cairo_t* cairo) const;
    /// Fills and strokes the outline that has been traced.
    void Paint(cairo_t* cairo) const;

    DESCRIBE(DrawingShape, (), (path, oval, box, fill, glow, line, width, sprite, at))

private:
    void Trace(cairo_t* cairo) const;
    void DrawSprite(cairo_t* cairo) const;
};

void SetColor(cairo_t* cairo, const Color& color);
/// Spreads the colours evenly over a new gradient, and takes that over.
void SetGradient(cairo_t* cairo, cairo_pattern_t* gradient, std::span<const Color> colors);
void TraceRoundBox(cairo_t* cairo, double x, double y, double width, double height, double radius);
