/*
 * Runs a thread that looks five times within the given seconds and calls bark at the fifth look in
 * a row without a Feed between. Looks made while resting aren't counted.
 */
#include "reports/crashes/Watchdog.h"

#include <condition_variable>

Watchdog::Watchdog(float seconds, std::function<void()> bark)
{
    // Looks are counted rather than seconds: a computer that has slept has not hung.
    constexpr int looksUntilBark = 5;
    // Started in the body, when the counters are ready. As the last member, the thread is also
    // stopped and joined before they are gone.
    _thread = std::jthread(
        [this, pause = std::chrono::duration<float>(seconds / looksUntilBark), bark](std::stop_token stop)
        {
            std::mutex lock;
            std::unique_lock guard(lock);
            std::condition_variable_any stopped;
            const auto wholePause = std::chrono::ceil<std::chrono::milliseconds>(pause);
            // With 10 seconds a look comes every 2. The count is compared with ==, so a longer
            // stall stays silent until Feed sets it back to 0. A stop request ends the wait at
            // once.
            while (!stopped.wait_for(guard, stop, wholePause, [&] { return stop.stop_requested(); }))
                if (!_isResting && ++_looksSinceFrame == looksUntilBark)
                    bark();
        });
}
