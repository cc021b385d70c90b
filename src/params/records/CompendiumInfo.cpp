/*
 * Reads the texts of a compendium record from its table at each call, keeping no copies.
 */
#include "params/records/CompendiumInfo.h"

#include "params/ParameterFields.h"
#include "params/ParameterLocalizationHandler.h"

namespace PryxParameters
{
std::string CompendiumInfo::Identifier() const
{
    return Text(_table->identifier());
}
std::string CompendiumInfo::LocalizedName() const
{
    // The table holds only a key; the translation is looked up anew at each call.
    return ParameterLocalizationHandler::GetTranslation(NameLocalizationKey());
}
std::string CompendiumInfo::NameLocalizationKey() const
{
    return Text(_table->name());
}
std::string CompendiumInfo::Category() const
{
    return Text(_table->category());
}
std::string CompendiumInfo::RootItem() const
{
    return Text(_table->root_item());
}
}
