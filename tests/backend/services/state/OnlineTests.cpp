/*
 * Runs a DataManager against a test backend and checks which actions arrive there, in which order
 * and under whose name. A test sets up login, stored rows and planned replies first, then calls
 * Restart, which creates the manager that sends. Gold amounts serve as labels: Sent lists what
 * reached the service and Accepted what it took, so a repeated or refused action shows up as a
 * difference between the two.
 */
#include "backend/BackendTest.h"
#include "backend/services/state/ActionQueue.h"
#include "backend/services/state/ChatNotificationMessage.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"

#include <numeric>

namespace
{
/// A game that tells the service what the player does.
class OnlineGame : public BackendTest
{
protected:
    // Leaves the game pointer empty, so that a test can log in or fill the tables before a manager
    // exists. Restart must come before the first SetGold.
    OnlineGame()
    {
        QSConfigs::Initialize();
        QSConfigs::AppId = "fenwoble";
        QSConfigs::Version = "12";
        QSConfigs::SetTemporaryUserId("device");
    }

    // The user id is read from MorvoConfigs, so the login has to come first.
    static void LogIn()
    {
        BackendTest::LogIn();
        QSConfigs::SetActualUserId(MorvoConfigs::Current().userId);
    }

    void Restart()
    {
        // Drops the old manager before the new one is made. A plain assignment would build the
        // second while the first still had the data folder in use.
        game.reset();
        game = std::make_unique<DataManager>();
    }

    void SetGold(int amount) { game->DoAction("SetGoldAction", {{"amount", amount}}); }

    /// The amounts that have reached the service, whether it took them or not.
    std::vector<int> Sent() const { return Amounts(backend.Bodies("/quillstone/doActions")); }
    std::vector<int> Accepted() const { return Amounts(backend.Actions()); }

    std::unique_ptr<DataManager> game;

private:
    static std::vector<int> Amounts(const std::vector<Json>& actions)
    {
        std::vector<int> amounts;
        // The first input is a string that holds JSON itself, hence the second parse: the text
        // {"amount":5} gives 5.
        for (const Json& action : actions)
            amounts.push_back(Json::parse(action["inputs"][0].get<std::string>())["amount"]);
        return amounts;
    }
};
}

TEST_F(OnlineGame, WhatWasDoneWithoutANetworkArrivesOnceAndInOrder)
{
    LogIn();
    backend.Stop();
    Restart();
    for (int amount = 1; amount <= 500; ++amount)
        SetGold(amount);
    Restart();
    for (int amount = 501; amount <= 1000; ++amount)
        SetGold(amount);
    EXPECT_EQ(game->GetModel("Currency")["goldAmount"].ToValue<int>(), 1000);

    // No manager is alive when the service comes back, so nothing is sent before the loop begins.
    game.reset();
    backend.Start();
    // The second and third rounds cut off a manager that may have an action under way. The final
    // comparison with 1 to 1000 would reveal a lost, doubled or misplaced one.
    for (const std::size_t enough : {100, 600, 1000})
    {
        Restart(); // in the middle of the sending
        ASSERT_TRUE(PumpUntil([&] { return backend.Actions().size() >= enough; }));
    }
    std::vector<int> all(1000);
    std::iota(all.begin(), all.end(), 1);
    EXPECT_EQ(Accepted(), all);
}

TEST_F(OnlineGame, ARefusedActionHoldsUpNobodyAndTriesAgainAtTheNextStart)
{
    LogIn();
    Restart();
    backend.Refuse(500, "InternalFailure");
    // Changes nothing, but takes up one reply. The first try of 1 gets the 500, its second try
    // this one, and the 400 falls on 2.
    backend.Spoil([](Reply&) {});
    backend.Refuse(400, "InvalidInput");
    for (int amount : {1, 2, 3})
        SetGold(amount);
    ASSERT_TRUE(PumpUntil([&] { return backend.Actions().size() == 2; }));
    // The 500 is tried again at once, the 400 is not: 2 stays behind while 3 goes through, and is
    // sent again after the restart.
    EXPECT_THAT(Sent(), testing::ElementsAre(1, 1, 2, 3));

    Restart();
    ASSERT_TRUE(PumpUntil([&] { return backend.Actions().size() == 3; }));
    EXPECT_THAT(Accepted(), testing::ElementsAre(1, 3, 2));
}

TEST_F(OnlineGame, PlayBeforeTheFirstLoginIsNotLost)
{
    Restart();
    SetGold(7);
    EXPECT_EQ(game->GetModel("Currency")["goldAmount"].ToValue<int>(), 7);
    EXPECT_TRUE(backend.Requests().empty());

    LogIn();
    EXPECT_EQ(game->GetModel("Currency")["goldAmount"].ToValue<int>(), 7) << "under the new id";
    ASSERT_TRUE(PumpUntil([&] { return backend.Actions().size() == 1; }));

    // The same player logs in again and gets another token; the first one is worth nothing then.
    LogIn();
    SetGold(8);
    ASSERT_TRUE(PumpUntil([&] { return backend.Actions().size() == 2; }));
    // Sent includes refused tries, so one made with the old token would appear here as a second 8.
    EXPECT_THAT(Sent(), testing::ElementsAre(7, 8));
}

