/*
 * Finds a set by its identifier, and a set's recipes by going through the whole recipe table,
 * because it is the recipe that names its set.
 */
#include "kitchen/recipes/RecipeSetInfoExt.h"

#include "frame/AppInterface.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "params/IParameterManager.h"

using namespace PryxParameters;

RecipeSetInfo RecipeSetInfoExt::Named(const std::string& identifier)
{
    if (auto set = AppInterface::ParameterManager->GetParameter<RecipeSetInfo>(identifier))
        return *set;
    throw std::invalid_argument(fmt::format("There is no recipe set '{}'", identifier));
}

std::vector<RecipeInfo> RecipeSetInfoExt::RecipesInfos(const RecipeSetInfo& set)
{
    // This pointer may be null; then no recipe is held to be faulty and the whole set is returned.
    const OrderStatusManager* orders = AppInterface::OrderStatusManager;
    std::vector<RecipeInfo> recipes;
    for (const RecipeInfo& recipe : AppInterface::ParameterManager->GetParameters<RecipeInfo>())
        if (recipe.RecipeSet() == set.Identifier() && !(orders && orders->IsFaulty(recipe)))
            recipes.push_back(recipe);
    return recipes;
}
