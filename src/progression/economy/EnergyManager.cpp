/*
 * Keeps the player's energy and the time of the next gain in a persisted state. Spending, adding
 * and regenerating all go through actions, and DidUpdateState tells listeners once the amount
 * differs. OnFrame watches the clock and asks for a gain when one is due and the energy is below
 * its maximum. The length of a gain comes from ActualEnergyGainTime, on which the countdown, the
 * time until full and the actions all rest.
 */
#include "progression/economy/EnergyManager.h"

#include "engine/core/Hms.h"
#include "engine/core/Rounding.h"
#include "frame/time/GameTime.h"

struct EnergyState
{
    int currentEnergy = 0;
    std::int64_t nextGainTs = 0;

    DESCRIBE(EnergyState, (), (currentEnergy, nextGainTs))
};

REGISTER_TYPE(EnergyState)
REGISTER_TYPE(EnergyManager)

int EnergyManager::CurrentEnergy() const
{
    return InternalState().currentEnergy;
}

TimeSpan EnergyManager::ActualEnergyGainTime() const
{
    const float speed = energyGainSpeed.Value();
    // A speed of 2 turns five minutes into two and a half. A speed of 0 or less counts as 1, which
    // also keeps the division valid.
    return {ToWhole<std::int64_t>(float(FromHMS(energyGainHMS).ticks) / (speed > 0 ? speed : 1))};
}

int EnergyManager::SecondsPerEnergyGain() const
{
    return ToWhole(ActualEnergyGainTime().TotalSeconds());
}

DateTime EnergyManager::NextGainTime() const
{
    return HasState() ? GameTime::ToDateTime(InternalState().nextGainTs) : DateTime();
}

TimeSpan EnergyManager::TimeUntilFull() const
{
    const int missing = ActualMaxEnergy() - CurrentEnergy();
    if (missing <= 0)
        return {};
    const int gain = std::max(1, energyGainPerTick);
    // The next gain has its own time, so only those after it cost a full wait. With 7 missing and
    // 3 per gain, (7 - 1) / 3 = 2 more follow the next one; with 6 missing it is 1.
    const int gainsAfterTheNext = (missing - 1) / gain;
    return NextGainTime() - GameTime::Now() + TimeSpan{ActualEnergyGainTime().ticks * gainsAfterTheNext};
}

const std::string& EnergyManager::GetFormattedTimeRemaining() const
{
    const int seconds = ToWhole((NextGainTime() - GameTime::Now()).TotalSeconds());
    // The text is built anew only when the second changes. The initial -1 does no harm: the cache
    // starts empty, and that is the right text for a gain that is overdue.
    if (seconds == _prevTotalSeconds)
        return _cachedTimeRemaining;
    _prevTotalSeconds = seconds;

    if (seconds >= 3600)
        _cachedTimeRemaining = fmt::format("{}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    else if (seconds > 0)
        _cachedTimeRemaining = fmt::format("{}:{:02}", seconds / 60, seconds % 60);
    else
        _cachedTimeRemaining.clear();
    return _cachedTimeRemaining;
}

void EnergyManager::AddEnergy(int amount)
{
    DoAction("AddEnergyAction", {{"amount", amount}});
}

void EnergyManager::ConsumeEnergy(int amount)
{
    DoAction("ConsumeEnergyAction", {{"amount", amount},
                                     {"currentTs", GameTime::EpochNow()},
                                     {"secondsUntilNextEnergyGain", SecondsPerEnergyGain()},
                                     {"maxEnergy", ActualMaxEnergy()}});
}

void EnergyManager::DidUpdateState(const EnergyState& old, const EnergyState& now)
{
    // An update that moves only nextGainTs is not announced.
    if (old.currentEnergy == now.currentEnergy)
        return;
    EnergyChanged.Raise(old.currentEnergy, now.currentEnergy);
    RaisePropertyChanged("CurrentEnergy");
}

void EnergyManager::OnFrame()
{
    if (!HasState() || !_regenerationPause.IsOver() || CurrentEnergy() >= ActualMaxEnergy())
        return;
    const DateTime now = GameTime::Now();
    const TimeSpan wait = NextGainTime() - now; // more than one gain's is the work of a wrong clock
    // Holds back only while the gain lies ahead by no more than one interval. At 300 seconds per
    // gain, 120 seconds left returns here, while 0 or 400 goes on to the action.
    if (wait > TimeSpan() && wait <= TimeSpan::FromSeconds(std::max(1, SecondsPerEnergyGain())))
        return;
    // Begun before the action, so that the next frames do not repeat the request while the pause
    // runs.
    _regenerationPause.Begin();
    DoAction("RegenerateEnergyAction", {{"currentTs", GameTime::ToEpoch(now)},
                                        {"secondsUntilNextEnergyGain", SecondsPerEnergyGain()},
                                        {"maxEnergy", ActualMaxEnergy()},
                                        {"energyPerGain", energyGainPerTick}});
}
