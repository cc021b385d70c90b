/*
 * Runs the game against a loopback server and checks which analytics events reach it, in what form
 * and when. A report goes into the queue of AnalyticsManager, is posted as a URL-encoded form once
 * a backend lets the player log in, and leaves the queue when the server answers 204. Most checks
 * therefore log something, let game time pass until the queue is empty, and then read the forms
 * back from the collector. The last two tests bypass that queue: one feeds a platform logger with
 * a cache of its own, the other a simpler client that posts directly.
 */
#include "Purse.h"
#include "backend/services/identity/UserIDService.h"
#include "engine/Engine.h"
#include "engine/platform/Battery.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/SessionManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/ParameterManager.h"
#include "progression/competition/CompetitionDish.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/events/TimedEvent.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/TutorialStep.h"
#include "reports/ReportingTown.h"
#include "reports/analytics/AnalyticsEventServiceNew.h"
#include "reports/analytics/AnalyticsManager.h"
#include "reports/analytics/AnalyticsPlatformEventLogger.h"
#include "reports/analytics/ClientVersion.h"
#include "reports/analytics/CustomEvents.h"
#include "store/MarketCategory.h"
#include "store/ads/GormRewardedAds.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Takes forms, and tells what it has taken.
class Collector
{
public:
    // The answer to posts, which a test may change while the game is running. Only 204 makes Take
    // keep the form, and a body with "poison" in it gets 400 whatever stands here.
    std::atomic<int> status = 204;
    // Counts refused posts as well as accepted ones, but not the country lookup, which Take
    // answers before it gets to counting.
    std::atomic<int> requests = 0;

    std::string Url() const { return _server.Url(); }

    /// The forms that have this field.
    std::vector<Json> Forms(const std::string& field = "game") const
    {
        // Take adds forms under the same lock, on behalf of the server. Copies are returned, so
        // the tests can look at them without holding it.
        std::scoped_lock guard(_lock);
        std::vector<Json> forms;
        std::ranges::copy_if(_forms, std::back_inserter(forms), [&](const Json& form) { return form.contains(field); });
        return forms;
    }
    /// The data of the custom events of this type.
    std::vector<Json> Events(const std::string& type) const
    {
        std::vector<Json> events;
        // Forms has released the lock before the parsing starts. The "events" field is itself a
        // JSON text with an array, of which the first element is looked at, so this relies on one
        // event per form.
        for (const Json& form : Forms("events"))
            if (const Json data = Json::parse(form["events"].get<std::string>())[0]["event_data"]; data["type"] == type)
                events.push_back(data);
        return events;
    }

private:
    // Turns a form body into an object of texts: "game=gorm&os_name=android" gives two members.
    // The values stay texts even if they hold JSON, which is why Events has to parse a second
    // time.
    static Json Decode(const std::string& body)
    {
        Json form;
        std::istringstream fields(body);
        // The name ends at '=' and the value at '&' or at the end of the body. An empty body ends
        // the loop at once and gives a null Json, which has no fields.
        for (std::string name, value; std::getline(fields, name, '=') && std::getline(fields, value, '&');)
        {
            // The search goes on behind the character just decoded, so a decoded '%' isn't taken
            // for the start of another escape: "%2541" becomes "%41" and not "A". A '+' is left as
            // it is.
            for (std::size_t at = value.find('%'); at != value.npos; at = value.find('%', at + 1))
                value.replace(at, 3, 1, char(std::stoi(value.substr(at + 1, 2), nullptr, 16)));
            form[name] = value;
        }
        return form;
    }

