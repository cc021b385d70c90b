/*
 * Reads the levels, actions and foods of a pet from the parameter tables. A level is found under
 * the pet's identifier joined with its index, so the highest one is found by trying index after
 * index until one is missing.
 */
#include "progression/pets/PetInfoExt.h"

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "params/IParameterManager.h"
#include "params/ParameterText.h"

using namespace PryxParameters;

std::optional<PetLevelInfo> PetInfoExt::GetPetLevelInfo(const PetInfo& pet, int levelIndex, bool clamp)
{
    // With levels 0 to 3 and 5 asked for, clamping tries 5, 4 and 3 and returns 3; without it the
    // missing 5 gives none at once. Clamping stops at 0, so a pet without levels gives none too.
    for (;; --levelIndex)
    {
        auto level = AppInterface::ParameterManager->GetParameter<PetLevelInfo>(
            fmt::format("{}_{}", pet.Identifier(), levelIndex));
        if (level || !clamp || levelIndex <= 0)
            return level;
    }
}

int PetInfoExt::MaxPetLevelIndex(const PetInfo& pet)
{
    // Level 0 is not looked up, so 0 is also the answer for a pet without levels.
    int level = 0;
    while (GetPetLevelInfo(pet, level + 1, false))
        ++level;
    return level;
}

std::optional<std::string> PetInfoExt::SelectPetActionName(const PetInfo& pet, int levelIndex)
{
    std::vector<std::string> known;
    for (int index = 0; index <= levelIndex; ++index)
    {
        const auto level = GetPetLevelInfo(pet, index, false);
        // A gap ends the search, so actions of levels behind it stay unknown.
        if (!level)
            break;
        for (int i = 0; i < level->NewActionsLength(); ++i)
            known.push_back(level->NewActions(i));
    }
    if (known.empty())
        return {};
    return known[std::size_t(Random::Range(0, int(known.size())))];
}

std::vector<PetFoodInfo> PetInfoExt::CreatePetFoodInfos(const PetInfo& pet)
{
    std::vector<PetFoodInfo> foods;
    for (int i = 0; i < pet.FoodValuesLength(); ++i)
    {
        const std::string text = pet.FoodValues(i);
        const auto [name, value] = ParameterText::ToNumbered(text);
        if (!value)
            throw std::invalid_argument(
                fmt::format("'{}' is no food with its value, as {} wants it", text, pet.Identifier()));
        foods.push_back({ItemFactory::GetPrefabBaseItemByName(std::string(name)), *value});
    }
    return foods;
}
