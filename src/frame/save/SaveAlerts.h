#pragma once

#include <exception>

/// Tells the player when the boards or the game state can't be written, and when something was begun anew.
class SaveAlerts
{
public:
    /// Told once, until a save succeeds again.
    void SaveFailed(const std::exception_ptr& failure);
    void SaveSucceeded() { _hasToldOfSave = false; }

    /// In each frame: what other threads and the start have found.
    void Look();

private:
    bool _hasToldOfSave = false;
    bool _hasToldOfGameState = false;
};
