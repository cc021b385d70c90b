/*
 * Declares read access to the level settings. Each list comes as an indexed getter and a length,
 * so callers loop without seeing the table.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct GameParameters;
}

/// What levels cost and pay.
class GameParameters : public ParameterRecord<Tables::GameParameters>
{
public:
    using ParameterRecord::ParameterRecord;

    int LevelExpCosts(int index) const;
    int LevelExpCostsLength() const;
    int ExpPerMerge() const;
    int LevelEnergyReward(int index) const;
    int LevelEnergyRewardLength() const;
};
}