    // Answers each request to the server. The lookup of the country comes first, since it would
    // fail the checks for the method, path and content type that follow.
    Reply Take(const ReceivedRequest& request)
    {
        if (request.path == "/json")
            return {.body = R"({"countryCode":"NL"})"};
        EXPECT_EQ(request.method + " " + request.path, "POST /events");
        EXPECT_EQ(request.headers.at("content-type"), "application/x-www-form-urlencoded");
        // Lets a single test have some events refused for ever while others are accepted, without
        // changing the status in between.
        const int answer = request.body.find("poison") == std::string::npos ? status.load() : 400;
        std::scoped_lock guard(_lock);
        if (answer == 204)
            _forms.push_back(Decode(request.body));
        // Counted after the form is stored, so a test that sees the new number also finds the
        // form.
        ++requests;
        // A refusal repeats the whole request. That gives the game a chance to log private fields,
        // which the test of refused events checks it doesn't do.
        return {.status = answer, .body = answer == 204 ? "" : "Refused: " + request.body};
    }

    // Mutable, because the const readers have to lock it too.
    mutable std::mutex _lock;
    std::vector<Json> _forms;
    // Has to stay the last member: it is then built after the lock and the forms that its handler
    // uses, and destroyed before them.
    LoopbackServer _server{[this](const ReceivedRequest& request) { return Take(request); }};
};

// Plays the analytics platform and writes down what it is told. Its dependency check stays open
// until the test completes it, so the test decides when the platform is ready and with which
// status.
struct PlatformOnPaper : Component, IAnalyticsPlatform
{
    // The logger waits on what CheckAndFixDependencies returns, and the test completes this member
    // afterwards, so the task handed out has to share its state with this one.
    Task<std::string> check;
    std::vector<AnalyticsPlatformCustomEvent> events;

    Task<std::string> CheckAndFixDependencies() override { return check; }
    void EnableCollection() override {}
    void SetUserId(const std::string&) override {}
    void LogEvent(const std::string& name, const Parameters& values) override { events.push_back({name, values}); }

    DESCRIBE(PlatformOnPaper, (Component), ())
};

// Plays a town whose analytics go to the collector. The collector outlives restarts of the game
// within a test, so its forms add up over several sessions.
class Analytics : public ReportingTown
{
protected:
    // The source is static and may refer to a local variable of the test that set it, so it
    // mustn't survive into the next test.
    ~Analytics() override { Battery::source = nullptr; }

    void StartWithCollector()
    {
        Start([&](GameConfig& config) { config.AnalyticsHost = collector.Url(); });
    }
    // Brings the game to the point where the events of the start are out of the way. The backend
    // has to exist before the game starts, for without a login nothing is sent. A failed assertion
    // here leaves only this function, and the test itself goes on.
    void PlayOnline()
    {
        backend.emplace();
        StartWithCollector();
        Gallery::EnterTown(*game);
        ASSERT_TRUE(AllAreSent());
    }
    // Lets the game run until the queue is empty. Dropped events empty it too, so tests also ask
    // the collector what arrived.
    bool AllAreSent()
    {
        return WaitUntil(*game, [] { return Queued().empty(); });
    }
    // Refers to the live queue, which shrinks as events are acknowledged. Static, so that lambdas
    // without captures can call it.
    static const AnalyticsManager::Events& Queued()
    {
        return AppInterface::AnalyticsManager->GetUnacknowledgedEvents();
    }
    // Expects the save to exist, as the result of Read is dereferenced unchecked.
    static std::string MainSave() { return *Files::Read(AppInterface::PersistenceManager->GameDataFilePath()); }

    Collector collector;
};
}
REGISTER_TYPE(PlatformOnPaper)

TEST(ClientVersion, HasTwoDigitsForEachComponent)
{
    // Each component takes two decimal digits: 1 * 10000 + 2 * 100 + 3 = 10203, and 2 * 100 + 15 =
    // 215 when there are only two.
    EXPECT_EQ(VersionAsNumber("1.2.3"), 10203);
    EXPECT_EQ(VersionAsNumber("2.15"), 215);
    // 100 doesn't fit into two digits, six components would make 10203040506, which is beyond 32
    // bits, and "b" isn't a number.
    for (const char* unfit : {"1.100.0", "1.2.3.4.5.6", "1.b"})
        EXPECT_THROW(VersionAsNumber(unfit), std::invalid_argument) << unfit;
}

