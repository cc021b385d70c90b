// The whole story, chapter by chapter. With FENWOBLE_MOVES set every move is listed; with FENWOBLE_GALLERY, pictures
// are saved in that folder; FENWOBLE_SEED makes the careless player another one.
#include "CarelessPlayer.h"
#include "Logged.h"
#include "OtherPlayers.h"
#include "Player.h"
#include "Sight.h"
#include "app/KeptTown.h"
#include "engine/core/Clock.h"
#include "hud/GameOverlayHudMenu.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/QuestManager.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"

#include <fstream>

namespace
{
constexpr int chapterCount = int(std::size(Player::chapters));

/// Beside the test program, where the next chapter's test finds it.
Files::Path TownAfter(int chapter)
{
    // Resolves the path of the running program, so the folder is the same whatever directory the
    // tests are started from.
    return std::filesystem::canonical("/proc/self/exe").parent_path() / fmt::format("town-after-chapter-{}", chapter);
}

/// What a chapter may take of our player, who is about twice as quick as a person.
struct Plan
{
    int lowestLevel, highestLevel; // at its end
    double mostMinutes, longestWaitMinutes;
    int fewestNights, mostNights;
    std::vector<std::string> newButtons;
};
// One row for each chapter. The second says: end at level 4 or 5, play and wait at most 20 minutes
// together, wait at most 2 minutes in one go, sleep no night, and find four new buttons.
const Plan plans[chapterCount] = {{2, 2, 5, 0, 0, 0, {"Quests", "Pantry", "DailyChest"}},
                                  {4, 5, 20, 2, 0, 0, {"Orders", "Market", "Collection", "Travel"}},
                                  {5, 6, 45, 4, 0, 0, {"Events"}},
                                  {7, 8, 90, 10, 0, 0, {"Design", "Boost"}},
                                  {8, 10, 75, 10, 0, 1, {"Trophy"}},
                                  {9, 10, 120, 15, 0, 3, {}}};
constexpr int firstChapterOfThrift = 3, lastChapterOfThrift = 5; // after the feast nobody is poor
constexpr double mostMinutesShort = 5;                           // of gold, and of energy, in one chapter

/// On how many days each is done at least.
const std::pair<const char*, int> allDeeds[] = {
    {"daily order", 2},         {"daily gift", 2}, {"daily chest", 2}, {"event prize", 1},
    {"wake to a new event", 1}, {"market", 1},     {"discovery", 1},   {"decorate", 1},
    {"feed a pet", 1},          {"draw", 1},       {"compete", 1}};
constexpr const char* deedsFile = "deeds-of-the-player"; // goes with the town from chapter to chapter

// Empty while there is no CurrencyManager, so that moves made before a town is loaded can be
// listed too.
std::string Purse()
{
    if (!AppInterface::CurrencyManager)
        return {};
    return fmt::format("level {}, {} gold, {} energy", AppInterface::PlayerLevelManager->CurrentLevel(),
                       AppInterface::CurrencyManager->goldAmount(), AppInterface::EnergyManager->CurrentEnergy());
}

/// The worst that a player can do to the town.
void LoseAllThatCanBeLost()
{
    // The items are copied into a vector first, because destroying one changes what is being
    // walked through. The Refs are tested again in the loop, as an item may have gone along with
    // an earlier one.
    const auto items = Sight::Items();
    for (const Ref<BaseItemScript>& item : std::vector<Ref<BaseItemScript>>(items.begin(), items.end()))
        if (item && item->isSafeToDelete)
            item->DestroySelf(true, false);
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    for (const int id : pantry.GetAllStoredItemIds())
        if (ItemFactory::GetPrefabBaseItem(id)->isSafeToDelete)
            pantry.RemoveItemID(id, pantry.GetCountOfItem(id));
    AppInterface::CurrencyManager->SpendGold(AppInterface::CurrencyManager->goldAmount());
    AppInterface::EnergyManager->ConsumeEnergy(AppInterface::EnergyManager->CurrentEnergy());
}

/// Dialogs, celebrations, offers and the rating question take turns.
void ExpectOneThingAtATime()
{
    // A speaker counts as one thing, and so does each open menu that holds a Turns. The second
    // check is stricter: while somebody speaks, no window but an overlay may be open, whether it
    // takes turns or not.
    const UIManager& windows = *AppInterface::UIManager;
    int things = bool(Turns::speaker);
    for (IMenu* menu : windows.NormalStack()->MenuStack())
        things += bool(menu->MenuObject().Find<Turns>());
    EXPECT_LE(things, 1) << Player::Whereabouts();
    EXPECT_FALSE(Turns::speaker && windows.AnyNonOverlayWindowOpen()) << Player::Whereabouts();
}

void ExpectAWayIntoTheLevel()
{
    // Where the reachable ground is reckoned from, an item must be one that can be walked over. A
    // start without an item is fine.
    const GameLevel& level = *GameLevel::Current;
    for (const glm::ivec2 start : level.TransientReachabilityStartLocations)
        if (const BaseItemScript* item = level.Ground->GetItemInPosition(start))
            EXPECT_TRUE(item->isWalkable) << item->Name() << " bars " << level.LevelIdentifier();
}

void ExpectTheButtonsOf(int chapter)
{
    const SceneObject& hud = ActiveGameOverlayHudMenu()->Object();
    for (int opensIn = 1; opensIn <= chapterCount; ++opensIn)
        for (const std::string& name : plans[opensIn - 1].newButtons)
        {
            // A button of the same name in some window doesn't count, just one below the HUD. In
            // chapter 2, Quests and Orders must be there and Events must not.
            const auto isIt = [&](const SceneObject* button) { return button->Name() == name && button->IsBelow(hud); };
            // In the last chapter Quests has to be gone again.
            const bool isNeeded = name != "Quests" || chapter < chapterCount;
            EXPECT_EQ(std::ranges::any_of(Sight::Buttons(), isIt), opensIn <= chapter && isNeeded) << name;
        }
}
}

