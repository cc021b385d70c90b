#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"
#include "engine/core/RetryPause.h"

#include <vector>

namespace Purchasing
{
struct Reward;
}

/// The model "PlayerLevel".
struct PlayerLevelState
{
    int currentLevel = 1;
    int currentExperience = 0;
    int unpaidLevels = 0; // the last ones

    DESCRIBE(PlayerLevelState, (), (currentLevel, currentExperience, unpaidLevels))
};

/// The player's level and the experience within it. Levels rise when the bar on the HUD is full, not before.
class PlayerLevelManager : public QSPersistedManager<PlayerLevelState>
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
    bool HasLevelUpReward() const;
    /// The one that the player had before the rewards that wait.
    int LastPaidLevel() const;
    /// For all levels left since the last call. Whoever takes it pays it.
    Purchasing::Reward TakeLevelUpReward();

    DESCRIBE(PlayerLevelManager, (ObservableComponent),
             (CurrentLevel, CurrentExperience, ExpToNextLevel, GainExp, LevelUp))

private:
    std::string StateModelName() const override { return "PlayerLevel"; }
    bool ShouldAutoUpdateState() const override { return false; }
    void OnFrame() override;
    bool IsNextLevelReached() const;

    mutable std::vector<int> _cachedLevelExpCosts;
    RetryPause _levelUpPause;
};
