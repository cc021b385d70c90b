#include "Logged.h"
#include "app/KeptTown.h"
#include "app/migrations/Migration218To219.h"
#include "engine/content/TemplateReader.h"
#include "engine/scene/SceneSearch.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistenceManager.h"
#include "items/model/BaseItemRegistry.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/reputation/Reputation.h"

using Migrations::Migration218To219;

namespace
{
/// A town with a level "OldPark" as version 2.18 wrote it, and a game that knows the kinds of that time.
class OldTown : public KeptTown
{
protected:
    using Placed = std::multiset<std::tuple<int, int, int>>; // template, x, z

    static constexpr int soupSpawner = 143, merchant = 2053094210, foreman = 715315340, customer = 7;

    void Write(const std::vector<int>& templates, const char* parkVersion = "2.18.4")
    {
        Found();
        PersistenceManager& save = *AppInterface::PersistenceManager;
        LevelData::Items& items = save.ItemsForLevel("OldPark");
        for (const int id : templates)
        {
            const auto item = ItemData::Create(id, {50, 50}, false);
            items[item->instanceID] = item;
            if (id != soupSpawner)
                continue;
            const auto spawner = std::make_shared<CustomerSpawnerState>();
            const auto waiting = ItemData::Create(customer, {51, 50}, false);
            items[spawner->currentCustomerID = waiting->instanceID] = waiting;
            spawner->currentCustomerIndex = 4;
            item->componentData["CustomerSpawnerScript"] = spawner;
        }
        for (const auto& [level, version] : {std::pair("OldPark", parkVersion), {"OldMountains", "2.18.4"}})
        {
            save.LevelWasInitialized(level);
            save.GetLevelData(level).savedGameDataVersion = version;
            save.SetLevelDirty(level);
        }
        save.SetFakeSaveDataVersion("2.18.4");
    }

    void Update(const std::function<void(Migration218To219&)>& change = {})
    {
        game.reset();
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        Scene::FindFirst<PersistenceManager>()->compatibleVersions.push_back("2.18.4");
        Migration218To219& migration = *Scene::FindFirst<Migration218To219>();
        park.SetName("OldPark");
        mountains.SetName("OldMountains");
        migration.homeLevelManifestEntry = &park;
        migration.exp10ManifestEntry = &mountains;
        AddKinds(migration);
        if (change)
            change(migration);
        game->Wait(2);
        ASSERT_TRUE(GameLevel::Current);
    }

    static void AddKinds(const Migration218To219& migration)
    {
        std::set<int> ids;
        for (const auto& truck : migration.FoodTruckMigrations)
            ids.insert({truck.truckArea1UniqueId, truck.truckArea2UniqueId, truck.truckArea3UniqueId,
                        truck.truckArea4UniqueId});
        for (const auto& row : migration.ItemMigrations)
            ids.insert(row.newUniqueIds.begin(), row.newUniqueIds.end());
        BaseItemRegistry& registry = *ItemFactory::GetBaseItemRegistry();
        registry.AllBaseItems();
        for (const int id : ids)
        {
            const std::string name = fmt::format("Old{}", id);
            auto* kind =
                TemplateReader::Read("Tests/" + name, name, {{"extends", "@Items/Tree"}}).Find<BaseItemScript>();
            kind->uniqueId = id;
            registry.allBaseItems.emplace_back(kind);
        }
    }

    static Placed Park()
    {
        Placed placed;
        for (const auto& [id, item] : AppInterface::PersistenceManager->ItemsForLevel("OldPark"))
            placed.emplace(item->templateID, item->positionX, item->positionZ);
        return placed;
    }
    static std::string Version(const char* level)
    {
        return AppInterface::PersistenceManager->GetLevelData(level).savedGameDataVersion;
    }
    static bool IsKnown(int id) { return AppInterface::CompendiumManager->IsItemUnlocked(id); }

    SceneManifestEntry park, mountains;
};
}

