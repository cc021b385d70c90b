#include "store/ads/AdBucketsConfig.h"

#include "frame/time/GameTime.h"

REGISTER_TYPE(AdBucket)
REGISTER_TYPE(AdBucketsConfig)

const std::string& AdBucketsConfig::GetAdPlacementSuffix(DateTime firstSessionStart, int totalCentsSpent) const
{
    const std::int64_t cohortDay = (GameTime::Now() - firstSessionStart).Days();
    for (auto bucket = buckets.rbegin(); bucket != buckets.rend(); ++bucket)
        if (cohortDay >= bucket->minCohortDay && totalCentsSpent >= bucket->minRevenueInCents)
            return bucket->adPlacementSuffix;
    return totalCentsSpent != 0 ? defaultPaidAdPlacementSuffix : defaultFreeAdPlacementSuffix;
}
