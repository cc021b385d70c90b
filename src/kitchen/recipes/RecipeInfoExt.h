#pragma once

#include "items/model/ItemQuantity.h"
#include "params/records/RecipeInfo.h"

#include <vector>

/// What the texts of a recipe's record mean.
class RecipeInfoExt
{
public:
    // In the order of the record. An item that doesn't exist is none, and the log says so; an entry that is no
    // "Tomato:2" throws.
    static std::vector<ItemQuantity> BaseItemIngredients(const PryxParameters::RecipeInfo& recipe);
    static std::vector<ItemQuantity> BaseItemYields(const PryxParameters::RecipeInfo& recipe);
};
