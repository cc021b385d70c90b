/*
 * Cooks in the whole town, from the tap on a stove to the dish in the pantry. The tests found a
 * town, place an appliance, stock the ingredients and drive the game with scripts, sometimes
 * opening the town again halfway to see what was kept. Others check the timer marker at the
 * screen's edge, learning a dish from its stove and the gems promised for it. The longest test
 * takes every recipe in the parameters through its own appliance.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Label.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "hud/overlays/UIScript.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/Reward.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"

using TownKitchen = KeptTown;

TEST_F(TownKitchen, SoupIsCookedByTapsAndSurvivesAQuitInTheMiddleOfTheShow)
{
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 18));
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 1");
    // Ingredients leave the pantry when cooking starts, so opening the town again must neither
    // give them back nor take them twice.
    EXPECT_EQ(InPantry("Tomato"), 0);

    Open();
    // The tap collects the soup, and the wait ends while the show is still running. The soup is
    // already counted by then.
    game->Play("skip 30\nwait 1\nlook Skillet\nwait 1\ntap Skillet\nwait 2");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);

    // Opened again in the middle of the show. The next tap must not hand out the same soup a
    // second time, so the count stays at 1.
    Open();
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_EQ(InPantry("Tomato"), 0);
}

TEST_F(TownKitchen, ADishSaysWhenItIsFreeAndPointsAtItselfFromBesideTheHud)
{
    Found();
    // Enough for two soups at two tomatoes each: one finished through FREE, the other left ready
    // on the skillet for the timer checks.
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 4);
    BaseItemScript& skillet = *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 18));
    const std::string cook = "look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 5\n";
    game->Play(cook + "tap FREE\nwait 1");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);

    game->Play(cook + "skip 60\nwait 1");
    const ProgressTimerUI& timer = *skillet.UI()->ProgressTimerUIInstance();
    EXPECT_FALSE(timer.IsOffscreen());
    // Moves the camera away to both sides and up and down, so that the marker lands on different
    // edges of the screen and has to keep clear of the HUD at each.
    for (const glm::vec3 away : {glm::vec3(13, 0, -8), {13, 0, 0}, {-13, 0, -8}, {-13, 0, 0}, {0, 0, 9}, {0, 0, -9}})
    {
        SCOPED_TRACE(fmt::format("from {}, {}", away.x, away.z));
        CameraManager::instance->MoveCameraToLocation(skillet.GetPosition() + away);
        game->Wait(0.2f);
        EXPECT_TRUE(timer.IsOffscreen());
        const UiRect::Area marker = timer.edgeArrowObject->Rect()->OnScreen();
        EXPECT_FALSE(ActiveGameOverlayHudMenu()->Covers(marker));
        const glm::vec2 middle = marker.corner + marker.size / 2.f;
        // The marker's area counts y from the bottom and Tap() counts from the top. On a screen
        // 1000 high, a middle at y = 200 is tapped at 800.
        game->Tap({middle.x, float(Screen::Size().y) - middle.y});
        game->Wait(1);
        EXPECT_FALSE(timer.IsOffscreen());
    }
    EXPECT_EQ(InPantry("TomatoSoup"), 1); // it only led there
}

TEST_F(TownKitchen, TheOnlyNewDishIsLearnedFromItsStoveAndThenNoWindowIsInTheWay)
{
    Found();
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    for (; player.CurrentLevel() < 3; player.LevelUp())
        player.GainExp(player.ExpToNextLevel());
    player.TakeLevelUpReward();
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 18));
    game->Wait(0.5f);
    // Potato was the last thing Fries lacked. It becomes known and is stocked only after the level
    // and the skillet are there, so Fries is the one new dish to learn.
    AppInterface::CompendiumManager->GainedItem(Kind("Potato").uniqueId);
    AppInterface::StoredItemManager->AddItemID(Kind("Potato").uniqueId, 2);
    Gallery::CloseWindows(*game);
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap FriesCard/Learn\nwait 1\ntap Learn\nwait 1\n"
               "tap \"Got it!\"\nwait 1");
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    game->Play("tap Skillet\nwait 1\ntap FriesCard/Cook\nwait 1");
    EXPECT_EQ(InPantry("Potato"), 0);
}

TEST_F(TownKitchen, EveryDishComesOutOfItsAppliance)
{
    Found();
    // Created after Found(), so it gathers what is logged while the dishes are cooked. It must
    // stay empty to the end.
    const Logged logged;
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    for (; player.CurrentLevel() < 12; player.LevelUp())
        player.GainExp(player.ExpToNextLevel());
    player.TakeLevelUpReward();

    for (const auto& recipe : AppInterface::ParameterManager->GetParameters<PryxParameters::RecipeInfo>())
    {
        SCOPED_TRACE(recipe.Identifier());
        const std::string name = recipe.RecipeSet(); // each set is called like its appliance
        GroundManager& ground = *GameLevel::Current->Ground;
        const Ref<BaseItemScript> placed = ground.AddItem(Kind(name).uniqueId, glm::ivec2(23, 20)); // on the road
        ASSERT_TRUE(placed);
        for (const auto& [item, count] : RecipeInfoExt::IngredientQuantities(recipe))
        {
            AppInterface::CompendiumManager->GainedItem(item->uniqueId);
            AppInterface::StoredItemManager->AddItemID(item->uniqueId, count);
        }
        game->Wait(0.5f);
        // New recipes are learned before cooking, as their windows would catch the taps meant for
        // the appliance. The limit of three ends the loop even if a recipe stays on offer.
        for (int i = 0; i < 3 && AppInterface::RecipeUnlockManager->HasRecipesToUnlock(); ++i)
        {
            game->Play("tap CollectRecipe\nwait 0.5\ntap Learn\nwait 0.5\ntap \"Got it!\"\nwait 0.5");
            Gallery::CloseWindows(*game);
        }

        ApplianceScript& appliance = *placed->Find<ApplianceScript>();
        appliance.OpenMenuAndHighlightRecipe(recipe, true);
        // The pie truck shows the chosen dish in one place, where the other appliances have a card
        // for each recipe.
        const std::string card = name == "PieTruck" ? "Chosen/Go/Known" : recipe.Identifier() + "Card";
        game->Play(fmt::format("wait 0.5\ntap {}/Cook\nwait 5\nskip 1800\nwait 0.1", card));
        const BaseItemScript& dish = *RecipeInfoExt::MainYieldQuantity(recipe).Item;
        appliance.DidTapItemUi();
        // Exactly one: the dish must not be left over from an earlier round, and its recipe must
        // yield a single one.
        EXPECT_EQ(dish.StoredQuantity(), 1);
        // Clears the cell, because the next recipe's appliance is put in the same place.
        ground.RemoveItem(*placed);
    }
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(TownKitchen, ARecipeThatPaysNoGemsPromisesNone)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("Stockpot").uniqueId, glm::ivec2(24, 18));
    AppInterface::StoredItemManager->AddItemID(Kind("Peelings").uniqueId, 3);
    AppInterface::CompendiumManager->GainedItem(Kind("Peelings").uniqueId);
    AppInterface::RecipeUnlockManager->RefreshUnlockedRecipes();
    const auto* window = ShowRecipeUnlockWindow();
    game->Wait(2);
    const auto texts = window->Object().FindAllBelow<Label>(false);
    // Proves that the recipe is really shown. Without this, a window with no entries would also
    // pass the check for "+0".
    EXPECT_EQ(std::ranges::count(texts, "Scrap broth", &Label::text), 1);
    EXPECT_FALSE(std::ranges::any_of(texts, [](const Label* label) { return label->text.starts_with("+0"); }));
}
