/*
 * Refuses configs whose buckets or windows can't be numbered within the limit; providers call
 * Validate as they are constructed, before they calculate with the config.
 */
#include "reports/attribution/ConversionValueConfigs.h"

#include "engine/core/Types.h"

REGISTER_TYPE(RevenueConversionValueConfig)
REGISTER_TYPE(RetentionRevenueConversionValueConfig)

namespace
{
void CheckBucketCount(int count, int limit)
{
    if (count > limit)
        throw std::invalid_argument(fmt::format("Configured to use {} buckets which exceeds max of {}", count, limit));
}
}

void RevenueConversionValueConfig::Validate() const
{
    CheckBucketCount(int(RevenueBuckets.size()), MaxBuckets);
    ValidateRevenueBuckets(RevenueBuckets);
}

int RetentionRevenueConversionValueConfig::WindowsOf(float hours) const
{
    // Rounds up, so a part of a window counts as one: 48 hours in windows of 5 make 10.
    return int(std::ceil(TotalHoursToTrack / hours));
}

void RetentionRevenueConversionValueConfig::Validate() const
{
    // Has to come first, because TotalBuckets divides by both window lengths.
    if (TotalHoursToTrack <= 0 || RetentionWindowHours <= 0 || RevenueWindowHours <= 0)
        throw std::invalid_argument("Configured window hours must be greater than 0");
    CheckBucketCount(TotalBuckets(), MaxBuckets);
    ValidateRevenueBuckets(RevenueBuckets);
}
