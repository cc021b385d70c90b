/*
 * Tests the save through its files: state is changed, written, often damaged or altered as text,
 * and loaded again after a restart. Managers, components and items of a level each carry a small
 * record whose value shows whether it came back. The tests also cover when writing happens, what
 * is kept when files can't be read, and what a failed write leaves behind.
 */
#include "frame/SaveTest.h"

#include "Logged.h"
#include "backend/services/state/PersistentDictionary.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistedComponent.h"
#include "frame/save/PersistedManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace SaveTests
{
struct Mood : StateRecord
{
    // The tests store 2, 3 and 4, so a record that fell back to its default shows up as 1.
    int grade = 1;
    DESCRIBE(Mood, (StateRecord), (grade))
};

class Mayor : public PersistedManager<Mood>
{
public:
    Mood& Feeling() { return *InternalState; }
    DESCRIBE(Mayor, (ObservableComponent), ())
};

class Bubble : public PersistedComponent<Mood>
{
public:
    Mood& Feeling() { return *InternalState; }
    DESCRIBE(Bubble, (ObservableComponent), ())
};

// The key "items" can occur inside drawers as well as being a member of its own, which would
// mislead a plain search of the text for that name.
struct Cupboard : StateRecord
{
    std::map<std::string, std::map<std::string, int>> drawers;
    std::map<std::string, int> items;
    DESCRIBE(Cupboard, (StateRecord), (drawers, items))
};

// The component is added first and then fetched through AppInterface, so that the caller gets a
// manager that has been initialized and has its state.
Mayor& AppointMayor()
{
    SceneObject::Create("Mayor").Add<Mayor>();
    return *AppInterface::FindAndInitializeManager<Mayor>();
}
}
REGISTER_TYPE(SaveTests::Mood)
REGISTER_TYPE(SaveTests::Cupboard)
REGISTER_TYPE(SaveTests::Mayor)
REGISTER_TYPE(SaveTests::Bubble)
REGISTER_TYPE(SaveTests::Thing)
using namespace SaveTests;

TEST_F(SaveTest, EverythingComesBackWhereItWas)
{
    // CurrentScene takes the raw pointer before the entry is moved into Content; moving the
    // unique_ptr leaves the entry itself at the same address. It runs again after the restart,
    // since the reset ends the objects it made.
    const auto enterLevel = []
    {
        auto entry = std::make_unique<SceneManifestEntry>();
        entry->SetName("Marsh");
        AppInterface::SceneTransitionManager = &SceneObject::Create("Levels").Add<SceneTransitionManager>();
        AppInterface::SceneTransitionManager->CurrentScene = entry.get();
        Content::Add("Levels/Marsh", std::move(entry));
    };
    enterLevel();
    Mayor& mayor = AppointMayor();
    mayor.Feeling().grade = 2;
    mayor.NotifyStateChanged();
    SceneObject::Create("Bubble").Add<Bubble>().Feeling().grade = 3; // a default state is shared: no notice needed
    Thing& tomato = Thing::Place("Marsh", 7);
    auto mood = std::make_shared<Mood>();
    mood->grade = 4;
    tomato.Record().componentData["Mood"] = mood;
    tomato.Move(-12);
    Thing::Place("Marsh", 5);
    Thing& gone = Thing::Place("Marsh", 6);
    save->RemoveItem("Marsh", gone);
    // A removed item that still reports changes must not find its way back into the level: of 7, 5
    // and 6, two are expected later.
    gone.Move(1);
    save->LevelWasInitialized("Marsh");
    save->SetHasAcceptedTermsOfService(true);
    save->DoSave();

    // Another version of the game has added something of its own.
    std::string level = Read("SaveGameNew.dat_LVL_Marsh.dat");
    // The search text ends with the brace that closes the mood, so the new entry lands beside it
    // in the same object. If the record were written differently, find would give npos and replace
    // would throw.
    const std::string known = "\"SaveTests.Mood\",\"grade\":4}";
    level.replace(level.find(known), known.size(), known + R"(,"New":{"$type":"Later.Thing","wings":[2]})");
    Write("SaveGameNew.dat_LVL_Marsh.dat", level);
    Write("SaveGameNew.dat_LVL_Marsh.dat.bak", level);

    Restart();
    enterLevel();
    EXPECT_TRUE(save->HasAcceptedTermsOfService());
    EXPECT_TRUE(save->IsLevelInitialized("Marsh"));
    EXPECT_EQ(AppointMayor().Feeling().grade, 2);
    EXPECT_EQ(SceneObject::Create("Bubble").Add<Bubble>().Feeling().grade, 3);
    const auto& items = save->ItemsForLevel("Marsh");
    ASSERT_EQ(items.size(), 2u);
    // Item 7 was placed before item 5, so the order is that of placing and not of the ids.
    EXPECT_EQ(items.begin()->first, 7);
    const ItemData& back = *items.begin()->second;
    EXPECT_EQ(back.positionX, -12);
    EXPECT_EQ(dynamic_cast<const Mood&>(**back.componentData.Get("Mood")).grade, 4);

    // Nothing has changed since loading, so the level is marked by hand to have it written anew.
    // The unknown entry must survive that round trip, though no type is registered for it.
    save->SetLevelDirty("Marsh");
    save->DoSave();
    EXPECT_NE(Read("SaveGameNew.dat_LVL_Marsh.dat").find(R"("wings":[2])"), std::string::npos);
}

