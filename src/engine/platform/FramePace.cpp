#include "engine/platform/FramePace.h"

std::chrono::microseconds FramePace::ShortestFrame(bool screenSetsPace)
{
    constexpr std::chrono::microseconds second = std::chrono::seconds(1);
    constexpr int rateWithoutScreen = 60;
    if (*targetFrameRate > 0 && *loadingPriority != LoadingPriority::High)
        return second / *targetFrameRate;
    return screenSetsPace ? std::chrono::microseconds(0) : second / rateWithoutScreen;
}
