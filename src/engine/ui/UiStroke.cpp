/*
 * Sends one drawing step to Painter, or copies it into a list from which it can be drawn later.
 */
#include "engine/ui/UiStroke.h"

void UiStroke::Draw(float alpha) const
{
    DrawStyle shown = style;
    // Works on a copy, so a kept step can be drawn in frame after frame, each with its own alpha.
    shown.tint.a *= alpha;
    switch (kind)
    {
    case Kind::Picture:
        return Painter::Draw(*texture, area.corner, shown);
    case Kind::Part:
        return Painter::DrawPart(*texture, {0, 0}, area.size, area.corner, shown.tint);
    case Kind::Fill:
        return Painter::Fill(area.corner, area.size, shown.tint);
    case Kind::Clip:
        return Painter::Clip(area.corner, area.size);
    case Kind::Unclip:
        return Painter::Unclip();
    }
}

void UiStroke::DrawOrKeep(std::vector<UiStroke>* kept) const
{
    if (kept)
        kept->push_back(*this);
    else
        Draw();
}
