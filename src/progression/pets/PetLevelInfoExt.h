#pragma once

#include "engine/core/DateTime.h"
#include "items/model/RandomDropData.h"
#include "params/records/PetLevelInfo.h"

#include <vector>

class PetLevelInfoExt
{
public:
    static TimeSpan RewardTime(const PryxParameters::PetLevelInfo& level);
    /// Throws std::invalid_argument for a drop that isn't "min-max-percent". Unknown items stay, without an item.
    static std::vector<RandomDropData> GetRandomDropData(const PryxParameters::PetLevelInfo& level);
};
