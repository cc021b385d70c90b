/*
 * Follows the answer to one question, what the player has to do next for a dish, as appliances,
 * ingredients and cooking change. A case alters the board or the storage and asks again, so an
 * answer that is not refreshed shows up at once. The answer also names the appliance, the level or
 * the recipe that the step concerns, and GoToAppliance acts on it.
 */
#include "engine/content/Content.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/menu/ApplianceMenu.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/menus/UIManager.h"
#include "world/GroundManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
struct Orders : Kitchen
{
    using enum OrderStatus;

    static OrderStatusInfo Ask(const std::string& dish, int count = 1)
    {
        return AppInterface::OrderStatusManager->GetOrderStatus(Kind(dish), count);
    }
};
}

TEST_F(Orders, FollowADishFromNothingToTheTable)
{
    EXPECT_EQ(Ask("Tomato").status, NoRecipe);
    EXPECT_EQ(Ask("TomatoSoup").status, MissingAppliance);
    EXPECT_EQ(Ask("TomatoSoup").applianceTemplate->Name(), "Skillet");

    ApplianceScript& skillet = Install("Skillet");
    EXPECT_EQ(Ask("TomatoSoup").status, MissingIngredient);
    Store("Tomato", 2);
    EXPECT_EQ(Ask("TomatoSoup").status, ReadyToCook);
    EXPECT_EQ(Ask("TomatoSoup").ApplianceInstanceObject(), &skillet);
    // The soup takes two tomatoes and one is left, so the answer must go back. Three more make 4.
    Take("Tomato");
    EXPECT_EQ(Ask("TomatoSoup").status, MissingIngredient);
    Store("Tomato", 3);
    EXPECT_EQ(Ask("TomatoSoup").status, ReadyToCook);

    skillet.TryToCraft(RecipeOf("TomatoSoup"));
    EXPECT_EQ(Ask("TomatoSoup").status, Cooking);
    // The only skillet is cooking the soup, so other dishes made on it have to wait.
    EXPECT_EQ(Ask("Pancakes").status, AllAppliancesBusy);
    Wait(30);
    EXPECT_EQ(Ask("TomatoSoup").status, FinishedCooking);
    skillet.FinishCooking();
    EXPECT_EQ(Ask("TomatoSoup").status, ReadyToServe);
    // One soup is done and two tomatoes are left, which is enough to cook the second.
    EXPECT_EQ(Ask("TomatoSoup", 2).status, ReadyToCook);
    EXPECT_EQ(Ask("Pancakes").status, MissingIngredient);
}

TEST_F(Orders, LeadToTheIngredientThatMustBeCookedFirst)
{
    Install("FoodTruck");
    ApplianceScript& oven = Install("Oven", {3, 0});
    // Dough is what the bread needs, and the bread is what the sandwich lacks.
    Store("Dough");
    EXPECT_EQ(Ask("Sandwich").status, CookMissingIngredient);
    OrderStatusInfo::GoToAppliance(Ask("Sandwich"), false);
    const auto* menu = AppInterface::UIManager->GetMenuOfType<ApplianceMenu>();
    ASSERT_TRUE(menu);
    EXPECT_EQ(menu->Appliance, &oven);

    AppInterface::RecipeUnlockManager->UnlockRecipe(RecipeOf("Bread"));
    oven.TryToCraft(RecipeOf("Bread"));
    EXPECT_EQ(Ask("Sandwich").status, CookingMissingIngredient);
    Wait(45);
    OrderStatusInfo::GoToAppliance(Ask("Sandwich"), false);
    EXPECT_TRUE(oven.IsCooking()) << "it is only shown, not hurried";
}

TEST_F(Orders, LookThreeIngredientsDeep)
{
    // A chain in which each recipe uses what the one before it yields. From milk, corn lacks egg,
    // cheese and butter, three in all. Crab lacks corn as well, and that is one too deep.
    Invent(R"({ identifier: "A", recipe_set: "Teapot", ingredients: ["Milk:1"], yields: ["Butter:1"] },
              { identifier: "B", recipe_set: "Teapot", ingredients: ["Butter:1"], yields: ["Cheese:1"] },
              { identifier: "C", recipe_set: "Teapot", ingredients: ["Cheese:1"], yields: ["Egg:1"] },
              { identifier: "D", recipe_set: "Teapot", ingredients: ["Egg:1"], yields: ["Corn:1"] },
              { identifier: "E", recipe_set: "Teapot", ingredients: ["Corn:1"], yields: ["Crab:1"] })");
    Install("Teapot");
    Store("Milk");
    EXPECT_EQ(Ask("Crab").status, MissingIngredient);
    Store("Milk"); // and all is asked anew
    EXPECT_EQ(Ask("Corn").status, CookMissingIngredient);
    // The recipe named is the one that can be cooked now, at the far end of the chain.
    EXPECT_EQ(Ask("Corn").recipeInfo->Identifier(), "A");
}

TEST_F(Orders, TakeTheBestApplianceThatStillExists)
{
    // Records a skillet in another level without placing one here. Its ID does not fit into 32
    // bits, so it must come back whole.
    AppInterface::DataManager->DoAction(
        "AddApplianceAction",
        {{"applianceID", "Skillet"}, {"instanceID", 5'000'000'000}, {"gameLevelID", "Expedition1"}});
    EXPECT_EQ(Ask("Fries").status, ApplianceInOtherLevel);
    EXPECT_EQ(Ask("Fries").applianceLevel, "Expedition1");
    EXPECT_EQ(Ask("Fries").applianceInstance, 5'000'000'000);

    Install("Skillet");
    ApplianceScript& second = Install("Skillet", {1, 0});
    Store("Potato", 2);
    // The first skillet is idle, but the one that is already cooking the dish must be chosen.
    Cook(second, "Fries");
    EXPECT_EQ(Ask("Fries").status, Cooking);
    EXPECT_EQ(Ask("Fries").ApplianceInstanceObject(), &second);

    Install("Teapot", {2, 0});
    EXPECT_EQ(Ask("MilkTea").status, MissingIngredient);
    // With its only teapot gone, the dish must not keep pointing to it.
    At({2, 0})->DestroySelf(false, false);
    EXPECT_EQ(Ask("MilkTea").status, MissingAppliance);
}
