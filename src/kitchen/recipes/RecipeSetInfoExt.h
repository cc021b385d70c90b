#pragma once

#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"

#include <vector>

class RecipeSetInfoExt
{
public:
    static std::vector<PryxParameters::RecipeInfo> RecipesInfos(const PryxParameters::RecipeSetInfo& set);
};
