/*
 * Reads a prize draw's fields from its table, for single and multiple pulls alike, and does no
 * counting or timing itself.
 */
#include "params/records/GachaBannerInfo.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
std::string GachaBannerInfo::Identifier() const
{
    return Text(_table->identifier());
}
std::string GachaBannerInfo::DisplayName() const
{
    return Text(_table->display_name());
}
std::string GachaBannerInfo::MultiDisplayName() const
{
    return Text(_table->multi_display_name());
}
std::string GachaBannerInfo::Cost() const
{
    return Text(_table->cost());
}
std::string GachaBannerInfo::MultiCost() const
{
    return Text(_table->multi_cost());
}
int GachaBannerInfo::MultiPullCount() const
{
    return _table->multi_pull_count();
}
// Handed on as text, like the cooldown below; whoever needs a duration must parse it.
std::string GachaBannerInfo::FreePullResetDHM() const
{
    return Text(_table->free_pull_reset_dhm());
}
int GachaBannerInfo::FreePullCount() const
{
    return _table->free_pull_count();
}
std::string GachaBannerInfo::FreePullCooldownDHM() const
{
    return Text(_table->free_pull_cooldown_dhm());
}
// Gives one entry of a list; BucketsLength reads the same list, so the two agree.
std::string GachaBannerInfo::Buckets(int index) const
{
    return Entry(_table->buckets(), index);
}
int GachaBannerInfo::BucketsLength() const
{
    return Length(_table->buckets());
}
}
