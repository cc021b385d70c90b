/*
 * Lets other code open progression windows without including their classes. The two types are only
 * named, which is enough for pointers and references; include their headers to use the result.
 */
#pragma once

class DefaultMenu;
class ObjectRef;

// How the windows of collections, pets, events, draws and the competition open.
DefaultMenu* ShowTrophyUnlockedMenu();
DefaultMenu* ShowTrophyMergeChainMenu();
// Pass true to let the back button close the window.
DefaultMenu* ShowCompendiumMenu(bool backCloses);
DefaultMenu* ShowDailyLogInWindow();
DefaultMenu* ShowPetFeedingWindow(const ObjectRef& pet);
DefaultMenu* ShowPetLevelUpWindow(const ObjectRef& pet);
DefaultMenu* ShowTimedEventWindow();
DefaultMenu* ShowGachaWindow(const ObjectRef& banner);
// Wants the rewards of a draw, not its banner.
DefaultMenu* ShowGachaRewardWindow(const ObjectRef& rewards);
DefaultMenu* ShowGachaDropRateWindow(const ObjectRef& banner);
DefaultMenu* ShowCreativeCookingWindow();
DefaultMenu* ShowCreativeCokingMainInfoPopup();
DefaultMenu* ShowCreativeCokingDishInfoPopup();
DefaultMenu* ShowCreativeCookingDishCelebrationMenu();
