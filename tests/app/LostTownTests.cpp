/*
 * Tests what a town loses, and what the player is told, when its files are missing, damaged,
 * outdated or can't be written. The fixture can keep an undamaged copy of a played folder beside
 * the one in use; a case puts that copy back, damages some files, opens the game and looks at
 * alerts, cheese and files set aside. Cheese on the board stands for the level files and cheese in
 * the pantry for the game state database, so the two counts tell which store survived and whether
 * they still agree. Later tests cover failing writes, rewards, energy, huge numbers and the
 * versions that are accepted.
 */
#include "app/KeptTown.h"
#include "backend/services/state/PersistentDictionary.h"
#include "engine/ui/Label.h"
#include "frame/save/PersistenceManager.h"
#include "frame/save/UniqueIDManager.h"
#include "hud/CinematicMode.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

#include <linux/capability.h>
#include <regex>
#include <sqlite3.h>
#include <sys/syscall.h>

namespace
{
/// Whoever tests as root may write what is read-only, unless this thread does without that right.
class NoRightOfRoot
{
public:
    NoRightOfRoot()
    {
        // Takes the right from the effective set and leaves it in the permitted one, from which
        // the destructor can take it back. Without root the bit isn't set and nothing changes.
        Change([](auto& rights) { rights.effective &= ~(1u << CAP_DAC_OVERRIDE); });
    }
    ~NoRightOfRoot()
    {
        Change([](auto& rights) { rights.effective = rights.permitted; });
    }

private:
    // Process id 0 means the calling thread, so threads that already run keep their rights, while
    // those started later inherit the reduced ones. Version 3 splits the rights into two words of
    // 32 bits; the array needs room for both, and the right in question lies in the first.
    static void Change(const std::function<void(__user_cap_data_struct&)>& change)
    {
        __user_cap_header_struct thisThread{_LINUX_CAPABILITY_VERSION_3, 0};
        __user_cap_data_struct rights[_LINUX_CAPABILITY_U32S_3];
        syscall(SYS_capget, &thisThread, rights);
        change(rights[0]);
        syscall(SYS_capset, &thisThread, rights);
    }
};

// Works with two folders: the one the game plays in and, beside it, the one to begin again with. A
// damage is a function of the path of one file, so the same one can be applied to several.
class LostTown : public KeptTown
{
protected:
    ~LostTown() override { std::filesystem::remove_all(whole); }

    /// Ends the game and keeps what it leaves, for all cases to begin with.
    void KeepWhole()
    {
        // The game has to end first, so that it has written its last state and let go of its
        // files. The rename leaves no folder to play in; BeginWithWhole() makes it again.
        game.reset();
        std::filesystem::rename(folder, whole);
    }
    void BeginWithWhole()
    {
        // A game still running would write into the folder while it is replaced.
        game.reset();
        std::filesystem::remove_all(folder);
        std::filesystem::copy(whole, folder, std::filesystem::copy_options::recursive);
    }

    using Damage = std::function<void(const Files::Path&)>;

    // The replacement follows the rules of regex_replace: $1 is the first group and $& the whole
    // match. "$010" reads as group 01 followed by a 0, which sets the zoom to 0. A pattern that
    // isn't found leaves the text as it was, without any failure. The file must be readable.
    static Damage Replace(const std::string& pattern, const std::string& with)
    {
        return [=](const Files::Path& file)
        { Files::Write(file, std::regex_replace(*Files::Read(file), std::regex(pattern), with)); };
    }
    // Pays no heed to the path and works on the game state, so it can also be called while a game
    // is running, to change the settings of the connection they share.
    static Damage Sql(const std::string& statement)
    {
        return [=](const Files::Path&)
        {
            const auto database = DataBase::Open("GameState.db");
            ASSERT_EQ(sqlite3_exec(database->connection.get(), statement.c_str(), nullptr, nullptr, nullptr),
                      SQLITE_OK);
        };
    }
    // Puts the text in place of each entry whose key contains the name between "_" and ":",
    // whoever the user is. The entry stays in a sound database, so it is the reading of the model
    // that has to notice.
    static Damage Model(const std::string& name, const std::string& text)
    {
        return [=](const Files::Path&)
        {
            PersistentDictionary models("GameState.db", "models");
            for (const auto& [key, value] : models.Entries())
                if (key.find("_" + name + ":") != key.npos)
                    models.Set(key, text);
        };
    }

