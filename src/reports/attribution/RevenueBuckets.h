#pragma once

#include "engine/core/Described.h"

#include <optional>
#include <vector>

struct RevenueLimit
{
    int Value = 0; // cents
    bool IsIgnored = false;
    bool IsInclusive = false;

    DESCRIBE(RevenueLimit, (), (Value, IsIgnored, IsInclusive))
};

/// A range of what a player has spent. As it is made, it holds everything.
struct RevenueBucket
{
    RevenueLimit Min{.IsInclusive = true};
    RevenueLimit Max{.IsIgnored = true};

    bool IsInRange(int revenue) const;

    DESCRIBE(RevenueBucket, (), (Min, Max))
};

/// Throws std::invalid_argument with the first fault. Buckets may leave gaps, but not overlap.
void ValidateRevenueBuckets(const std::vector<RevenueBucket>& buckets);

/// The first that holds it. None, and an error in the log, for a revenue in a gap.
std::optional<int> FindRevenueBucket(const std::vector<RevenueBucket>& buckets, int revenue);
