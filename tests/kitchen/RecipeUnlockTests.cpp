/*
 * Follows recipes from Locked through Pending to Unlocked and checks what moves them on: the
 * player's level, stored ingredients, a known appliance or a collected dish. The fixture adds
 * short ways to ask for a state and to make an item known, and the tests change one condition at a
 * time and ask again. The last test goes through the unlock window, where the gems are paid.
 */
#include "kitchen/Kitchen.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeUnlockWindow.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/binding/lists/ListView.h"

namespace
{
struct NewRecipes : Kitchen
{
    using enum RecipeUnlockState;

    RecipeUnlockState StateOf(const std::string& recipe) const { return unlocks.GetRecipeState(RecipeOf(recipe)); }
    // Enters the item in the compendium without putting it in the pantry. The tests rely on that
    // difference between known and stored.
    static void Discover(const std::string& name) { AppInterface::CompendiumManager->GainedItem(Kind(name).uniqueId); }

    RecipeUnlockManager& unlocks = *AppInterface::RecipeUnlockManager;
};
}

TEST_F(NewRecipes, AreEarnedByLevelAndByHavingStoredEveryIngredient)
{
    EXPECT_EQ(StateOf("TomatoSoup"), Unlocked);
    Install("Skillet");
    Install("Skillet", {1, 0});
    // Stored and taken out again: having had a potato once is enough, even with none left when the
    // level is reached.
    Store("Potato");
    Take("Potato");
    Store("Egg");
    // Only known, not stored, so Omelette stays Locked at level 3 until a cheese is really stored.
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

TEST_F(NewRecipes, ComeWithTheDishThatTheyAreMadeOf)
{
    ReachLevel(7);
    Install("PieTruck", {3, 3});
    Discover("Pie");
    unlocks.UnlockRecipe(RecipeOf("MilkTea"));
    ApplianceScript& teapot = Install("Teapot");
    Cook(teapot, "MilkTea");
    // The tea is done by now, but FeastPie waits until it is collected with FinishCooking().
    Wait(120);
    EXPECT_EQ(StateOf("FeastPie"), Locked);
    teapot.FinishCooking();
    EXPECT_EQ(StateOf("FeastPie"), Unlocked);
}

TEST_F(NewRecipes, ThatThisVersionDoesNotKnowAreNotOffered)
{
    AppInterface::DataManager->DoAction("DebugMarkPendingUnlockRecipeAction", {{"recipeId", "Ambrosia"}});
    EXPECT_FALSE(unlocks.HasRecipesToShow());
    EXPECT_TRUE(unlocks.PendingUnlockRecipesViewModels().empty());
}

TEST_F(NewRecipes, PayTheirGemsOnceAndStayInTheListUntilItCloses)
{
    ReachLevel(4);
    Install("Oven");
    for (const char* ingredient : {"Dough", "Tomato", "Cheese"})
        Store(ingredient);
    const int gems = AppInterface::CurrencyManager->gemsAmount();
    auto& window = dynamic_cast<RecipeUnlockWindow&>(*ShowRecipeUnlockWindow());
    Pass(0.5f);
    const auto& entries = window.FindBelow<ListView>()->ListParent()->Children();
    const auto learn = [&](std::size_t entry)
    { CallByName(*entries.at(entry)->FindChild("State/New/Learn")->Components().back(), "Activate"); };

    learn(1);
    EXPECT_EQ(StateOf("Pizza"), Unlocked);
    ASSERT_TRUE(window.IsViewingUnlockedRecipe());
    window.FindBelow<CraftingRecipeView>()->CraftButtonClicked();
    Pass(0.1f);
    EXPECT_FALSE(window.IsViewingUnlockedRecipe());
    EXPECT_FALSE(ApplianceAt().IsCooking());

    // A second press on the entry already learned. It must add nothing, so the total grows by 2 +
    // 1 gems and not by 5. The entry is still there to press because the list is frozen until the
    // window closes.
    learn(1);
    learn(0);
    EXPECT_EQ(AppInterface::CurrencyManager->gemsAmount(), gems + 2 + 1);
    EXPECT_FALSE(unlocks.HasRecipesToUnlock());
    EXPECT_EQ(unlocks.FrozenVisualRecipeViewModels().size(), 2u);
    window.CloseMenu();
    EXPECT_TRUE(unlocks.FrozenVisualRecipeViewModels().empty());
    EXPECT_EQ(logged.Text(), "");
}
