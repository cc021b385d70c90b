/*
 * Reads a repair task from its table: the numbers come back as stored, without a check of their
 * range, and the strings through Text.
 */
#include "params/records/ForemanTaskInfo.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
std::string ForemanTaskInfo::Identifier() const
{
    return Text(_table->identifier());
}
int ForemanTaskInfo::OffsetX() const
{
    return _table->offset_x();
}
int ForemanTaskInfo::OffsetZ() const
{
    return _table->offset_z();
}
int ForemanTaskInfo::Group() const
{
    return _table->group();
}
std::string ForemanTaskInfo::GrandOpeningVisualsParent() const
{
    return Text(_table->grand_opening_visuals_parent());
}
}
