/*
 * Holds the identifiers of the unlocked levels as persisted state, which UnlockLevel adds to
 * through an action and IsLevelUnlocked searches.
 */
#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"

class SceneManifestEntry;

struct LevelUnlockState
{
    // Home needn't be in here, since IsLevelUnlocked grants it without a look at the list.
    std::vector<std::string> unlockedLevels;

    DESCRIBE(LevelUnlockState, (), (unlockedLevels))
};

/// Knows to which levels the player may travel.
class LevelUnlockManager : public QSPersistedManager<LevelUnlockState>
{
public:
    Event<const std::string&> LevelUnlocked; // its identifier

    const std::vector<std::string>& UnlockedLevels() const { return InternalState().unlockedLevels; }
    /// Home always is.
    bool IsLevelUnlocked(const std::string& levelIdentifier) const;
    void UnlockLevel(const SceneManifestEntry& level);
    // An identifier without a manifest entry is logged as an error and unlocks nothing.
    void UnlockLevel(const std::string& levelIdentifier);

    DESCRIBE(LevelUnlockManager, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "GameLevelUnlock"; }
    bool ShouldAutoUpdateState() const override { return false; }
};
