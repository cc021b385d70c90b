/*
 * Turns the texts and numbers of a recipe's record into items, times and rewards. Numbered lists
 * are first parsed into names with counts, and the names are then looked up as items; the quantity
 * methods do both steps, while the tooltip comparison stops after the first. Lists of bare names
 * go straight to the lookup. Rewards also draw on chance and on the player's stats, so two calls
 * for one recipe can differ.
 */
#include "kitchen/recipes/RecipeInfoExt.h"

#include "devtools/DebugMenuScript.h"
#include "engine/core/Hms.h"
#include "engine/core/Random.h"
#include "engine/core/Rounding.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "params/ParameterText.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/Reward.h"

using PryxParameters::RecipeInfo;

namespace
{
using RecipeList = std::string (RecipeInfo::*)(int) const;

// Takes the list as a pointer to a member function, so ingredients and yields share one parser. A
// single bad entry throws, and the caller gets nothing of the list.
RecipeInfoExt::NamedQuantities ReadEntries(const RecipeInfo& recipe, RecipeList list, int length)
{
    RecipeInfoExt::NamedQuantities entries;
    for (int i = 0; i < length; ++i)
    {
        const std::string entry = (recipe.*list)(i);
        const auto [name, count] = ParameterText::ToNumbered(entry);
        if (!count)
            throw std::invalid_argument(
                fmt::format("Recipe {}: '{}' is no item with a number", recipe.Identifier(), entry));
        entries.emplace_back(name, *count);
    }
    return entries;
}

// Makes one element per entry, so positions match those of the names. An unknown name keeps its
// place and count, and callers must test its Item.
std::vector<ItemQuantity> Resolved(const RecipeInfoExt::NamedQuantities& entries)
{
    std::vector<ItemQuantity> items;
    for (const auto& [name, count] : entries)
        items.push_back({ItemFactory::GetPrefabBaseItemByName(name), count});
    return items;
}

std::vector<Ref<BaseItemScript>> ReadItems(const RecipeInfo& recipe, RecipeList list, int length)
{
    std::vector<Ref<BaseItemScript>> items;
    for (int i = 0; i < length; ++i)
        items.emplace_back(ItemFactory::GetPrefabBaseItemByName((recipe.*list)(i)));
    return items;
}

// Looks at neither counts nor order: Tomato:2, Salt:1 matches Salt:5, Tomato:1. Equal sizes make
// the search in one direction enough as long as no list repeats a name.
bool NameTheSame(const RecipeInfoExt::NamedQuantities& these, const RecipeInfoExt::NamedQuantities& those)
{
    const auto isAmongThose = [&](const auto& entry)
    { return std::any_of(those.begin(), those.end(), [&](const auto& other) { return other.first == entry.first; }); };
    return these.size() == those.size() && std::all_of(these.begin(), these.end(), isAmongThose);
}

int RollBonus(int base, float multiplier)
{
    // Base 10 with multiplier 0.5 asks for Range(0, 6). The max turns a negative product into 0,
    // so the upper bound is at least 1.
    return Random::Range(0, std::max(0, ToWhole(double(multiplier * float(base)))) + 1);
}
}

// ---- What goes in and what comes out

RecipeInfoExt::NamedQuantities RecipeInfoExt::Ingredients(const Recipe& recipe)
{
    return ReadEntries(recipe, &Recipe::Ingredients, recipe.IngredientsLength());
}

RecipeInfoExt::NamedQuantities RecipeInfoExt::Yields(const Recipe& recipe)
{
    return ReadEntries(recipe, &Recipe::Yields, recipe.YieldsLength());
}

std::vector<ItemQuantity> RecipeInfoExt::IngredientQuantities(const Recipe& recipe)
{
    return Resolved(Ingredients(recipe));
}

std::vector<ItemQuantity> RecipeInfoExt::YieldQuantities(const Recipe& recipe)
{
    return Resolved(Yields(recipe));
}

ItemQuantity RecipeInfoExt::MainYieldQuantity(const Recipe& recipe)
{
    const auto yields = YieldQuantities(recipe);
    if (yields.empty())
        throw std::invalid_argument(fmt::format("Recipe {} yields nothing", recipe.Identifier()));
    // The first yield in the record counts as the dish, so the order there matters.
    return yields.front();
}

bool RecipeInfoExt::HasIngredients(const Recipe& recipe)
{
    const auto ingredients = IngredientQuantities(recipe);
    // A recipe without ingredients passes, as all_of holds for an empty list.
    return std::all_of(ingredients.begin(), ingredients.end(), std::mem_fn(&ItemQuantity::HasQuantity));
}

std::vector<Ref<BaseItemScript>> RecipeInfoExt::RequiredDiscoveredBaseItems(const Recipe& recipe)
{
    return ReadItems(recipe, &Recipe::RequiredDiscoveredItems, recipe.RequiredDiscoveredItemsLength());
}

