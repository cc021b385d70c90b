/*
 * Answers whether a level is open and unlocks new ones. Unlocking by identifier first finds the
 * manifest entry; unlocking by entry then issues the action, tells the listeners and logs the
 * event, in that order.
 */
#include "world/travel/LevelUnlockManager.h"

#include "engine/core/Types.h"
#include "frame/levels/SceneManifest.h"
#include "reports/analytics/CustomEvents.h"

REGISTER_TYPE(LevelUnlockState)
REGISTER_TYPE(LevelUnlockManager)

bool LevelUnlockManager::IsLevelUnlocked(const std::string& levelIdentifier) const
{
    const auto& levels = UnlockedLevels();
    return levelIdentifier == SceneManifest::Instance().Home().LevelIdentifier() ||
           std::find(levels.begin(), levels.end(), levelIdentifier) != levels.end();
}

void LevelUnlockManager::UnlockLevel(const SceneManifestEntry& level)
{
    const std::string& identifier = level.LevelIdentifier();
    const auto& levels = UnlockedLevels();
    // A level already in the list ends here, so a repeated call neither raises LevelUnlocked nor
    // logs the event again.
    if (std::find(levels.begin(), levels.end(), identifier) != levels.end())
        return;
    DoAction("UnlockGameLevelAction", {{"level", identifier}});
    LevelUnlocked.Raise(identifier);
    AnalyticsEventService::CustomEvents::LogExpeditionUnlocked(level);
}

void LevelUnlockManager::UnlockLevel(const std::string& levelIdentifier)
{
    if (const SceneManifestEntry* level = SceneManifest::Instance().Find(levelIdentifier))
        UnlockLevel(*level);
    else
        Log::Error("Cannot unlock level {} with no corresponding manifest entry!", levelIdentifier);
}
