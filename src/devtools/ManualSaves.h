#pragma once

#include <functional>
#include <string>
#include <vector>

/// The towns that a developer has put aside.
namespace ManualSaves
{
struct Save
{
    std::string name;
    std::function<void()> load; // replaces the running game
};

/// Those of the save folder, then those under content/GameStates.
std::vector<Save> All();
/// False for a name that would leave the save folder or take the place of one of the game's own files.
bool MayBeNamed(const std::string& name);
}
