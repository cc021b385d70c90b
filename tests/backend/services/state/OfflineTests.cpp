/*
 * Plays the game against a real DataManager on disk and checks what the models say afterwards. The
 * tests send actions by name through the fixture, read the result back with Model, and end and
 * restart the game to see what was stored. Observer listens to the Currency model and can answer a
 * notice with an action of its own. The remaining tests go below the manager, to the tables, the
 * JSON views and the keys that put pending actions in order.
 */
#include "backend/services/state/DataTable.h"
#include "backend/services/state/OfflineGame.h"
#include "backend/services/state/PendingAction.h"
#include "engine/core/Clock.h"
#include "engine/core/Pool.h"
#include "engine/scene/SceneObject.h"

#include <fstream>

namespace
{
class Observer : public Component, public IDataObserver
{
public:
    std::vector<int> seen;
    // Runs after the amount has been recorded, so an action started from here finds it in the list
    // already. The empty default keeps the call valid for observers that don't react.
    std::function<void(int)> then = [](int) {};

    void DidUpdateModel(const std::string&, const Json&, const JsonData& data) override
    {
        seen.push_back(data["goldAmount"].ToValue<int>());
        then(seen.back());
    }
};

class Offline : public OfflineGame
{
protected:
    // The scene object owns the observer, so the reference holds until that object is destroyed or
    // the engine is reset.
    static Observer& Observe()
    {
        Observer& observer = SceneObject::Create("Observer").Add<Observer>();
        AppInterface::DataManager->AddDataObserver(&observer, "Currency");
        return observer;
    }
    static void SetGold(int amount) { Do("SetGoldAction", {{"amount", amount}}); }
    static int Gold() { return Model("Currency")["goldAmount"].ToValue<int>(); }
};
}

TEST_F(Offline, ANewPlayerStartsInAnEmptyFolderAndFindsEverythingAgain)
{
    const int startGold = Gold();
    EXPECT_GT(startGold, 0);
    EXPECT_GT(Model("Energy")["currentEnergy"].ToValue<int>(), 0);
    EXPECT_FALSE(Model("SceneTransition"));
    // The mask 0077 covers the rights of group and others: 0600 leaves nothing, while 0644 would
    // leave 0044 and fail. The prefix also admits companion files beside the database.
    for (const auto& file : std::filesystem::directory_iterator(folder))
    {
        EXPECT_THAT(file.path().filename(), testing::StartsWith("GameState.db"));
        EXPECT_EQ(file.status().permissions() & std::filesystem::perms(0077), std::filesystem::perms::none);
    }

    // Restart runs InitializeGameStateAction again, so the amount also shows that this action
    // leaves a stored state alone.
    SetGold(startGold + 5);
    Restart();
    EXPECT_EQ(Gold(), startGold + 5);
}

TEST_F(Offline, ADamagedStateIsSetAsideAndTheGameBegins)
{
    const int startGold = Gold();
    SetGold(startGold + 5);
    // The game has to end before its file is overwritten. The stream is a temporary and closes at
    // the end of its statement, so the text is on disk when Start opens the folder.
    Engine::Reset();
    std::ofstream(folder / "GameState.db") << "not a database, though it is long enough to be taken for one";
    Start();
    EXPECT_EQ(Gold(), startGold);
    EXPECT_TRUE(std::filesystem::exists(folder / "GameState.db.damaged"));
}

