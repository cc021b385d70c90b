/*
 * Brings a save from 2.18 to 2.19. CanRunMigration decides by the versions stored with the home
 * level and expedition 10. RunMigration then fills the reputation, has ParkRebuild lay out a copy
 * of the park's items, and at last puts that copy into the save, stamps the levels and stores it.
 * Between the steps it waits for the end of a frame, after setting the text of the loading screen.
 */
#include "app/migrations/Migration218To219.h"

#include "app/migrations/ParkRebuild.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "quests/QuestManager.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(Migrations::Migration218To219)

using namespace Migrations;

namespace
{
/// Asks without making a record for a level that has none.
bool WasVisited(const std::string& level)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    return save.ValidLevels().contains(level) && save.IsLevelInitialized(level);
}

bool NeedsMigration(const SceneManifestEntry& level)
{
    // The visit is asked first, so that GetLevelData is not called for a level without a record.
    // The prefix also takes in versions such as "2.18.3".
    return WasVisited(level.LevelIdentifier()) &&
           AppInterface::PersistenceManager->GetLevelData(level.LevelIdentifier())
               .savedGameDataVersion.starts_with(Migration218To219::SourceVersionPrefix);
}

void StampVisitedLevels()
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    // Stamps every visited level, not only the two that are looked at. "2.19" no longer starts
    // with "2.18", so CanRunMigration then answers no.
    for (const std::string& level : save.ValidLevels())
        if (WasVisited(level))
        {
            save.GetLevelData(level).savedGameDataVersion = Migration218To219::TargetVersion;
            save.SetLevelDirty(level);
        }
}
}

bool Migration218To219::CanRunMigration()
{
    // The references are tested before NeedsMigration follows them. RunMigration relies on these
    // tests too and does not repeat them. One old level of the two is enough to start it.
    if (!homeLevelManifestEntry)
        Log::Error("Missing home level scene manifest entry for migration");
    else if (!exp10ManifestEntry)
        Log::Error("Missing expedition 10 scene manifest entry for migration");
    else if (!exp10Reputation)
        Log::Error("Missing expedition 10 reputation asset for migration");
    else
        return NeedsMigration(*homeLevelManifestEntry) || NeedsMigration(*exp10ManifestEntry);
    return false;
}

/// The save is touched in the last step only, all at once: what fails or is killed before can be done again.
Routine Migration218To219::RunMigration()
{
    AppInterface::UIManager->UpdateLoadingScreen("Exploring snow-capped mountains...");
    co_await EndOfFrame();

    if (WasVisited(exp10ManifestEntry->LevelIdentifier()))
        FillReputation();
    AppInterface::UIManager->UpdateLoadingScreen("Cleaning up food truck park...");
    co_await EndOfFrame();

    // Stays empty when the home level was never visited, and its items are then left alone.
    std::optional<LevelData::Items> park;
    if (WasVisited(homeLevelManifestEntry->LevelIdentifier()))
        park = RebuildPark();
    AppInterface::UIManager->UpdateLoadingScreen("Starting a travel journal...");
    co_await EndOfFrame();

    // The new items go in before the stamp, and both before DoSave, so the stored version and the
    // stored park belong together.
    if (park)
        AppInterface::PersistenceManager->ItemsForLevel(homeLevelManifestEntry->LevelIdentifier()) = std::move(*park);
    StampVisitedLevels();
    AppInterface::PersistenceManager->DoSave();
    co_await EndOfFrame();
}

void Migration218To219::FillReputation() const
{
    // Sets the registered reputation to its maximum, whatever it was before. Without one it only
    // logs, and the migration goes on.
    if (Reputation* reputation = AppInterface::ReputationManager->FindRegisteredReputation(exp10Reputation))
        reputation->SetMutableValue(reputation->maxValue);
    else
        Log::Error("Unable to find registered reputation {} for migration", exp10Reputation->Name());
}

LevelData::Items Migration218To219::RebuildPark() const
{
    ParkRebuild park(AppInterface::PersistenceManager->ItemsForLevel(homeLevelManifestEntry->LevelIdentifier()));
    park.SendCustomersAway();
    // If only expedition 10 is still old, the home level counts as rebuilt and its broken floors
    // are not discarded.
    for (const FoodTruckMigration& truck : FoodTruckMigrations)
        park.Migrate(truck, !NeedsMigration(*homeLevelManifestEntry));
    park.Migrate(ItemMigrations);
    // Must come after both Migrate calls, since only then is it known which old items were moved
    // and so stay.
    park.RemoveOldItems();

    if (AppInterface::PlayerLevelManager->CurrentLevel() < gachaUnlockLevel)
        park.newItemIds.erase(gachaMerchantUniqueId);
    // Both the compendium and the quests get the ids from newItemIds, which also holds earlier
    // stages that were never placed.
    AppInterface::CompendiumManager->BulkGainedItems({park.newItemIds.begin(), park.newItemIds.end()});
    for (const int id : park.newItemIds)
        AppInterface::QuestManager->TryUnlockQuestsForPrereqItem(id);
    return std::move(park.items);
}