// No analytics host is set here, unlike in StartWithCollector. A report must then leave the queue
// empty, and do so without an error in the log.
TEST_F(Analytics, TheShippedGameKeepsNothing)
{
    const Logged errors(LogLevel::Error);
    Found();
    AnalyticsEventService::CustomEvents::LogCurrencyBalances();
    EXPECT_TRUE(Queued().empty());
    EXPECT_FALSE(errors.Has("Analytics")) << errors.Text();
}

TEST_F(Analytics, WhatWasLoggedBeforeTheFirstLoginIsSentOnceUnderThePlayersId)
{
    StartWithCollector();
    Gallery::EnterTown(*game);
    // Read right before the event is logged, because the expected "ts" below is compared exactly.
    const std::int64_t then = DateTime::UtcNow().ToEpoch();
    // The word has a space, an ampersand, a percent sign and letters beyond ASCII, all of which
    // the form encoding must carry unharmed. The given client_ver replaces the value the game
    // would add but keeps its place, and null is sent as null.
    AnalyticsEventService::LogCustomEvent("test", {{"word", "Süß & 100%"}, {"client_ver", 7}, {"none", nullptr}});
    // The queue holds the finished form as JSON text. The player's id is still null and is filled
    // in when the event is sent, as the expected form below shows.
    EXPECT_THAT(Queued().back()->json,
                testing::StartsWith(R"({"game":"gorm","player_id":null,"os_name":"android","events":"[)"));
    game->Wait(1);
    EXPECT_EQ(collector.requests, 0);

    // The game is started again, now with a backend, so the event has to come out of the save. The
    // start after that shows that acknowledged events aren't sent a second time.
    backend.emplace();
    StartWithCollector();
    ASSERT_TRUE(AllAreSent());
    StartWithCollector();
    ASSERT_TRUE(AllAreSent());

    // Compared as a whole form, so a missing or an additional field fails as well. The session id
    // is still 1, that of the session in which the event was logged.
    const Json expected{
        {"game", "gorm"},
        {"player_id", "player-1"},
        {"os_name", "android"},
        {"events", fmt::format(R"([{{"session_id":1,"event_type":"custom","ts":{},"event_data":)"
                               R"({{"type":"test","session_id":1,"client_ver":7,"word":"Süß & 100%","none":null}}}}])",
                               then)}};
    EXPECT_EQ(std::ranges::count(collector.Forms(), expected), 1);
    // There were three starts but one new user, so session data arrives three times and the data
    // of the new user once.
    EXPECT_EQ(collector.Forms("session_data").size(), 3);
    ASSERT_EQ(collector.Forms("new_user_data").size(), 1);
    EXPECT_EQ(collector.Forms("player_identifiers_data").at(0)["player_identifiers_data"], R"({"asid":"unknown"})");
    EXPECT_EQ(collector.Events("CrashReportTempUser").size(), 1);

    std::vector<Json> starts = collector.Events("startup_time");
    ASSERT_EQ(starts.size(), 3);
    EXPECT_EQ(starts.back()["is_new_user"], false) << "it was true when it was logged";
    EXPECT_TRUE(starts.back().contains("QSSetupStep"));
}

// Goes through a table of reports, each with the fields it should arrive with. All are made first,
// then sent together, and compared last.
TEST_F(Analytics, EachReportArrivesUnderItsNameWithItsFieldsInOrder)
{
    PlayOnline();
    using Reports = AnalyticsEventService::CustomEvents;
    const BaseItemScript &egg = Kind("Egg"), &hen = Kind("Hen");
    const auto& quest = *AppInterface::QuestManager->SpawnQuest("HensAndWheat");
    const auto& rushHour = Content::Asset<TimedEvent>("Events/RushHour");
    const auto& coins = Content::Asset<Purchasing::MarketCategory>("Store/Market/VideoRewards").items.front();
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), {});
    // Instance ids are given at run time, so the expected text for the pet is built from this one.
    const std::int64_t cat = AppInterface::PetManager->Pets().front()->InstanceID();
    CreativeCooking::CookingCompetition bake;
    bake.competitionName = "Bake";
    CreativeCooking::CompetitionDish pie;
    pie.dishName = "Pie";

    const struct
    {
        // What is left of the event's data once the fields common to all events and all quotes are
        // gone. The text is compared as a whole, so the order of the fields counts, but 2 and "2"
        // look the same.
        std::string type, fields; // as JSON without quotes
        // Run in the order of the table, which matters: the player reaches level 2 before the
        // expedition reports player_level 2, and the balances, written into the table beforehand,
        // are reported before anything can change them.
        std::function<void()> report;
    } cases[] = {
        {"currency_balance",
         fmt::format("gold:{},gems:{},energy:{},max_storage:60.0,used_storage:0", Gold(), Gems(), Energy()),
         [] { Reports::LogCurrencyBalances(); }},
        {"tutorial_complete", "tutorial_name:Lesson",
         []
         {
             // The report has to come from the step itself when its conditions are met. They are
             // polled here instead of in the game's updates.
             auto& lesson = SceneObject::Create("Lesson").Add<TutorialStep>();
             while (!lesson.CheckConditions())
                 ;
         }},
        {"level_reached", "level:2,current_location_id:0", [] { AppInterface::PlayerLevelManager->LevelUp(); }},
        {"expedition_unlocked", "expedition_name:Crab Cove,expedition_id:1,player_level:2",
         [] { Reports::LogExpeditionUnlocked(*SceneManifest::Instance().Find("Expedition1")); }},
        {"quest_progress",
         fmt::format("quest_id:-1488363530,quest_name:Hens and wheat,current_step:0,step_count:{},completed:false",
                     quest.StepCount()),
         [&] { Reports::LogQuestProgress(quest); }},
        {"unlock_recipe", "recipe_id:Fries",
         []
         {
             // Goes through the manager instead of calling the report, so this also checks that
             // unlocking tells of itself.
             const auto fries = AppInterface::ParameterManager->GetParameter<PryxParameters::RecipeInfo>("Fries");
             AppInterface::RecipeUnlockManager->UnlockRecipe(*fries);
         }},

        {"currency_gained", "source:Nest,item_id:21033,item_desc:Hen,currency:gold,amount:5,index:-1",
         [&] { Reports::LogCurrencyGained("Nest", &hen, "gold", 5); }},
        {"currency_spent", "source:Bush,item_id:21033,item_desc:Hen,currency:gems,amount:6,index:2",
         [&] { Reports::LogCurrencySpent("Bush", &hen, "gems", 6, 2); }},
        {"currency_spent", "source:Fog,item_id:-1,item_desc:Pond,currency:energy,amount:8,index:-1",
         [] { Reports::LogCurrencySpent("Fog", "Pond", "energy", 8); }},
        {"item_gained",
         "source:Merge,from_item_id:21031,from_item_desc:Egg,gained_item_id:21033,gained_item_desc:Hen,amount:2,index:"
         "7",
         [&] { Reports::LogItemGained("Merge", &egg, &hen, 2, 7); }},
        {"item_spent",
         "source:Well,used_item_id:21031,used_item_desc:Egg,target_item_id:21033,target_item_desc:Hen,amount:1,index:-"
         "1",
         [&] { Reports::LogItemSpent("Well", &egg, &hen, 1); }},
        {"item_spent",
         "source:Fog,used_item_id:21031,used_item_desc:Egg,target_item_id:-1,target_item_desc:Pond,amount:3,index:-1",
         [&] { Reports::LogItemSpent("Fog", &egg, "Pond", 3); }},
        {"ads", "ads_type:Store_Energy,item_expedited:null,reward_received:" + coins.DisplayName(),
         [&]
         {
             GormRewardedAds::WatchToReceive(GormRewardedAds::PlacementEnergy, coins, [] {});
             // The ad is reported only if it has been watched, so the script waits it out, taps
             // Done and leaves some time for the reward.
             game->Play("wait 6\ntap Done\nwait 0.5");
         }},
        {"iap",
         "sku_id:com.tindlevark.gorm.gems40,rev_cents:99,receipt:r,transactionId:t,product_type:Consumable,product_"
         "identifier:g40,bundle_identifier:com.tindlevark.gorm",
         []
         {
             // Neither the price of 99 cents nor the product type is passed in here, so the game
             // has to look them up for the product.
             AppInterface::GormIAPManager->ProcessPurchase(
                 {.id = "com.tindlevark.gorm.gems40", .storeSpecificId = "g40", .receipt = "r", .transactionID = "t"});
         }},

        {"pet_action", fmt::format("action:gained,pet_name:Cat,pet_instance:{},level:1", cat),
         [&] { Reports::LogPet(cat); }},
        {"reputation_changed", "reputation_id:Cove,reputation_delta:3,new_reputation:9",
         [] { Reports::LogReputationChanged("Cove", 3, 9); }},
        {"stat_speed_boost_change", "active:true", [] { AppInterface::PlayerStatsManager->ActivateSpeedBoost(); }},
        {"event_started", "prev_event:null,cur_event:RushHour", [&] { Reports::LogEventStarted(nullptr, &rushHour); }},
        {"event_progress",
         "event_type:CookItem,item_id:-1,item_desc:Pond,cur_event:RushHour,progress_gained:4,total_progress:0,new_tier_"
         "completed:-1",
         [&] { Reports::LogEventProgress(&rushHour, 4, -1, "CookItem", nullptr, "Pond"); }},
        {"competition_started", "cur_competition:Bake", [&] { Reports::LogCompetitionStarted(&bake); }},
        {"dish_started", "competition:Bake,dish:Pie", [&] { Reports::LogCompetitionDishStarted(&bake, &pie); }},
        {"dish_collected", "competition:Bake,dish:Pie,points:40,ingredient_id_0:21031,ingredient_id_1:21031",
         [&] {
             // The same ingredient twice must give two numbered fields, ingredient_id_0 and
             // ingredient_id_1, and not be merged into one.
             Reports::LogCompetitionDishCollected(&bake, &pie, 40, {&Kind("Egg"), &Kind("Egg")});
         }},
    };
    for (const auto& c : cases)
        c.report();
    ASSERT_TRUE(AllAreSent());
    for (const auto& c : cases)
    {
        // There may be several events of a type, from other rows or from the game itself, so it's
        // enough that one of them matches.
        std::vector<std::string> told;
        // A copy, because the common fields are erased from it.
        for (Json data : collector.Events(c.type))
        {
            for (const char* ofAll : {"type", "session_id", "client_ver"})
                data.erase(ofAll);
            // The text is added first and then stripped of its quotes in place: {"active":true}
            // becomes {active:true}.
            std::erase(told.emplace_back(data.dump()), '"');
        }
        EXPECT_THAT(told, testing::Contains("{" + c.fields + "}")) << c.type;
    }
}

