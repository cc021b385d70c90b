/*
 * Checks what a town's folder holds when the game stops without closing. A disabled test serves as
 * the body of a child process that carries cheese to and fro without end; a second test starts it
 * through Victim, lets it go after a random delay, reopens the same folder and compares the number
 * of pieces with that before. The last test plays the tutorial in this process and, after frames
 * that wrote to the database, compares level files and stored models with what the game has in
 * memory.
 */
#include "Player.h"
#include "app/KeptTown.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/DataStore.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Types.h"
#include "frame/Victim.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Storable.h"

#include <random>
#include <regex>
#include <sqlite3.h>

using KilledTown = KeptTown;

/// The process that is killed: it carries cheese between board and pantry, at a quick player's pace.
TEST_F(KilledTown, DISABLED_CarriesCheeseForEver)
{
    folder = Victim::Folder();
    Open();
    AppInterface::PersistenceManager->DoSave();
    // The parent waits for this file. It is written after opening and saving, so that the stop
    // falls into the carrying and not into the loading.
    Files::Write(folder / "playing", "");
    GroundManager& ground = *GameLevel::Current->Ground;
    const int cheese = Kind("Cheese").uniqueId;
    while (true)
    {
        // The fuller side gives: 5 on the board against 3 in the pantry stores one, 4 against 4
        // takes one out. The pantry gives up its piece only if AddItem returned an item.
        if (OnBoard("Cheese") > InPantry("Cheese"))
            ground.GetItemsWithId(cheese, true).front()->Find<Storable>()->DidTapItemUi();
        else if (ground.AddItem(cheese))
            AppInterface::StoredItemManager->RemoveItemID(cheese, 1);
        // Fifteen frames with 16 ms of sleep each make about a quarter of a second between moves,
        // in game time as in real time.
        for (int frame = 0; frame < 15; ++frame)
        {
            game->Wait(1.f / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    }
}

/// FENWOBLE_KILLS=200 makes a figure of it.
TEST_F(KilledTown, TheStoresDifferByTheMoveThatWasUnderWayAtMost)
{
    const int kills = std::getenv("FENWOBLE_KILLS") ? std::atoi(std::getenv("FENWOBLE_KILLS")) : 6;
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 8);
    std::mt19937 chance(7);
    int apart = 0;
    std::set<int> onBoard;
    for (int i = 0; i < kills; ++i)
    {
        // A stop may have cost a piece: 4 on the board and 3 in the pantry get one more. A surplus
        // stays, as the count to compare with is taken afterwards.
        if (const int missing = 8 - OnBoard("Cheese") - InPantry("Cheese"); missing > 0)
            AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, missing);
        const int before = OnBoard("Cheese") + InPantry("Cheese");
        // A folder takes one game at a time, so this one has to close before the victim opens it.
        game.reset();
        {
            const Victim victim("KilledTown.DISABLED_*", folder);
            // remove() returns true once the file was there, and so also clears the signal for the
            // next round.
            ASSERT_TRUE(victim.WaitUntil([&] { return std::filesystem::remove(folder / "playing"); }));
            std::this_thread::sleep_for(std::chrono::milliseconds(chance() % 750));
        }
        Open();
        // A move changes both stores. A stop between the two changes may leave a piece in neither
        // or in both, so 8 may become 7 or 9.
        const int difference = std::abs(OnBoard("Cheese") + InPantry("Cheese") - before);
        EXPECT_LE(difference, 1);
        apart += difference;
        onBoard.insert(OnBoard("Cheese"));
    }
    EXPECT_GT(*onBoard.rbegin(), 0) << "The victim has carried nothing";
    fmt::print("{} of {} kills left the stores one move apart\n", apart, kills);
}

namespace
{
/// What a killed game would find of one save file, and what the game holds, as text.
template<class Record>
std::pair<std::string, std::string> BothOf(const SaveReading<Record>& stored, const Record& held)
{
    const auto textOf = [](const Record& record)
    {
        Json json;
        WriteObject(record, json);
        // The second parse sorts the keys, so their order can't make a difference; dump(1) gives
        // each member its own line, which is where the pattern below stops.
        const nlohmann::json sorted = nlohmann::json::parse(json.dump());
        // A full plant goes on without telling.
        return std::regex_replace(sorted.dump(1), std::regex("\"nextCollectionTimeUTC\": .*"), "");
    };
    // A record that couldn't be read becomes an empty text, which never equals the held one and so
    // fails the comparison.
    return {stored.record ? textOf(*stored.record) : "", textOf(held)};
}

// Model keys end with the user's id and ":main". Entries with another ending are passed over; what
// precedes the ending leads to the name under which the DataManager holds the model.
void ExpectWhatTheGameHolds()
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    SaveFolder folder(save.GameDataDirectoryPath(), save.gameDataFile);
    for (const std::string& level : save.ValidLevels())
    {
        const auto [stored, held] = BothOf(folder.ReadLevel(level), save.GetLevelData(level));
        EXPECT_EQ(stored, held);
    }
    const std::string player = ":" + QSConfigs::UserId() + ":main";
    for (const auto& [key, model] : PersistentDictionary("GameState.db", "models").Entries())
        if (key.ends_with(player))
        {
            const std::string name = DataStore::GetModelName(key.substr(0, key.size() - player.size()));
            EXPECT_EQ(JsonData::Parse(model).ToJson(), AppInterface::DataManager->GetModel(name).ToJson()) << name;
        }
}
}

TEST_F(KilledTown, FindsAfterEachFrameWhatTheGameHolds)
{
    Open();
    // sqlite3_total_changes counts for one connection, so this relies on Open giving the one that
    // the game writes with.
    const auto database = DataBase::Open("GameState.db");
    int written = sqlite3_total_changes(database->connection.get()), frames = 0;
    game->afterFrame = [&]
    {
        if (std::exchange(written, sqlite3_total_changes(database->connection.get())) == written || HasFailure())
            return;
        ExpectWhatTheGameHolds();
        ++frames;
    };
    Player player(*game);
    player.PlayThrough("TutorialManager");
    // The hook refers to locals of this test, which are gone before the fixture closes its game.
    game->afterFrame = nullptr;
    EXPECT_GT(frames, 50);
}
