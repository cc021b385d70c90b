/*
 * Works out the least time for a frame from the screen, the settings and whether someone plays.
 */
#include "engine/platform/FramePace.h"

std::chrono::microseconds FramePace::ShortestFrame(bool screenSetsPace, bool hasPlayer)
{
    constexpr std::chrono::microseconds second = std::chrono::seconds(1);
    constexpr int rateWithoutScreen = 60, rateWithoutPlayer = 15;
    const auto shortest = screenSetsPace ? std::chrono::microseconds(0) : second / rateWithoutScreen;
    if (*loadingPriority == LoadingPriority::High)
        return shortest;
    // A rate of 30 gives 33333 microseconds; without a player it becomes 66666.
    const auto wanted = *targetFrameRate > 0 ? second / *targetFrameRate : shortest;
    return hasPlayer ? wanted : std::max(wanted, second / rateWithoutPlayer);
}
