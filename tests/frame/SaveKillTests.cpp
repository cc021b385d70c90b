/*
 * Checks that a save outlives a process that ends at a bad moment. One test lets a second process
 * save a board over and over, cuts it off after a varying delay, loads what is on disk and
 * compares it with the turn noted in the same folder. The other ends a process while pool workers
 * still have files to write.
 */
#include "engine/core/Pool.h"
#include "frame/SaveTest.h"
#include "frame/Victim.h"
#include "frame/save/SaveFiles.h"

#include <random>
#include <thread>

using namespace SaveTests;

namespace
{
constexpr int thingsOnTheBoard = 300;

class SaveKillTest : public SaveTest
{
};
}

/// The process that is killed: it moves everything one cell on, saves, and notes how far it got.
TEST(SaveVictim, DISABLED_SavesForever)
{
    const Files::Path folder = Victim::Folder();
    Files::SetDataFolder(folder);
    auto& save = SceneObject::Create("Save").Add<PersistenceManager>();
    save.disableSaving = save.disableLoading = false;
    AppInterface::PersistenceManager = &save;
    std::vector<Thing*> things;
    // Going on from the noted turn keeps positions rising from one victim to the next; with no
    // note yet, the first turn is 1.
    const int begin = std::atoi(Files::Read(folder / "turn").value_or("0").c_str());
    for (int id = 0; id < thingsOnTheBoard; ++id)
        things.push_back(&Thing::Place("Home", id));
    for (int turn = begin + 1;; ++turn)
    {
        for (Thing* thing : things)
            thing->Move(turn);
        save.DoSave();
        // The note has to follow the save: a process that dies between the two in turn 8 leaves a
        // board at 8 and a note of 7, the one turn of difference that the test allows.
        Files::Write(folder / "turn", std::to_string(turn));
    }
}

TEST_F(SaveKillTest, WhoeverIsKilledHasAWholeBoardThatIsNotOld)
{
    const auto turn = [&] { return std::atoi(Files::Read(folder / "turn").value_or("0").c_str()); };
    std::mt19937 chance(7);
    for (int i = 0; i < 50; ++i)
    {
        const int before = turn();
        {
            const Victim victim("SaveVictim.*", folder);
            // Until a new note appears the victim may still be setting up, and there would be no
            // progress to check.
            victim.WaitUntil([&] { return turn() != before; });
            std::this_thread::sleep_for(std::chrono::microseconds(chance() % 30'000));
        }

        Restart();
        const auto& items = save->ItemsForLevel("Home");
        ASSERT_EQ(items.size(), std::size_t(thingsOnTheBoard));
        const int saved = items.begin()->second->positionX;
        EXPECT_GT(turn(), before);
        EXPECT_GE(saved, turn());
        EXPECT_LE(saved, turn() + 1);
        for (const auto& [id, item] : items)
            ASSERT_EQ(item->positionX, saved);
    }
}

/// As when the display server goes away, and its library ends the process in the middle of a frame.
TEST(SavesUnderWay, AreDoneWhenTheProcessEnds)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // its process has workers of its own
    const auto saveAndEnd = []
    {
        alarm(20); // it would hang for ever
        Files::SetDataFolder(std::filesystem::temp_directory_path());
        for (int i = 0; i < 20; ++i)
            Pool::Run(
                [file = std::filesystem::temp_directory_path() / std::to_string(i)]
                {
                    std::this_thread::sleep_for(std::chrono::milliseconds(10));
                    if (SaveFiles::Write({{file, {"{}", {}}}}).written == 1)
                        std::fputs("+", stderr);
                });
        std::exit(0);
    };
    // A plus sign stands for one finished write, so twenty in a row mean that no job was dropped
    // at exit.
    EXPECT_EXIT(saveAndEnd(), testing::ExitedWithCode(0), "[+]{20}");
}
