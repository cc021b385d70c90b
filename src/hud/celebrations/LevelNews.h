#pragma once

#include <string>

/// What waited for a level of the player above `lastLevel` and can be had now: land to open on this board, recipes to
/// learn. Empty when that is nothing.
std::string LevelNewsSince(int lastLevel);