TEST_F(Offline, ObserversHearOfAChangeBeforeTheActionReturns)
{
    Observer& observer = Observe();
    Observer& other = Observe();
    // Sets 2 from inside the notice of 1. Were that second notice delivered at once, an observer
    // still waiting for its turn would hear 2 before 1; both lists must read 1, 2.
    observer.then = [](int amount)
    {
        if (amount == 1)
            SetGold(2);
    };
    SetGold(1);
    EXPECT_THAT(observer.seen, testing::ElementsAre(1, 2));
    EXPECT_THAT(other.seen, testing::ElementsAre(1, 2));

    // What happens on another thread is told in a frame, unless the observer is gone by then.
    Pool::Run([] { AppInterface::DataManager->DoActionAsync("SetGoldAction", {{"amount", 3}}).Result(); }).Result();
    // The test thread was blocked during the action and no frame has run since, so the notice of 3
    // is still waiting when the second observer is destroyed without having been removed.
    bool wasTold = false;
    other.then = [&](int) { wasTold = true; };
    DestroyNow(&other.Object());
    Engine::Step(0.1f);
    EXPECT_EQ(observer.seen.back(), 3);
    EXPECT_FALSE(wasTold);

    AppInterface::DataManager->RemoveDataObserver(&observer, "Currency");
    SetGold(4);
    EXPECT_EQ(observer.seen.back(), 3);
}

