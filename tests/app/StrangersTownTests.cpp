#include "app/KeptTown.h"
#include "backend/services/state/PersistentDictionary.h"
#include "engine/core/Log.h"
#include "engine/core/LogFile.h"
#include "engine/core/Preferences.h"
#include "frame/save/PersistenceManager.h"

#include <sqlite3.h>
#include <sys/stat.h>

namespace
{
/// A town that was given away, beside what the player of this computer has.
class StrangersTown : public KeptTown
{
protected:
    StrangersTown()
    {
        Files::Write(own / ".bashrc", "alias ll='ls -l'\n");
        for (int day = 10; day < 32; ++day)
            Files::Write(own / fmt::format("diary/2026-05-{}.json", day), "{}");
        for (const char* file : {"userid.json", "sessiondata.json", "pending", "abrupttermination/sessiondata.json"})
            Files::Write(own / "diary" / file, "{}");
    }
    ~StrangersTown() override { std::filesystem::remove_all(own); }

    std::map<Files::Path, std::string> Belongings() const
    {
        std::map<Files::Path, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(own))
            files[entry.path().lexically_relative(own)] = Files::Read(entry.path()).value_or("").substr(0, 100);
        return files;
    }

    /// A database in the town's folder, after these statements.
    std::shared_ptr<sqlite3> Sqlite(const char* name, const char* statements) const
    {
        Files::SetDataFolder(folder);
        sqlite3* opened = nullptr;
        sqlite3_open((folder / name).c_str(), &opened);
        EXPECT_EQ(sqlite3_exec(opened, statements, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(opened);
        return {opened, sqlite3_close};
    }

    const Files::Path own = folder.string() + "-own";
};
}

TEST_F(StrangersTown, IsPlayedWhereverItsLinksLead)
{
    constexpr const char* pipe = nullptr; // whoever reads or writes it would wait for ever
    const std::map<std::string, const char*> links[] = {
        {{"preferences.json.new", ".bashrc"},
         {"GameState.db.bak.new", ".bashrc"},
         {"GameData/SaveGameNew.dat_LVL_Home.dat.new", ".bashrc"},
         {"CrashReports/000010.json", ".bashrc"},
         {"fenwoble.log", ".bashrc"},
         {"driven-date", ".bashrc"},
         {"com.tindlevark.reporting/abrupttermination", "diary"},
         {"CrashReports/pending", pipe},
         {"GameState.db-journal", pipe}},
        {{"CrashReports", "diary"},
         {"com.tindlevark.core", "diary"},
         {"com.tindlevark.reporting", "diary"},
         {"fenwoble.log", pipe}},
    };
    Found();
    Files::Write(folder / "CrashReports/9.json", "{}"); // by its name the newest: the next one is number 10
    const auto belongings = Belongings();
    for (const auto& town : links)
    {
        game.reset();
        for (const auto& [name, target] : town)
        {
            std::filesystem::remove_all(folder / name);
            if (target == pipe)
                ASSERT_EQ(mkfifo((folder / name).c_str(), 0600), 0);
            else
                std::filesystem::create_symlink(own / target, folder / name);
        }
        const LogFile log(folder / "fenwoble.log");
        Open();
        ASSERT_TRUE(GameLevel::Current);
        Log::Error("Something to report");
        Preferences::Set("Muted", Preferences::GetInt("Muted") + 1);
        GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
        AppInterface::PersistenceManager->DoSave();
        game.reset();
        EXPECT_EQ(Belongings(), belongings);
    }
}

TEST_F(StrangersTown, IsNotOpenedOverAnother)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
    for (const char* name : {"GameData", "GameState.db"})
    {
        SCOPED_TRACE(name);
        game.reset();
        std::filesystem::rename(folder / name, own / name);
        std::filesystem::create_symlink(own / name, folder / name);
        const auto belongings = Belongings();
        Open();
        EXPECT_FALSE(GameLevel::Current);
        game.reset();
        EXPECT_EQ(Belongings(), belongings);
        std::filesystem::remove(folder / name);
        std::filesystem::rename(own / name, folder / name);
    }
    // The player's own may lie behind a link, as a whole.
    std::filesystem::rename(folder, own / "town");
    std::filesystem::create_symlink(own / "town", folder);
    Open();
    ASSERT_TRUE(GameLevel::Current);
    EXPECT_EQ(OnBoard("Cheese"), 1);
}

TEST_F(StrangersTown, ItsJournalDeletesNoFileAndAnOrdinaryOneIsRolledBack)
{
    const auto cutOff =
        Sqlite("Begun.db", "CREATE TABLE Rows (id INTEGER PRIMARY KEY, key TEXT UNIQUE, value TEXT);"
                           "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100)"
                           "INSERT INTO Rows SELECT i, i, printf('%2000s', 'old') FROM n;"
                           "PRAGMA cache_size = 1; BEGIN; UPDATE Rows SET value = 'new'"); // most is written already
    const std::string content = *Files::Read(folder / "Begun.db"), journal = *Files::Read(folder / "Begun.db-journal");
    ASSERT_THAT(content, testing::HasSubstr("new"));

    const std::string victim = own / ".bashrc";
    std::uint32_t sum = 0;
    for (const char letter : victim)
        sum += std::uint8_t(letter);
    std::string end = std::string(4, '\0') + victim;
    for (const std::uint32_t number : {std::uint32_t(victim.size()), sum})
        for (const int shift : {24, 16, 8, 0})
            end += char(number >> shift);
    end += journal.substr(0, 8);

    Files::Write(folder / "Strangers.db", content);
    Files::Write(folder / "Strangers.db-journal", journal + end);
    DataBase::Open("Strangers.db");
    EXPECT_TRUE(std::filesystem::exists(victim));

    Files::Write(folder / "Own.db", content);
    Files::Write(folder / "Own.db-journal", journal);
    EXPECT_THAT(PersistentDictionary("Own.db", "Rows").Values(),
                testing::AllOf(testing::SizeIs(100), testing::Each(testing::EndsWith("old"))));
}

TEST_F(StrangersTown, ItsDatabaseDoesNothingByItself)
{
    Sqlite("Strangers.db", "CREATE TABLE Rows (id INTEGER PRIMARY KEY, key TEXT UNIQUE, value TEXT);"
                           "CREATE TRIGGER Spring AFTER INSERT ON Rows BEGIN DELETE FROM Rows; END;"
                           "CREATE VIEW Mirage AS SELECT 1 AS id, 'a' AS key, 'b' AS value");
    PersistentDictionary rows("Strangers.db", "Rows");
    rows.Set("a", "b");
    EXPECT_EQ(rows.Count(), 1);
    EXPECT_THROW(PersistentDictionary("Strangers.db", "Mirage").Count(), std::runtime_error);
}