    /// The titles of the alerts that are open.
    static std::string Alerts()
    {
        // Titles are joined without anything between them. Comparing with a single title therefore
        // also proves that the alert is open just once, and an empty text that none is.
        std::string titles;
        for (IMenu* menu : AppInterface::UIManager->SystemStack()->MenuStack())
            if (const auto* alert = dynamic_cast<QuestionWindow*>(menu))
                titles += alert->titleText->text;
        return titles;
    }

    // Looks for the words in the whole path, so files inside a directory that was set aside count
    // too. The name of the test folder itself must not contain them.
    int FilesSetAside() const
    {
        return int(std::ranges::count_if(
            std::filesystem::recursive_directory_iterator(folder), [](const auto& file)
            { return std::regex_search(file.path().string(), std::regex("unreadable|damaged")); }));
    }

    // Lies beside the folder in use, so the rename stays within one file system.
    const Files::Path whole = folder.string() + "-whole";
};
}

TEST_F(LostTown, DamageCostsAsLittleAsItCanAndIsTold)
{
    const std::string main = "GameData/SaveGameNew.dat", home = main + "_LVL_Home.dat", state = "GameState.db",
                      identity = "com.tindlevark.core/userid.json";
    // The two outcomes a player is told of: the town opens with something begun anew, or it
    // doesn't open at all. An empty alert in the cases means that the loss was made good in
    // silence.
    const std::string anew = "Part of your game starts over", stopped = "Something went wrong";
    const Damage lose = [](const Files::Path& file) { std::filesystem::remove_all(file); };
    // Leaves the beginning of a JSON text that breaks off within a string; for the database it is
    // no SQLite file either.
    const Damage garble = [](const Files::Path& file) { Files::Write(file, "{\"no"); };
    // Changes one letter of the key, so the text still parses and just lacks the member. The
    // backup decides what that means: if it has the member, the file is set aside and nothing is
    // lost; if it lacks it too, the save counts as one from before an update; without a backup the
    // player is told.
    const Damage forgetPets = Replace("globalPersistedObjects", "globalPersistedObjectr");
    const Damage stepBack = Model(
        "Quest", R"({"currentQuestStates":{"GreenFingers":{"currentStep":-5}},"pastQuests":["TutorialManager"]})");
    // Puts a null into each empty list: "storedItems": [] becomes "storedItems": [null].
    const Damage carryNothing = Replace(R"(("storedItems": ?\[)\])", "$1null]");
    // Levels have their names in their file names, and 1000 letters are more than the 255 bytes
    // that Linux file systems usually allow.
    const Damage stretchHome = Replace("Home", std::string(1000, 'A'));
    // Adds a pet with the greatest int as its level. No comma follows it, so the text stays valid
    // only while the town has no pets of its own.
    const Damage growCat =
        Replace(R"("pets": ?\{)", R"($&"9":{"prefabID":29001,"instanceID":9,"levelIndex":2147483647})");
    // A link to itself gives an error when it is examined, unlike a missing file. The game must
    // stop there and not take the file for lost, since a new town might replace one that still
    // exists.
    const Damage loop = [](const Files::Path& file)
    {
        std::filesystem::remove_all(file);
        std::filesystem::create_symlink(file, file);
    };
    // One row is one damage to a fresh copy of the town. Where the alert is the one for a game
    // that stopped, the other expectations aren't looked at.
    struct
    {
        const char* name;
        std::vector<std::string> files;
        Damage damage;
        // Whether the cheese in each store survives: 1 piece on the board, 2 in the pantry.
        // Otherwise the store must hold none.
        bool keepsBoard, keepsPantry;
        std::string alert;
        // A lower bound, because one damage may set aside several files.
        int leastSetAside;
    } const cases[] = {
        {"level lost", {home}, lose, true, true, "", 0},
        {"level and backup garbled", {home, home + ".bak"}, garble, false, true, anew, 2},
        {"level not begun", {home}, Replace("\"initialized\": true", "\"initialized\": false"), true, true, "", 1},
        {"level without items", {home}, Replace("\"items\"", "\"itemr\""), true, true, "", 1},
        {"level forgotten", {main, main + ".bak"}, Replace("\"Home\"", "\"Homa\""), true, true, "", 0},
        {"no zoom", {home}, Replace("(currentZoomLevel\": ?)[0-9.]+", "$010"), true, true, "", 0},
        {"main file lost", {main}, lose, true, true, "", 0},
        {"main file without version", {main}, Replace(FENWOBLE_VERSION, ""), true, true, "", 1},
        {"pets and buttons forgotten", {main}, forgetPets, true, true, "", 1},
        {"pets and buttons forgotten by an update", {main, main + ".bak"}, forgetPets, true, true, "", 0},
        {"pets and buttons forgotten without a backup",
         {main},
         [&](const Files::Path& file)
         {
             forgetPets(file);
             // Without its backup the main file has nothing to be made good from.
             lose(file.string() + ".bak");
         },
         true,
         true,
         anew,
         1},
        {"a button of a wrong type", {main}, Replace("(\"hidden\": ?)(true|false)", "$1\"x\""), true, true, "", 1},
        {"items' states of wrong types", {home}, Replace("(\"[a-zA-Z]+\":)(true|false)", "$1\"x\""), true, true, "", 1},
        {"another version", {main, main + ".bak"}, Replace(FENWOBLE_VERSION, "0.9.0"), false, false, anew, 5},
        {"all boards lost", {"GameData"}, lose, false, false, anew, 1},
        {"identity lost", {identity}, lose, true, true, "", 0},
        {"identity garbled", {identity}, garble, true, true, "", 1},
        {"identity changed", {identity}, Replace("temp_user", "temp_usar"), true, true, "", 0},
        {"game state lost", {state}, lose, true, true, anew, 0},
        {"game state garbled", {state}, garble, true, true, anew, 1},
        {"game state emptied", {state}, [](auto& file) { Files::Write(file, ""); }, true, true, anew, 1},
        {"game state and copy lost", {state, state + ".bak"}, lose, true, false, anew, 0},
        {"quests of a wrong type", {state}, Model("Quest", R"({"pastQuests":null})"), true, true, anew, 1},
        {"no level", {state}, Model("PlayerLevel", R"({"currentLevel":"x"})"), true, true, anew, 1},
        {"a level that can't be", {state}, Model("PlayerLevel", R"({"currentLevel":-1})"), true, true, anew, 1},
        {"a level of no version", {state}, Model("PlayerLevel", R"({"currentLevel":1,"ver":""})"), true, true, anew, 1},
        {"gold of a wrong type", {state}, Model("Currency", R"({"goldAmount":null})"), true, true, anew, 0},
        {"pantry of a wrong type", {state}, Model("StoredItem", R"({"itemCounts":"x"})"), true, false, anew, 0},
        {"no current level", {state}, Model("SceneTransition", "[]"), true, true, anew, 0},
        {"a quest before its first step", {state}, stepBack, true, true, "", 0},
        {"nothing on its way home", {main, main + ".bak"}, carryNothing, true, true, "", 0},
        {"a pet of an endless level", {main, main + ".bak"}, growCat, true, true, "", 0},
        {"a level with an endless name", {main, main + ".bak"}, stretchHome, true, true, "", 0},
        {"game state can only be read",
         {state},
         [](auto& file) { permissions(file, std::filesystem::perms::owner_read); },
         false,
         false,
         stopped,
         0},
        {"main file can't be examined", {main}, loop, false, false, stopped, 0},
        {"level can't be examined", {home}, loop, false, false, stopped, 0},
        {"identity can't be examined", {identity}, loop, false, false, stopped, 0},
    };

    // Has to last for the whole test: root could write the read-only database, and that case would
    // open the town. It comes before Found() so that threads started by the game inherit the
    // missing right.
    const NoRightOfRoot likeAnyPlayer;
    Found();
    // Taken from the newest item. Ids given out after a damage must be greater, or two items of a
    // surviving board would share one.
    const std::int64_t lastId = GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId)->ItemData()->instanceID;
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 2);
    KeepWhole();
    for (const auto& damaged : cases)
    {
        SCOPED_TRACE(damaged.name);
        // Each case starts from the same undamaged town, so damages don't add up.
        BeginWithWhole();
        for (const std::string& file : damaged.files)
            damaged.damage(folder / file);
        Open();
        // No level is loaded here, so the checks further down would have nothing to work on.
        if (damaged.alert == stopped)
        {
            EXPECT_EQ(Alerts(), stopped);
            EXPECT_FALSE(GameLevel::Current);
            continue;
        }
        // Where the acceptance was lost with the files, the town comes only after the terms are
        // accepted again.
        if (!AppInterface::PersistenceManager->HasAcceptedTermsOfService())
            game->Play("tap Accept\nwait 2");
        ASSERT_TRUE(GameLevel::Current);
        EXPECT_EQ(Alerts(), damaged.alert);
        EXPECT_EQ(OnBoard("Cheese"), damaged.keepsBoard ? 1 : 0);
        EXPECT_EQ(InPantry("Cheese"), damaged.keepsPantry ? 2 : 0);
        EXPECT_GT(AppInterface::CurrencyManager->goldAmount(), 0);
        EXPECT_GE(FilesSetAside(), damaged.leastSetAside);
        // Asked only where the board survived, since a new board has no old ids to collide with.
        EXPECT_TRUE(!damaged.keepsBoard || AppInterface::UniqueIDManager->GetUniqueID() > lastId);
    }
}

