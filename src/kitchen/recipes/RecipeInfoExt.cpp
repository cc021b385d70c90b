#include "kitchen/recipes/RecipeInfoExt.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "params/ParameterText.h"

using PryxParameters::RecipeInfo;

namespace
{
ItemQuantity ReadEntry(const RecipeInfo& recipe, const std::string& entry)
{
    const auto [name, count] = ParameterText::ToNumbered(entry);
    if (!count)
        throw std::invalid_argument(
            fmt::format("Recipe {}: '{}' is no item with a number", recipe.Identifier(), entry));
    return {ItemFactory::GetPrefabBaseItemByName(std::string(name)), *count};
}
}

std::vector<ItemQuantity> RecipeInfoExt::BaseItemIngredients(const RecipeInfo& recipe)
{
    std::vector<ItemQuantity> items;
    for (int i = 0; i < recipe.IngredientsLength(); ++i)
        items.push_back(ReadEntry(recipe, recipe.Ingredients(i)));
    return items;
}

std::vector<ItemQuantity> RecipeInfoExt::BaseItemYields(const RecipeInfo& recipe)
{
    std::vector<ItemQuantity> items;
    for (int i = 0; i < recipe.YieldsLength(); ++i)
        items.push_back(ReadEntry(recipe, recipe.Yields(i)));
    return items;
}