/// The town as it is when the chapter of this number begins.
class Chapter : public KeptTown, public testing::WithParamInterface<int>
{
protected:
    void SetUp() override
    {
        if (GetParam() > 1)
        {
            // Ends SetUp at once when it fails, with neither game nor player made. TearDown
            // therefore asks whether there is a game before it takes a picture.
            ASSERT_TRUE(exists(TownAfter(GetParam() - 1))) << "the chapter before must be played first";
            // The test plays in a copy made before the launch. The kept town stays as it was, and
            // the spoilt chapter of the same number can start from it as well.
            copy(TownAfter(GetParam() - 1), folder, std::filesystem::copy_options::recursive);
        }
        game.emplace(Launch{.dataFolder = folder});
        player.emplace(*game);
        player->mouse.beforeMove = std::bind_front(&Chapter::Record, this);
        if (!pictures)
            Renderer::Close();
        player->mouse.Rest(3);
    }
    void TearDown() override
    {
        // The log has been listened to since the fixture was made, so errors during the launch
        // count too.
        EXPECT_EQ(errors.Text(), "");
        EXPECT_FALSE(warnings.Has("had lost")) << "the start gives what was there\n" << warnings.Text();
        if (!HasFailure() || !game)
            return;
        // The process number keeps apart the pictures of several runs.
        const std::string picture = fmt::format("{}-failed-{}.png", TownAfter(GetParam()).string(), getpid());
        game->Play(fmt::format("size 1280 720\nwait 0.2\nshot \"{}\"", picture));
        fmt::print("What the player saw: {}\n", picture);
    }

    void Record(const std::string& move)
    {
        // Without a QuestManager no town is loaded and there is nothing to check, but the move is
        // still counted and listed.
        if (AppInterface::QuestManager)
        {
            ExpectOneThingAtATime();
            EXPECT_LE(AppInterface::QuestManager->CurrentQuests().size(), 3u) << Player::Whereabouts();
            const EnergyManager& energy = *AppInterface::EnergyManager;
            // Adds 1 for a move made with more energy than the cap. It counts moves and not time,
            // as it is compared with half of the moves later.
            movesAboveTheCap += energy.CurrentEnergy() > energy.ActualMaxEnergy();
        }
        const int number = player->mouse.Moves();
        // Flushed at once, so that the list is complete up to the last move even if the program
        // stops there.
        if (std::getenv("FENWOBLE_MOVES"))
            fmt::print("{} {} ({}) {:.0f}s {}\n", number, move, Player::Whereabouts(),
                       player->mouse.SecondsPlayed() + player->secondsWaited, Purse()),
                std::fflush(stdout);
        if (pictures && (number % 25 == 0 || move == "Anywhere" || move == "Sign" || move == "Find"))
            game->Play(fmt::format("shot \"{}/Chapter{}-{:04}-{}.png\"", pictures, GetParam(), number, move));
    }

