/*
 * Turns the category text of a record into the enum by the exact name of the enumerator; an
 * unmatched text throws, naming the record.
 */
#include "progression/compendium/CompendiumInfoExt.h"

#include <boost/describe/enum_from_string.hpp>

CompendiumManager::CategoryTypes CompendiumInfoExt::GetCategoryEnum(const PryxParameters::CompendiumInfo& info)
{
    CompendiumManager::CategoryTypes category;
    if (boost::describe::enum_from_string(info.Category().c_str(), category))
        return category;
    throw std::invalid_argument(
        fmt::format("The compendium has no category '{}', which {} names", info.Category(), info.Identifier()));
}
