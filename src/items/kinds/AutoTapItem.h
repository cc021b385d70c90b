#pragma once

#include "engine/scene/Component.h"

#include <vector>

class BaseItemScript;

/// Taps items on the player's behalf. A hook of a scene or a window calls it.
class AutoTapItem : public Component
{
public:
    std::vector<Ref<BaseItemScript>> itemsToTap; // kinds, in this order
    bool tapAllReachable = false;                // otherwise only the first that is found

    void Activate();

    DESCRIBE(AutoTapItem, (Component), (itemsToTap, tapAllReachable, Activate))
};
