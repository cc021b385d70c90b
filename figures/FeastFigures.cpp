// The town as it is after the feast, each time in a process of its own, which has seen nothing else.

#include "Figures.h"

#include "Gallery.h"
#include "Player.h"
#include "app/DrivenGame.h"
#include "engine/draw/Artist.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/MemoryUse.h"
#include "engine/view/GroundPicture.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "hud/DummyTouchBlockingMenu.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

#include <cstdio>
#include <malloc.h>
#include <unistd.h>

namespace
{
constexpr const char* townVariable = "FENWOBLE_TOWN";

/// The story is played once.
struct FeastTown
{
    FeastTown()
    {
        DrivenGame game(Launch{.dataFolder = folder / "played"});
        Renderer::Close();
        Player(game).PlayThrough(Player::feast);
    }
    ~FeastTown() { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("fenwoble-feast-{}", getpid());
};

struct Answer
{
    double value = 0;
    double seconds = 0; // from the start of the process
};

/// Starts this program again, for one figure, on a copy of the town.
Answer AskNewProcess(const std::string& figure)
{
    static const FeastTown town;
    const std::filesystem::path copy = town.folder / "copy";
    std::filesystem::remove_all(copy);
    std::filesystem::copy(town.folder / "played", copy, std::filesystem::copy_options::recursive);

    setenv(townVariable, copy.c_str(), true);
    const auto start = std::chrono::steady_clock::now();
    FILE* output = popen(fmt::format("exec /proc/{}/exe {}", getpid(), figure).c_str(), "r");
    unsetenv(townVariable);
    Answer answer;
    const bool hasAnswered = output && std::fscanf(output, "%lf", &answer.value) == 1;
    answer.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (output)
        pclose(output);
    if (!hasAnswered)
        throw std::runtime_error(figure + " could not be measured");
    return answer;
}

/// In that new process: answers, and ends it. Nothing anywhere else.
void AnswerIfAsked(double (*measure)(DrivenGame&))
{
    const char* folder = std::getenv(townVariable);
    if (!folder)
        return;
    DrivenGame game(Launch{.dataFolder = folder});
    std::printf("%f\n", measure(game));
    std::fflush(stdout);
    std::_Exit(0);
}

/// At the pace of a screen.
double WaitForTheTown(DrivenGame& game)
{
    auto next = std::chrono::steady_clock::now();
    while (!DummyTouchBlockingMenu::ShouldWorldBeTouchable() ||
           !AppInterface::UIManager->SystemStack()->MenuStack().empty())
    {
        std::this_thread::sleep_until(next);
        next = std::chrono::steady_clock::now() + std::chrono::microseconds(16'667);
        game.Wait(1.f / 60);
    }
    return 0;
}

/// On a common screen, with nothing open that the start has brought.
void ComeIntoTheTown(DrivenGame& game)
{
    game.Play("size 1920 1080\nwait 3");
    Gallery::CloseWindows(game);
    game.MoveTo({960, 540});
}

/// With no window open.
void Visit(DrivenGame& game, SceneManifestEntry& level)
{
    Gallery::CloseWindows(game);
    if (GameLevel::Current->LevelIdentifier() == level.LevelIdentifier())
        return;
    AppInterface::SceneTransitionManager->GoToGameLevel(level, false);
    game.Wait(5);
}

double MemoryAfterSeeingEverything(DrivenGame& game)
{
    game.Wait(3);
    const auto& levels = SceneManifest::Instance().entries;
    for (const auto& level : levels)
        Visit(game, *level);
    for (const Gallery::Row& row : Gallery::Rows())
        try
        {
            if (row.isForDevelopers)
                continue;
            Visit(game, *levels.front());
            if (row.prepare)
                row.prepare(game);
            row.open(game);
            game.Wait(1);
        }
        catch (const std::exception& failure) // rows are written for a new town
        {
            if (std::getenv("FENWOBLE_EACH"))
                std::fprintf(stderr, "  %s stays closed: %s\n", row.name.c_str(), failure.what());
        }
    return double(MemoryUse::Now().total);
}

/// Over an hour of play, after ten minutes in which the usual things have been seen once. Pictures that
/// are kept for some seconds don't count: they come and go by 30 MB with what has just been looked at.
double MemoryGrowth(DrivenGame& game)
{
    game.Wait(3);
    Player player(game);
    const auto memoryAfter = [&](double minutes)
    {
        while (player.mouse.SecondsPlayed() < minutes * 60)
            if (!player.Move())
                player.mouse.Rest(5);
        Visit(game, *SceneManifest::Instance().entries.front()); // lands differ in how much stands there
        Artist::Tidy(true);
        for (const bool coversPictures : {false, true})
            GroundPicture::Of(coversPictures).Forget();
        malloc_trim(0);
        return double(MemoryUse::Now().total);
    };
    const double before = memoryAfter(10);
    return memoryAfter(70) - before;
}

/// A frame under an offer with light that turns behind it.
double FrameUnderAWindow(DrivenGame& game)
{
    ComeIntoTheTown(game);
    std::ranges::find(Gallery::Rows(), "ValuePack", &Gallery::Row::name)->open(game);
    game.Wait(1);
    return TimeOfFrame([&] { game.Wait(game.frameTime); });
}

/// The wheel is turned notch by notch and then in a rush, in and out, as if for the first time.
double LongestFrameOfAZoom(DrivenGame& game)
{
    constexpr int notches = 12; // from the largest view to the smallest
    const auto turnTheWheel = [&]
    {
        for (const float pause : {0.25f, 0.03f})
            for (const char* notch : {"scroll 1", "scroll -1"})
            {
                for (int i = 0; i < notches; ++i)
                {
                    game.Play(notch);
                    game.Wait(pause);
                }
                game.Wait(0.5f);
            }
    };
    ComeIntoTheTown(game);
    double best = std::numeric_limits<double>::max();
    for (int round = 0; round < 3; ++round)
    {
        Artist::Tidy(true);
        game.Play(fmt::format("scroll {}", -notches));
        game.afterFrame = [] {};
        game.Wait(1);
        best = std::min(best, LongestFrame(game, turnTheWheel));
    }
    return best;
}

/// A figure that is measured in such a process.
Figure AfterTheFeast(const char* name, double (*measure)(DrivenGame&))
{
    return {name, [=]
            {
                AnswerIfAsked(measure);
                return AskNewProcess(name).value;
            }};
}

const Figure startToTown("start_to_town_s",
                         []
                         {
                             AnswerIfAsked(WaitForTheTown);
                             double best = std::numeric_limits<double>::max();
                             for (int i = 0; i < 5; ++i)
                                 best = std::min(best, AskNewProcess("start_to_town_s").seconds);
                             return best;
                         });

const Figure memory = AfterTheFeast("memory_mb", MemoryAfterSeeingEverything);
const Figure memoryGrowth = AfterTheFeast("memory_growth_mb", MemoryGrowth);
const Figure windowFrame = AfterTheFeast("window_frame_ms", FrameUnderAWindow);
const Figure zoomFrame = AfterTheFeast("zoom_frame_ms", LongestFrameOfAZoom);
}