TEST_F(Analytics, NothingIsSentWithoutTheTerms)
{
    PlayOnline();
    AppInterface::PersistenceManager->SetHasAcceptedTermsOfService(false);
    AnalyticsEventService::LogCustomEvent("test", {});
    // Taken after the event was logged, so a post that was sent for it later shows up as a
    // difference.
    const int before = collector.requests;
    // One second of game time in 20 steps. The short real pauses give a request that was sent by
    // mistake the time to get through the loopback connection.
    for (int i = 0; i < 20; ++i)
        game->Wait(0.05f), std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_EQ(collector.requests, before);

    AppInterface::PersistenceManager->SetHasAcceptedTermsOfService(true);
    EXPECT_TRUE(AllAreSent());
    // The event was held back and not thrown away, and accepting the terms sends it once.
    EXPECT_EQ(collector.Events("test").size(), 1);
}

TEST_F(Analytics, ARefusedEventIsSentAgainAfterTenSeconds)
{
    PlayOnline();
    const Logged errors(LogLevel::Error);
    collector.status = 500;
    AnalyticsEventService::LogCustomEvent("iap", {{"receipt", "r4711"}});
    // The refusal must have been handled before the status changes, or the first attempt might
    // still succeed.
    ASSERT_TRUE(WaitUntil(*game, [&] { return errors.Has("Failed to send event, with response: Refused"); }));
    // The server's answer contains the whole event with its receipt, so the logged message must
    // have left it out.
    EXPECT_FALSE(errors.Has("r4711"));
    collector.status = 204;
    const DateTime refused = DateTime::UtcNow();
    // Sharing the event keeps it alive after it has left the queue, so its last attempt can be
    // read below. It is at the front because PlayOnline emptied the queue.
    const std::shared_ptr<AnalyticsEvent> event = Queued().front();

    EXPECT_TRUE(AllAreSent());
    // Measured in game time, which WaitUntil moves forward, so the test doesn't take ten real
    // seconds.
    EXPECT_NEAR((event->lastAttemptedSendTimestamp - refused).TotalSeconds(), 10, 0.1);
    EXPECT_EQ(collector.Events("iap").size(), 1);
}

