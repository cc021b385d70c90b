/*
 * Chooses a dish or item by giving each candidate a penalty and drawing among those with the
 * lowest. RecipesOfSets gathers the recipes, PickDish rates them through HardshipOf and the
 * caller's tests, and Pick decides. Penalties only rank and never exclude, so a non-empty list
 * always yields a choice, however hard it is to fulfil.
 */
#include "kitchen/customers/WishChoice.h"

#include "engine/core/Random.h"
#include "frame/AppInterface.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "params/IParameterManager.h"
#include "params/records/RecipeSetInfo.h"
#include "progression/economy/PlayerLevelManager.h"

#include <limits>

namespace WishChoice
{
std::optional<std::size_t> Pick(const std::vector<Candidate>& candidates)
{
    if (candidates.empty())
        return {};
    const std::int64_t draw = Random::Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    // One draw ranks all candidates by remainder, so the same item listed twice gains no better
    // odds. With equal penalties and a draw of 100, ID 7 leaves 2 and ID 9 leaves 1, so 9 wins. An
    // ID of 0 would divide by zero and gets 0 instead.
    const auto rank = [&](const Candidate& one) { return std::pair(one.penalty, one.itemID ? draw % one.itemID : 0); };
    const auto best = std::min_element(candidates.begin(), candidates.end(),
                                       [&](const Candidate& a, const Candidate& b) { return rank(a) < rank(b); });
    return std::size_t(best - candidates.begin());
}

Recipes RecipesOfSets(const std::vector<std::string>& setIdentifiers)
{
    Recipes recipes;
    for (const std::string& identifier : setIdentifiers)
        if (const auto set = AppInterface::ParameterManager->GetParameter<PryxParameters::RecipeSetInfo>(identifier))
            for (const PryxParameters::RecipeInfo& recipe : RecipeSetInfoExt::RecipesInfos(*set))
                recipes.push_back(recipe);
    return recipes;
}

// The checks run from the highest penalty to the lowest, so the first that fails is the worst.
static int HardshipOf(const PryxParameters::RecipeInfo& recipe, const ItemTest& isIngredientKnown)
{
    if (AppInterface::OrderStatusManager->AppliancesThatMakeRecipe(recipe).empty())
        return NoAppliance;
    if (AppInterface::PlayerLevelManager->CurrentLevel() < recipe.RequiredLevel())
        return LevelTooLow;
    for (const ItemQuantity& ingredient : RecipeInfoExt::BaseItemIngredients(recipe))
        if (!isIngredientKnown(*ingredient.Item))
            return Undiscovered;
    return 0;
}

BaseItemScript* PickDish(const Recipes& recipes, const ItemTest& isIngredientKnown, const ItemTest& isWantedAlready)
{
    std::vector<BaseItemScript*> dishes;
    std::vector<Candidate> candidates;
    for (const PryxParameters::RecipeInfo& recipe : recipes)
    {
        BaseItemScript& dish = *RecipeInfoExt::BaseItemYields(recipe).at(0).Item;
        // The larger penalty counts, not the sum: an undiscovered ingredient in a dish already
        // wanted gives 100, not 150.
        const int penalty = std::max(HardshipOf(recipe, isIngredientKnown), isWantedAlready(dish) ? WantedAlready : 0);
        // Both lists grow together, because the place that Pick returns is used as an index into
        // dishes.
        dishes.push_back(&dish);
        candidates.push_back({penalty, dish.uniqueId});
    }
    const auto picked = Pick(candidates);
    return picked ? dishes[*picked] : nullptr;
}

bool MergesFromSomethingKnown(const BaseItemScript& item)
{
    // One discovered link in one of the chains is enough.
    for (const auto& chain : item.ObtainingUsage()->MergeFromChains())
        for (const BaseItemScript* link : chain)
            if (link->IsDiscovered())
                return true;
    return false;
}
}
