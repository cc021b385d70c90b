#pragma once

#include "engine/scene/Component.h"

/// Fades, disables or lets touches through for everything below at once. Groups combine down the tree.
class UiGroup : public Component
{
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksTouches = true;

    DESCRIBE(UiGroup, (Component), (alpha, interactable, blocksTouches))
};
