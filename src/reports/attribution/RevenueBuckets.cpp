/*
 * Checks lists of revenue ranges and finds the range that a revenue falls into. Validation looks
 * at the two ends of the list first, then at each bucket alone and against its successor. The
 * index that is found serves as the base of a conversion value, so reordering buckets changes what
 * is reported.
 */
#include "reports/attribution/RevenueBuckets.h"

#include "engine/core/Types.h"

REGISTER_TYPE(RevenueLimit)
REGISTER_TYPE(RevenueBucket)

namespace
{
const char* FaultOf(const RevenueBucket& bucket)
{
    const auto& [min, max] = bucket;
    if (min.IsIgnored && max.IsIgnored)
        return "Both min and max are ignored";
    if (min.IsIgnored)
        return max.Value < 0 ? "Max is a negative revenue" : nullptr;
    if (max.IsIgnored)
        return min.Value < 0 ? "Min is a negative revenue" : nullptr;
    if (min.Value < 0 || max.Value < 0)
        return "Min or max had a negative revenue";
    // Equal limits hold one revenue when both are inclusive: 100 to 100 holds just 100. If either
    // is exclusive, they hold nothing and are refused.
    const bool holdsSomething = min.IsInclusive && max.IsInclusive ? min.Value <= max.Value : min.Value < max.Value;
    return holdsSomething ? nullptr : "Min is greater than max";
}

const char* FaultBetween(const RevenueLimit& firstMax, const RevenueLimit& secondMin)
{
    if (firstMax.IsIgnored || secondMin.IsIgnored)
        return nullptr;
    // Applies whatever the values are, so a border has to be inclusive on one side at most.
    if (firstMax.IsInclusive && secondMin.IsInclusive)
        return "Both first max and second min are inclusive";
    // Equal values pass, because one side is exclusive by now: with an exclusive max and an
    // inclusive min of 100, the revenue 100 goes to the second bucket. If both are exclusive, 100
    // falls into a gap.
    return secondMin.Value < firstMax.Value ? "First max is greater than second min" : nullptr;
}
}

bool RevenueBucket::IsInRange(int revenue) const
{
    return (Min.IsIgnored || (Min.IsInclusive ? revenue >= Min.Value : revenue > Min.Value)) &&
           (Max.IsIgnored || (Max.IsInclusive ? revenue <= Max.Value : revenue < Max.Value));
}

void ValidateRevenueBuckets(const std::vector<RevenueBucket>& buckets)
{
    if (buckets.empty())
        throw std::invalid_argument("No revenue buckets specified");
    if (const RevenueLimit& lowest = buckets.front().Min; !lowest.IsInclusive || lowest.IsIgnored || lowest.Value != 0)
        throw std::invalid_argument("First revenue bucket must have inclusive min of 0");
    // Leaves no upper end, so a large revenue still finds a bucket.
    if (!buckets.back().Max.IsIgnored)
        throw std::invalid_argument("Last revenue bucket must have an ignored max");
    for (std::size_t i = 0; i < buckets.size(); ++i)
    {
        if (const char* fault = FaultOf(buckets[i]))
            throw std::invalid_argument(fmt::format("Revenue bucket at index {} is invalid: {}", i, fault));
        if (const char* fault = i + 1 < buckets.size() ? FaultBetween(buckets[i].Max, buckets[i + 1].Min) : nullptr)
            throw std::invalid_argument(fmt::format("Invalid revenue buckets {}-{}: {}", i, i + 1, fault));
    }
}

std::optional<int> FindRevenueBucket(const std::vector<RevenueBucket>& buckets, int revenue)
{
    // Takes the first match, so the position in the list is the bucket's number, counted from 0.
    const auto found = std::ranges::find_if(buckets, [&](const auto& bucket) { return bucket.IsInRange(revenue); });
    if (found != buckets.end())
        return int(found - buckets.begin());
    Log::Error("Unable to match conversion bucket for revenue {}.", revenue);
    return {};
}
