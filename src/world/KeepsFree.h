#pragma once

#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <vector>

class BaseItemScript;
class GroundManager;

/// Keeps cells around its object free: what lay there would be hidden, or in the way of somebody who comes to stand
/// there. It may be on an item or on anything else in a level.
class KeepsFree : public Component
{
public:
    std::vector<CellRect> cells; // from the object's own cell

    bool Keeps(glm::ivec2 cell) const;
    const BaseItemScript* Item() const { return _item; }

    DESCRIBE(KeepsFree, (Component), (cells))

private:
    void OnEnabled() override;
    void OnDisabled() override;

    Ref<BaseItemScript> _item;
    Ref<GroundManager> _ground;
};
