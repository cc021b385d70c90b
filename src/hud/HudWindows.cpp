// How the celebrations and the settings open.

#include "frame/AppInterface.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/Reward.h"
#include "ui/menus/UIManager.h"

CelebrationMenu* UIManager::ShowCelebrationMenu(const std::string& text, const Sprite& icon, int level, int energy,
                                                int gems, int coins, int exp,
                                                const std::vector<Ref<BaseItemScript>>& items,
                                                const std::vector<int>& itemCounts,
                                                const std::vector<ReputationReward>* reputationRewards)
{
    auto* window = CreateAndAddMenuFromResource<CelebrationMenu>("CelebrationWindow");
    if (window)
        window->Populate(text, icon, level, energy, gems, coins, exp, items, itemCounts, reputationRewards);
    return window;
}

CelebrationMenu* UIManager::ShowLevelUpMenu()
{
    const int level = AppInterface::PlayerLevelManager->CurrentLevel();
    const Purchasing::Reward reward = AppInterface::PlayerLevelManager->TakeLevelUpReward();
    reward.LogGranted(fmt::format("PlayerLevelManager_{}", level), nullptr);
    return ShowCelebrationMenu("Level Up!", {}, level, reward.energyAmount, reward.gemsAmount, reward.goldAmount, 0);
}

DefaultMenu* UIManager::ShowSettingsWidow()
{
    return Open("SettingsWindow");
}
