#pragma once

#include "engine/scene/Component.h"

/// Points at its parent in the interface and bobs: from above, or from below where there is no room above.
class UIPointer : public Component
{
public:
    float distance = 12; // of its bobbing, in canvas units
    float seconds = 0.9f;

    DESCRIBE(UIPointer, (Component), (distance, seconds))

private:
    void OnFrame() override;
};
