// How each window of the game opens.

#include "frame/AppInterface.h"
#include "frame/levels/SceneEnteringMenu.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/Reward.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/CelebrationMenu.h"
#include "ui/windows/QuestionWindow.h"

DefaultMenu* UIManager::Open(const std::string& name, Sound sound)
{
    if (sound == Sound::Tap)
        ::SoundManager::Play(&::SoundManager::MenuTap);
    return CreateAndAddMenuFromResource<DefaultMenu>(name);
}

/// The view at the window's root shows the object, and the views below it its members.
DefaultMenu* UIManager::OpenFor(const std::string& name, const ObjectRef& shown, Sound sound)
{
    if (sound == Sound::Tap)
        ::SoundManager::Play(&::SoundManager::MenuTap);
    return CreateAndAddMenuFromResource<DefaultMenu>(name, false,
                                                     [&](DefaultMenu& window)
                                                     {
                                                         if (auto* view = window.Find<GenericViewBase>())
                                                             view->SetManualTarget(shown);
                                                     });
}

// ---- Questions

QuestionWindow* UIManager::CreateQuestionMenu(bool useSystemMenu, const QuestionInitializer& initializer)
{
    auto* window = CreateAndAddMenuFromResource<QuestionWindow>("QuestionWindow", useSystemMenu, initializer);
    if (window && useSystemMenu)
        window->backButtonAction = DefaultMenu::BackButtonAction::Consume;
    return window;
}

QuestionWindow* UIManager::ShowQuestionWindow(const std::string& title, const std::string& question,
                                              const Action& yesAction, const Action& noAction, bool useSystemMenu,
                                              const QuestionInitializer& initializer)
{
    QuestionWindow* window = CreateQuestionMenu(useSystemMenu, initializer);
    if (window)
        window->Populate(title, question, yesAction, noAction);
    return window;
}

QuestionWindow* UIManager::ShowAlertWindow(const std::string& title, const std::string& info, const Action& okAction,
                                           bool useSystemMenu, const QuestionInitializer& initializer)
{
    QuestionWindow* window = CreateQuestionMenu(useSystemMenu, initializer);
    if (window)
        window->Populate(title, info, okAction);
    return window;
}

// ---- Celebrations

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

// ---- The other windows

