#pragma once

#include "engine/ui/Graphic.h"

/// A flat shape with round corners: windows, buttons, bars. It takes touches unless told otherwise.
class Panel : public Graphic
{
public:
    Panel() { isTouchTarget = true; }

    float radius = 28; // canvas units, like all lengths here
    float shadow = 0;  // how far it reaches
    Color border{0, 0, 0, 0};
    float borderWidth = 0;

    DESCRIBE(Panel, (Graphic), (radius, shadow, border, borderWidth))

private:
    void Draw(const UiPen& pen) const override;
};
