#pragma once

#include <atomic>
#include <functional>
#include <thread>

/// Tells, on a thread of its own and once for each stall, that no frame has come for a while.
class Watchdog
{
public:
    Watchdog(float seconds, std::function<void()> bark);

    void Feed() { _looksSinceFrame = 0; }
    /// No frames are due while the game is paused.
    void SetResting(bool isResting) { _isResting = isResting; }

private:
    std::atomic<int> _looksSinceFrame = 0;
    std::atomic<bool> _isResting = false;
    std::jthread _thread;
};