// The database and the boards are separate stores. If the first falls back to its copy, the boards
// have to go back to the same moment, or cheese carried in between would be doubled or lost.
TEST_F(LostTown, ALostGameStateTakesTheBoardsBackToTheMomentOfItsCopy)
{
    const auto carryOneToTheBoard = [&]
    {
        AppInterface::StoredItemManager->RemoveItemID(Kind("Cheese").uniqueId, 1);
        GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
        game->Wait(0.1f);
    };
    // Copies the files under a running game, which is what a sudden end would leave. The old copy
    // goes first, because the function is used twice and copying onto existing files would fail.
    const auto kill = [&]
    {
        std::filesystem::remove_all(whole);
        std::filesystem::copy(folder, whole, std::filesystem::copy_options::recursive);
    };
    // The database is gone, empty, or sound with a model that can't be read; all three have to
    // lead to the same town.
    const Damage damages[] = {[](const Files::Path& file) { std::filesystem::remove(file); },
                              [](const Files::Path& file) { std::filesystem::resize_file(file, 0); },
                              Model("Quest", R"({"pastQuests":null})")};
    const auto expectAfterALoss = [&](int onBoard)
    {
        for (const Damage& damage : damages)
        {
            BeginWithWhole();
            damage(folder / "GameState.db");
            Open();
            EXPECT_EQ(Alerts(), "Part of your game starts over");
            EXPECT_EQ(OnBoard("Cheese"), onBoard);
            // The sum has to stay 4, whichever moment the town returns to: 1 on the board means 3
            // in the pantry.
            EXPECT_EQ(InPantry("Cheese"), 4 - onBoard);
        }
    };

    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 4);
    carryOneToTheBoard();
    // This save is the moment to return to. The second piece is carried after it, so a loss brings
    // back 1 on the board although 2 were there at the end.
    AppInterface::PersistenceManager->DoSave();
    carryOneToTheBoard();
    kill();
    expectAfterALoss(1);

    // The copy that the next start makes is newer than the files.
    BeginWithWhole();
    Open();
    kill();
    // The copy now dates from a start that found 2 pieces on the board, so the same loss takes
    // nothing back.
    expectAfterALoss(2);
}

