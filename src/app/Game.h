#pragma once

#include <string>

/// One game from its first scene to its end.
class Game
{
public:
    static void Start(const std::string& scene = "PersistentScene");
    static void End();

    /// Until the player closes the window.
    static void PlayInWindow();
};
