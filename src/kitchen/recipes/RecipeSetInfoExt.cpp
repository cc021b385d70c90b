#include "kitchen/recipes/RecipeSetInfoExt.h"

#include "frame/AppInterface.h"
#include "params/IParameterManager.h"

using namespace PryxParameters;

std::vector<RecipeInfo> RecipeSetInfoExt::RecipesInfos(const RecipeSetInfo& set)
{
    std::vector<RecipeInfo> recipes;
    for (const RecipeInfo& recipe : AppInterface::ParameterManager->GetParameters<RecipeInfo>())
        if (recipe.RecipeSet() == set.Identifier())
            recipes.push_back(recipe);
    return recipes;
}