TEST_F(LostTown, AKilledGameNeedsItsLogOnlyForWhatCameAfterTheLastSave)
{
    Found();
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 4);
    GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
    AppInterface::PersistenceManager->DoSave();
    // Copied while the game runs, since SQLite removes its write-ahead log when the last
    // connection closes.
    std::filesystem::copy(folder, whole, std::filesystem::copy_options::recursive);
    // One log is missing, the other has a wrong first byte, which makes its header invalid so that
    // SQLite ignores it. Either way the database file alone must contain what DoSave() saved.
    const Damage damages[] = {[](const Files::Path& log) { std::filesystem::remove(log); },
                              [](const Files::Path& log) { Files::Write(log, "x" + Files::Read(log)->substr(1)); }};
    for (const Damage& damage : damages)
    {
        BeginWithWhole();
        damage(folder / "GameState.db-wal");
        Open();
        EXPECT_EQ(Alerts(), "");
        EXPECT_EQ(InPantry("Cheese"), 4);
        EXPECT_EQ(OnBoard("Cheese"), 1);
    }
}

TEST_F(LostTown, WhatWasBegunAnewIsToldUntilItIsConfirmed)
{
    Found();
    game.reset();
    // Losing all boards begins the town anew. The notice has to survive a start that ends at the
    // terms and one that ends without a tap on OK, and it goes once it was confirmed.
    std::filesystem::remove_all(folder / "GameData");
    Open(); // and close at the welcome screen, which stands in place of the town
    Open();
    game->Play("tap Accept\nwait 2");
    EXPECT_EQ(Alerts(), "Part of your game starts over");
    Open();
    EXPECT_EQ(Alerts(), "Part of your game starts over");
    game->Play("tap OK\nwait 1");
    Open();
    EXPECT_EQ(Alerts(), "");
}

