#include "Logged.h"
#include "app/KeptTown.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "store/Reward.h"

using TownKitchen = KeptTown;

TEST_F(TownKitchen, SoupIsCookedByTapsAndSurvivesAQuitInTheMiddleOfTheShow)
{
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 18));
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 1");
    EXPECT_EQ(InPantry("Tomato"), 0);

    Open();
    game->Play("skip 30\nwait 1\nlook Skillet\nwait 1\ntap Skillet\nwait 2");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);

    Open();
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_EQ(InPantry("Tomato"), 0);
}

TEST_F(TownKitchen, EveryDishComesOutOfItsAppliance)
{
    Found();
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
        for (int i = 0; i < 3 && AppInterface::RecipeUnlockManager->HasRecipesToUnlock(); ++i)
            game->Play("tap CollectRecipe\nwait 0.5\ntap Learn\nwait 0.5\ntap \"Got it!\"\nkey escape\nwait 0.5");
        Gallery::CloseWindows(*game);

        ApplianceScript& appliance = *placed->Find<ApplianceScript>();
        appliance.OpenMenuAndHighlightRecipe(recipe, true);
        game->Play(fmt::format("wait 0.5\ntap {}Card/Cook\nwait 5\nskip 1800\nwait 0.1", recipe.Identifier()));
        const BaseItemScript& dish = *RecipeInfoExt::MainYieldQuantity(recipe).Item;
        appliance.DidTapItemUi();
        EXPECT_EQ(dish.StoredQuantity(), 1);
        ground.RemoveItem(*placed);
    }
    EXPECT_EQ(logged.Text(), "");
}