TEST_F(SaveTest, RecordsGoIntoTheirOwnMemberWhateverOthersAreCalled)
{
    Cupboard cupboard;
    cupboard.drawers["items"]["spoon"] = 1;
    // The piece is a finished "key: value" text. It belongs in the outer items, while the drawer
    // of the same name must keep its spoon and nothing else.
    const auto fork = std::make_shared<const std::string>("\"fork\": 2");
    const Json whole = Json::parse(SaveFiles::Join({ToJson(cupboard).dump(), {{"items", {fork}}}}));
    EXPECT_EQ(whole["items"].dump(), R"({"fork":2})");
    EXPECT_EQ(whole["drawers"].dump(), R"({"items":{"spoon":1}})");
}

TEST_F(SaveTest, NothingIsWrittenUntilSomethingChangesThenOncePerMinute)
{
    save->LoadOrCreateDataIfNecessary();
    Frames(130);
    EXPECT_EQ(Read("SaveGameNew.dat"), "");
    Thing& thing = Thing::Place("Marsh", 1);
    Frames(0.5f); // the last save is long ago
    // Looks for the current position in the level's file. The search also matches longer numbers,
    // 5 in 50 for instance, so the positions in this test must not begin with one another.
    const auto savedPosition = [&]
    {
        save->disableSaving = true;
        save->DoSave(); // only waits for what is being written
        save->disableSaving = false;
        return Read("SaveGameNew.dat_LVL_Marsh.dat").find(fmt::format("\"positionX\":{}", thing.Record().positionX)) !=
               std::string::npos;
    };
    EXPECT_TRUE(savedPosition());
    thing.Move(5);
    // The placing was saved a moment ago, so after 50 seconds the move still waits; 11 more bring
    // it to 61, past the minute.
    Frames(50);
    EXPECT_FALSE(savedPosition());
    Frames(11);
    EXPECT_TRUE(savedPosition());
    thing.Move(6);
    // No frame passes between this and the check, so losing focus has to start the save by itself.
    Engine::SetFocused(false);
    EXPECT_TRUE(savedPosition());
}

TEST_F(SaveTest, DamageNeverCostsMoreThanItMust)
{
    const std::string game = "SaveGameNew.dat", home = game + "_LVL_Home.dat", cove = game + "_LVL_Cove.dat";
    struct
    {
        const char* name;
        std::vector<std::string> files;
        std::function<std::string(std::string)> damage;
        // isNewGame means that neither main file could be used, which costs all levels and the
        // game state; isNewHome means that only Home is sure to be empty. A single damaged file
        // costs nothing, because its backup steps in.
        bool isNewGame, isNewHome;
    } const cases[] = {
        {"main file cut short", {game}, [](auto text) { return text.substr(0, text.size() / 2); }, false, false},
        {"main file empty", {game}, [](auto) { return ""; }, false, false},
        {"level cut short", {home}, [](auto text) { return text.substr(0, text.size() / 2); }, false, false},
        {"level and backup cut short", {home, home + ".bak"}, [](auto text) { return text.substr(9); }, false, true},
        {"both main files", {game, game + ".bak"}, [](auto) { return std::string(1000, '['); }, true, true},
        {"a record of another type",
         {game, game + ".bak"},
         [](auto) { return R"({"$type":"Component"})"; },
         true,
         true},
        {"too deep", {home, home + ".bak"}, [](auto) { return std::string(1'000'000, '['); }, false, true},
        {"another version",
         {game, game + ".bak"},
         [](auto text) { return text.replace(text.find(FENWOBLE_VERSION), 5, "0.0.1"); },
         true,
         true},
    };
    for (const auto& damaged : cases)
    {
        SCOPED_TRACE(damaged.name);
        Thing::Place("Home", 1);
        Thing::Place("Cove", 2);
        save->DoSave();
        std::vector<std::string> before;
        // Both files must exist after one DoSave, since substr(9) on an empty text would throw.
        // The damaged text is remembered as it is written, to be looked for among the kept files.
        for (const std::string& file : damaged.files)
            Write(file, before.emplace_back(damaged.damage(Read(file))));
        // The coins live in a database outside the save files. They must stay with a game that can
        // be loaded and be put aside with one that can't.
        PersistentDictionary("GameState.db", "models").Set("coins", "7");
        Restart();

        EXPECT_EQ(save->ItemsForLevel("Home").size(), damaged.isNewHome ? 0u : 1u);
        EXPECT_EQ(save->ItemsForLevel("Cove").size(), damaged.isNewGame ? 0u : 1u);
        EXPECT_EQ(PersistentDictionary("GameState.db", "models").ContainsKey("coins"), !damaged.isNewGame);
        // Only a change of version is reported as a reset; damage that also leads to a new game is
        // not.
        EXPECT_EQ(save->DidResetGameState(), damaged.name == std::string("another version"));
        // Whatever could not be used is still there for somebody who can mend it.
        save->SetLevelDirty("Home");
        save->DoSave();
        // Equal texts fall together in the set, which does no harm: the check asks whether a text
        // was kept, not how often.
        std::set<std::string> kept;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().string().find(".unreadable") != std::string::npos)
                kept.insert(*Files::Read(entry.path()));
        for (const std::string& text : before)
            EXPECT_TRUE(kept.contains(text));
        EXPECT_EQ(std::ranges::any_of(kept, [](auto& text) { return text.find("coins") != text.npos; }),
                  damaged.isNewGame);
        // The next case needs an empty folder and a running manager, and the engine is reset
        // before its files are taken away.
        Engine::Reset();
        std::filesystem::remove_all(folder);
        Start();
    }
}

