#pragma once

#include "engine/scene/Component.h"

/// Points at its parent in the interface and bobs: from above, or from below where there is no room above. On a wide
/// button among things that must be read it stays inside, at the right end.
class UIPointer : public Component
{
public:
    float distance = 12; // of its bobbing, in canvas units
    float seconds = 0.9f;
    bool isInside = false;

    DESCRIBE(UIPointer, (Component), (distance, seconds, isInside))

private:
    void OnFrame() override;
};
