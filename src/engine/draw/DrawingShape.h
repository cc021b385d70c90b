#pragma once

#include "engine/core/Color.h"
#include "engine/core/Described.h"

#include <string>
#include <vector>

using cairo_t = struct _cairo;

/// One shape of an authored drawing, on a sheet of 100 x 100, y down.
struct DrawingShape
{
    std::string path;        // "M 10 20 L 30 40 C x y x y x y Z", as in SVG, in absolute points
    std::vector<float> oval; // or the centre and radius: [x, y, radius], or [x, y, across, up]
    std::vector<float> box;  // or a box with round corners: [left, top, width, height, radius]
    std::vector<Color> fill; // one colour, or two from top to bottom
    std::vector<Color> line; // one colour or none
    float width = 4;         // of the line

    void Draw(cairo_t* cairo) const;

    DESCRIBE(DrawingShape, (), (path, oval, box, fill, line, width))
};

void SetColor(cairo_t* cairo, const Color& color);
void TraceRoundBox(cairo_t* cairo, double x, double y, double width, double height, double radius);
