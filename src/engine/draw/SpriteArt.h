#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Color.h"
#include "engine/core/Sprite.h"

#include <glm/vec2.hpp>
#include <map>
#include <vector>

using cairo_t = struct _cairo;

/// One shape of a drawing, on a sheet of 100 x 100, y down.
struct DrawingShape
{
    std::string path;        // "M 10 20 L 30 40 C x y x y x y Z", as in SVG, in absolute points
    std::vector<float> oval; // or the centre and radius: [x, y, radius], or [x, y, across, up]
    std::vector<Color> fill; // one colour, or two from top to bottom
    std::vector<Color> line; // one colour or none
    float width = 4;         // of the line

    DESCRIBE(DrawingShape, (), (path, oval, fill, line, width))
};

/// The drawings that a sprite can name besides emoji: content/Pictures/Drawings.json.
class Drawings : public DataAsset
{
public:
    std::map<std::string, std::string> emoji; // other names for emoji
    std::map<std::string, std::vector<DrawingShape>> shapes;

    DESCRIBE(Drawings, (DataAsset), (emoji, shapes))
};

/// What a sprite looks like, whatever it is made of.
class SpriteArt
{
public:
    /// Width and height of what is visible, the larger one being 1.
    static glm::vec2 Proportions(const Sprite& sprite);
    /// Fills the rectangle with what is visible of the sprite.
    static void Draw(cairo_t* cairo, const Sprite& sprite, glm::vec2 corner, glm::vec2 size);

    static void Forget();
};
