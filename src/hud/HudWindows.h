#pragma once

#include "engine/core/Sprite.h"

#include <string>
#include <vector>

class BaseItemScript;
class CelebrationMenu;
class DefaultMenu;
struct ReputationReward;

// How the celebrations and the settings open. Each window is none when it could not be made, in the other rooms too.
CelebrationMenu* ShowCelebrationMenu(const std::string& text, const Sprite& icon, int level, int energy, int gems,
                                     int coins, int exp, const std::vector<Ref<BaseItemScript>>& items = {},
                                     const std::vector<int>& itemCounts = {},
                                     const std::vector<ReputationReward>* reputationRewards = nullptr);
CelebrationMenu* ShowLevelUpMenu();
DefaultMenu* ShowSettingsWidow();

// What can be done with the selected item, on the HUD's panel.
void ShowItemOptions();
void HideItemOptions();