TEST_F(OldTown, TheParkIsRebuiltOnce)
{
    Write({soupSpawner,                                          // soup: all repaired, a customer waits
           691385793,   427,        1195034540,                  // chocolate: all broken
           1835890334,  328563516,  1617281573, 64,         384, // ice cream: the last stage, with truck and cook
           400105912,   418852466,  1169319387,                  // smoothie: a mixture that is no stage
           1557819700,                                           // the extra floor
           2095057340,  1919456235, 1927284163,                  // fire pit: rows 1 and 2 fit
           789511883,   1509544199, 7032289,    1320148818,      // picnic tables: the same
           foreman});
    const Logged logged(LogLevel::Error);
    Update();
    const Placed rebuilt{{soupSpawner, 9, -5}, {691385793, 9, -15},    {2031491960, -3, -5}, {64, -2, -7},
                         {384, -2, -4},        {1557819700, -17, -23}, {971665518, -27, -1}, {1287014947, -6, 1},
                         {346, -3, 1},         {346, -9, 1},           {merchant, 1, -18},   {foreman, 8, 5}};
    EXPECT_EQ(Park(), rebuilt);
    EXPECT_TRUE(IsKnown(211415239) && IsKnown(798456757) && IsKnown(1192627407));
    EXPECT_FALSE(IsKnown(merchant) || IsKnown(2063373140));
    Reputation& reputation = *Scene::FindFirst<Migration218To219>()->exp10Reputation;
    EXPECT_EQ(reputation.MutableValue(), reputation.maxValue);

    Update([](Migration218To219& migration) { migration.ItemMigrations.back().newPositions = {{0, 0}}; });
    EXPECT_EQ(Park(), rebuilt);
    EXPECT_EQ(Version("OldPark") + " " + Version("OldMountains"), "2.19 2.19");
    const auto& spawner = AppInterface::PersistenceManager->ItemsForLevel("OldPark").begin()->second->componentData;
    const auto& state = dynamic_cast<CustomerSpawnerState&>(*spawner.begin()->second);
    EXPECT_EQ(state.currentCustomerID, -1);
    EXPECT_EQ(state.currentCustomerIndex, 3);
    EXPECT_EQ(logged.Count("exist"), 0) << logged.Text();
}

TEST_F(OldTown, AParkThatIsRebuiltAlreadyLosesNothing)
{
    Write({691385793, merchant}, "2.19");
    Update();
    EXPECT_EQ(Park(), (Placed{{691385793, 50, 50}, {merchant, 50, 50}, {foreman, 8, 5}}));
    EXPECT_EQ(Version("OldMountains"), "2.19");
}

TEST_F(OldTown, AMigrationThatFailsLeavesTheSaveForTheNextStart)
{
    Write({691385793, 427, 1195034540});
    const Placed before = Park();
    const Logged logged;
    const auto breaking = Log::Listen(
        [](const LogEntry& entry)
        {
            if (entry.message.find("mismatched new IDs") != std::string::npos) // in the middle of the park
                Scene::FindFirst<Migration218To219>()->homeLevelManifestEntry = nullptr;
        });
    Update([](Migration218To219& migration) { migration.ItemMigrations.back().newPositions.clear(); });
    EXPECT_TRUE(logged.Has("The town could not be moved forward")) << logged.Text();
    EXPECT_EQ(Park(), before);
    EXPECT_EQ(Version("OldPark") + " " + Version("OldMountains"), "2.18.4 2.18.4");

    Update();
    EXPECT_EQ(Park(), (Placed{{691385793, 9, -15}, {merchant, 1, -18}, {foreman, 8, 5}}));
}

TEST_F(OldTown, ATownOfOursIsLeftAlone)
{
    Found();
    Open();
    EXPECT_FALSE(Scene::FindFirst<Migration218To219>()->CanRunMigration());
    EXPECT_EQ(Version("Home"), FENWOBLE_VERSION);
    EXPECT_THAT(AppInterface::PersistenceManager->ValidLevels(), testing::Not(testing::Contains("Expedition2")));
}
