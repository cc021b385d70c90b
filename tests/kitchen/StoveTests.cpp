/*
 * Plays the town by script to check the stoves' windows: upgrades and their price, missing
 * ingredients, scraps and the choice of a dish. Each test starts with Found(), places its stoves
 * on the board and then sends look, tap and wait commands through game->Play(). Results are read
 * from the pantry, the purse, the open windows and the stove itself. The helpers in the fixture
 * look stoves up by kind, so a test can ask again after Open().
 */
#include "Purse.h"
#include "app/KeptTown.h"
#include "items/info/MissingItemWindow.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/UIPointer.h"

/// Stoves as the town has them: with levels, scraps and windows of their own.
struct Stoves : KeptTown
{
    // Takes the first one of its kind on the board, so at least one must have been placed.
    static ApplianceScript& Stove(const std::string& name)
    {
        return *GameLevel::Current->Ground->GetItemsWithId(Kind(name).uniqueId).front()->Find<ApplianceScript>();
    }
    static ApplianceScript& Place(const std::string& name, glm::ivec2 cell)
    {
        return *GameLevel::Current->Ground->AddItem(Kind(name).uniqueId, cell)->Find<ApplianceScript>();
    }
    static void Store(const std::string& name, int count)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }
    void ReachLevel(int level)
    {
        // Gains exactly the missing experience for each level and takes the reward once, after the
        // last one. Windows are then closed in three rounds, so that none of them catches the taps
        // of the test.
        PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
        for (; player.CurrentLevel() < level; player.LevelUp())
            player.GainExp(player.ExpToNextLevel());
        player.TakeLevelUpReward();
        for (int i = 0; i < 3; ++i) // the reward in flight, new recipes, and offers for the new level
        {
            game->Wait(3);
            Gallery::CloseWindows(*game);
            game->Play("wait 1\ntap TomatoSprout"); // before the first touch there is no offer
        }
    }
    /// What the board shows of its level.
    static std::string Look(const ApplianceScript& stove)
    {
        // Returns the first active child whose name starts with "Level", such as "Level2", or an
        // empty string when there is none.
        for (const SceneObject* look : stove.BaseItem()->Object().FindChild("Model")->Children())
            if (look->Name().starts_with("Level") && look->IsActive())
                return look->Name();
        return {};
    }
};

TEST_F(Stoves, ASkilletIsMadeBetterInItsWindowAndAllSkilletsWithIt)
{
    Found();
    Place("Skillet", {24, 18});
    const auto cookTime = [](const char* name) { return Stove(name).NormalRecipes().front()->CookTime(); };
    const std::string open = "look Skillet\nwait 1\ntap Skillet\nwait 1\n";
    game->Play(open);
    // Play() throws when it can't carry out a tap, so the exception shows that the button isn't
    // there.
    EXPECT_THROW(game->Play("tap \"Make it better\""), std::exception) << "before there is a market to pay it from";
    game->Play("key escape\nwait 1");

    AppInterface::MarketManager->Unlock();
    AppInterface::CurrencyManager->DebugAddGold(1000);
    // Exactly the four eggs that the upgrade takes besides its 200 gold, so the pantry must be
    // empty of them afterwards.
    Store("Egg", 4);
    const int gold = Gold();
    const TimeSpan skillet = cookTime("Skillet"), truck = cookTime("FoodTruck");
    game->Play(open + "tap \"Make it better\"\nwait 1\nkey escape\nwait 1");
    EXPECT_EQ(Stove("Skillet").ApplianceLevel(), 2);
    EXPECT_EQ(Gold(), gold - 200);
    EXPECT_EQ(InPantry("Egg"), 0);
    EXPECT_LT(cookTime("Skillet"), skillet);
    EXPECT_EQ(cookTime("FoodTruck"), truck);

    Open();
    EXPECT_EQ(Look(Stove("Skillet")), "Level2");
    EXPECT_EQ(Look(Stove("FoodTruck")), "Level1");
    EXPECT_LT(cookTime("Skillet"), skillet);
    // Placed only after the upgrade and still shown at level 2: the level belongs to the kind and
    // not to the single skillet.
    const ApplianceScript& another = Place("Skillet", {26, 18});
    game->Wait(0.1f);
    EXPECT_EQ(Look(another), "Level2");
}

