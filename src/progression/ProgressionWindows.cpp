/*
 * Opens the windows of the progression features, mostly by handing a window's name to the shared
 * UIManager, with OpenFor where the window needs an object to show. Some first play a sound or
 * refresh data. Each returns the opened menu, and AppInterface::UIManager must be set before a
 * call.
 */
#include "progression/ProgressionWindows.h"

#include "frame/AppInterface.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/events/TimedEventManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

// Asks for no opening sound; a caller that wants one has to play it.
DefaultMenu* ShowTrophyUnlockedMenu()
{
    return AppInterface::UIManager->Open("CelebrationWindow_TrophyUnlock", UIManager::Sound::None);
}

DefaultMenu* ShowTrophyMergeChainMenu()
{
    return AppInterface::UIManager->Open("CelebrationWindow_TrophyChain", UIManager::Sound::None);
}

// Takes its prefab from the UIManager and goes through the normal stack instead of opening by
// name, so it plays the tap sound itself.
DefaultMenu* ShowCompendiumMenu(bool backCloses)
{
    SoundManager::Play(&SoundManager::MenuTap);
    const UIManager& ui = *AppInterface::UIManager;
    auto* window = ui.NormalStack()->CreateAndAddMenu<CompendiumMenu>(ui.compendiumMenu.Get());
    // The window can be null, so it is tested before use, and null is then returned to the caller.
    if (window && backCloses)
        window->CloseOnBackButton();
    return window;
}

DefaultMenu* ShowDailyLogInWindow()
{
    return AppInterface::UIManager->Open("DailyLogInWindow");
}

DefaultMenu* ShowPetFeedingWindow(const ObjectRef& pet)
{
    return AppInterface::UIManager->OpenFor("PetFeedWindow", pet, UIManager::Sound::Tap);
}

// The celebration sound is played here, apart from OpenFor, which gets no sound argument.
DefaultMenu* ShowPetLevelUpWindow(const ObjectRef& pet)
{
    SoundManager::Play(&SoundManager::BigCelebration);
    return AppInterface::UIManager->OpenFor("PetLevelUpWindow", pet);
}

DefaultMenu* ShowTimedEventWindow()
{
    // Refreshes before opening, so that the request is already made when the window appears.
    AppInterface::TimedEventManager->RefreshScoreboard();
    return AppInterface::UIManager->Open("MinorEventsWindow");
}

DefaultMenu* ShowGachaWindow(const ObjectRef& banner)
{
    return AppInterface::UIManager->OpenFor("GachaWindow", banner);
}

DefaultMenu* ShowGachaRewardWindow(const ObjectRef& rewards)
{
    return AppInterface::UIManager->OpenFor("GachaRewardWindow", rewards);
}

// Takes the same kind of argument as ShowGachaWindow, the banner, not the rewards.
DefaultMenu* ShowGachaDropRateWindow(const ObjectRef& banner)
{
    return AppInterface::UIManager->OpenFor("GachaDropRateWindow", banner);
}

DefaultMenu* ShowCreativeCookingWindow()
{
    return AppInterface::UIManager->Open("CreativeCookingWindow");
}

DefaultMenu* ShowCreativeCokingMainInfoPopup()
{
    return AppInterface::UIManager->Open("CreativeCookingInfographicPopup_Main");
}

DefaultMenu* ShowCreativeCokingDishInfoPopup()
{
    return AppInterface::UIManager->Open("CreativeCookingInfographicPopup_Recipe");
}

// Pairs the big celebration sound with the window, as ShowPetLevelUpWindow does.
DefaultMenu* ShowCreativeCookingDishCelebrationMenu()
{
    SoundManager::Play(&SoundManager::BigCelebration);
    return AppInterface::UIManager->Open("CelebrationWindow_CreativeCooking");
}
