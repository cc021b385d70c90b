#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/DateTime.h"

#include <vector>

struct AdBucket
{
    int minCohortDay = 0;
    int minRevenueInCents = 0;
    std::string adPlacementSuffix;

    DESCRIBE(AdBucket, (), (minCohortDay, minRevenueInCents, adPlacementSuffix))
};

/// Sorts players by how long they have played and what they have spent, so that the video service can treat them apart.
class AdBucketsConfig final : public DataAsset
{
public:
    std::string defaultFreeAdPlacementSuffix, defaultPaidAdPlacementSuffix;
    std::vector<AdBucket> buckets; // the last that fits counts

    const std::string& GetAdPlacementSuffix(DateTime firstSessionStart, int totalCentsSpent) const;

    DESCRIBE(AdBucketsConfig, (DataAsset), (defaultFreeAdPlacementSuffix, defaultPaidAdPlacementSuffix, buckets))
};
