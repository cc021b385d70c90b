#pragma once

#include "progression/stats/CachedValueStat.h"
#include "progression/stats/StatRef.h"

#include <vector>

namespace Stats
{
class StatModifier;

/// A base value that runs through modifiers, strictly in their order.
class ModifierStackStat final : public CachedValueStat
{
public:
    StatRef baseValue;
    std::vector<Ref<StatModifier>> modifiers;
    std::string displayName; // a text key
    bool isPercent = false;

    const std::string& DisplayName() const { return displayName; }
    bool IsPercent() const { return isPercent; }

    DESCRIBE(ModifierStackStat, (CachedValueStat), (baseValue, modifiers, displayName, isPercent))

private:
    float ComputedValueNonCached() const override;
    void OnLoaded() override;
};
}
