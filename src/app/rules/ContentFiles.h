#pragma once

#include <string>
#include <utility>
#include <vector>

class BaseItemScript;
class SceneObject;

/// What the rules look through, each with its path.
namespace ContentFiles
{
/// All but those with a format of their own.
std::vector<std::string> All();
/// Without files that are no item: a rule of its own tells of them.
std::vector<std::pair<std::string, const BaseItemScript*>> Items();
/// The quests and the tutorial.
std::vector<std::pair<std::string, const SceneObject*>> Stories();
}
