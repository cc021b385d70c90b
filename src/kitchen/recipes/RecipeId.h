/*
 * A value that compares by all its fields and can be written as one text key.
 */
#pragma once

#include <fmt/format.h>
#include <string>

/// Names a recipe by its place in its set.
struct RecipeId
{
    std::string parentRecipeSetName;
    int recipeIndex = 0;
    std::string recipeName;

    static RecipeId NotFound() { return {"NOTFOUND", -1, "NOTFOUND"}; }

    std::string ToString() const
    {
        std::string set = parentRecipeSetName;
        // Only the set's name loses its spaces: "My Set", 2 and "Hot Soup" give
        // "RECIPE_MySet_2_Hot Soup".
        std::erase(set, ' ');
        return fmt::format("RECIPE_{}_{}_{}", set, recipeIndex, recipeName);
    }

    bool operator==(const RecipeId&) const = default;
};
