/*
 * Computes a stat from a base value and an ordered list of modifiers, and passes their change
 * events on as its own.
 */
#include "progression/stats/ModifierStackStat.h"

#include "engine/core/Types.h"
#include "progression/stats/StatModifier.h"

REGISTER_TYPE(Stats::CachedValueStat)
REGISTER_TYPE(Stats::ModifierStackStat)

using namespace Stats;

float ModifierStackStat::ComputedValueNonCached() const
{
    float value = baseValue.Value();
    // Order matters: from 10, +5 then x2 gives 30, but x2 then +5 gives 25.
    for (const auto& modifier : modifiers)
        value = modifier->Modify(value);
    return value;
}

void ModifierStackStat::OnLoaded()
{
    // Both loops dereference each entry, so nulls must go first.
    std::erase(modifiers, nullptr);
    for (const auto& modifier : modifiers)
    {
        modifier->Owner = this;
        modifier->ValueChanged.Add(this, [this] { InvokeValueChanged(); });
    }
}