    const char* const pictures = std::getenv("FENWOBLE_GALLERY");
    const Logged errors{LogLevel::Error}, warnings;
    std::optional<Player> player;
    int movesAboveTheCap = 0;
};

TEST_P(Chapter, IsPlayedThrough)
{
    const Player::Chapter& chapter = Player::chapters[GetParam() - 1];
    // The result of an earlier run goes first. If this chapter breaks off before its end, the next
    // one finds no town and says so, instead of going on from an old one.
    std::filesystem::remove_all(TownAfter(GetParam()));
    const bool isAfterTheFeast = GetParam() == chapterCount;
    if (isAfterTheFeast)
        player->LookInDaily();
    player->PlayThrough(chapter.lastQuest);

    const double minutes = player->mouse.SecondsPlayed() / 60, waited = player->secondsWaited / 60;
    const double shortOfGold = player->secondsShortOf[Purchasing::CostType::Gold] / 60;
    const double shortOfEnergy = player->secondsShortOf[Purchasing::CostType::Energy] / 60;
    const int level = AppInterface::PlayerLevelManager->CurrentLevel();
    fmt::print(
        "Chapter {}, {}: {} moves, {:.0f} minutes played, {:.0f} waited ({:.1f} at most in one go), nights slept: {}; "
        "{:.0f} minutes short of gold, {:.0f} of energy; {}\n",
        GetParam(), chapter.name, player->mouse.Moves(), minutes, waited, player->longestWait / 60, player->nights,
        shortOfGold, shortOfEnergy, Purse());
    const Plan& plan = plans[GetParam() - 1];
    EXPECT_THAT(level, testing::AllOf(testing::Ge(plan.lowestLevel), testing::Le(plan.highestLevel)));
    EXPECT_LE(minutes + waited, plan.mostMinutes);
    EXPECT_LE(player->longestWait / 60, plan.longestWaitMinutes);
    EXPECT_THAT(player->nights, testing::AllOf(testing::Ge(plan.fewestNights), testing::Le(plan.mostNights)));
    // At most one minute of waiting for two of playing: with 40 minutes played, 20 may be waited.
    EXPECT_LE(waited, minutes / 2) << "there is too little to do";
    const bool isThrifty = GetParam() >= firstChapterOfThrift && GetParam() <= lastChapterOfThrift;
    EXPECT_LE(shortOfGold, mostMinutesShort);
    EXPECT_LE(shortOfEnergy, mostMinutesShort);
    // Holds at once outside the chapters of thrift. Inside them, of 400 moves at most 199 may be
    // made above the cap.
    EXPECT_TRUE(!isThrifty || movesAboveTheCap < player->mouse.Moves() / 2) << "energy piles up";
    EXPECT_TRUE(player->LeaveAllWindows());
    ExpectTheButtonsOf(GetParam());

    // Joins the deeds of this chapter with those that came along in the town's folder, one a line.
    // In chapter 1 there is no such file, and the loop reads nothing. The set drops what was noted
    // twice.
    std::set<std::string> deeds = player->deeds;
    std::ifstream earlier(folder / deedsFile);
    for (std::string line; std::getline(earlier, line);)
        deeds.insert(line);
    std::ofstream(folder / deedsFile) << fmt::format("{}\n", fmt::join(deeds, "\n"));
    if (isAfterTheFeast)
        for (const auto& [deed, days] : allDeeds)
        {
            // A deed is matched by how its text begins, so what follows the name may tell one
            // day's deed from another's, and each counts once.
            EXPECT_GE(std::ranges::count_if(deeds, [&](auto& done) { return done.starts_with(deed); }), days) << deed;
        }

    // The game is closed before its folder is copied, so that what it still writes at its end gets
    // into the kept town. TearDown then finds no game and takes no picture.
    game.reset();
    copy(folder, TownAfter(GetParam()), std::filesystem::copy_options::recursive);
}