TEST_F(Analytics, NeitherDamagedNorForeverRefusedEventsHoldUpOthers)
{
    PlayOnline();
    const Logged errors(LogLevel::Error);
    // A text that is cut off, an array where an object is needed, and an "events" field that isn't
    // a text: each fails at a different point of reading.
    for (const char* damaged : {"{\"game\":", "[1]", "{\"events\":7}"})
        AppInterface::AnalyticsManager->AddUnacknowledgedEvent(
            std::make_shared<AnalyticsEvent>(AnalyticsEvent{damaged}));
    // Just enough refused events to take up every place for sending. They are logged before
    // "test", which gets through only if they give way while they wait for another attempt.
    for (std::size_t i = 0; i < AnalyticsEventService::maxSendsAtOnce; ++i)
        AnalyticsEventService::LogCustomEvent("poison", {});
    AnalyticsEventService::LogCustomEvent("test", {});

    // The damaged events are gone and "test" was sent, so the refused ones are all that remains.
    // They aren't given up.
    EXPECT_TRUE(WaitUntil(*game, [] { return Queued().size() == AnalyticsEventService::maxSendsAtOnce; }));
    EXPECT_EQ(collector.Events("test").size(), 1);
    EXPECT_EQ(errors.Count("is dropped"), 3);
}

