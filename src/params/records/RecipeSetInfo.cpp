/*
 * Reads a recipe set's record. Its name is stored as a localization key, which LocalizedName
 * fetches through NameLocalizationKey and then translates on each call.
 */
#include "params/records/RecipeSetInfo.h"

#include "params/ParameterFields.h"
#include "params/ParameterLocalizationHandler.h"

namespace PryxParameters
{
std::string RecipeSetInfo::Identifier() const
{
    return Text(_table->identifier());
}
std::string RecipeSetInfo::LocalizedName() const
{
    return ParameterLocalizationHandler::GetTranslation(NameLocalizationKey());
}
std::string RecipeSetInfo::NameLocalizationKey() const
{
    return Text(_table->name());
}
bool RecipeSetInfo::IsSignatureDishSet() const
{
    return _table->is_signature_dish_set();
}
// Returns the stored flag alone; unlocking happens elsewhere.
bool RecipeSetInfo::AutoUnlocked() const
{
    return _table->auto_unlocked();
}
}
