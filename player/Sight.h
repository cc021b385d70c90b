#pragma once

#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "quests/LevelItems.h"

class DefaultMenu;
class SceneManifestEntry;

/// What anybody can see on the screen. Looking changes nothing.
namespace Sight
{
/// Buttons and switches that can be pressed, covered or not.
std::vector<SceneObject*> Buttons();
/// The same with this text, or this end of their path.
std::vector<SceneObject*> Buttons(const std::string& name);
/// None when there is only the HUD.
DefaultMenu* TopWindow();
bool IsHome();
/// None is home.
bool IsOn(const SceneManifestEntry* level);

bool IsOnScreen(glm::vec2 pixel);
/// Pixels count from the lower left corner in the game, and from the upper one for who drives it.
glm::vec2 FromTop(glm::vec2 pixel);

BaseItemScript& Kind(const std::string& name);
/// Those that no fog hides.
std::vector<BaseItemScript*> Items();
std::vector<BaseItemScript*> Items(const BaseItemScript& kind);
template<class Part>
std::vector<Part*> All()
{
    std::vector<Part*> parts;
    for (const BaseItemScript* item : Items())
        if (auto* part = item->Find<Part>())
            parts.push_back(part);
    return parts;
}
}
