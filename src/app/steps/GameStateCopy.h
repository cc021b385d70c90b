#pragma once

/// The game state as it was at the last good start, save or end. When it is lost, the story goes on from there, and not
/// from the tutorial on a town that has outgrown it.
class GameStateCopy
{
public:
    /// As the last frame has left it.
    static void Keep();
    /// In place of a game state without a story. It may be open; then it is opened anew.
    static void TakeIfNeeded();
};
