/*
 * Starts the whole game and follows a player through the terms, the first town, a pause, restarts
 * and a journey. Game time moves on in small waits until a condition holds, and the state is read
 * from the current level and the top system window. The board is copied into plain values, so it
 * can be compared after the level it came from is gone.
 */
#include "Logged.h"
#include "app/DrivenGame.h"
#include "app/Game.h"
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "frame/time/SessionManager.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/travel/SceneTransitionManager.h"

#include <gtest/gtest.h>

namespace
{
class GameStartTest : public testing::Test
{
protected:
    /// Gives the game time to get somewhere, but not for ever.
    bool WaitUntil(const std::function<bool()>& condition)
    {
        // At most 300 waits of 0.05 make 15 seconds of game time. The condition is asked before
        // the first wait, so one that already holds returns at once.
        for (int i = 0; i < 300 && !condition(); ++i)
            game.Wait(0.05f);
        return condition();
    }
    bool WaitForLevel()
    {
        // A level may be set while the startup queue is still at work, so both have to be right.
        return WaitUntil([] { return !LifeCycleManager::Instance().IsExecutingStartupQueue() && GameLevel::Current; });
    }
    // Gives null as long as there is no UI manager, when the stack is empty and when the top
    // window is no DefaultMenu. That makes it fit to be asked from the very first frame.
    static DefaultMenu* TopSystemWindow()
    {
        const auto stack =
            AppInterface::UIManager ? AppInterface::UIManager->SystemStack()->MenuStack() : std::vector<IMenu*>();
        return stack.empty() ? nullptr : dynamic_cast<DefaultMenu*>(stack.back());
    }
    // Maps the id of each item to its kind and its cell, so two boards are equal when the same
    // items lie in the same places. A level has to be there.
    static std::map<std::int64_t, std::pair<int, glm::ivec2>> Board()
    {
        std::map<std::int64_t, std::pair<int, glm::ivec2>> board;
        for (const auto& [id, item] : GameLevel::Current->Ground->ItemInstances())
            board[id] = {item->uniqueId, item->GetGridPoint()};
        return board;
    }

    // The game is made before the log is watched and outlives it, as members are destroyed in
    // reverse order.
    DrivenGame game;
    const Logged logged;
};
}

TEST_F(GameStartTest, WhoeverCanNotBeServedIsToldAndMayLeave)
{
    const auto isShown = [](const char* type)
    {
        const DefaultMenu* window = TopSystemWindow();
        return window && TypeInfo::Of(*window).shortName == type;
    };
    ASSERT_TRUE(WaitUntil([&] { return isShown("TOSPanel"); }));
    std::filesystem::remove(Files::DataFolder() / "GameState.db");
    // Writing a file below this path turns the name of the database into a folder that is not
    // empty, so no database can be opened there. The file of that name has to go first.
    Files::Write(Files::DataFolder() / "GameState.db" / "in the way", "");
    CallByName(*TopSystemWindow(), "ShowATTAndAcceptDialog");
    ASSERT_TRUE(WaitUntil([&] { return isShown("QuestionWindow"); }));
    EXPECT_FALSE(Engine::IsQuitRequested());
    dynamic_cast<QuestionWindow&>(*TopSystemWindow()).confirmButton->Click();
    game.Wait(0.5f);
    EXPECT_TRUE(Engine::IsQuitRequested());
}

TEST_F(GameStartTest, ANewPlayerAcceptsTheTermsAndTheTownComesBackAsItWas)
{
    const auto isAsked = []
    {
        const DefaultMenu* window = TopSystemWindow();
        return window && TypeInfo::Of(*window).shortName == "TOSPanel";
    };
    ASSERT_TRUE(WaitUntil(isAsked));
    // A second more without an answer shows that the level waits for the player and is not merely
    // slow.
    game.Wait(1);
    EXPECT_FALSE(GameLevel::Current);
    CallByName(*TopSystemWindow(), "ShowATTAndAcceptDialog");
    ASSERT_TRUE(WaitForLevel());
    EXPECT_FALSE(TopSystemWindow());
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Home");

    auto board = Board();
    EXPECT_GT(board.size(), 10u);
    const int sessions = AppInterface::SessionManager->SessionNumber();
    // Leaving and coming back counts as a new session, once the resume queue is done.
    Engine::SetPaused(true);
    Engine::SetPaused(false);
    EXPECT_TRUE(WaitUntil([] { return !LifeCycleManager::Instance().IsExecutingResumeQueue(); }));
    EXPECT_EQ(AppInterface::SessionManager->SessionNumber(), sessions + 1);
    // Ending and starting within the same test makes the game read back what it has saved.
    Game::End();
    Game::Start();
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(Board(), board);

    AppInterface::SceneTransitionManager->GoToGameLevel(*SceneManifest::Instance().Find("Expedition1"), true);
    const auto isThere = []
    {
        // The level is named before the journey is quite over, so the transition and the windows
        // have to be finished too.
        return GameLevel::Current && GameLevel::Current->LevelIdentifier() == "Expedition1" && !TopSystemWindow() &&
               !AppInterface::SceneTransitionManager->IsTransitioning;
    };
    EXPECT_TRUE(WaitUntil(isThere));
    Game::End();
    Game::Start();
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Expedition1");
    AppInterface::SceneTransitionManager->GoToHomeLevel(false);
    EXPECT_TRUE(WaitUntil([] { return GameLevel::Current && GameLevel::Current->LevelIdentifier() == "Home"; }));
    game.Wait(5);
    // Items may have been added in the meantime, so the boards are not compared as a whole: each
    // old item has to be there, of the same kind and in the same cell.
    const auto withFinds = Board();
    for (const auto& [id, item] : board)
        EXPECT_TRUE(withFinds.contains(id) && withFinds.at(id) == item) << "item " << id;
    board = withFinds;

    // A developer comes back to a town that was put aside.
    AppInterface::PersistenceManager->DoSave("Known.dat");
    // Added after the save, so it has to be gone again when the save is loaded.
    GameLevel::Current->Ground->AddItem(ItemFactory::GetPrefabBaseItemByName("Tomato")->uniqueId);
    EXPECT_EQ(Board().size(), board.size() + 1);
    AppInterface::PersistenceManager->LoadManualSave("Known.dat");
    // The old level still counts as loaded, and WaitForLevel would return at once; this gives the
    // loading time to begin.
    game.Wait(0.1f);
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(Board(), board);
    EXPECT_EQ(logged.Count(), 0);
}
