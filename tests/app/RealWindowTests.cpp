#include "app/KeptTown.h"
#include "app/PrivateScreen.h"
#include "frame/save/SaveJournal.h"

#include <nlohmann/json.hpp>

namespace
{
/// The program itself, as it is started on a desktop.
class RealWindow : public KeptTown
{
protected:
    /// What it would find if it were killed now.
    int SavedSprouts() const
    {
        const Files::Path file = folder / "GameData/SaveGameNew.dat_LVL_Home.dat";
        const SaveJournal journal(file);
        if (!exists(file) && !journal.StandsAlone())
            return 0;
        const auto town = journal.Complete(Files::Read(file));
        return int(
            std::ranges::count_if((*town)["items"], [](const Json& item) { return item["templateID"] == 21011; }));
    }

    /// Does it again and again until it is enough, since a busy machine takes its time.
    void Repeat(const std::string& words, int times, const std::function<bool()>& isEnough)
    {
        for (int i = 0; i < times && !isEnough(); ++i)
        {
            screen.Do(words);
            std::this_thread::sleep_for(std::chrono::milliseconds(400));
        }
    }

    void SetUp() override { Files::SetDataFolder(folder); }

    PrivateScreen screen;
};
}

TEST_F(RealWindow, TakesTheFirstMergeFromAMouseAndFindsItAgain)
{
    const std::string click = "mousemove 640 625 click 1";     // the terms and the comic
    const std::string readDialog = "mousemove 500 90 click 1"; // where no fog lies behind it
    const std::string drag = "mousemove 605 385 sleep 0.1 mousedown 1 sleep 0.1 mousemove 570 385 sleep 0.1 "
                             "mousemove 530 385 sleep 0.1 mouseup 1";
    bool hasMerged = false;
    for (int start = 0; start < 4 && !hasMerged; ++start) // a drag that came too early has moved the land
    {
        screen.OpenGame(folder);
        Repeat(click, 100, [&] { return SavedSprouts() > 0; });
        const int sprouts = SavedSprouts();
        Repeat(readDialog, 14, [] { return false; });
        screen.Do(drag);
        Repeat("sleep 0.1", 10, [&] { return hasMerged = SavedSprouts() < sprouts; });
        if (hasMerged)
            screen.Do("search --name ^Fenwoble$ windowsize 1000 600");
        EXPECT_EQ(screen.CloseGame(), std::pair(std::string(), 0));
    }
    screen.OpenGame(folder);
    std::string window;
    Repeat("sleep 0.1", 50,
           [&]
           {
               window = screen.Do("search --name ^Fenwoble$ getwindowgeometry");
               return window.find("Geometry") != window.npos;
           });
    EXPECT_THAT(window, testing::HasSubstr("1000x600"));
    screen.CloseGame();
    Open();
    EXPECT_EQ(OnBoard("TomatoSprout"), 0);
    EXPECT_EQ(OnBoard("Tomato"), 3);
}
