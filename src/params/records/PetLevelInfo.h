#pragma once

#include "engine/core/OrderedMap.h"
#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct PetLevelInfo;
}

/// What a pet can do and gives at one level.
class PetLevelInfo : public ParameterRecord<Tables::PetLevelInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    int FoodForNextLevel() const;
    int RewardHours() const;
    int RewardMinutes() const;
    int RewardSeconds() const;
    int ModelIndex() const;
    std::string NewActions(int index) const;
    int NewActionsLength() const;
    /// The drops by item name, in their order.
    OrderedMap<std::string, std::string> RewardDict() const;
};
}
