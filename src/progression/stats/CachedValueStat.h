#pragma once

#include "progression/stats/Stat.h"

namespace Stats
{
/// A stat that is worked out from others. Not all of them tell when they change, so every read works it out anew.
class CachedValueStat : public Stat
{
public:
    float Value() const final { return ComputedValueNonCached(); }

    DESCRIBE(CachedValueStat, (Stat), ())

private:
    virtual float ComputedValueNonCached() const = 0;
};
}