TEST_F(Stoves, OneThatIsReadyWithoutADishIsFree)
{
    Found();
    const auto damaged = std::make_shared<ApplianceState>();
    // Ready, but with no recipe set. A tap must open the menu instead of trying to hand out a
    // dish.
    damaged->isCookingReady = true;
    Stove("FoodTruck").LoadState(damaged);
    game->Play("look FoodTruck\nwait 1\ntap FoodTruck\nwait 1");
    EXPECT_TRUE(Stove("FoodTruck").CreatedMenu());
}

TEST_F(Stoves, WhatABetterOneLacksIsShownInTheMarketOrWhereItComesFrom)
{
    Found();
    Place("Skillet", {24, 18});
    Place("Oven", {26, 18});
    AppInterface::MarketManager->Unlock();
    AppInterface::CurrencyManager->DebugAddGold(1000);
    // Opens the stove's window and asks for the upgrade. What opens next depends on what is
    // missing and where it can be had.
    const auto ask = [&](const std::string& stove)
    { game->Play(fmt::format("look {0}\nwait 1\ntap {0}\nwait 1\ntap \"Make it better\"\nwait 1", stove)); };
    ask("Oven");
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<MissingItemWindow>()) << "nobody sells dough";
    game->Play("key escape\nwait 1\nkey escape\nwait 1");

    ask("Skillet");
    const auto* market = AppInterface::UIManager->GetMenuOfType<MarketWindow>();
    ASSERT_TRUE(market) << "eggs are on sale";
    EXPECT_TRUE(market->Object().FindBelow<UIPointer>());

    game->Play("key escape\nwait 1\nkey escape\nwait 1");
    // With an egg on the board the same question no longer leads to the market: the windows close
    // and the hand points at the egg.
    const BaseItemScript& egg = *GameLevel::Current->Ground->AddItem(Kind("Egg").uniqueId, glm::ivec2(21, 18));
    ask("Skillet");
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    EXPECT_TRUE(egg.attachedTappyHand) << "one lies in town";
}

TEST_F(Stoves, PeelingsFallOnceAPotCanUseThemAndHaveABoxOfTheirOwn)
{
    Found();
    ReachLevel(5); // no celebration comes in between
    Place("Skillet", {24, 18});
    // One whole round: two tomatoes, cook, skip past the cooking time, and a last tap that
    // collects the soup and any peelings.
    const auto cook = [&]
    {
        Store("Tomato", 2);
        game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 5\nskip 60\nwait 1\n"
                   "look Skillet\nwait 1\ntap Skillet\nwait 1");
    };
    cook();
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_EQ(InPantry("Peelings"), 0);

    AppInterface::CompendiumManager->GainedItem(Kind("Stockpot").uniqueId);
    Place("Stockpot", {26, 18});
    cook();
    EXPECT_EQ(InPantry("Peelings"), 1);
    // 1 + 7 makes 8, and two more rounds would make 10, but the count stops at 9. All four soups
    // still arrive, so full peelings don't hold up the dish.
    Store("Peelings", 7);
    cook();
    cook();
    EXPECT_EQ(InPantry("Peelings"), 9);
    EXPECT_EQ(InPantry("TomatoSoup"), 4);
    game->Play("look Stockpot\nwait 1\ntap Stockpot\nwait 1\ntap ScrapBrothCard/Learn\nwait 1\ntap Learn\nwait 1\n"
               "tap \"Got it!\"\nwait 1\ntap Stockpot\nwait 1\ntap ScrapBrothCard/Cook\nwait 5");
    // The broth takes three peelings, 9 - 3 = 6.
    EXPECT_EQ(InPantry("Peelings"), 6);
}

TEST_F(Stoves, ThePieTruckCooksTheDishThatWasChosen)
{
    Found();
    ReachLevel(5);
    Place("PieTruck", {24, 18});
    Store("Tomato", 1);
    // Corn tells the dishes apart: it is gone only if the chosen skewer is what went into the
    // truck.
    Store("Corn", 1);
    AppInterface::RecipeUnlockManager->UnlockRecipe(*Stove("PieTruck").GetRecipeInfo(Kind("Skewer")));
    game->Play("look PieTruck\nwait 1\ntap PieTruck\nwait 1\ntap Skewer\nwait 0.5\ntap Chosen/Go/Known/Cook\nwait 5");
    EXPECT_TRUE(Stove("PieTruck").IsCooking());
    EXPECT_EQ(InPantry("Corn"), 0);
}
