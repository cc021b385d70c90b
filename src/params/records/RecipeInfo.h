/*
 * Declares a dish's read access: requirements, ingredients and yields, rewards and bonuses. The
 * methods are const and most return a field as it is, so rules that combine fields, such as
 * whether a dish is unlocked, have to be applied by the caller.
 */
#pragma once

#include "params/ParameterRecord.h"

#include <glm/vec3.hpp>

namespace PryxParameters
{
namespace Tables
{
struct RecipeInfo;
}

/// A dish: what it takes, how long it cooks, what it pays.
class RecipeInfo : public ParameterRecord<Tables::RecipeInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    std::string LocalizedName() const;
    // The key behind LocalizedName, for code that needs the key and not the wording.
    std::string NameLocalizationKey() const;
    std::string RecipeSet() const;
    glm::ivec3 CookTimeHMS() const; // hours, minutes, seconds
    int ExpOnCraft() const;
    int RequiredLevel() const;
    int RequiredApplianceLevel() const;
    std::string LocalizedSignatureDishEffect() const;
    std::string SignatureDishEffectLocalizationKey() const;
    std::string RequiredDiscoveredItems(int index) const;
    // Each list has its own length; don't use one list's length to index another.
    int RequiredDiscoveredItemsLength() const;
    std::string Ingredients(int index) const;
    int IngredientsLength() const;
    std::string Yields(int index) const;
    int YieldsLength() const;
    int KitchenScraps() const;
    // Does not change what the requirement getters return.
    bool IgnoreUnlockRequirements() const;
    int UnlockGemsReward() const;
    int BaseGoldReward() const;
    int BaseEnergyReward() const;
    int TrophyRewardCount() const;
    std::string TrophyReward() const;
    float BonusGoldMultiplier() const;
    float BonusEnergyMultiplier() const;
    float RareRewardChance() const;
    std::string RareReward() const;
    std::string BonusItems(int index) const;
    int BonusItemsLength() const;
};
}
