/*
 * Holds a local copy of a number that PlayerStatsManager stores. The first read after the manager
 * exists fetches it; before that, reads give the default and writes are dropped.
 */
#include "progression/stats/MutableValueStat.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "progression/stats/PlayerStatsManager.h"

REGISTER_TYPE(Stats::MutableValueStat)

using namespace Stats;

void MutableValueStat::EnsureLoaded() const
{
    if (_isLoaded || !AppInterface::PlayerStatsManager)
        return;
    // Set before the event, so that a listener reading the value does not load again.
    _isLoaded = true;
    _value = AppInterface::PlayerStatsManager->GetMutableValueStat(ID(), defaultValue);
    InvokeValueChanged();
}

int MutableValueStat::MutableValue() const
{
    EnsureLoaded();
    return _isLoaded ? _value : defaultValue;
}

void MutableValueStat::SetMutableValue(int value)
{
    // MutableValue() must run first: it may load the stat and so set _isLoaded.
    if (value == MutableValue() || !_isLoaded)
        return;
    AppInterface::PlayerStatsManager->SetMutableValueStat(ID(), value);
    _value = AppInterface::PlayerStatsManager->GetMutableValueStat(ID(), 0);
    InvokeValueChanged();
}
