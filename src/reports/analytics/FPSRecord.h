/*
 * Sums up frame times into a lowest, highest and average rate, and compares battery levels.
 */
#pragma once

#include <algorithm>
#include <optional>

/// The frame rate of one stretch with the same window on top.
struct FPSRecord
{
    float initialBatteryLevel = -1;
    int samples = 0;
    float totalDeltaTime = 0;
    std::optional<float> MinFPS = {}, MaxFPS = {};

    void Add(float deltaTime)
    {
        // The time must be above 0, which PerformanceLogger::OnFrame ensures.
        const float rate = 1 / deltaTime;
        ++samples;
        totalDeltaTime += deltaTime;
        MinFPS = std::min(MinFPS.value_or(rate), rate);
        MaxFPS = std::max(MaxFPS.value_or(rate), rate);
    }

    float SecondsOnScreen() const { return totalDeltaTime; }
    std::optional<float> AverageFPS() const
    {
        // Frames divided by time, not the mean of the rates: 0.01 s and 0.03 s give 2 / 0.04 = 50.
        return samples > 0 ? std::optional(float(samples) / totalDeltaTime) : std::nullopt;
    }
    float BatteryPercentageUsage(float levelNow) const
    {
        // -1 means unknown. A level that rose counts as 0.
        return initialBatteryLevel < 0 ? -1 : std::max(0.f, initialBatteryLevel - levelNow);
    }
};