std::vector<Ref<BaseItemScript>> RecipeInfoExt::BonusItems(const Recipe& recipe)
{
    return ReadItems(recipe, &Recipe::BonusItems, recipe.BonusItemsLength());
}

PryxParameters::RecipeSetInfo RecipeInfoExt::RecipeSetInfo(const Recipe& recipe)
{
    return RecipeSetInfoExt::Named(recipe.RecipeSet());
}

// ---- Time

TimeSpan RecipeInfoExt::BaseCookTimeSpan(const Recipe& recipe)
{
    return FromHMS(recipe.CookTimeHMS());
}

TimeSpan RecipeInfoExt::CookTimeSpan(const Recipe& recipe, float speed)
{
    // A speed of zero or less counts as 1, which also keeps the division valid. At speed 2, ten
    // minutes become about five.
    const float ticks = float(BaseCookTimeSpan(recipe).ticks) / (speed > 0 ? speed : 1);
    return {ToWhole<std::int64_t>(double(ticks))};
}

TimeSpan RecipeInfoExt::ShownCookTime(const Recipe& recipe, float speed)
{
    // Rounds only after the speed is applied: 100 seconds at speed 3 are 33.3 and show as 33.
    return TimeSpan::FromSeconds(ToNearest<std::int64_t>(CookTimeSpan(recipe, speed).TotalSeconds()));
}

// ---- Pay

Stats::StatRef RecipeInfoExt::BonusGoldMultiplierStatRef(const Recipe& recipe)
{
    return Stats::StatRef::WithConst(recipe.BonusGoldMultiplier());
}

Stats::StatRef RecipeInfoExt::BonusEnergyMultiplierStatRef(const Recipe& recipe)
{
    return Stats::StatRef::WithConst(recipe.BonusEnergyMultiplier());
}

Stats::StatRef RecipeInfoExt::RareRewardChanceStatRef(const Recipe& recipe)
{
    return Stats::StatRef::WithConst(recipe.RareRewardChance());
}

Purchasing::Reward RecipeInfoExt::GenerateRecipeReward(const Recipe& recipe, bool& didRollRareReward,
                                                       bool forceRareReward)
{
    Purchasing::Reward reward{.goldAmount = recipe.BaseGoldReward(), .energyAmount = recipe.BaseEnergyReward()};
    // Items and amounts are parallel lists, so both must grow together.
    const auto add = [&](const std::string& name, int count)
    {
        reward.items.emplace_back(ItemFactory::GetPrefabBaseItemByName(name));
        reward.itemAmounts.push_back(count);
    };

    const float percent =
        AppInterface::PlayerStatsManager->PercentChanceForCustomerRareReward(RareRewardChanceStatRef(recipe));
    // The chance is in percent: 25 wins when the random value is at most 0.25. A forced reward or
    // the debug switch ends the test early, and then no random value is drawn.
    didRollRareReward = forceRareReward || DebugMenuScript::Says(&DebugMenuScript::GuaranteeRareCustomerReward) ||
                        Random::Value() <= percent / 100;

    reward.energyAmount += RollBonus(recipe.BaseEnergyReward(), recipe.BonusEnergyMultiplier());
    // The rare item replaces the gold bonus, never the base gold. When the roll succeeds but the
    // recipe names no rare item, the gold bonus is paid and didRollRareReward still says true.
    if (didRollRareReward && !recipe.RareReward().empty())
        add(recipe.RareReward(), 1);
    else
        reward.goldAmount += RollBonus(recipe.BaseGoldReward(), recipe.BonusGoldMultiplier());
    // The trophy depends on no roll and comes on top of either outcome.
    if (!recipe.TrophyReward().empty() && recipe.TrophyRewardCount() > 0)
        add(recipe.TrophyReward(), recipe.TrophyRewardCount());
    return reward;
}

// ---- Tooltips

bool RecipeInfoExt::TooltipEquals(const Recipe& recipe1, const Recipe& recipe2)
{
    // The same identifier settles it without parsing either record.
    return recipe1.Identifier() == recipe2.Identifier() ||
           (NameTheSame(Ingredients(recipe1), Ingredients(recipe2)) && NameTheSame(Yields(recipe1), Yields(recipe2)));
}

std::vector<RecipeInfo> RecipeInfoExt::DeduplicateRecipeInfosForTooltip(const std::vector<Recipe>& recipes)
{
    std::vector<Recipe> kept;
    // Of recipes that look alike the first stays, so the order of the input decides which one is
    // shown.
    for (const Recipe& recipe : recipes)
        if (std::none_of(kept.begin(), kept.end(), [&](const Recipe& other) { return TooltipEquals(recipe, other); }))
            kept.push_back(recipe);
    return kept;
}
