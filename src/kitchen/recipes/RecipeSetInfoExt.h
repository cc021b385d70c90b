#pragma once

#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"

#include <vector>

class RecipeSetInfoExt
{
public:
    /// Throws when the table has no such set.
    static PryxParameters::RecipeSetInfo Named(const std::string& identifier);
    /// In the order of the table, without the faulty ones.
    static std::vector<PryxParameters::RecipeInfo> RecipesInfos(const PryxParameters::RecipeSetInfo& set);
};
