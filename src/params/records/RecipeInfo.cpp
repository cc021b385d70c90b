/*
 * Reads a dish's record from its table, without caching or checking. Strings pass through Text,
 * lists through Entry and Length, and the name and the signature effect are stored as localization
 * keys that their Localized methods translate. Only the cook time is put together from several
 * fields.
 */
#include "params/records/RecipeInfo.h"

#include "params/ParameterFields.h"
#include "params/ParameterLocalizationHandler.h"

namespace PryxParameters
{
std::string RecipeInfo::Identifier() const
{
    return Text(_table->identifier());
}
std::string RecipeInfo::LocalizedName() const
{
    return ParameterLocalizationHandler::GetTranslation(NameLocalizationKey());
}
// The table's name field holds a key, so this is no text for the player; LocalizedName is.
std::string RecipeInfo::NameLocalizationKey() const
{
    return Text(_table->name());
}
// Names the set as a string only; finding the record of that set is left to the caller.
std::string RecipeInfo::RecipeSet() const
{
    return Text(_table->recipe_set());
}
// Packs three fields as x hours, y minutes and z seconds, with no carrying. Fields of 0, 90 and 0
// give (0, 90, 0), not (1, 30, 0); the total is x * 3600 + y * 60 + z, here 5400 seconds.
glm::ivec3 RecipeInfo::CookTimeHMS() const
{
    return {_table->cook_hours(), _table->cook_minutes(), _table->cook_seconds()};
}
int RecipeInfo::ExpOnCraft() const
{
    return _table->exp_on_craft();
}
int RecipeInfo::RequiredLevel() const
{
    return _table->required_level();
}
int RecipeInfo::RequiredApplianceLevel() const
{
    return _table->required_appliance_level();
}
std::string RecipeInfo::LocalizedSignatureDishEffect() const
{
    return ParameterLocalizationHandler::GetTranslation(SignatureDishEffectLocalizationKey());
}
std::string RecipeInfo::SignatureDishEffectLocalizationKey() const
{
    return Text(_table->signature_dish_effect());
}
// Valid indexes are bounded by RequiredDiscoveredItemsLength, not by the number of ingredients,
// which is another list.
std::string RecipeInfo::RequiredDiscoveredItems(int index) const
{
    return Entry(_table->required_discovered_items(), index);
}
int RecipeInfo::RequiredDiscoveredItemsLength() const
{
    return Length(_table->required_discovered_items());
}
std::string RecipeInfo::Ingredients(int index) const
{
    return Entry(_table->ingredients(), index);
}
int RecipeInfo::IngredientsLength() const
{
    return Length(_table->ingredients());
}
std::string RecipeInfo::Yields(int index) const
{
    return Entry(_table->yields(), index);
}
int RecipeInfo::YieldsLength() const
{
    return Length(_table->yields());
}
int RecipeInfo::KitchenScraps() const
{
    return _table->kitchen_scraps();
}
// Only reports the flag. RequiredLevel and the other requirements still return their stored values
// when it is set, so callers must test it themselves.
bool RecipeInfo::IgnoreUnlockRequirements() const
{
    return _table->ignore_unlock_requirements();
}
int RecipeInfo::UnlockGemsReward() const
{
    return _table->unlock_gems_reward();
}
int RecipeInfo::BaseGoldReward() const
{
    return _table->base_gold_reward();
}
int RecipeInfo::BaseEnergyReward() const
{
    return _table->base_energy_reward();
}
// The count and the trophy's name are separate fields, and neither is checked against the other
// here.
int RecipeInfo::TrophyRewardCount() const
{
    return _table->trophy_reward_count();
}
std::string RecipeInfo::TrophyReward() const
{
    return Text(_table->trophy_reward());
}
float RecipeInfo::BonusGoldMultiplier() const
{
    return _table->bonus_gold_multiplier();
}
float RecipeInfo::BonusEnergyMultiplier() const
{
    return _table->bonus_energy_multiplier();
}
// Handed on without scaling or clamping, so whoever rolls for the reward has to use the table's
// own scale.
float RecipeInfo::RareRewardChance() const
{
    return _table->rare_reward_chance();
}
std::string RecipeInfo::RareReward() const
{
    return Text(_table->rare_reward());
}
std::string RecipeInfo::BonusItems(int index) const
{
    return Entry(_table->bonus_items(), index);
}
int RecipeInfo::BonusItemsLength() const
{
    return Length(_table->bonus_items());
}
}
