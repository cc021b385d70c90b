#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Sprite.h"
#include "engine/draw/DrawingShape.h"

#include <glm/vec2.hpp>
#include <map>
#include <vector>

/// The drawings that a sprite can name besides emoji: content/Pictures/Drawings.json.
class Drawings : public DataAsset
{
public:
    std::map<std::string, std::string> emoji; // other names for emoji
    std::map<std::string, std::vector<DrawingShape>> shapes;
    std::vector<std::string> more; // other files like this one

    /// None for an emoji.
    const std::vector<DrawingShape>* ShapesOf(const std::string& name) const;

    DESCRIBE(Drawings, (DataAsset), (emoji, shapes, more))
};

/// What a sprite looks like, whatever it is made of.
class SpriteArt
{
public:
    /// A drawing, an emoji, or another name of one.
    static bool Exists(const Sprite& sprite);
    /// Width and height of what is visible, the larger one being 1.
    static glm::vec2 Proportions(const Sprite& sprite);
    /// Whether there is something at a point of that rectangle, from (0, 0) lower left to (1, 1). Small gaps don't
    /// count.
    static bool Covers(const Sprite& sprite, glm::vec2 point);
    /// Fills the rectangle with what is visible of the sprite.
    static void Draw(cairo_t* cairo, const Sprite& sprite, glm::vec2 corner, glm::vec2 size);

    /// One more name for a sprite, by which texts can show it.
    static void AddName(const std::string& name, const Sprite& sprite);

    static void Forget();
};