TEST_F(Analytics, TheQueueIsBoundedAndStaysOutOfTheSavesOfMoves)
{
    StartWithCollector();
    Gallery::EnterTown(*game);
    // There is no backend, so nothing leaves the queue by being sent, and the bound alone limits
    // it.
    for (int i = 0; i < 2100; ++i)
        AnalyticsEventService::LogCustomEvent(fmt::format("test{}.", i), {});
    ASSERT_EQ(Queued().size(), AnalyticsManager::maxEvents);
    AppInterface::PersistenceManager->DoSave();
    const std::string saved = MainSave();
    // The data of the new user is older than the custom events and would go first if age alone
    // decided. Among the custom events the oldest goes, so "test0." is missing and "test2099." is
    // there.
    EXPECT_NE(saved.find("new_user_data"), saved.npos) << "only custom events give way";
    EXPECT_EQ(saved.find("test0."), saved.npos);
    EXPECT_NE(saved.find("test2099."), saved.npos);

    // The time of the last write shows whether the file with the queue is written again during the
    // moves.
    const auto written = std::filesystem::last_write_time(AppInterface::PersistenceManager->GameDataFilePath());
    // Twenty moves in two seconds of game time, each with an event, a change of gold and a level
    // to be saved. The large queue must not be written along with them.
    for (int move = 0; move < 20; ++move)
    {
        AnalyticsEventService::LogCustomEvent("move", {});
        AppInterface::CurrencyManager->DebugAddGold(1);
        AppInterface::PersistenceManager->SetLevelDirty(*AppInterface::PersistenceManager->ValidLevels().begin());
        game->Wait(0.1f);
    }
    EXPECT_TRUE(written == std::filesystem::last_write_time(AppInterface::PersistenceManager->GameDataFilePath()));
    // The events must still get into the save in time, or they would be lost if the game ended
    // without sending them.
    game->Wait(60);
    EXPECT_TRUE(WaitUntil(*game, [] { return MainSave().find("move") != std::string::npos; }));
}

