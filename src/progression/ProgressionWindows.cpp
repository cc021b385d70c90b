// How the windows of collections, pets, events, draws and the competition open.

#include "progression/compendium/CompendiumMenu.h"
#include "progression/events/TimedEventManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowTrophyUnlockedMenu()
{
    return Open("CelebrationWindow_TrophyUnlock", Sound::None);
}

DefaultMenu* UIManager::ShowTrophyMergeChainMenu()
{
    return Open("CelebrationWindow_TrophyChain", Sound::None);
}

DefaultMenu* UIManager::ShowCompendiumMenu(bool backCloses)
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    auto* window = _normalStack->CreateAndAddMenu<CompendiumMenu>(compendiumMenu.Get());
    if (window && backCloses)
        window->CloseOnBackButton();
    return window;
}

DefaultMenu* UIManager::ShowDailyLogInWindow()
{
    return Open("DailyLogInWindow");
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

DefaultMenu* UIManager::ShowTimedEventWindow()
{
    AppInterface::TimedEventManager->RefreshScoreboard();
    return Open("MinorEventsWindow");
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
