#pragma once

#include "engine/core/DateTime.h"

#include <functional>

/// The engine's clocks, in seconds. They stand still within a frame.
class Clock
{
public:
    static inline double time = 0;     // since the start, scaled
    static inline float frameTime = 0; // of this frame, scaled
    static inline double realTime = 0; // since the start, also while the game is paused by its time scale
    static inline float realFrameTime = 0;
    static inline std::int64_t frame = 0;

    static constexpr float fixedStep = 0.02f;

    /// 0 stops fixed steps and game time; frames go on. A change counts from the next frame.
    static inline float timeScale = 1;

    /// Replaces the device's UTC clock, for tests and driven games.
    static inline std::function<DateTime()> utcSource;
};
