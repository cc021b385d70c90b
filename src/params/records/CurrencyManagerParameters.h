#pragma once

#include "params/ParameterRecord.h"

#include <glm/vec3.hpp>

namespace PryxParameters
{
namespace Tables
{
struct CurrencyManagerParameters;
}

/// What gems are worth and what it costs to end a timer.
class CurrencyManagerParameters : public ParameterRecord<Tables::CurrencyManagerParameters>
{
public:
    using ParameterRecord::ParameterRecord;

    float GemsToGold() const;
    int StartingGems() const;
    glm::ivec3 FreeExpediteTimeHMS() const; // hours, minutes, seconds
    std::string ExpediteTimeCostBuckets(int index) const;
    int ExpediteTimeCostBucketsLength() const;
    float ExpediteTimeCosts(int index) const;
    int ExpediteTimeCostsLength() const;
};
}
