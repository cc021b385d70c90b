#pragma once

#include "engine/core/Event.h"
#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

#include <vector>

namespace Purchasing
{
struct Reward;
}

/// The player's level and the experience within it. Levels rise when the bar on the HUD is full, not before.
class PlayerLevelManager : public ObservableComponent, public IManager
{
public:
    Event<> LeveledUp;
    Event<int> ExpGained;

    int CurrentLevel() const;
    int CurrentExperience() const;
    int ExpToNextLevel() const;
    int ExpPerMerge() const;
    const std::vector<int>& LevelExpCosts() const;

    void GainExp(int expValue);
    void LevelUp();

    // What leaving a level earns.
    int CoinsFromLevelUp(int previousLevel) const;
    int EnergyFromLevelUp(int previousLevel) const;
    int GemsFromLevelUp(int previousLevel) const;
    /// For all levels gained on the way from one to the other.
    Purchasing::Reward RewardFromLevelUps(int previousLevel, int newLevel) const;

    void Initialize() override;

    DESCRIBE(PlayerLevelManager, (ObservableComponent),
             (CurrentLevel, CurrentExperience, ExpToNextLevel, GainExp, LevelUp))
};