namespace
{
// Starts from the same town as the chapter of its number but keeps no result, so the chain of
// towns isn't touched by what the careless player does.
class SpoiltChapter : public Chapter
{
};
}

TEST_P(SpoiltChapter, GoesOnAfterACarelessPlayer)
{
    const char* seed = std::getenv("FENWOBLE_SEED");
    // Without FENWOBLE_SEED the number of the chapter is the seed, so a run can be repeated and
    // the chapters differ from each other.
    CarelessPlayer careless(*game, unsigned(seed ? std::atoi(seed) : GetParam()));
    for (int round = 1; round <= 10; ++round)
    {
        for (int moves = 0; moves < 200; ++moves)
            careless.Move();
        // After rounds 4 and 8, so that spoilt towns are also saved and loaded.
        if (round % 4 == 0)
            player->QuitAndReturn();
        ASSERT_TRUE(player->LeaveAllWindows()) << Player::Whereabouts();
        ASSERT_EQ(Clock::timeScale, 1);
        // The view may stand at a border, so one way that can be panned is enough; the attempts
        // stop at the first that works. This comes after the windows are closed, as they would
        // catch the mouse.
        ASSERT_TRUE(player->mouse.Pan({150, 0}) || player->mouse.Pan({-150, 0}) || player->mouse.Pan({0, 150}) ||
                    player->FollowTheGame())
            << "the board doesn't answer: " << Player::Whereabouts();
        ExpectAWayIntoTheLevel();
    }
    if (GetParam() > 1) // the tutorial's own tests throw everything away, at each of its steps
        LoseAllThatCanBeLost();
    player->PlayThrough(Player::chapters[GetParam() - 1].lastQuest);
}

namespace
{
/// Nobody else does everything in order.
class WholeStory : public KeptTown
{
protected:
    // OtherPlayer is made from a game and a seed and needs the mouse, nights and PlayThrough of a
    // player. No limits of time or level apply here: it has to reach the feast without an error in
    // the log.
    template<class OtherPlayer>
    void PlayToTheFeast(unsigned seed)
    {
        if (const char* given = std::getenv("FENWOBLE_SEED"))
            seed = unsigned(std::atoi(given));
        // Made before the launch, so that errors while starting are caught as well.
        const Logged errors{LogLevel::Error};
        game.emplace(Launch{.dataFolder = folder});
        OtherPlayer player(*game, seed);
        if (std::getenv("FENWOBLE_MOVES"))
            player.mouse.beforeMove = [&](const std::string& move) {
                fmt::print("{} {} ({}) {}\n", player.mouse.Moves(), move, Player::Whereabouts(), Purse()),
                    std::fflush(stdout);
            };
        Renderer::Close();
        player.mouse.Rest(3);
        player.PlayThrough(Player::feast);
        EXPECT_EQ(errors.Text(), "");
        fmt::print("{} moves, {:.0f} minutes played, nights slept: {}; {}\n", player.mouse.Moves(),
                   player.mouse.SecondsPlayed() / 60, player.nights, Purse());
    }
};
}

TEST_F(WholeStory, IsOpenToTheRichAndImpatient)
{
    PlayToTheFeast<RichPlayer>(1);
}

TEST_F(WholeStory, IsOpenToWhoWanders)
{
    PlayToTheFeast<WanderingPlayer>(1);
}

// Range leaves out its end, hence the + 1. The chapters have to run in rising order, since each
// begins with the town that the one before has left.
INSTANTIATE_TEST_SUITE_P(Story, Chapter, testing::Range(1, chapterCount + 1), testing::PrintToStringParamName());
// These need the kept towns too: number 2 can't start until Chapter 1 has been played.
INSTANTIATE_TEST_SUITE_P(Story, SpoiltChapter, testing::Range(1, chapterCount + 1), testing::PrintToStringParamName());