TEST_F(Analytics, PerformanceIsReportedForEachWindowAndPeriodOfPlay)
{
    float battery = 0.75f;
    // Set before the game starts, so the first period of play begins at 0.75. The lambda refers to
    // the local variable, and the fixture's destructor removes it.
    Battery::source = [&] { return battery; };
    PlayOnline();
    // At 60 frames a second, 1.4 seconds leave 0.4 that count, which is 24 frames and too few. Two
    // seconds leave one, which is 60 frames and gives the only report.
    for (const float seconds : {1.4f, 2.f}) // the first second doesn't count, and fewer than 30 frames aren't told
    {
        DefaultMenu* licences = AppInterface::UIManager->ShowLicensesMenu();
        game->Wait(seconds);
        licences->CloseMenu();
    }
    // Changed before the first pause, so the first period has used 0.75 - 0.5 = 0.25 and the
    // second one 0.
    battery = 0.5f;
    for (int i = 0; i < 2; ++i)
    {
        // Pausing ends a period of play and resuming starts another, which is also reported as a
        // start with is_resuming. Hence two of each.
        Engine::SetPaused(true);
        Engine::SetPaused(false);
        game->Wait(0.5f);
    }
    Engine::TellLowMemory();
    ASSERT_TRUE(AllAreSent());

    std::vector<Json> rates = collector.Events("diagnostics");
    // Other windows report their rates too and would disturb the count.
    std::erase_if(rates, [](const Json& rate) { return rate["menu"] != "LicensesMenu"; });
    ASSERT_EQ(rates.size(), 1);
    EXPECT_NEAR(rates[0]["avg_fps"].get<double>(), 60, 0.1);
    EXPECT_NEAR(rates[0]["seconds_on_screen"].get<double>(), 1, 0.05);
    EXPECT_GT(rates[0]["total_used_drosk_memory_mb"], 0);

    // Sorted, so the comparison doesn't depend on the order in which the periods arrived.
    std::multiset<double> used;
    for (const Json& period : collector.Events("session_battery_usage"))
        used.insert(period["battery_percentage_usage"].get<double>());
    EXPECT_THAT(used, testing::ElementsAre(0, 0.25));
    const auto isResuming = [](const Json& run) { return run["is_resuming"] == true; };
    EXPECT_EQ(std::ranges::count_if(collector.Events("startup_time"), isResuming), 2);
    ASSERT_EQ(collector.Events("low_mem_warning").size(), 1);
    // The number of items is sent as a text, unlike the rates above.
    EXPECT_EQ(collector.Events("low_mem_warning")[0]["item_count"], std::to_string(GameLevel::ItemCount()));
}

