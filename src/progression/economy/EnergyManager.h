#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/RetryPause.h"
#include "progression/stats/StatRef.h"

#include <glm/vec3.hpp>
#include <string>

struct EnergyState;

/// What opening and clearing things costs. It comes back over time, up to a maximum.
class EnergyManager : public QSPersistedManager<EnergyState>
{
public:
    Stats::StatRef maxEnergy = Stats::StatRef::WithConst(80);
    int energyGainPerTick = 1;
    glm::ivec3 energyGainHMS{0, 5, 0};
    Stats::StatRef energyGainSpeed = Stats::StatRef::One(); // twice the speed is half the wait

    Event<int, int> EnergyChanged; // the old amount and the new one

    int CurrentEnergy() const;
    int ActualMaxEnergy() const { return maxEnergy.IntValue(); }
    TimeSpan ActualEnergyGainTime() const;
    int SecondsPerEnergyGain() const;
    TimeSpan TimeUntilFull() const;
    /// Until the next gain: "4:07"; empty when it is due.
    const std::string& GetFormattedTimeRemaining() const;

    void AddEnergy(int amount);
    /// Whoever consumes tests CurrentEnergy first, in the same call.
    void ConsumeEnergy(int amount);

    DESCRIBE(EnergyManager, (ObservableComponent),
             (maxEnergy, energyGainPerTick, energyGainHMS, energyGainSpeed, CurrentEnergy, ActualMaxEnergy, AddEnergy))

private:
    std::string StateModelName() const override { return "Energy"; }
    void DidUpdateState(const EnergyState& old, const EnergyState& now) override;
    void OnFrame() override;
    DateTime NextGainTime() const;

    RetryPause _regenerationPause;
    mutable int _prevTotalSeconds = -1;
    mutable std::string _cachedTimeRemaining;
};
