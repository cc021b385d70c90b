#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct RateOurAppParameters;
}

/// When the player is asked to rate the game.
class RateOurAppParameters : public ParameterRecord<Tables::RateOurAppParameters>
{
public:
    using ParameterRecord::ParameterRecord;

    float DaysBetweenAsks() const;
    std::string QuestsTriggeringRate(int index) const;
    int QuestsTriggeringRateLength() const;
};
}
