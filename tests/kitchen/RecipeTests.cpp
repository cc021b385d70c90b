/*
 * Feeds recipes to the kitchen and checks what is read out of them: ingredients, cook times,
 * rewards, ids and tooltips. The first test walks through the recipes from the parameters, while
 * most others add their own with Invent() and look them up by name. Bad data has to show up in the
 * log and not stop the rest, so the data tests compare the log as well as the results. Rewards are
 * random, so those tests seed Random before the first draw.
 */
#include "engine/core/Random.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/menu/ApplianceMenu.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeId.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "store/Reward.h"

using Recipes = Kitchen;

TEST_F(Recipes, EveryShippedOneIsWellFormedAndHasAnAppliance)
{
    for (const Recipe& recipe : AppInterface::ParameterManager->GetParameters<Recipe>())
    {
        SCOPED_TRACE(recipe.Identifier());
        // Goes from the recipe to its main dish and back to a recipe. If two recipes made the same
        // dish, one of them would get the other's identifier back.
        const auto made =
            AppInterface::OrderStatusManager->RecipeToMake(*RecipeInfoExt::MainYieldQuantity(recipe).Item);
        ASSERT_TRUE(made);
        EXPECT_EQ(made->Identifier(), recipe.Identifier()) << "one recipe for each dish";
        std::set<std::string> named;
        for (const auto& [name, count] : RecipeInfoExt::Ingredients(recipe))
            EXPECT_TRUE(named.insert(name).second) << name << " would be counted once and taken twice";
        // The result is dropped on purpose: the call is made for what it may log, which the empty
        // log at the end rules out.
        RecipeInfoExt::RequiredDiscoveredBaseItems(recipe);
        EXPECT_LT(recipe.RareRewardChance(), 1) << "a fraction, not percent";
    }
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(Recipes, AMistakeInOneCostsOnlyThatOne)
{
    // Each of the first three has one mistake: an ingredient without a count, a name with a blank
    // before it, and no yield. "Fine" shows what is tolerated: blanks around the number and a
    // further part after it, so "Milk: 3 :x" reads as 3 Milk.
    Invent(R"({ identifier: "NoNumber", recipe_set: "Teapot", ingredients: ["Milk"], yields: ["Butter:1"] },
              { identifier: "NoItem", recipe_set: "Teapot", ingredients: [" Milk:1"], yields: ["Cheese:1"] },
              { identifier: "NoDish", recipe_set: "Teapot", ingredients: ["Milk:1"] },
              { identifier: "Fine", recipe_set: "Teapot", ingredients: ["Milk: 3 :x"], yields: ["Dough:1"] })");
    Install("Teapot").DidTapItemUi();
    Store("Milk");
    const auto& menu = dynamic_cast<ApplianceMenu&>(*ApplianceAt().CreatedMenu());
    EXPECT_TRUE(menu.CardOf("Fine"));
    EXPECT_FALSE(menu.CardOf("NoNumber") || menu.CardOf("NoItem") || menu.CardOf("NoDish"));
    EXPECT_EQ(logged.Count(), 3) << logged.Text();
    const OrderStatusManager& orders = *AppInterface::OrderStatusManager;
    EXPECT_FALSE(orders.RecipeToMake(Kind("Butter")));
    EXPECT_FALSE(orders.RecipeToMake(Kind("Cheese")));
    EXPECT_EQ(RecipeInfoExt::Ingredients(*orders.RecipeToMake(Kind("Dough"))),
              (RecipeInfoExt::NamedQuantities{{"Milk", 3}}));
}

TEST_F(Recipes, CookTimesAreReckonedInSinglePrecisionAndShownInWholeSeconds)
{
    Invent(R"({ identifier: "Stew", recipe_set: "Oven", cook_hours: 1 },
              { identifier: "Roast", recipe_set: "Oven", cook_minutes: 5 })");
    // A tick is 100 ns, so an hour is 36,000,000,000 ticks. Floats of that size lie 4096 apart and
    // the nearest one is 35,999,997,952. Five minutes at speed 1.1 fall between floats 256 apart,
    // hence 2,727,272,704. Speed 0 leaves the soup at its full 30 seconds, where speed 2 halves it
    // to 15.
    struct
    {
        const char* recipe;
        float speed;
        std::int64_t ticks;
    } const cases[] = {{"Stew", 1, 35'999'997'952},
                       {"TomatoSoup", 2, 150'000'000},
                       {"Roast", 1.1f, 2'727'272'704},
                       {"TomatoSoup", 0, 300'000'000}};
    for (const auto& [recipe, speed, ticks] : cases)
        EXPECT_EQ(RecipeInfoExt::CookTimeSpan(RecipeOf(recipe), speed).ticks, ticks) << recipe;
    // The span is 2048 ticks short of an hour, so cutting off the fraction would show less than
    // "1h 0m".
    EXPECT_EQ(ApplianceRecipe(RecipeOf("Stew"), nullptr).CookTimeString(), "1h 0m");
}

TEST_F(Recipes, ARareItemTakesThePlaceOfTheGoldBonus)
{
    // A bonus of 10 * 0.25 = 2.5 gold adds 0 to 2, and 4 * 0.3 = 1.2 energy adds 0 or 1. "Plain"
    // names no rare item, so even a forced rare result pays its gold bonus of 0 to 10, which makes
    // 11 amounts.
    Invent(R"({ identifier: "Rich", base_gold_reward: 10, bonus_gold_multiplier: 0.25, base_energy_reward: 4,
                bonus_energy_multiplier: 0.3, rare_reward_chance: 0.25, rare_reward: "Gem",
                trophy_reward: "Coin", trophy_reward_count: 3 },
              { identifier: "Plain", base_gold_reward: 10, bonus_gold_multiplier: 1 })");
    Random::Seed(1);
    std::set<int> gold, energy, forcedGold;
    int rare = 0;
    for (int i = 0; i < 400; ++i)
    {
        bool isRare = false;
        const auto reward = RecipeInfoExt::GenerateRecipeReward(RecipeOf("Rich"), isRare);
        rare += isRare;
        gold.insert(reward.goldAmount);
        energy.insert(reward.energyAmount);
        ASSERT_EQ(reward.itemAmounts, (isRare ? std::vector{1, 3} : std::vector{3}));
        ASSERT_EQ(reward.items.front()->Name(), isRare ? "Gem" : "Coin");
        ASSERT_TRUE(!isRare || reward.goldAmount == 10);

        forcedGold.insert(RecipeInfoExt::GenerateRecipeReward(RecipeOf("Plain"), isRare, true).goldAmount);
        ASSERT_TRUE(isRare);
    }
    EXPECT_NEAR(rare, 100, 30);
    EXPECT_EQ(gold, (std::set{10, 11, 12}));
    EXPECT_EQ(energy, (std::set{4, 5}));
    EXPECT_EQ(forcedGold.size(), 11u) << "without a rare item the bonus is paid";
}

TEST_F(Recipes, APayIsDrawnInOneOrderSoThatASeedRepeatsIt)
{
    Invent(R"({ identifier: "Lottery", base_gold_reward: 1000, bonus_gold_multiplier: 1, base_energy_reward: 500,
                bonus_energy_multiplier: 1 })");
    for (const bool isForced : {false, true})
    {
        Random::Seed(7);
        if (!isForced)
            Random::Value(); // the rare draw
        // Energy is drawn before gold, and declarators in one statement run from left to right.
        // Swapping them would give each the other's number.
        const int energy = 500 + Random::Range(0, 501), gold = 1000 + Random::Range(0, 1001);
        Random::Seed(7);
        bool isRare = false;
        const auto reward = RecipeInfoExt::GenerateRecipeReward(RecipeOf("Lottery"), isRare, isForced);
        EXPECT_EQ(std::pair(reward.energyAmount, reward.goldAmount), std::pair(energy, gold)) << isForced;
    }
}

TEST_F(Recipes, AnIdReadsWithoutTheBlanksOfItsSet)
{
    EXPECT_EQ((RecipeId{"Pie Truck", 2, "Feast Pie"}.ToString()), "RECIPE_PieTruck_2_Feast Pie");
}

TEST_F(Recipes, ATooltipShowsTheSameIngredientsOnce)
{
    // Both soups need only tomatoes, but 5 here against 2 for TomatoSoup. The names decide and not
    // the counts; the first one stays and the order is kept.
    Invent(R"({ identifier: "BigSoup", ingredients: ["Tomato:5"], yields: ["TomatoSoup:3"] })");
    const auto kept = RecipeInfoExt::DeduplicateRecipeInfosForTooltip(
        {RecipeOf("TomatoSoup"), RecipeOf("BigSoup"), RecipeOf("Fries")});
    ASSERT_EQ(kept.size(), 2u);
    EXPECT_EQ(kept[0].Identifier() + kept[1].Identifier(), "TomatoSoupFries");
}
