#include "frame/SaveTest.h"

#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

using namespace SaveTests;

namespace
{
constexpr int thingsOnTheBoard = 300;
constexpr const char* folderOfTheVictim = "FENWOBLE_TEST_FOLDER";

class SaveKillTest : public SaveTest
{
};
}

/// The process that is killed: it moves everything one cell on, saves, and notes how far it got.
TEST(SaveVictim, DISABLED_SavesForever)
{
    const char* folder = std::getenv(folderOfTheVictim);
    ASSERT_TRUE(folder);
    Files::SetDataFolder(folder);
    auto& save = SceneObject::Create("Save").Add<PersistenceManager>();
    save.disableSaving = save.disableLoading = false;
    AppInterface::PersistenceManager = &save;
    std::vector<Thing*> things;
    const int begin = std::atoi(Files::Read(Files::Path(folder) / "turn").value_or("0").c_str());
    for (int id = 0; id < thingsOnTheBoard; ++id)
        things.push_back(&Thing::Place("Home", id));
    for (int turn = begin + 1;; ++turn)
    {
        for (Thing* thing : things)
            thing->Move(turn);
        save.DoSave();
        Files::Write(Files::Path(folder) / "turn", std::to_string(turn));
    }
}

TEST_F(SaveKillTest, WhoeverIsKilledHasAWholeBoardThatIsNotOld)
{
    const std::string setting = fmt::format("{}={}", folderOfTheVictim, folder.string());
    std::vector<char*> environment{const_cast<char*>(setting.c_str())};
    for (char** variable = environ; *variable; ++variable)
        environment.push_back(*variable);
    environment.push_back(nullptr);
    const char* arguments[] = {"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=SaveVictim.*",
                               nullptr};

    const auto turn = [&] { return std::atoi(Files::Read(folder / "turn").value_or("0").c_str()); };
    std::mt19937 chance(7);
    for (int i = 0; i < 50; ++i)
    {
        const int before = turn();
        pid_t victim = 0;
        ASSERT_EQ(
            posix_spawn(&victim, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environment.data()), 0);
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (turn() == before && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        std::this_thread::sleep_for(std::chrono::microseconds(chance() % 30'000));
        kill(victim, SIGKILL);
        waitpid(victim, nullptr, 0);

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
