#pragma once

#include "engine/content/DataAsset.h"
#include "reports/attribution/RevenueBuckets.h"

/// One conversion value for each range of revenue.
class RevenueConversionValueConfig : public DataAsset
{
public:
    static constexpr int MaxBuckets = 64;

    std::vector<RevenueBucket> RevenueBuckets{RevenueBucket()};

    /// Throws std::invalid_argument.
    void Validate() const;

    DESCRIBE(RevenueConversionValueConfig, (DataAsset), (RevenueBuckets))
};

/// The low values tell how long a player has stayed, the high ones when they have paid how much.
class RetentionRevenueConversionValueConfig : public DataAsset
{
public:
    static constexpr int MaxBuckets = 64;

    float TotalHoursToTrack = 48;
    float RetentionWindowHours = 2;
    float RevenueWindowHours = 12;
    std::vector<RevenueBucket> RevenueBuckets{RevenueBucket()};

    int RetentionBucketCount() const { return WindowsOf(RetentionWindowHours); }
    int TotalBuckets() const
    {
        return RetentionBucketCount() + WindowsOf(RevenueWindowHours) * int(RevenueBuckets.size());
    }
    /// Throws std::invalid_argument.
    void Validate() const;

    DESCRIBE(RetentionRevenueConversionValueConfig, (DataAsset),
             (TotalHoursToTrack, RetentionWindowHours, RevenueWindowHours, RevenueBuckets))

private:
    int WindowsOf(float hours) const;
};
