#pragma once

#include "engine/ui/Graphic.h"

/// A shape with round corners: windows, buttons, bars. It takes touches unless told otherwise.
class Panel : public Graphic
{
public:
    Panel() { isTouchTarget = true; }

    float radius = 28; // canvas units, like all lengths here
    float shadow = 0;  // how far it reaches
    Color border{0, 0, 0, 0};
    float borderWidth = 0;
    float lip = 0;   // a darker edge along the bottom, which makes it look thick
    float gloss = 0; // how much lighter it is at the top, from 0 to 1

    DESCRIBE(Panel, (Graphic), (radius, shadow, border, borderWidth, lip, gloss))

private:
    void Draw(const UiPen& pen) const override;
};
