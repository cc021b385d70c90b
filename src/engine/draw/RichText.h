#pragma once

#include "engine/draw/Artist.h"

#include <memory>

using cairo_t = struct _cairo;
using PangoLayout = struct _PangoLayout;

/// A text with tags, laid out once; see Artist::Text for the tags. What is no tag is shown as it stands.
class RichText
{
public:
    RichText(const std::string& text, const Artist::TextStyle& style, int width, int height);

    /// With room for the outline.
    glm::ivec2 Size() const { return _size; }
    void Draw(cairo_t* cairo) const;
    /// The name of the picture between its letters that lies there, from the upper left corner. Empty: none does.
    std::string SpriteAt(glm::vec2 point) const;

private:
    std::shared_ptr<PangoLayout> _layout;
    Artist::TextStyle _style;
    glm::ivec2 _size{0};
    glm::dvec2 _offset{0}; // of the layout in the picture
};