DefaultMenu* UIManager::ShowTermsOfServiceMenu()
{
    return CreateAndAddMenuFromResource<DefaultMenu>("TOSFader", true);
}
DefaultMenu* UIManager::ShowTrophyUnlockedMenu()
{
    return Open("CelebrationWindow_TrophyUnlock", Sound::None);
}
DefaultMenu* UIManager::ShowTrophyMergeChainMenu()
{
    return Open("CelebrationWindow_TrophyChain", Sound::None);
}
DefaultMenu* UIManager::ShowSettingsWidow()
{
    return Open("SettingsWindow");
}
DefaultMenu* UIManager::ShowCompendiumMenu(bool backCloses)
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    auto* window = _normalStack->CreateAndAddMenu<DefaultMenu>(compendiumMenu.Get());
    if (window && backCloses)
        window->backButtonAction = DefaultMenu::BackButtonAction::CloseMenu;
    return window;
}
DefaultMenu* UIManager::ShowMissingItemWindow(BaseItemScript&)
{
    // LATER(items): fill it with the item and the topmost collection window
    return Open("MissingItemWindow", Sound::None);
}
DefaultMenu* UIManager::ShowBoatStorageMenu()
{
    return Open("BoatStorageWindow");
}
DefaultMenu* UIManager::ShowRecipeUnlockWindow()
{
    ::SoundManager::Play(&::SoundManager::BigCelebration);
    // LATER(kitchen): freeze the pending recipes for display
    return Open("RecipeUnlockWindow");
}
DefaultMenu* UIManager::ShowLicensesMenu()
{
    return Open("LicenseMenu");
}
DefaultMenu* UIManager::ShowDailyLogInWindow()
{
    return Open("DailyLogInWindow");
}
DefaultMenu* UIManager::ShowQuestWindow(Quests::Quest*)
{
    // LATER(quests): select the quest when it is among the active ones; on closing, mark the selected one read
    return Open("QuestWindow");
}
DefaultMenu* UIManager::ShowTimedEventWindow()
{
    // LATER(progression): refresh the event's scoreboard
    return Open("MinorEventsWindow");
}
DefaultMenu* UIManager::ShowCreativeCookingWindow()
{
    return Open("CreativeCookingWindow");
}
DefaultMenu* UIManager::ShowCreativeCokingMainInfoPopup()
{
    return Open("CreativeCookingInfographicPopup_Main");
}
DefaultMenu* UIManager::ShowCreativeCokingDishInfoPopup()
{
    return Open("CreativeCookingInfographicPopup_Recipe");
}
DefaultMenu* UIManager::ShowCreativeCookingDishCelebrationMenu()
{
    ::SoundManager::Play(&::SoundManager::BigCelebration);
    return Open("CelebrationWindow_CreativeCooking");
}
DefaultMenu* UIManager::ShowPetFeedingWindow(const ObjectRef& pet)
{
    return OpenFor("PetFeedWindow", pet, Sound::Tap);
}
DefaultMenu* UIManager::ShowPetLevelUpWindow(const ObjectRef& pet)
{
    ::SoundManager::Play(&::SoundManager::BigCelebration);
    return OpenFor("PetLevelUpWindow", pet);
}
DefaultMenu* UIManager::ShowForemanMenu()
{
    // LATER(kitchen): refresh the builder's view model first
    return Open("ForemanWindow", Sound::None);
}
DefaultMenu* UIManager::ShowGachaWindow(const ObjectRef& banner)
{
    return OpenFor("GachaWindow", banner);
}
DefaultMenu* UIManager::ShowGachaRewardWindow(const ObjectRef& rewards)
{
    return OpenFor("GachaRewardWindow", rewards);
}
DefaultMenu* UIManager::ShowGachaDropRateWindow(const ObjectRef& banner)
{
    return OpenFor("GachaDropRateWindow", banner);
}
DefaultMenu* UIManager::ShowOrderListWindow()
{
    return Open("OrderListWindow");
}
DefaultMenu* UIManager::ShowShopWindow()
{
    // LATER(store): unlock the market first, and mark it viewed afterwards
    return Open("MarketWindow");
}
DefaultMenu* UIManager::ShowDesignWindow()
{
    return Open("DesignHUD", Sound::None);
}
DefaultMenu* UIManager::ShowSpecialOfferMenu()
{
    return Open("SpecialOfferWindow", Sound::None);
}
DefaultMenu* UIManager::ShowSpeedBoostWindow()
{
    // LATER(store): fill it
    return Open("SpeedBoostWindow", Sound::None);
}
DefaultMenu* UIManager::ShowNotEnoughGemsWindow(int)
{
    // LATER(store): tell it how many gems are needed
    return Open("NotEnoughGemsPopup", Sound::None);
}
DefaultMenu* UIManager::ShowUserAccountMenu()
{
    return Open("UserAccountMenu", Sound::None);
}
DefaultMenu* UIManager::ShowPantryWindow()
{
    return Open("PantryWindow");
}
DefaultMenu* UIManager::ShowExpeditionMenu()
{
    CloseAllNonOverlayWindows();
    return Open("ExpeditionWindow");
}

DefaultMenu* UIManager::ShowQuestListWindow()
{
    Log::Error("QuestListWindow is deprecated.");
    return nullptr;
}
DefaultMenu* UIManager::ShowQuestDetailsWindow(Quests::Quest*, bool)
{
    Log::Error("QuestDetailsWindow is deprecated.");
    return nullptr;
}
DefaultMenu* UIManager::ShowNotEnoughMoneyWindow()
{
    Log::Error("ShowNotEnoughMoneyWindow not used anymore and not part of the scene");
    return nullptr;
}

SceneEnteringMenu* UIManager::ShowSceneEnteringWindow(const Action& intermediateCallback)
{
    constexpr float secondsShown = 2;
    auto* window = CreateAndAddMenuFromResource<SceneEnteringMenu>("SceneEnteringWindow");
    if (!window)
        return nullptr;
    if (intermediateCallback)
        window->OnIntermediate.Add(static_cast<Referable*>(window), intermediateCallback);
    Run(CloseMenuAfterTime(window, secondsShown));
    return window;
}

Routine UIManager::CloseMenuAfterTime(Ref<DefaultMenu> menu, float seconds)
{
    co_await Seconds(seconds);
    if (menu && menu->MenuManager() == _normalStack)
        _normalStack->RemoveMenu(menu, true);
}
