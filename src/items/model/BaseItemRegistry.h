#pragma once

#include "engine/scene/Component.h"

#include <vector>

class BaseItemScript;

/// Lists every kind of item there is. It stands in the persistent scene.
class BaseItemRegistry : public Component
{
public:
    std::vector<Ref<BaseItemScript>> allBaseItems; // left empty: all of content/Items

    /// Reads the items when nobody has yet.
    const std::vector<Ref<BaseItemScript>>& AllBaseItems();

    DESCRIBE(BaseItemRegistry, (Component), (allBaseItems))
};
