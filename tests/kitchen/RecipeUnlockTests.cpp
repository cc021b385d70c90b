#include "kitchen/Kitchen.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/compendium/CompendiumManager.h"

namespace
{
struct NewRecipes : Kitchen
{
    using enum RecipeUnlockState;

    RecipeUnlockState StateOf(const std::string& recipe) const { return unlocks.GetRecipeState(RecipeOf(recipe)); }
    static void Discover(const std::string& name) { AppInterface::CompendiumManager->GainedItem(Kind(name).uniqueId); }

    RecipeUnlockManager& unlocks = *AppInterface::RecipeUnlockManager;
};
}

TEST_F(NewRecipes, AreEarnedByLevelAndByHavingStoredEveryIngredient)
{
    EXPECT_EQ(StateOf("TomatoSoup"), Unlocked);
    Install("Skillet");
    Install("Skillet", {1, 0});
    Store("Potato");
    Take("Potato");
    Store("Egg");
    Discover("Cheese");
    EXPECT_EQ(StateOf("Fries"), Locked);

    ReachLevel(3);
    EXPECT_EQ(StateOf("Fries"), Pending);
    EXPECT_EQ(StateOf("Omelette"), Locked);
    Store("Cheese");
    EXPECT_EQ(StateOf("Omelette"), Pending);
    EXPECT_EQ(unlocks.PendingUnlockRecipesViewModels().size(), 2u) << "each once, though two skillets offer them";
}

TEST_F(NewRecipes, ComeWithTheirApplianceAndSignatureDishesNeedNoCollecting)
{
    ReachLevel(7);
    Store("Dough");
    Discover("Crab");
    EXPECT_EQ(StateOf("Bread"), Locked);
    Discover("Oven");
    EXPECT_EQ(StateOf("Bread"), Pending);

    Discover("PieTruck");
    EXPECT_EQ(StateOf("CrabFeast"), Unlocked);
    EXPECT_EQ(StateOf("FeastPie"), Locked);
}

TEST_F(NewRecipes, ThatThisVersionDoesNotKnowAreNotOffered)
{
    AppInterface::DataManager->DoAction("DebugMarkPendingUnlockRecipeAction", {{"recipeId", "Ambrosia"}});
    EXPECT_FALSE(unlocks.HasRecipesToShow());
    EXPECT_TRUE(unlocks.PendingUnlockRecipesViewModels().empty());
}
