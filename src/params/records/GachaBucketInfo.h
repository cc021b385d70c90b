/*
 * Declares the accessors of a bucket record. The table type is only named here, so code that reads
 * its fields belongs in the source file.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct GachaBucketInfo;
}

/// A group of prizes of a draw.
class GachaBucketInfo : public ParameterRecord<Tables::GachaBucketInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    std::string DisplayName() const;
    bool DiscoveredOnly() const;
    std::string Items(int index) const;
    // Counts the list that Items reads.
    int ItemsLength() const;
    int GuaranteedPerMultiPull() const;
};
}
