#include "Logged.h"
#include "app/KeptTown.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"

namespace
{
struct TownKitchen : KeptTown
{
    static void Stock(const PryxParameters::RecipeInfo& recipe)
    {
        for (const auto& [item, count] : RecipeInfoExt::IngredientQuantities(recipe))
            AppInterface::StoredItemManager->AddItemID(item->uniqueId, count);
    }
    /// On the best free place of the clearing.
    static BaseItemScript& Install(const std::string& name)
    {
        const BaseItemScript& truck = *GameLevel::Current->Ground->GetItemsWithId(Kind("FoodTruck").uniqueId).front();
        return *const_cast<BaseItemScript&>(truck).PlaceNearby(Kind(name));
    }
};
}

TEST_F(TownKitchen, SoupIsCookedByTapsAndSurvivesAQuitInTheMiddleOfTheShow)
{
    const Logged logged;
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    Install("Skillet");
    game->Play("wait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 1");
    EXPECT_EQ(InPantry("Tomato"), 0);

    Open();
    game->Play("skip 30\nwait 1\nlook Skillet\nwait 1\ntap Skillet\nwait 2");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);

    Open();
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_EQ(InPantry("Tomato"), 0);
    EXPECT_EQ(logged.Text(), "");
}
