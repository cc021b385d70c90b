/*
 * Reads what one pet level needs, shows and gives. Most values are handed on as stored; the reward
 * is the exception, being text that is parsed into an ordered dictionary.
 */
#include "params/records/PetLevelInfo.h"

#include "params/ParameterFields.h"
#include "params/StringDictParser.h"

namespace PryxParameters
{
std::string PetLevelInfo::Identifier() const
{
    return Text(_table->identifier());
}
int PetLevelInfo::FoodForNextLevel() const
{
    return _table->food_for_next_level();
}
// Hours, minutes and seconds are separate fields and nothing is carried between them: 90 minutes
// stay 90.
int PetLevelInfo::RewardHours() const
{
    return _table->reward_hours();
}
int PetLevelInfo::RewardMinutes() const
{
    return _table->reward_minutes();
}
int PetLevelInfo::RewardSeconds() const
{
    return _table->reward_seconds();
}
int PetLevelInfo::ModelIndex() const
{
    return _table->model_index();
}
std::string PetLevelInfo::NewActions(int index) const
{
    return Entry(_table->new_actions(), index);
}
int PetLevelInfo::NewActionsLength() const
{
    return Length(_table->new_actions());
}
// Parses the text anew on each call and returns a new map, so keep the result when reading several
// entries.
OrderedMap<std::string, std::string> PetLevelInfo::RewardDict() const
{
    return StringDictParser::ParseStringString(Text(_table->reward()));
}
}
