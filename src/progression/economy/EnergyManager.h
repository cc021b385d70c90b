#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "frame/IManager.h"
#include "progression/stats/StatRef.h"
#include "ui/binding/ObservableComponent.h"

#include <glm/vec3.hpp>
#include <string>

/// What opening and clearing things costs. It comes back over time, up to a maximum.
class EnergyManager : public ObservableComponent, public IManager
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

    void Initialize() override;

    DESCRIBE(EnergyManager, (ObservableComponent),
             (maxEnergy, energyGainPerTick, energyGainSpeed, CurrentEnergy, ActualMaxEnergy, AddEnergy))
};
