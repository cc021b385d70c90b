/*
 * Turns revenue, gems spent and hours since the first session into one number of at most 63. The
 * persistence supplies the facts and the last value sent, and the config supplies the ranges.
 * CurrentConversionValue is worked out afresh at each call, and HasRisen compares it with the last
 * value sent.
 */
#include "reports/attribution/ConversionValueProviders.h"

#include "progression/stats/PlayerStatsManager.h"

int RevenueConversionValueProvider::CurrentConversionValue() const
{
    return std::min(FindRevenueBucket(config.RevenueBuckets, persistence.TotalRevenueInCents()).value_or(0),
                    MaxConversionValue);
}

bool RevenueConversionValueProvider::ShouldSendConversionEvent()
{
    const int revenue = persistence.TotalRevenueInCents();
    // The revenue is stored before HasRisen is asked, so a second call at the same revenue answers
    // false even if nothing was sent in between.
    return std::exchange(lastCheckedRevenueInCents, revenue) != revenue && HasRisen();
}

int GormConversionValueProvider::CurrentConversionValue() const
{
    constexpr int gemsOfASpender = 20;
    // Moves paying buckets up by one to leave 1 free: bucket 3 becomes 4, while 62 and 63 both
    // become 63.
    if (const int bucket = RevenueConversionValueProvider::CurrentConversionValue(); bucket > 0)
        return std::min(bucket + 1, MaxConversionValue);
    return AppInterface::PlayerStatsManager->TotalGemsSpent() >= gemsOfASpender ? 1 : 0;
}

float RetentionRevenueConversionValueProvider::WholeHoursSinceFirstSession() const
{
    const DateTime first = persistence.FirstSessionStartTime();
    const double hours = (DateTime::UtcNow() - first).TotalMinutes() / 60;
    if (hours < 0)
        Log::Error("Player's first session start time is in the future: {}", first.ToText());
    return float(std::floor(std::max(hours, 0.0)));
}

int RetentionRevenueConversionValueProvider::CurrentConversionValue() const
{
    const float hours = WholeHoursSinceFirstSession();
    const int revenue = persistence.TotalRevenueInCents();
    const auto bucket = revenue > 0 ? FindRevenueBucket(config.RevenueBuckets, revenue) : std::nullopt;
    if (!bucket)
        return std::min(
            {int(hours / config.RetentionWindowHours), config.RetentionBucketCount() - 1, MaxConversionValue});

    const int window = int(hours / config.RevenueWindowHours);
    // With the default config, 30 hours give 24 + 2 * 1 + 0 = 26. From hour 48 on the sum reaches
    // the total of 28, so the last value sent is repeated and HasRisen stays false.
    const int value = config.RetentionBucketCount() + window * int(config.RevenueBuckets.size()) + *bucket;
    return std::min(value < config.TotalBuckets() ? value : persistence.LastConversionValueSent(), MaxConversionValue);
}
