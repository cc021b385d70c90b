#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerHandler.h"

#include <glm/vec2.hpp>

class UiRect;

/// Points at its parent in the interface and bobs: from above, or from where there is room and no other button. On a
/// wide button among things that must be read it stays inside, at the right end. Whoever presses the hand presses what
/// it points at.
class UIPointer : public Component, public PointerClickHandler
{
public:
    float distance = 12; // of its bobbing, in canvas units
    float seconds = 0.9f;
    bool isInside = false;

    DESCRIBE(UIPointer, (Component), (distance, seconds, isInside))

private:
    void OnFrame() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    glm::vec2 FreeSide(const UiRect& target) const;

    glm::vec2 _side{0, 1}; // of the target
    int _bobs = -1;        // for which it was chosen
    Ref<PointerClickHandler> _pressed;
};
