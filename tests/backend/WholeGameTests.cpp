#include "Logged.h"
#include "app/DrivenGame.h"
#include "app/Game.h"
#include "app/WaitUntil.h"
#include "backend/BackendServer.h"
#include "backend/services/SdkNames.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/DataManager.h"
#include "engine/content/Content.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "world/GameLevel.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace
{
class WholeGameTest : public testing::Test
{
protected:
    ~WholeGameTest() override
    {
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
    }

    static bool WaitForLevel(DrivenGame& game)
    {
        return WaitUntil(game,
                         []
                         {
                             if (AppInterface::PersistenceManager)
                                 AppInterface::PersistenceManager->SetHasAcceptedTermsOfService(true);
                             return !LifeCycleManager::Instance().IsExecutingStartupQueue() && GameLevel::Current;
                         });
    }

    const Logged logged;
};
}

TEST_F(WholeGameTest, AsItIsShippedItReachesNobody)
{
    MorvoConfigs::Change(
        [](MorvoConfigs& configs)
        {
            configs.transport = [](const HttpRequest& request, std::stop_token) -> HttpResponse
            {
                ADD_FAILURE() << request.url;
                throw HttpRequestException("There is no network");
            };
        });
    DrivenGame game;
    ASSERT_TRUE(WaitForLevel(game));
    game.Wait(1);
    EXPECT_EQ(AppInterface::UserIDService->UserID(false), std::nullopt);
    EXPECT_EQ(logged.Count(), 0) << logged.Text();
}

TEST_F(WholeGameTest, TheServiceHearsOfAllThatWasPlayedAlsoBeforeTheFirstLogin)
{
    BackendServer backend;
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.serviceURL = backend.Url(); });
    const auto hasArrived = [&](int gold)
    {
        const auto actions = backend.Actions();
        return std::any_of(actions.begin(), actions.end(),
                           [&](const Json& action)
                           {
                               return action["action"] == "SetGoldAction" &&
                                      Json::parse(action["inputs"][0].get<std::string>())["amount"] == gold;
                           });
    };
    const auto setVersion = [] { Content::Asset<GameConfig>("Config/Players").QSModuleVersion = "12"; };

    backend.Spoil([](Reply& login) { login.delay = 1s; });
    setVersion();
    DrivenGame game;
    ASSERT_TRUE(WaitForLevel(game));
    AppInterface::DataManager->DoAction("SetGoldAction", {{"amount", 4711}});
    ASSERT_TRUE(WaitUntil(game, [&] { return hasArrived(4711); }));
    EXPECT_EQ(backend.Actions().front()["action"], "InitializeGameStateAction");

    Game::End();
    setVersion();
    Game::Start();
    ASSERT_TRUE(WaitForLevel(game));
    EXPECT_EQ(AppInterface::UserIDService->UserID(true), "player-1");
    EXPECT_EQ(AppInterface::DataManager->GetModel("Currency")["goldAmount"].ToValue<int>(), 4711);
    AppInterface::DataManager->DoAction("SetGoldAction", {{"amount", 4712}});
    EXPECT_TRUE(WaitUntil(game, [&] { return hasArrived(4712); }));
    EXPECT_EQ(backend.Bodies("/userid/login").size(), 1) << "the session was kept";
    EXPECT_EQ(logged.Count(), 0) << logged.Text();
}
