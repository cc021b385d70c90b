/*
 * Reads the gem and timer settings from their table, with numbers passed on as stored.
 */
#include "params/records/CurrencyManagerParameters.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
float CurrencyManagerParameters::GemsToGold() const
{
    return _table->gems_to_gold();
}
int CurrencyManagerParameters::StartingGems() const
{
    return _table->starting_gems();
}
glm::ivec3 CurrencyManagerParameters::FreeExpediteTimeHMS() const
{
    // Not carried over: 0, 90, 0 stays ninety minutes, so add up x * 3600 + y * 60 + z, here 5400
    // seconds.
    return {_table->free_expedite_hours(), _table->free_expedite_minutes(), _table->free_expedite_seconds()};
}
std::string CurrencyManagerParameters::ExpediteTimeCostBuckets(int index) const
{
    return Entry(_table->expedite_time_cost_buckets(), index);
}
int CurrencyManagerParameters::ExpediteTimeCostBucketsLength() const
{
    return Length(_table->expedite_time_cost_buckets());
}
// Has its own length; nothing here ensures that it matches the buckets.
float CurrencyManagerParameters::ExpediteTimeCosts(int index) const
{
    return Entry(_table->expedite_time_costs(), index);
}
int CurrencyManagerParameters::ExpediteTimeCostsLength() const
{
    return Length(_table->expedite_time_costs());
}
}
