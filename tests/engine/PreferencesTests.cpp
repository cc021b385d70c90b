/*
 * Checks how preferences reach their file in the data folder: gathered until the engine steps,
 * written in the background, which Pool::Settle waits for, tried again after a failure, and
 * finished before a pause.
 */
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "engine/core/Pool.h"
#include "engine/core/Preferences.h"

namespace
{
class KeptPreferences : public testing::Test
{
protected:
    KeptPreferences()
    {
        Engine::Reset();
        Files::SetDataFolder(folder);
    }
    ~KeptPreferences() override
    {
        // Reset comes before the old folder is put back, so that anything it still writes lands in
        // the folder of the test and is removed with it.
        Engine::Reset();
        Files::SetDataFolder(before);
        std::filesystem::remove_all(folder);
    }

    const Files::Path before = Files::DataFolder();
    const Files::Path folder = std::filesystem::temp_directory_path() / fmt::format("preferences-{}", getpid());
    const Files::Path file = folder / "preferences.json";
};
}

TEST_F(KeptPreferences, TheChangesOfAFrameAreWrittenTogetherBesideIt)
{
    Preferences::Set("Muted", 1);
    Preferences::Set("Name", "Gorm");
    EXPECT_FALSE(Files::Read(file));
    Engine::Step(0.1f);
    Pool::Settle();
    EXPECT_EQ(Files::Read(file), "{\n \"Muted\": 1,\n \"Name\": \"Gorm\"\n}");

    Preferences::Remove("Muted");
    // No step follows the removal, so Reset itself must not lose it.
    Engine::Reset();
    EXPECT_EQ(Preferences::GetText("Name"), "Gorm");
    EXPECT_FALSE(Preferences::Has("Muted"));
}

TEST_F(KeptPreferences, ADamagedFileIsSetAside)
{
    const std::string damaged = "{ \"Muted\": 1, \"Name";
    Files::Write(file, damaged);
    EXPECT_EQ(Preferences::GetInt("Muted"), 0);
    Preferences::Set("Muted", 0);
    Preferences::Save();
    EXPECT_EQ(Files::Read(file.string() + ".unreadable"), damaged);
    EXPECT_EQ(Files::Read(file), "{\n \"Muted\": 0\n}");
}

TEST_F(KeptPreferences, WhatCouldNotBeWrittenIsTriedAgain)
{
    // A directory of this name makes the write fail until it is removed.
    const Files::Path inTheWay = file.string() + ".new";
    std::filesystem::create_directories(inTheWay);
    Preferences::Set("Muted", 1);
    Engine::Step(0.1f);
    Pool::Settle();
    EXPECT_FALSE(Files::Read(file));
    std::filesystem::remove(inTheWay);
    for (int second = 0; second < 30; ++second)
        Engine::Step(1);
    Pool::Settle();
    EXPECT_EQ(Files::Read(file), "{\n \"Muted\": 1\n}");
}

TEST_F(KeptPreferences, AMinimisedGameHasWrittenThemAll)
{
    Preferences::Set("Story", std::string(1'000'000, 'x')); // its write takes longer than a frame
    Engine::Step(0.1f);
    Preferences::Set("Muted", 1);
    Engine::SetPaused(true);
    // Without Pool::Settle: SetPaused has to return with the change written, even behind the long
    // write that was begun before it.
    EXPECT_THAT(Files::Read(file).value_or(""), testing::HasSubstr("\"Muted\": 1"));
}
