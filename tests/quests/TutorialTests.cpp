/*
 * Plays the tutorial with a scripted player and checks that it reaches its end whether the player
 * follows along, restarts, throws pieces away or clicks about at random. Each test calls
 * AcceptTerms first, which also creates the player, then lets FollowUntil alternate an optional
 * disturbance with one move until a condition holds. They all end in ExpectItHasDoneItsWork, which
 * judges the finished town and the errors logged on the way.
 */
#include "Logged.h"
#include "Player.h"
#include "app/KeptTown.h"
#include "engine/core/Clock.h"
#include "engine/scene/ObjectUniqueName.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/TutorialManager.h"
#include "world/CameraManager.h"

#include <random>

namespace
{
class Tutorial : public KeptTown
{
protected:
    void AcceptTerms()
    {
        Open();
        player.emplace(*game);
        game->Play("tap \"Let's cook!\"");
    }
    bool FollowUntil(
        const std::function<bool()>& isDone, const std::function<void()>& betweenMoves = [] {})
    {
        // The condition is tested before each move, so one that already holds costs no move. After
        // 900 moves it gives up; callers that ignore the result rely on IsOver being asserted
        // afterwards.
        for (int moves = 0; moves < 900 && !isDone(); ++moves)
        {
            betweenMoves();
            player->Move();
        }
        return isDone();
    }

    static int Step() { return AppInterface::TutorialManager->CurrentStep(); }
    static bool IsOver() { return AppInterface::TutorialManager->IsCompleted(); }

    void ExpectItHasDoneItsWork()
    {
        // A failed ASSERT leaves only this helper, not the test, so it is called last. The step's
        // name is read only on failure.
        ASSERT_TRUE(IsOver()) << "stuck at " << AppInterface::TutorialManager->debugCurrentStep->Name();
        game->Wait(1);
        EXPECT_EQ(OnBoard("Skillet"), 1);
        EXPECT_TRUE(AppInterface::QuestManager->HasEverReceivedQuest("OpenTheStall"));
        EXPECT_TRUE(ObjectUniqueName::GetObject("StorageButton")->IsActive());
        EXPECT_TRUE(DailyLogInManager::IsUnlocked());
        EXPECT_EQ(Clock::timeScale, 1);
        EXPECT_EQ(errors.Count(), 0) << errors.Text();
    }

    const Logged errors{LogLevel::Error};
    std::optional<Player> player;
};
}

TEST_F(Tutorial, WhoFollowsTheHandMergesAtOnceAndSellsASoupWithinMinutes)
{
    AcceptTerms();
    const double start = Clock::time;
    // The level may not be there yet, so it is tested before the board is asked.
    ASSERT_TRUE(FollowUntil([] { return GameLevel::Current && OnBoard("TomatoSprout") == 0; }));
    EXPECT_LT(Clock::time - start, 30);
    EXPECT_FALSE(ObjectUniqueName::GetObject("StorageButton")->IsActive());
    EXPECT_FALSE(DailyLogInManager::IsUnlocked());

    ASSERT_TRUE(FollowUntil([] { return AppInterface::PlayerStatsManager->CustomersFed() > 0; }));
    EXPECT_LT(Clock::time - start, 110) << "no lesson was left to run out";
    FollowUntil(IsOver);
    ExpectItHasDoneItsWork();
}

TEST_F(Tutorial, ItGoesOnAfterARestartAtEachStep)
{
    AcceptTerms();
    game->Wait(1);
    int restartedAt = -1;
    FollowUntil(IsOver,
                [&]
                {
                    // exchange returns the step seen last time and stores the present one, so the
                    // game restarts once whenever a new step is seen. Starting from -1 makes the
                    // first step count as new.
                    if (std::exchange(restartedAt, Step()) != Step())
                        player->QuitAndReturn();
                });
    Open();
    ExpectItHasDoneItsWork();
}

TEST_F(Tutorial, WhoThrowsEverythingAwayStillSellsASoup)
{
    AcceptTerms();
    // The disturbance reads GameLevel::Current unchecked, so the level has to be loaded before the
    // first move.
    game->Wait(1);
    FollowUntil(IsOver,
                []
                {
                    for (const char* kind : {"TomatoSprout", "Tomato", "WoodenChest", "Spoon", "Knife"})
                        for (BaseItemScript* item :
                             GameLevel::Current->Ground->GetItemsWithId(Kind(kind).uniqueId, true))
                            item->DestroySelf(true, false);
                });
    ExpectItHasDoneItsWork();
}

TEST_F(Tutorial, WhoThrowsOneOfThreeAwayIsNotKeptWaiting)
{
    AcceptTerms();
    game->Wait(1);
    const double start = Clock::time;
    std::set<std::string> thrownAway;
    FollowUntil([] { return AppInterface::PlayerStatsManager->CustomersFed() > 0; },
                [&]
                {
                    // The count is tested before insert, so a kind is marked only when a piece is
                    // really taken. Each kind loses one piece once; where exactly MinMergeCount
                    // lay, that leaves one too few to merge.
                    for (const char* kind : {"TomatoSprout", "Tomato", "Spoon", "Knife"})
                        if (OnBoard(kind) >= GroundManager::MinMergeCount && thrownAway.insert(kind).second)
                            GameLevel::Current->Ground->GetItemsWithId(Kind(kind).uniqueId, true)[0]->DestroySelf(
                                true, false);
                });
    EXPECT_GT(thrownAway.size(), 2u);
    EXPECT_LT(Clock::time - start, 130) << "a lesson went on without what it needs";
    FollowUntil(IsOver);
    ExpectItHasDoneItsWork();
}

namespace
{
class RestlessTutorial : public Tutorial, public testing::WithParamInterface<int>
{
};
}

TEST_P(RestlessTutorial, RandomClicksBetweenItsStepsDontBreakIt)
{
    std::mt19937 dice(GetParam());
    const auto anywhere = [&] { return glm::vec2(dice() % 1280, 90 + dice() % 630); }; // below the settings' button
    AcceptTerms();
    game->Wait(1);
    int fidgetedAt = -1;
    FollowUntil(IsOver,
                [&]
                {
                    // Twelve random moves when the step has changed, none while it stays the same,
                    // so that the player can get on.
                    for (int moves = std::exchange(fidgetedAt, Step()) == Step() ? 0 : 12; moves > 0; --moves)
                    {
                        const glm::vec2 point = anywhere();
                        // Of the eight outcomes 0 is escape, 1 and 2 drag, and 3 to 7 tap one
                        // point twice.
                        if (const auto move = dice() % 8; move == 0)
                            game->Play("key escape");
                        else if (move < 3)
                            game->Drag(point, anywhere());
                        else
                            game->Tap(point), game->Tap(point);
                    }
                });
    ExpectItHasDoneItsWork();
}

// Range leaves out its end, so the seeds are 1, 2, 3 and 4.
INSTANTIATE_TEST_SUITE_P(Players, RestlessTutorial, testing::Range(1, 5));
