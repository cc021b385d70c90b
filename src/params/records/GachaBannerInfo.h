/*
 * Gives typed access to a prize draw: names, costs, free pulls and a list of buckets that is read
 * entry by entry.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct GachaBannerInfo;
}

/// A prize draw.
class GachaBannerInfo : public ParameterRecord<Tables::GachaBannerInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    std::string DisplayName() const;
    std::string MultiDisplayName() const;
    std::string Cost() const;
    std::string MultiCost() const;
    int MultiPullCount() const;
    std::string FreePullResetDHM() const;
    int FreePullCount() const;
    std::string FreePullCooldownDHM() const;
    // To visit them all, count from 0 and stop before BucketsLength().
    std::string Buckets(int index) const;
    int BucketsLength() const;
};
}
