/*
 * Declares a decoration effect that holds a list of stat modifiers and switches them on or off
 * together.
 */
#pragma once

#include "engine/scene/Component.h"
#include "items/kinds/Decoration.h"

namespace Stats
{
class StatModifier;
}

/// Makes the town better at something.
class BoostDecoration : public Component, public IDecorationEffect
{
public:
    std::vector<Ref<Stats::StatModifier>> statModifiers;

    void SetEffectActive(bool active) override;

    DESCRIBE(BoostDecoration, (Component), (statModifiers))
};
