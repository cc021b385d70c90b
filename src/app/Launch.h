#pragma once

#include <filesystem>
#include <optional>
#include <span>

/// What the command line asks for.
struct Launch
{
    bool wantsHelp = false;
    bool checksContent = false;
    bool isForDevelopers = false;
    std::filesystem::path dataFolder = {}; // none: the player's own; of a driven game, one that goes with it
    std::filesystem::path script = {};     // none: the game opens in a window

    static const char* const help;

    /// None when the words make no sense.
    static std::optional<Launch> Read(std::span<const char* const> words);
};
