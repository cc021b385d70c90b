#pragma once

#include "engine/core/DateTime.h"
#include "items/model/ItemQuantity.h"
#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"

#include <vector>

namespace Purchasing
{
struct Reward;
}
namespace Stats
{
class StatRef;
}

/// What the texts of a recipe's record mean. Lists keep the order of the record. An item that doesn't exist is none,
/// and the log says so; an entry that is no "Tomato:2" throws.
class RecipeInfoExt
{
public:
    using Recipe = PryxParameters::RecipeInfo;
    using NamedQuantities = std::vector<std::pair<std::string, int>>;

    static NamedQuantities Ingredients(const Recipe& recipe);
    static NamedQuantities Yields(const Recipe& recipe);
    static std::vector<ItemQuantity> IngredientQuantities(const Recipe& recipe);
    static std::vector<ItemQuantity> YieldQuantities(const Recipe& recipe);
    /// The dish. Throws when the recipe yields nothing.
    static ItemQuantity MainYieldQuantity(const Recipe& recipe);
    static bool HasIngredients(const Recipe& recipe);
    static std::vector<Ref<BaseItemScript>> RequiredDiscoveredBaseItems(const Recipe& recipe);
    static std::vector<Ref<BaseItemScript>> BonusItems(const Recipe& recipe);
    /// Throws when there is no such set.
    static PryxParameters::RecipeSetInfo RecipeSetInfo(const Recipe& recipe);
    static bool IsSignatureDish(const Recipe& recipe) { return RecipeSetInfo(recipe).IsSignatureDishSet(); }

    static TimeSpan BaseCookTimeSpan(const Recipe& recipe);
    /// The one rule of all timers. It reckons in single precision, so an hour is a few ticks short.
    static TimeSpan CookTimeSpan(const Recipe& recipe, float speed);
    /// The same in whole seconds, as the player reads it.
    static TimeSpan ShownCookTime(const Recipe& recipe, float speed);

    static Stats::StatRef BonusGoldMultiplierStatRef(const Recipe& recipe);
    static Stats::StatRef BonusEnergyMultiplierStatRef(const Recipe& recipe);
    static Stats::StatRef RareRewardChanceStatRef(const Recipe& recipe);
    /// Rolls what a customer pays for the dish.
    static Purchasing::Reward GenerateRecipeReward(const Recipe& recipe, bool& didRollRareReward,
                                                   bool forceRareReward = false);

    /// The same things in and out, however many.
    static bool TooltipEquals(const Recipe& recipe1, const Recipe& recipe2);
    static std::vector<Recipe> DeduplicateRecipeInfosForTooltip(const std::vector<Recipe>& recipes);

    static std::vector<ItemQuantity> BaseItemIngredients(const Recipe& recipe) { return IngredientQuantities(recipe); }
    static std::vector<ItemQuantity> BaseItemYields(const Recipe& recipe) { return YieldQuantities(recipe); }
};
