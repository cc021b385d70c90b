/*
 * Lets a field hold either a fixed number or a reference to a stat, with reads and change events
 * going to the stat when one is set.
 */
#include "progression/stats/StatRef.h"

#include "engine/core/JsonValues.h"
#include "engine/core/Rounding.h"
#include "progression/stats/Stat.h"

using namespace Stats;

StatRef StatRef::WithConst(float value)
{
    StatRef made;
    made.constValue = value;
    return made;
}

float StatRef::Value() const
{
    return statValue ? statValue->Value() : constValue;
}

int StatRef::IntValue() const
{
    return ToNearest(Value());
}

Event<>* StatRef::ValueChanged()
{
    // With no event to give, AddValueChanged and RemoveValueChanged do nothing.
    return statValue ? statValue->ValueChanged() : nullptr;
}

void StatRef::Read(const Json& json, JsonReader& reader)
{
    *this = {};
    // The reset above matters here: a stat left from before would win over the new number.
    if (json.is_number())
        ReadJson(json, constValue, reader);
    else
        ReadJson(json, statValue, reader);
}

void StatRef::Write(Json& json) const
{
    json = Value();
}
