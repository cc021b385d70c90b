/*
 * Opens celebrations and settings through the UIManager and switches the item panel of the HUD.
 * ShowLevelUpMenu takes the reward from the player's level manager, logs it, and hands its amounts
 * to ShowCelebrationMenu, whose window pays them while it is being filled. Callers get the window
 * back and must expect none.
 */
#include "hud/HudWindows.h"

#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "hud/celebrations/LevelNews.h"
#include "items/info/ItemInfoPanel.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/Reward.h"
#include "ui/menus/UIManager.h"

CelebrationMenu* ShowCelebrationMenu(const std::string& text, const Sprite& icon, int level, int energy, int gems,
                                     int coins, int exp, const std::vector<Ref<BaseItemScript>>& items,
                                     const std::vector<int>& itemCounts,
                                     const std::vector<ReputationReward>* reputationRewards)
{
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<CelebrationMenu>("CelebrationWindow");
    if (window)
        window->Populate(text, icon, level, energy, gems, coins, exp, items, itemCounts, reputationRewards);
    return window;
}

CelebrationMenu* ShowLevelUpMenu()
{
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    const int level = player.CurrentLevel();
    // Asked for before the reward is taken, so that the news counts from the level paid before
    // this one.
    const std::string news = LevelNewsSince(player.LastPaidLevel());
    const Purchasing::Reward reward = player.TakeLevelUpReward();
    reward.LogGranted(fmt::format("PlayerLevelManager_{}", level), nullptr);
    // The amounts go in the order energy, gems, coins; a new level brings no experience, hence the
    // 0.
    CelebrationMenu* window =
        ShowCelebrationMenu("Level Up!", {}, level, reward.energyAmount, reward.gemsAmount, reward.goldAmount, 0);
    // This has to follow Populate, which hides the subtitle.
    if (window && !news.empty())
        window->ShowSubtitle(news);
    return window;
}

DefaultMenu* ShowSettingsWidow()
{
    return AppInterface::UIManager->Open("SettingsWindow");
}

void ShowItemOptions()
{
    const GameOverlayHudMenu* hud = ActiveGameOverlayHudMenu();
    // While the HUD is hidden the panel is left as it is.
    if (!hud || !hud->Object().IsActive() || !hud->itemInfoPanel)
        return;
    hud->itemInfoPanel->SetActive(true);
    if (auto* panel = hud->itemInfoPanel->Find<ItemInfoPanel>())
        panel->ShowOptions();
}

void HideItemOptions()
{
    const GameOverlayHudMenu* hud = ActiveGameOverlayHudMenu();
    if (hud && hud->Object().IsActive() && hud->itemInfoPanel)
        hud->itemInfoPanel->SetActive(false);
}