TEST_F(LostTown, AnyMemberOfAnyModelMayBeOfAWrongType)
{
    Found();
    KeepWhole();
    // Round n spoils the member at place n in each model that has so many. A model with 3 members
    // is spoilt in rounds 0 to 2 and whole afterwards; the loop ends when no model is long enough.
    for (std::size_t member = 0;; ++member)
    {
        SCOPED_TRACE(member);
        BeginWithWhole();
        // Without the copy there is nothing to fall back on, so the models have to be read as they
        // are.
        std::filesystem::remove(DataBase::CopyOf("GameState.db"));
        int spoilt = 0;
        PersistentDictionary models("GameState.db", "models");
        // Null and "x" take turns, beginning with null for the first model changed, so a round
        // tries both kinds of wrong value.
        for (const auto& [key, text] : models.Entries())
            if (Json model = Json::parse(text); member < model.size())
            {
                *std::next(model.begin(), std::ptrdiff_t(member)) = ++spoilt % 2 ? Json() : Json("x");
                models.Set(key, model.dump());
            }
        // Closes the dictionary before the game opens the same database.
        models.Dispose();
        if (spoilt == 0)
            break;

        Open();
        ASSERT_TRUE(GameLevel::Current);
        EXPECT_EQ(Alerts(), "Part of your game starts over");
        // Opening isn't enough: the pantry must also work again, from empty.
        AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 2);
        EXPECT_EQ(InPantry("Cheese"), 2);
    }
}

TEST_F(LostTown, AFailureOfEitherStoreIsToldOnceAndMadeUpFor)
{
    Found();
    // A directory under the name of the level's ".new" file makes writing that file fail, even for
    // root.
    const Files::Path inTheWay = folder / "GameData/SaveGameNew.dat_LVL_Home.dat.new";
    AppInterface::PersistenceManager->DoSave();
    std::filesystem::create_directory(inTheWay);
    GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
    // Two saves fail, yet the title must appear once; a second alert would double the joined text.
    for (int i = 0; i < 2; ++i)
        AppInterface::PersistenceManager->DoSave();
    EXPECT_EQ(Alerts(), "Failed to Save!");
    std::filesystem::remove(inTheWay);
    AppInterface::PersistenceManager->DoSave();
    Gallery::CloseWindows(*game);

    // Makes the connection refuse writes while reading still works. The path is ignored, so an
    // empty one will do.
    Sql("PRAGMA query_only = true")({});
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 2);
    game->Wait(0.5f);
    EXPECT_EQ(Alerts(), "Failed to Save!");
    Sql("PRAGMA query_only = false")({});
    // Another change, made when writing is possible again. The 2 pieces that couldn't be written
    // before must be stored by the time the game is reopened.
    AppInterface::EnergyManager->AddEnergy(1);
    Open();
    EXPECT_EQ(OnBoard("Cheese"), 1);
    EXPECT_EQ(InPantry("Cheese"), 2);
}

TEST_F(LostTown, APurchaseOnAFullDiskLosesNothingThatWaits)
{
    Found();
    const auto database = DataBase::Open("GameState.db");
    // When a commit hook returns something other than 0, SQLite turns the commit into a rollback,
    // so the writes fail at the last moment, as on a full disk. A null hook lifts that.
    const auto fillDisk = [&](int (*refuse)(void*))
    { sqlite3_commit_hook(database->connection.get(), refuse, nullptr); };
    fillDisk([](void*) { return 1; });
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 2);
    // Gives the first write time to fail, so that the cheese is already waiting when the gold
    // arrives.
    game->Wait(0.1f);
    AppInterface::CurrencyManager->CollectEarnedGold(5000);
    game->Wait(0.1f);
    fillDisk(nullptr);
    Open();
    EXPECT_EQ(InPantry("Cheese"), 2);
    EXPECT_GT(AppInterface::CurrencyManager->goldAmount(), 5000);
}

TEST_F(LostTown, WhoLeavesAtTheTermsHasLostNothing)
{
    // Each start ends at the terms, before there is a town. The files left by such a start must
    // not be taken for the remains of a damaged one.
    for (int start = 0; start < 3; ++start)
        Open();
    EXPECT_EQ(FilesSetAside(), 0);
    game->Play("tap Accept\nwait 3");
    EXPECT_EQ(Alerts(), "");
}