TEST_F(OnlineGame, WhatIsOlderThanAWeekIsGivenUpButReceiptsAreKept)
{
    DataTable<PendingAction> waiting("GameState.db", "PendingAction");
    const auto store = [&](const char* action, int days)
    {
        // Whole seconds turned into milliseconds: 8 days are 691200 seconds before now. The amount
        // repeats the days, so the sent list tells the rows apart.
        const std::int64_t then = (DateTime::UtcNow().ToEpoch() - days * 24 * 60 * 60) * 1000;
        waiting.Upsert({action, {{{"amount", days}}}, "player-1", "12", then, 0});
    };
    store("ApplyIAPPurchaseAction", 9);
    store("SetGoldAction", 8);
    store("SetGoldAction", 6);
    LogIn();
    Restart();
    SetGold(1);
    ASSERT_TRUE(PumpUntil([&] { return !game->IsSending(); }));
    // The 8 days old action is dropped and the one of 6 days is sent. The purchase is past the
    // limit too: it isn't sent, but its row remains in the table.
    EXPECT_THAT(Sent(), testing::ElementsAre(6, 1));
    ASSERT_EQ(waiting.Count(), 1);
    EXPECT_EQ(waiting.List()[0].Action, "ApplyIAPPurchaseAction");
}

TEST_F(OnlineGame, TheLatestActionWinsAlsoWhenTheClockWasSetBackBetweenTwoRuns)
{
    // A stored action 30 seconds ahead of the clock, as if the clock had been set back since. The
    // new one must still be placed behind it, or the older amount would arrive last and win.
    const std::int64_t soon = (DateTime::UtcNow().ToEpoch() + 30) * 1000;
    DataTable<PendingAction>("GameState.db", "PendingAction")
        .Upsert({"SetGoldAction", {{{"amount", 1}}}, "device", "12", soon, 0});
    Restart();
    SetGold(2);
    game.reset();

    LogIn();
    Restart();
    ASSERT_TRUE(PumpUntil([&] { return !game->IsSending(); }));
    EXPECT_THAT(Accepted(), testing::ElementsAre(1, 2));
}

TEST_F(OnlineGame, NobodysActionsTravelUnderAnothersToken)
{
    const auto switchTo = [](const char* loginId, const char* temporaryId)
    {
        BackendTest::LogIn(loginId);
        QSConfigs::SetTemporaryUserId(temporaryId);
        QSConfigs::SetActualUserId(MorvoConfigs::Current().userId);
    };
    Restart();
    SetGold(1); // under the temporary id
    BackendTest::LogIn();
    // The second action is done under player-1 after the token has been changed, so it waits in
    // the table beside the first.
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.authToken = ""; });
    QSConfigs::SetActualUserId("player-1");
    SetGold(2);

    switchTo("another-hash", "second");
    SetGold(3);
    ASSERT_TRUE(PumpUntil([&] { return !game->IsSending(); }));
    // A restart as the other player must not release the two waiting actions either; 3 remains the
    // sole amount sent.
    Restart();
    ASSERT_TRUE(PumpUntil([&] { return !game->IsSending(); }));
    EXPECT_THAT(Sent(), testing::ElementsAre(3));

    switchTo("a-hash", "third");
    Restart();
    ASSERT_TRUE(PumpUntil([&] { return !game->IsSending(); }));
    // Back with the first login, both go out in the order they were made, after the 3 that has
    // long arrived.
    EXPECT_THAT(Accepted(), testing::ElementsAre(3, 1, 2)) << "they have waited for their player";
    EXPECT_EQ(backend.Requests().back().headers.at("x-uid"), "player-1");
}

TEST_F(OnlineGame, APushTellsWhoWaitsForItWhetherTheActionWasTaken)
{
    const auto queue = ActionQueue::Start();
    // Queues an action that waits for a push, then lets the push arrive. Without a topic the queue
    // is disposed of instead, so that call has to be the last.
    const auto send = [&](const char* topic)
    {
        PendingAction action("SetGoldAction", Json::array(), "device");
        action.HasAsyncResponse = true;
        const Task<ActionAnswer> answer = queue->QueueActionAsync(action);
        // Timestamp and deduplication id are taken from the queued action; they tie the push to
        // the one who waits for it.
        const Json push{{"creationTimestamp", action.CreationTimestamp()},
                        {"deduplicationId", action.DeduplicationId()},
                        {"results", {7}}};
        topic ? PubSubCenter::Publish(ChatNotificationMessage(topic, push.dump())) : queue->Dispose();
        return answer.Result();
    };
    const ActionAnswer taken = send(ChatNotificationMessage::update);
    EXPECT_TRUE(taken.success);
    EXPECT_EQ(taken.results.ToJson(), "[7]");
    EXPECT_FALSE(send(ChatNotificationMessage::failure).success);
    EXPECT_FALSE(send(nullptr).success);
}
