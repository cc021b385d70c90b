/*
 * Registers the gallery's entries for the timed event, the gacha draws and the cooking
 * competition. An entry has a name, a function that brings up what is to be seen and, where
 * needed, another that lays the state for it, such as JoinEvent or JoinCompetition. The helpers
 * work on the managers in AppInterface directly and use DrivenGame for time and taps. State builds
 * up in those managers, so the helpers lean on each other: PickForBroth needs a competition with
 * dishes in it, and ServeBroth needs what PickForBroth selects.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/ActiveCompetitionIngredientInfo.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaManager.h"
#include "progression/gacha/GachaRewardListViewModel.h"
#include "progression/gacha/GachaRewardSequence.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// A day into an event, with some prizes reached and the first one claimed.
void JoinEvent(DrivenGame& game)
{
    Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
    events.Unlock();
    // Goes past the end of the current event and 26 hours beyond it. With 10 hours left, for
    // example, the skip is 36 hours.
    game.Skip(events.CurrentEventEndTime() - GameTime::Now() + TimeSpan::FromHours(26));
    events.AddPoints(290, nullptr, {}, TimedEvent::EventType::Debug);
    events.ClaimReward(0, false);
    // Closing comes after a wait, so that windows which take a moment to open are closed as well.
    game.Wait(3);
    Gallery::CloseWindows(game);
}

void ShowLeaderboard(DrivenGame& game)
{
    ShowTimedEventWindow();
    // The first wait gives the window time to open before its tab is tapped, the second lets the
    // board fill and settle.
    game.Play("wait 0.4\ntap LeaderboardTab\nwait 2.5");
}

ObjectRef Banner(const std::string& identifier)
{
    return ObjectRef(AppInterface::GachaManager->ViewModel.Find(identifier));
}

void OpenBaskets(DrivenGame& game, int count)
{
    // Draws from the banner directly, without going through its window, and hands the prizes to
    // the level's sequence. A level must be loaded, and the banner must exist, since neither
    // pointer is checked.
    const auto prizes = AppInterface::GachaManager->ViewModel.Find("banner_pets_gold")->Draw(count);
    GameLevel::Current->gachaRewardSequence->Play(std::make_shared<Gacha::GachaRewardListViewModel>(prizes));
    game.Wait(2.5f);
}

void PickForBroth(std::initializer_list<const char*> ingredients)
{
    Managers::CreativeCookingManager& competition = *AppInterface::CreativeCookingManager;
    competition.SelectDish(competition.CurrentCompetitionDishes().front());
    // Names and categories are matched by position: {"Tomato", "Corn"} puts Tomato in category 0
    // and Corn in 1. Keep the names in the dish's order, and give no more of them than it has
    // categories, as the index isn't checked.
    std::size_t category = 0;
    for (const char* name : ingredients)
    {
        BaseItemScript& ingredient = *ItemFactory::GetPrefabBaseItemByName(name);
        // Stocks up just when none is left, so that repeated calls don't pile up ingredients.
        if (!ingredient.HasAnyStored())
            AppInterface::StoredItemManager->AddItemID(ingredient.uniqueId, 3);
        // The category has to be open before the ingredient is selected, since SelectIngredient
        // isn't told where it goes.
        competition.SelectCategory(competition.SelectedDishIngredientCategories()[category++]);
        competition.SelectIngredient(ingredient);
    }
}

void ServeBroth()
{
    Managers::CreativeCookingManager& competition = *AppInterface::CreativeCookingManager;
    PickForBroth({"Tomato", "Corn", "Bread"});
    // Held from here on, so that cooking, completing and collecting act on the same dish, whatever
    // is selected by then.
    const auto broth = competition.SelectedDish();
    competition.CookDish(*broth);
    // Ends the cooking at once, so that the dish can be collected without waiting for its timer.
    broth->CompleteNow();
    competition.CollectDish(*broth);
}

/// The second day of a competition; the first dish has been judged.
void JoinCompetition(DrivenGame& game)
{
    AppInterface::CreativeCookingManager->SetIsUnlocked(true);
    AppInterface::CreativeCookingManager->TryShowMainInfoPopup();
    // The info popup is asked for now and swept away by CloseWindows below, so that it doesn't
    // cover a later picture.
    game.Skip(TimeSpan::FromHours(26));
    ServeBroth();
    Gallery::CloseWindows(game);
}

void ShowCompetition(DrivenGame&)
{
    // The game isn't needed, but the parameter lets this function stand in the table as it is.
    ShowCreativeCookingWindow();
}
}

// The table is filled while static objects are set up, before the managers can be relied on. Keep
// every use of AppInterface inside the functions, which run later. The bool exists just to make
// the call happen.
[[maybe_unused]] static const bool liveEventWindows = Gallery::Add({
    {"EventButton", [](DrivenGame&) {}, JoinEvent},
    {"EventPrizes",
     [](DrivenGame& game)
     {
         ShowTimedEventWindow();
         game.Wait(1);
     },
     JoinEvent},
    {"EventLeaderboard", ShowLeaderboard, JoinEvent},
    {"EventOver", ShowLeaderboard,
     [](DrivenGame& game)
     {
         JoinEvent(game);
         // Comes on top of the 290 points from JoinEvent, which makes 850 added in all.
         AppInterface::TimedEventManager->AddPoints(560, nullptr, {}, TimedEvent::EventType::Debug);
         AppInterface::TimedEventManager->PurchasedVIP();
         // JoinEvent stopped 26 hours after the earlier event's end, so this reaches 74 hours
         // after it.
         game.Skip(TimeSpan::FromHours(48));
     }},

    {"DrawPedlarsAndTent", [](DrivenGame&) {},
     [](DrivenGame& game)
     {
         JoinCompetition(game);
         // The first pair spells out the element type, which the other braces then take on. All
         // three stand in row 23, two cells apart.
         for (const auto& [name, x] : {std::pair("GrocerPedlar", 19), {"PetPedlar", 21}, {"CompetitionTent", 23}})
             GameLevel::Current->Ground->AddItem(ItemFactory::GetPrefabBaseItemByName(name)->uniqueId,
                                                 glm::ivec2(x, 23));
         // Uses up the free pull, so that the pedlar is seen without one on offer.
         AppInterface::GachaManager->ConsumeFreeGachaPull("banner_pets_gold");
     }},
    {"DrawPedlar", [](DrivenGame&) { ShowGachaWindow(Banner("banner_pets_gold")); }},
    {"DrawOdds", [](DrivenGame&) { ShowGachaDropRateWindow(Banner("banner_ingredients_gems")); }},
    {"DrawOneBasket", [](DrivenGame& game) { OpenBaskets(game, 1); }},
    {"DrawTenBaskets",
     [](DrivenGame& game)
     {
         OpenBaskets(game, 10);
         game.Play("tap Skip\nwait 0.5");
     }},

    {"CompetitionClosed", ShowCompetition},
    {"CompetitionDishes", ShowCompetition, JoinCompetition},
    {"CompetitionHint",
     [](DrivenGame& game)
     {
         // One name fewer than ServeBroth uses, which leaves the third category open.
         PickForBroth({"Tomato", "Corn"});
         ShowCompetition(game);
     },
     JoinCompetition},
    {"CompetitionIngredients",
     [](DrivenGame& game)
     {
         Managers::CreativeCookingManager& competition = *AppInterface::CreativeCookingManager;
         PickForBroth({"Tomato"});
         // Tomato filled category 0. This jumps over 1 and leaves the third one open when the
         // window appears.
         competition.SelectCategory(competition.SelectedDishIngredientCategories()[2]);
         ShowCompetition(game);
     },
     JoinCompetition},
    {"CompetitionAttempts",
     [](DrivenGame& game)
     {
         // The empty list still selects the dish, but no ingredient. The attempt to look back on
         // is the one that JoinCompetition served.
         PickForBroth({});
         AppInterface::CreativeCookingManager->ShowPreviousAttempts();
         ShowCompetition(game);
     },
     JoinCompetition},
    {"CompetitionVerdict",
     [](DrivenGame& game)
     {
         // A second broth, after the one in JoinCompetition. This time no CloseWindows follows, so
         // the verdict stays up.
         ServeBroth();
         game.Wait(3.5f);
     },
     JoinCompetition},
    {"CompetitionRules", [](DrivenGame&) { ShowCreativeCokingMainInfoPopup(); }},
    {"CompetitionDishRules", [](DrivenGame&) { ShowCreativeCokingDishInfoPopup(); }},
});