TEST_F(Analytics, ThePlatformGetsTextsAndNumbersOnceItIsReady)
{
    Found();
    // Both passes do the same up to the end of the check. With "Missing" nothing may reach the
    // platform and the status must be logged as an error.
    for (const std::string status : {"Available", "Missing"})
    {
        const Logged errors(LogLevel::Error);
        SceneObject& object = SceneObject::Create("Platform");
        auto& platform = object.Add<PlatformOnPaper>();
        auto& logger = object.Add<AnalyticsPlatformEventLogger>();
        // The reports of the game find their logger through this pointer, so it has to be set
        // before LogCurrencySpent is called below.
        AppInterface::AnalyticsPlatformEventLogger = &logger;
        logger.InitializeConnection(platform);
        // Starts the check, which then hangs until the test completes platform.check.
        logger.Run(logger.PlatformConnection->CheckPlatformConnectionAsync());

        const std::int64_t then = DateTime::UtcNow().ToEpoch();
        // Logged before the platform is ready, so it has to be cached. The given "game" gives way
        // to the game's own, 0.5 passes as a number, and the truth value and the null are left
        // out.
        logger.LogPlatformCustomEvent("early", {{"game", "mine"}, {"yes", true}, {"none", nullptr}, {"half", 0.5}});
        // Time passes between logging and sending, so a "ts" taken at the time of sending would
        // differ from "then".
        game->Wait(2);
        platform.check.Complete(status);
        game->Wait(0.1f);
        // The two amounts lead to a single event, "gems20". It goes to the platform directly and
        // thus comes before the cached one.
        for (const int amount : {19, 20})
            AnalyticsEventService::CustomEvents::LogCurrencySpent("Test", "Fog", "energy", amount);
        if (status != "Available")
        {
            EXPECT_TRUE(platform.events.empty());
            EXPECT_TRUE(errors.Has("Missing"));
            continue;
        }
        logger.LogCachedEvents();
        // The second call must find the cache empty, or "early" would arrive twice.
        logger.LogCachedEvents();
        ASSERT_EQ(platform.events.size(), 2);
        EXPECT_EQ(platform.events[0].eventName, "gems20");
        const IAnalyticsPlatform::Parameters early{
            {"game", "gorm"},
            {"half", 0.5},
            {"session_id", std::int64_t(1)},
            {"start_time", AppInterface::SessionManager->SessionStartTime().ToEpoch()},
            {"ts", then}};
        EXPECT_EQ(platform.events[1].parameters, early);
    }
}

TEST_F(Analytics, TheSimplerClientSendsEachEventOnce)
{
    Found();
    const Logged log(LogLevel::Info);
    auto& client = SceneObject::Create("First").Add<AnalyticsEventServiceNew>();
    // Only one such client may live, so the object of the second is destroyed.
    EXPECT_TRUE(SceneObject::Create("Second").Add<AnalyticsEventServiceNew>().Object().IsDying());
    // The lookup of the country goes to the collector as well, which tells the two apart by their
    // paths.
    client.server = client.geolocationServer = collector.Url();
    client.LogCustomEvent("poison", {});
    client.LogCustomEvent("test", {{"n", 1}});
    client.Run(client.LogNewUserAsync());
    ASSERT_TRUE(WaitUntil(*game, [&] { return log.Count("succeeded") == 2; })) << log.Text();

    EXPECT_TRUE(log.Has("Error while sending custom event of type 'poison'."));
    // One post each for "poison", "test" and the new user. The refused one isn't tried again, and
    // the lookup of the country isn't counted.
    EXPECT_EQ(collector.requests, 3);
    // This client adds neither a session id nor a client version to the data.
    EXPECT_EQ(collector.Events("test").at(0).dump(), R"({"type":"test","n":1})");
    const Json newUser = collector.Forms("new_user_data").at(0);
    EXPECT_EQ(newUser["game"], "merge");
    EXPECT_EQ(Json::parse(newUser["new_user_data"].get<std::string>())["country"], "NL");
}
