/*
 * Gives a draw's bucket its read access: plain values come straight from the record's table,
 * strings go through Text and the item list through Entry and Length. Nothing is stored between
 * calls.
 */
#include "params/records/GachaBucketInfo.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
std::string GachaBucketInfo::Identifier() const
{
    return Text(_table->identifier());
}
std::string GachaBucketInfo::DisplayName() const
{
    return Text(_table->display_name());
}
bool GachaBucketInfo::DiscoveredOnly() const
{
    return _table->discovered_only();
}
// The index goes on to Entry unchecked; take its upper limit from ItemsLength, which reads the
// same list.
std::string GachaBucketInfo::Items(int index) const
{
    return Entry(_table->items(), index);
}
int GachaBucketInfo::ItemsLength() const
{
    return Length(_table->items());
}
int GachaBucketInfo::GuaranteedPerMultiPull() const
{
    return _table->guaranteed_per_multi_pull();
}
}
