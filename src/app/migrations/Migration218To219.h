#pragma once

#include "app/migrations/ClientMigration.h"
#include "app/migrations/ParkTables.h"
#include "frame/save/SaveRecords.h"

class Reputation;
class SceneManifestEntry;

namespace Migrations
{
/// For saves of version 2.18: the food-truck park is laid out anew, and who has been to the mountains is known there.
class Migration218To219 : public ClientMigration
{
public:
    static constexpr const char* SourceVersionPrefix = "2.18";
    static constexpr const char* TargetVersion = "2.19";

    Ref<SceneManifestEntry> homeLevelManifestEntry, exp10ManifestEntry;
    Ref<Reputation> exp10Reputation;
    int gachaUnlockLevel = 0; // below it the merchant is placed, but not yet known
    int gachaMerchantUniqueId = 0;
    std::vector<FoodTruckMigration> FoodTruckMigrations;
    std::vector<ItemMigration> ItemMigrations;

    bool CanRunMigration() override;
    Routine RunMigration() override;

    DESCRIBE(Migration218To219, (ClientMigration),
             (homeLevelManifestEntry, exp10ManifestEntry, exp10Reputation, gachaUnlockLevel, gachaMerchantUniqueId,
              FoodTruckMigrations, ItemMigrations))

private:
    void FillReputation() const;
    LevelData::Items RebuildPark() const;
};
}