TEST_F(SaveTest, AnItemThatIsNothingLeavesTheOthersAlone)
{
    Thing::Place("Home", 1);
    save->DoSave();
    const std::string file = "SaveGameNew.dat_LVL_Home.dat";
    for (const std::string& name : {file, file + ".bak"})
    {
        // The null goes in right after the opening brace of items, and into the backup too, so
        // that falling back to it can't hide a failure.
        std::string text = Read(file);
        Write(name, text.insert(text.find('{', text.find("\"items\"")) + 1, R"("77": null, )"));
    }
    Restart();
    EXPECT_EQ(save->ItemsForLevel("Home").size(), 1u);
}

TEST_F(SaveTest, NamesFromAFileAreNoPaths)
{
    Thing::Place("Home", 1);
    save->DoSave();
    std::string text = Read("SaveGameNew.dat");
    // The six characters replaced are Home with its quotes. The list then also names two paths
    // that lead upwards and an empty name.
    text.replace(text.find("\"Home\""), 6, R"("Home", "../../x", "..", "")");
    Write("SaveGameNew.dat", text);
    Restart();
    EXPECT_EQ(save->ValidLevels(), std::set<std::string>{"Home"});
    save->DoSave("../x");
    // From GameData, "../x" would be x in the data folder itself, so that is where a stray file
    // would show.
    EXPECT_FALSE(std::filesystem::exists(folder / "x"));
    save->DoSave("Copy.dat");
    EXPECT_NE(Read("Copy.dat_LVL_Home.dat"), "");
}

TEST_F(SaveTest, AFullDiskIsToldOnceAndLosesNothing)
{
    Thing& first = Thing::Place("First", 1);
    Thing& second = Thing::Place("Second", 2);
    save->DoSave();
    const std::string old = Read("SaveGameNew.dat_LVL_Second.dat");
    first.Move(10);
    second.Move(20);

    const Logged logged;
    // A directory that has the name of the file to be written makes the write fail, much as a full
    // disk would. First has no such obstacle.
    std::filesystem::create_directory(File("SaveGameNew.dat_LVL_Second.dat.new"));
    for (int i = 0; i < 3; ++i)
    {
        save->DoSave();
        EXPECT_EQ(Read("SaveGameNew.dat_LVL_Second.dat"), old);
    }
    EXPECT_EQ(logged.Count("could not be saved"), 1);
    std::filesystem::remove(File("SaveGameNew.dat_LVL_Second.dat.new"));
    // Nothing has moved since the failures, so the second level is written only if it still
    // counted as changed after three failed tries.
    save->DoSave();
    EXPECT_NE(Read("SaveGameNew.dat_LVL_First.dat").find("\"positionX\":10"), std::string::npos);
    EXPECT_NE(Read("SaveGameNew.dat_LVL_Second.dat").find("\"positionX\":20"), std::string::npos);

    save->SetHasAcceptedTermsOfService(true);
    // The same for the main file: the flag is set once, its first save fails, and the restart
    // shows whether the second one wrote it.
    std::filesystem::create_directory(File("SaveGameNew.dat.new"));
    save->DoSave();
    std::filesystem::remove(File("SaveGameNew.dat.new"));
    save->DoSave();
    Restart();
    EXPECT_TRUE(save->HasAcceptedTermsOfService());
}
