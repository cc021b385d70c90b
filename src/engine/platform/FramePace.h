#pragma once

#include "engine/core/PerGame.h"

#include <chrono>

/// How fast frames may follow each other in a window.
class FramePace
{
public:
    enum class LoadingPriority
    {
        Normal,
        High // loading goes on frame by frame, so no cap holds the frames back
    };

    static inline PerGame<int> targetFrameRate; // 0: as many as the screen shows
    static inline PerGame<LoadingPriority> loadingPriority;

    /// From the beginning of one frame to that of the next.
    static std::chrono::microseconds ShortestFrame(bool screenSetsPace, bool hasPlayer = true);
};
