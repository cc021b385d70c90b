#pragma once

#include "progression/stats/Stat.h"
#include "progression/stats/StatRef.h"

#include <vector>

namespace Stats
{
class StatModifier;

/// A base value that runs through modifiers, strictly in their order.
class ModifierStackStat final : public Stat
{
public:
    StatRef baseValue;
    std::vector<Ref<StatModifier>> modifiers;
    std::string displayName; // a text key
    bool isPercent = false;

    float Value() const override;

    DESCRIBE(ModifierStackStat, (Stat), (baseValue, modifiers, displayName, isPercent))

private:
    void OnLoaded() override;
};
}