TEST_F(LostTown, AFirstStartThatWasKilledHasLostNothing)
{
    Open();
    game.reset();
    // Marks the state as belonging to a user who isn't the one of this folder. As no town was ever
    // begun, that mustn't count as a loss.
    PersistentDictionary("GameState.db", "identity").Set("StateOf", "nobody yet");
    Open();
    game->Play("tap Accept\nwait 3");
    EXPECT_EQ(Alerts(), "");
}

TEST_F(LostTown, OneGameForEachFolder)
{
    Open();
    // The fixture's game is still open, and two games would write to the same files.
    EXPECT_THROW(DrivenGame(Launch{.dataFolder = folder}), std::runtime_error);
}

TEST_F(LostTown, ALevelReachedBehindAFilmIsPaidAfterAQuit)
{
    Found();
    const int gold = AppInterface::CurrencyManager->goldAmount();
    StartCinematicMode();
    // Gains exactly what is missing, which makes level 2. The game is then closed while the film
    // is still on.
    AppInterface::PlayerLevelManager->GainExp(AppInterface::PlayerLevelManager->ExpToNextLevel());
    game->Wait(0.5f);
    // The first start must pay the 50 gold, and the second must not pay them again.
    for (int start = 0; start < 2; ++start)
    {
        Open();
        EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentLevel(), 2);
        EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 50);
    }
}

TEST_F(LostTown, EnergyKeepsItsPaceWhateverClockAndCapDo)
{
    Found();
    EnergyManager& energy = *AppInterface::EnergyManager;
    const int cap = energy.ActualMaxEnergy();
    game->Play("skip 31536000");
    // Leaves two less than the cap: with 30 of 30 it consumes 2. This happens a year ahead, so
    // after the clock is set back the last change lies in the future. An hour must nevertheless
    // fill the gap, and no more than that.
    energy.ConsumeEnergy(energy.CurrentEnergy() - cap + 2);
    game->Play("skip -31536000\nwait 2\nskip 3600\nwait 2");
    EXPECT_EQ(energy.CurrentEnergy(), cap);

    game->Play("skip 86400");
    // Raises the cap after a day at full energy. That day must not be credited to the new room:
    // the energy stays where it was and grows by one after one full interval.
    energy.maxEnergy = Stats::StatRef::WithConst(float(cap + 20));
    game->Wait(2);
    EXPECT_EQ(energy.CurrentEnergy(), cap);
    game->Play(fmt::format("skip {}\nwait 2", energy.SecondsPerEnergyGain()));
    EXPECT_EQ(energy.CurrentEnergy(), cap + 1);
}

TEST_F(LostTown, HugeNumbersHoldNoFrame)
{
    Found();
    // The greatest int for gold and for experience. Work that grew with the amount, piece by
    // piece, would hold the frame for very long; the level also has to end below 100.
    AppInterface::DooberManager->SpawnGoldDoobers({}, 0, std::numeric_limits<int>::max(), false);
    AppInterface::PlayerLevelManager->GainExp(std::numeric_limits<int>::max());
    game->Wait(0.05f);
    EXPECT_LT(AppInterface::PlayerLevelManager->CurrentLevel(), 100);
}

TEST_F(LostTown, EachReleaseTakesTheTownsOfAllBefore)
{
    // A release is added here and in the persistent scene. None is ever taken away: its towns would begin anew.
    const std::vector<std::string> releases{"1.0.0"};
    Open();
    EXPECT_THAT(AppInterface::PersistenceManager->compatibleVersions, testing::IsSupersetOf(releases));
    // The newest entry must be the version being built, so a new version number fails here until
    // it is added to the list.
    EXPECT_EQ(releases.back(), FENWOBLE_VERSION);
}

TEST(JsonReading, ManyKeysTakeNoLongerThanAFewOfThemEach)
{
    std::string text = "{";
    for (int i = 0; i < 200'000; ++i)
        text += fmt::format("\"{0}\":{0},", i);
    // The key "0" comes a second time, with an object that repeats "a" as its value. In both
    // places the later value replaces the earlier one, so the size stays 200,000 and the first
    // member ends as [{"a":2}].
    const Json json = JsonReader::Parse(text + "\"0\":[{\"a\":1,\"a\":2}]}"); // hours, if each key were searched for
    EXPECT_EQ(json.size(), 200'000u);
    EXPECT_EQ(json.begin()->dump(), R"([{"a":2}])");
}
