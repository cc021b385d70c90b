/*
 * Reads the level settings from their table on each call: two lists, each with an accessor for an
 * entry and one for the length, and a plain number.
 */
#include "params/records/GameParameters.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
int GameParameters::LevelExpCosts(int index) const
{
    return Entry(_table->level_exp_costs(), index);
}
int GameParameters::LevelExpCostsLength() const
{
    return Length(_table->level_exp_costs());
}
int GameParameters::ExpPerMerge() const
{
    return _table->exp_per_merge();
}
int GameParameters::LevelEnergyReward(int index) const
{
    return Entry(_table->level_energy_reward(), index);
}
// Measured on its own list; nothing here makes it equal to LevelExpCostsLength.
int GameParameters::LevelEnergyRewardLength() const
{
    return Length(_table->level_energy_reward());
}
}
