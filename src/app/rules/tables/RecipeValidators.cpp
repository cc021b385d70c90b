/*
 * Checks recipes and recipe sets, and the links between them in both directions: a recipe must
 * name an existing set, and a set must be named by some recipe. RecipeInfoValidator first
 * validates the recipes, then walks the item prefabs for appliances, customer spawners and daily
 * orders that name sets, and adds those mistakes to the same results before they are handed over.
 */
#include "app/rules/tables/FeatureAssertions.h"
#include "app/rules/tables/GameValidators.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"

using namespace Parameters::GameSpecificValidation;
using namespace PryxParameters;

namespace
{
// What a recipe takes and yields, and what must be reached before it. Ingredients and yields need
// at least one entry each, but the quantity in an entry may be 0: "Flour:0" passes and "Flour:-1"
// doesn't.
void CheckCooking(Validator& validator, const RecipeInfo& recipe)
{
    validator.AssertParameterExists<RecipeSetInfo>("RecipeSet", recipe.RecipeSet());
    validator.AssertGreaterOrEqualTo("ExpOnCraft", recipe.ExpOnCraft(), 0);
    validator.AssertGreaterOrEqualTo("RequiredLevel", recipe.RequiredLevel(), 0);
    validator.AssertGreaterOrEqualTo("RequiredApplianceLevel", recipe.RequiredApplianceLevel(), 1);
    for (int i = 0; i < recipe.RequiredDiscoveredItemsLength(); ++i)
        AssertItemExistsInFactory(validator, "RequiredDiscoveredItems", recipe.RequiredDiscoveredItems(i));
    // The length is checked apart, since the loop below says nothing of an empty list.
    validator.AssertGreaterOrEqualTo("IngredientsLength", recipe.IngredientsLength(), 1);
    for (int i = 0; i < recipe.IngredientsLength(); ++i)
        AssertItemQuantityString(validator, "Ingredients", recipe.Ingredients(i), 0);
    validator.AssertGreaterOrEqualTo("YieldsLength", recipe.YieldsLength(), 1);
    for (int i = 0; i < recipe.YieldsLength(); ++i)
        AssertItemQuantityString(validator, "Yields", recipe.Yields(i), 0);
}

void CheckRewards(Validator& validator, const RecipeInfo& recipe)
{
    validator.AssertGreaterOrEqualTo("KitchenScraps", recipe.KitchenScraps(), 0);
    validator.AssertGreaterOrEqualTo("UnlockGemsReward", recipe.UnlockGemsReward(), 0);
    validator.AssertGreaterOrEqualTo("BaseGoldReward", recipe.BaseGoldReward(), 0);
    validator.AssertGreaterOrEqualTo("BaseEnergyReward", recipe.BaseEnergyReward(), 0);
    validator.AssertGreaterOrEqualTo("TrophyRewardCount", recipe.TrophyRewardCount(), 0);
    // The name matters only where a trophy is given, so with a count of 0 it may be empty or
    // unknown.
    if (recipe.TrophyRewardCount() > 0)
        AssertItemExistsInFactory(validator, "TrophyReward", recipe.TrophyReward());
    validator.AssertGreaterOrEqualTo("BonusGoldMultiplier", recipe.BonusGoldMultiplier(), 0);
    validator.AssertGreaterOrEqualTo("BonusEnergyMultiplier", recipe.BonusEnergyMultiplier(), 0);
    validator.AssertGreaterOrEqualTo("RareRewardChance", recipe.RareRewardChance(), 0);
    if (!recipe.RareReward().empty())
        AssertItemExistsInFactory(validator, "RareReward", recipe.RareReward());
    for (int i = 0; i < recipe.BonusItemsLength(); ++i)
        AssertItemExistsInFactory(validator, "BonusItems", recipe.BonusItems(i));
}

/// The recipe sets that a component of an item names.
template<class T>
void CheckNamedSets(const BaseItemScript& item, std::vector<std::string> T::*sets, const char* property,
                    const IParameterManager& tables, ValidationErrors& errors)
{
    // An item without this component has no sets to name and is passed over.
    const T* component = item.Find<T>();
    if (!component)
        return;
    // Item and component together, because one item is searched for several kinds of component.
    const std::string who = item.Name() + "-" + TypeInfo::Of<T>().shortName;
    // A component that is there must name at least one set. With an empty list this is the only
    // error, as the loop below then does nothing.
    if ((component->*sets).empty())
        errors["RecipeInfo"].push_back(fmt::format("{} doesn't have {} set.", who, property));
    for (const std::string& set : component->*sets)
        if (!tables.GetParameter<RecipeSetInfo>(set))
            errors["RecipeInfo"].push_back(fmt::format("{} {}'s [{}] doesn't exist in CSVs.", who, property, set));
}
}

bool RecipeInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    // Comes before both the recipes' checks and the walk over the prefabs, which use the factory.
    ItemFactory::SetupFactory(false);
    const auto check = [](Validator& validator, const RecipeInfo& recipe)
    {
        CheckCooking(validator, recipe);
        CheckRewards(validator, recipe);
    };
    // Not const, since the mistakes of the item prefabs are added to its Errors under
    // "RecipeInfo".
    ValidationResults results = Validator::ValidateInfos<RecipeInfo>(tables, &RecipeInfo::Identifier, check);
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
    {
        // The pointer to the member decides T, and with it the component that is looked for in the
        // item.
        CheckNamedSets(*item, &ApplianceScript::recipeSetIdentifiers, "recipeSetIdentifiers", tables, results.Errors);
        CheckNamedSets(*item, &CustomerSpawnerScript::randomChoiceRecipeSetIdentifiers,
                       "randomChoiceRecipeSetIdentifiers", tables, results.Errors);
        CheckNamedSets(*item, &DailyOrderScript::randomNonIngredientOrderRecipeSetIdentifiers,
                       "randomNonIngredientOrderRecipeSetIdentifiers", tables, results.Errors);
    }
    return results.HandOver(errors);
}

bool RecipeSetInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    const auto check = [&](Validator& validator, const RecipeSetInfo& set)
    {
        const auto belongs = [&](const RecipeInfo& recipe) { return recipe.RecipeSet() == set.Identifier(); };
        // Goes through the recipes anew for each set and stops at the first that belongs.
        if (std::ranges::none_of(tables.GetParameters<RecipeInfo>(), belongs))
            validator.AddError("Has no recipes referencing it.");
    };
    return Validator::ValidateInfos<RecipeSetInfo>(tables, &RecipeSetInfo::Identifier, check).HandOver(errors);
}
