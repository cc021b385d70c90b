#pragma once

#include "app/DrivenGame.h"

/// Plays on until something has happened that needs a network or another thread: those keep real time. False when it
/// takes far too long.
inline bool WaitUntil(DrivenGame& game, const std::function<bool()>& hasHappened)
{
    for (int i = 0; i < 10'000 && !hasHappened(); ++i)
    {
        game.Wait(0.02f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return hasHappened();
}
