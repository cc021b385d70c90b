/*
 * Gives named stats their rounded value and their name without the prefix.
 */
#include "progression/stats/Stat.h"

#include "engine/core/Rounding.h"
#include "engine/core/Types.h"

REGISTER_TYPE(Stats::Stat)
REGISTER_TYPE(Stats::ConstantValueStat)

using namespace Stats;

int Stat::IntValue() const
{
    return ToNearest(Value());
}

std::string Stat::NameWithoutPrefix() const
{
    // "STAT_MaxEnergy" becomes "MaxEnergy"; other names come back whole.
    return Name().starts_with(Prefix) ? Name().substr(Prefix.size()) : Name();
}
