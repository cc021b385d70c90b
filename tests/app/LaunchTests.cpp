/*
 * Tests the ways into the program: its command line, the data folder, scripts, the log and the
 * build script. The fixture names a temporary folder after the process and removes it at the end,
 * but doesn't create it; tests that put files there themselves do so first. Most cases run the
 * game or its parts in this process, while the printed output and the build are examined from
 * separate processes.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "backend/sdk/util/system/Process.h"
#include "backend/services/state/DataManager.h"
#include "engine/core/Files.h"
#include "engine/core/LogFile.h"
#include "engine/draw/Renderer.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "progression/economy/EnergyManager.h"

#include <fstream>
#include <unistd.h>

namespace
{
class Launching : public testing::Test
{
protected:
    // For a test that never made the folder, remove_all finds nothing and does no harm.
    ~Launching() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("fenwoble launch {}", getpid());
};
}

TEST_F(Launching, WordsThatMakeNoSenseAreRefused)
{
    // In turn: an option without its value, an empty value, a stray word after an option that
    // takes none, and an unknown option.
    const std::vector<const char*> wrong[] = {{"--data"}, {"--drive", ""}, {"--dev", "town"}, {"-x"}};
    for (const auto& words : wrong)
        EXPECT_FALSE(Launch::Read(words)) << words.front();
}

TEST_F(Launching, ATownStaysInItsFolderAndItsTimeGoesOn)
{
    const char* words[] = {"--dev", "--data", folder.c_str()};
    int energy = 0;
    {
        DrivenGame game(*Launch::Read(words));
        Renderer::Close();
        Gallery::EnterTown(game);
        EXPECT_FALSE(AppInterface::Config->IsProduction());
        EXPECT_NO_THROW(AppInterface::DataManager->DoAction("UseCurrentID", {}));
        // With all energy spent, whatever is there after the skipped hour has come with time.
        AppInterface::EnergyManager->ConsumeEnergy(AppInterface::EnergyManager->CurrentEnergy());
        game.Play("skip 3600\nwait 0.1");
        energy = AppInterface::EnergyManager->CurrentEnergy();
        EXPECT_GT(energy, 0);
    }
    // The first game ended with the block above, which frees the folder. This one gets the same
    // folder without --dev, so it is in production again but must find the energy and the time of
    // the first.
    DrivenGame game(Launch{.dataFolder = folder});
    Renderer::Close();
    game.Wait(3);
    EXPECT_TRUE(AppInterface::Config->IsProduction());
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), energy);
    EXPECT_GT(DateTime::UtcNow(), DateTime::FromEpoch(1'767'268'800 + 3600));
}

TEST_F(Launching, AScriptFailsWhenTheGameLogsErrors)
{
    const Files::Path script = folder / "script.txt";
    std::filesystem::create_directories(folder);
    std::ofstream(script) << "wait 0.1";
    DrivenGame game;
    // The same script is played twice, so the error logged in between is all that can make the
    // second run throw.
    EXPECT_NO_THROW(game.PlayFile(script));
    Log::Error("Something is wrong");
    EXPECT_THROW(game.PlayFile(script), std::runtime_error);
}

TEST_F(Launching, ADrivenGameTellsItsLogToDevelopersOnly)
{
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "script.txt") << "wait 0.1";
    // Found from the test's own executable, so the working directory doesn't matter.
    const Files::Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../src/fenwoble";
    const auto printed = [&](std::vector<std::string> options)
    {
        options.insert(options.end(), {"--drive", folder / "script.txt"});
        const auto game = Morvo::RunProcess({program, options});
        // Both streams are joined, so a log line on either one would show.
        return game.standardOutput + game.standardError;
    };
    EXPECT_EQ(printed({}), "");
    EXPECT_THAT(printed({"--dev"}), testing::HasSubstr("[info]"));
}

TEST_F(Launching, TheLogLeavesTheTerminalAloneAndStaysSmall)
{
    testing::internal::CaptureStderr();
    {
        // The 500 lines come to more than 9000 bytes, so a limit of 1000 makes the log start over
        // several times, and one old file is kept beside it. The block closes the log before its
        // files are measured; 100 bytes are allowed for the line that crosses the limit.
        const LogFile log(folder / "game.log", 1000);
        for (int line = 0; line < 500; ++line)
            Log::Warning("line {}", line);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    for (const char* file : {"game.log", "game.log.old"})
        EXPECT_LT(std::filesystem::file_size(folder / file), 1100u);
    EXPECT_THAT(*Files::Read(folder / "game.log"), testing::EndsWith("[warning] line 499\n"));
}

TEST_F(Launching, TheBuildMindsNeitherOtherToolsNorAClockThatWasAhead)
{
    std::filesystem::create_directories(folder / "content");
    std::filesystem::create_directories(folder / "other/tools");
    std::filesystem::copy("tools", folder / "tools");
    std::filesystem::copy("CMakePresets.json", folder);
    std::ofstream(folder / "CMakeLists.txt") << "cmake_minimum_required(VERSION 3.25)\nproject(House LANGUAGES NONE)";
    // A file dated a day ahead looks newer than whatever the build writes from it.
    last_write_time(folder / "CMakeLists.txt", std::filesystem::file_time_type::clock::now() + std::chrono::hours(24));
    // The first cmake on the PATH is now one that always fails. CDPATH names the same folder,
    // whose own "tools" would catch a plain cd to that name. Both paths are relative and hold from
    // the folder that env -C enters.
    std::filesystem::create_symlink("/bin/false", folder / "other/cmake");
    const auto build = Morvo::RunProcess({"env",
                                          {"-C", folder, "CDPATH=other", fmt::format("PATH=other:{}", getenv("PATH")),
                                           "tools/build", "play"}});
    EXPECT_EQ(build.exitCode, 0) << build.standardError;
}
