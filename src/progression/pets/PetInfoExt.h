#pragma once

#include "params/records/PetInfo.h"
#include "params/records/PetLevelInfo.h"
#include "progression/pets/PetFoodInfo.h"

#include <optional>
#include <string>
#include <vector>

class PetInfoExt
{
public:
    /// With `clamp`, the highest level that exists at or below the one asked for.
    static std::optional<PryxParameters::PetLevelInfo> GetPetLevelInfo(const PryxParameters::PetInfo& pet,
                                                                       int levelIndex, bool clamp);
    /// The last level before the first gap, counted from level 1.
    static int MaxPetLevelIndex(const PryxParameters::PetInfo& pet);
    /// One of the actions that the pet has learned up to this level; none when it knows none.
    static std::optional<std::string> SelectPetActionName(const PryxParameters::PetInfo& pet, int levelIndex);
    /// Throws std::invalid_argument for an entry without a number. Unknown foods stay in the list, without an item.
    static std::vector<PetFoodInfo> CreatePetFoodInfos(const PryxParameters::PetInfo& pet);
};
