#pragma once

#include "engine/draw/Painter.h"
#include "engine/ui/UiRect.h"

#include <vector>

/// One step of drawing the interface. Steps can be kept and drawn again when the objects are gone.
struct UiStroke
{
    enum class Kind
    {
        Picture,
        Part, // of a picture, from its left
        Fill,
        Clip,
        Unclip
    };

    Kind kind;
    UiRect::Area area{};
    DrawStyle style{};
    TexturePtr texture{};

    /// `alpha` makes it more transparent than it was.
    void Draw(float alpha = 1) const;
    /// Where there is a list it is kept there, to be drawn later.
    void DrawOrKeep(std::vector<UiStroke>* kept) const;
};
using UiStrokes = std::vector<UiStroke>;
