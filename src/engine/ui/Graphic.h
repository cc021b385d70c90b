#pragma once

#include "engine/core/Color.h"
#include "engine/ui/UiRect.h"

struct UiPen;

/// Something that is drawn in an interface rectangle. Children are drawn above their parents.
class Graphic : public Component
{
public:
    Color color;
    /// Takes touches, and with them the objects above that handle them. Plain decoration lets them through.
    bool isTouchTarget = false;

    DESCRIBE(Graphic, (Component), (color, isTouchTarget))

protected:
    friend class UiLayout;
    friend class UiPicture;

    virtual void Draw(const UiPen& pen) const = 0;
    /// The size that shows everything, in canvas units, for layouts; none when any size will do.
    virtual glm::vec2 WantedSize() const { return {0, 0}; }
    /// To be called when that size has changed.
    void ContentChanged();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ListGraphics();
};
