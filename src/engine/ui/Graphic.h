#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/UiRect.h"

/// Something that is drawn in an interface rectangle. Children are drawn above their parents.
class Graphic : public Component
{
public:
    Color color;
    /// Takes touches, and with them the objects above that handle them. Plain decoration lets them through.
    bool isTouchTarget = false;

    DESCRIBE(Graphic, (Component), (color, isTouchTarget))

protected:
    friend class UiPicture;

    /// `alpha` comes from the groups above.
    virtual void Draw(const UiRect::Area& area, float alpha) = 0;
    /// The size that shows everything, in canvas units, for layouts; none when any size will do.
    friend class UiLayout;
    virtual glm::vec2 WantedSize() const { return {0, 0}; }
};