TEST_F(Offline, BatchesTravelTogetherButNeverLate)
{
    const auto merge = [] { AppInterface::DataManager->DoAction("MergeItemAction", Json::object(), 3, 3600); };
    const auto merges = [] { return Model("Stats")["mergesMade"].ToValue<int>(); };
    // With a batch size of 3 the count stays 0 after two merges and jumps to 3 with the third. The
    // fourth opens a new batch, which SetGold pushes out ahead of itself.
    merge();
    merge();
    EXPECT_EQ(merges(), 0);
    merge();
    EXPECT_EQ(merges(), 3);
    merge();
    SetGold(1);
    EXPECT_EQ(merges(), 4) << "it came before the other action";
    AppInterface::DataManager->DoAction("MergeItemAction", Json::object(), 3, 0.01f);
    // Waits up to 1000 times 5 ms without stepping the engine, so a batch whose time is up must be
    // carried out without the help of a frame.
    for (int i = 0; i < 1000 && merges() < 5; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(merges(), 5) << "its time has come";
}

TEST_F(Offline, AnUnknownActionFailsAndADisposedGameOnlyStaysSilent)
{
    EXPECT_THROW(Do("FlyToTheMoonAction"), std::exception);
    EXPECT_THROW(Do(""), std::logic_error);
    AppInterface::DataManager->Dispose();
    SetGold(1);
    EXPECT_FALSE(Model("Currency"));
    EXPECT_FALSE(AppInterface::DataManager->RunStaticMethod("Stats", "Total"));
    EXPECT_NO_THROW(DataBase::SetAside("GameState.db")) << "it has let go of its file";
}

TEST_F(Offline, ATableFindsItsRowsByKeyAndInEitherOrder)
{
    DataTable<PendingAction> table("Other.db", "Rows");
    // Time and index make the key and the action has no part in it. X and A share index 2, so A
    // replaces X and four upserts leave three rows.
    const auto row = [](const char* action, int index)
    { return PendingAction(action, Json::array(), "", "", 0, index); };
    for (const PendingAction& one : {row("B", 0), row("C", 1), row("X", 2), row("A", 2)})
        table.Upsert(one);
    EXPECT_EQ(table.Count(), 3);
    EXPECT_EQ(table.Get(row("", 2).Key)->Action, "A");
    EXPECT_FALSE(table.Exists(row("", 3).Key));
    std::string order;
    for (const bool descending : {false, true})
        for (const PendingAction& one : table.List(&PendingAction::Action, descending))
            order += one.Action;
    EXPECT_EQ(order, "ABCCBA");

    // A second handle on the same rows. It must go on working after the table has been disposed
    // of, and it shows the stored form: rows in key order, values as JSON.
    const PersistentDictionary same("Other.db", "Rows");
    table.Dispose();
    EXPECT_THROW(table.Count(), std::logic_error);
    EXPECT_EQ(same.Keys().back(), row("", 2).Key);
    EXPECT_THAT(same.Values().front(), testing::HasSubstr(R"("Action":"B")"));
}

TEST_F(Offline, ATableSparesARecordForWhatItSaysAndNotForHowItReads)
{
    PersistentDictionary rows("Other.db", "Rows");
    rows.Set("1", R"({ "Action": "Buy" })");
    rows.Set("2", R"({"Reason":{"Action":"Buy"},"Action":"Sell"})");
    rows.Set("3", "{");
    rows.Set("5", "{}");
    // Rows before key 4 go unless their own Action is Buy. Row 1 stays despite its spacing, row 2
    // goes because its Buy is nested, row 3 stays because it can't be parsed, and row 5 lies
    // beyond the limit.
    rows.RemoveBefore("4", "Action", "Buy");
    EXPECT_THAT(rows.Keys(), testing::ElementsAre("1", "3", "5"));
}

TEST(JsonData, WalksOverCollectionsOnly)
{
    // Here z comes before a, so the expected text also shows that members keep the order they were
    // written in.
    const JsonData data = JsonData::Parse(R"({"z": [1, "two"], "a": true})");
    std::string seen;
    for (const auto& [name, value] : data.ToDictEnumerable())
        seen += name + value.ToJson();
    for (const JsonData& element : data["z"].ToListEnumerable())
        seen += element.ToText();
    for (const auto& [name, value] : data["z"].Enumerate())
        seen += name + value.ToText();
    EXPECT_EQ(seen, R"(z[1,"two"]atrue1two1two)");
    EXPECT_THROW(data.ToListEnumerable(), JsonError);
    EXPECT_THROW(data["z"].ToDictEnumerable(), JsonError);
    EXPECT_THROW(data["a"].Enumerate(), JsonError);
}

TEST_F(Offline, SettingsStandStillWhileTheGameRuns)
{
    EXPECT_THROW(QSConfigs::Version = "12", std::logic_error);
    EXPECT_FALSE(QSConfigs::UseServer());
    // Letting go of the manager unlocks the settings; while it runs, an assignment throws.
    AppInterface::DataManager = nullptr;
    QSConfigs::Version = "12";
    EXPECT_TRUE(QSConfigs::UseServer());
}

TEST(PendingActions, HaveTheirOwnKeysInTheOrderOfTheirMaking)
{
    const PendingAction known("SetGoldAction", Json::array({{{"amount", 5}}}), "u", "12", 1709622489010, 1);
    // The key takes the index as it is, whereas Order pads it to four digits, so that comparing
    // text agrees with comparing numbers: 0002 comes before 0010.
    EXPECT_EQ(known.Key, "2024-03-05T07:08:09.010Z/1");
    EXPECT_EQ(known.Order, "2024-03-05T07:08:09.010Z-0001");
    EXPECT_EQ(known.SerializedInputs, R"([{"amount":5}])");

    // Also on several threads, and while the clock steps back.
    QSConfigs::Initialize();
    const DateTime now = DateTime::UtcNow();
    std::atomic<int> steps = 0;
    // Integer division moves the clock back one second per hundred readings: the 99th still gives
    // now, the 100th a second less. The counter is atomic because both threads read the clock.
    Clock::utcSource = [&] { return now - TimeSpan::FromSeconds(++steps / 100); };
    const auto make = []
    {
        std::vector<PendingAction> made;
        for (int i = 0; i < 6000; ++i)
            made.emplace_back("A", Json::array(), "u");
        return made;
    };
    const auto elsewhere = Pool::Run(make);
    std::vector<PendingAction> made = make();
    Clock::utcSource = nullptr;
    EXPECT_TRUE(std::is_sorted(made.begin(), made.end(),
                               [](const PendingAction& a, const PendingAction& b) { return a.Order < b.Order; }));
    std::set<std::string> keys;
    for (const auto& list : {made, elsewhere.Result()})
        for (const PendingAction& action : list)
            keys.insert(action.Key);
    // Two lists of 6000 give 12000 keys only if no two actions share one, within a thread or
    // across them.
    EXPECT_EQ(keys.size(), 12000u);
}
