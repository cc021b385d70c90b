#pragma once

#include "params/records/CompendiumInfo.h"
#include "progression/compendium/CompendiumManager.h"

class CompendiumInfoExt
{
public:
    /// Throws std::invalid_argument for a category that doesn't exist.
    static CompendiumManager::CategoryTypes GetCategoryEnum(const PryxParameters::CompendiumInfo& info);
};
