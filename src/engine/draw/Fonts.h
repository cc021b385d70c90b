#pragma once

#include <set>
#include <string>

/// The two that every player has, since the game installs them.
namespace Fonts
{
inline constexpr char letters[] = "Quicksand", emoji[] = "Noto Color Emoji";

/// The signs of a text that neither has: a box with a number stands in their place.
std::set<std::string> MissingSigns(const std::string& text);
}
