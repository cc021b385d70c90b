/*
 * Reads the settings for asking for a rating: an interval in days and a list of quests, both
 * handed on as stored.
 */
#include "params/records/RateOurAppParameters.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
// A float, so parts of a day can be stored: 0.5 is twelve hours.
float RateOurAppParameters::DaysBetweenAsks() const
{
    return _table->days_between_asks();
}
std::string RateOurAppParameters::QuestsTriggeringRate(int index) const
{
    return Entry(_table->quests_triggering_rate(), index);
}
int RateOurAppParameters::QuestsTriggeringRateLength() const
{
    return Length(_table->quests_triggering_rate());
}
}
