#pragma once

#include <string>

struct Launch;

/// One game from its first scene to its end.
class Game
{
public:
    /// Two games in one folder would double things and overwrite each other's saves.
    static constexpr const char* isRunningAlready = "Fenwoble is running already.";

    /// The start takes the development configuration.
    static inline bool isForDevelopers = false;

    static void Start(const std::string& scene = "PersistentScene");
    static void End();

    /// Until the player closes the window.
    static void PlayInWindow(const Launch& launch);
};
