#pragma once

#include "backend/services/state/IQSPersistedObject.h"
#include "progression/stats/Stat.h"

namespace Stats
{
/// A whole number that the game state keeps under the stat's name.
class MutableValueStat final : public Stat, public IQSPersistedObject
{
public:
    int defaultValue = 0; // stored when the stat is read for the first time

    std::string ID() const override { return Name(); }
    float Value() const override { return float(MutableValue()); }
    int MutableValue() const;
    void SetMutableValue(int value);

    DESCRIBE(MutableValueStat, (Stat), (defaultValue, MutableValue, SetMutableValue))

private:
    void EnsureLoaded() const;

    mutable int _value = 0;
    mutable bool _isLoaded = false;
};
}
