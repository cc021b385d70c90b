/*
 * Makes the game fail in different ways and checks what is reported about it afterwards. Errors
 * that are caught give a report at once, while a crash or a kill can only be told by the next
 * start, from what the ended process left in the game's folder. For those, a test runs one of the
 * disabled tests in a process of its own, waits for a file to show how far it got, and then opens
 * the game on the same folder. The rest covers the watchdog, the probes of the network after a
 * failed login, and the keys for attribution.
 */
#include "app/PrivateScreen.h"
#include "engine/Engine.h"
#include "frame/Victim.h"
#include "frame/diagnostics/NetworkDiagnosticManager.h"
#include "hud/HudWindows.h"
#include "reports/ReportingTown.h"
#include "reports/crashes/CrashReportLauncher.h"
#include "reports/crashes/CrashUtil.h"
#include "reports/crashes/CrashUtilAndroid.h"
#include "reports/crashes/Watchdog.h"

#include <sys/resource.h>

using namespace std::chrono_literals;

namespace
{
class Crashes : public ReportingTown
{
protected:
    // Exists while the game is in the foreground. If a start finds one that was left behind, the
    // session before ended abruptly.
    Files::Path Marker() const { return folder / "com.tindlevark.reporting/abrupttermination/sessiondata.json"; }

    // Called in the victim's process. The folder must be set before the game starts, so that both
    // processes work on the same files. The breadcrumb is the last one before the end, and the
    // report of a crash is checked for it.
    void PlayAsVictim()
    {
        folder = Victim::Folder();
        Found();
        CrashUtil::InvokeCrashBreadcrumbB();
    }
    /// What a report would tell now.
    Json ReportNow()
    {
        // Sends a report on purpose and reads it back, which shows the metadata and breadcrumbs as
        // they are at this moment.
        CrashUtil::InvokeCrashReportNotify();
        return CrashReports("Test error").back();
    }
};
}

TEST_F(Crashes, AReportTellsWhatLedToTheErrorButNoSecret)
{
    Found();
    ShowSettingsWidow();
    CrashUtil::InvokeCrashBreadcrumbCWithParams();
    // The same exception three times must give one report, as the count below shows.
    for (int i = 0; i < 3; ++i)
        Guarded("Pressing", CrashUtil::InvokeThrowException);
    CrashUtil::InvokeLogError();
    // Both secrets are in the text of an error, so the report has to strip them from the message.
    // The pattern below finds either one.
    Log::Error("The server said {}", R"({"accessToken": "t4711", "receipt": "r4711"})");

    const std::vector<Json> reports = CrashReports("This is a test exception.");
    ASSERT_EQ(reports.size(), 1);
    Json report = reports[0];
    EXPECT_EQ(report["context"], "CrashUtil::InvokeThrowException()");
    EXPECT_EQ(CrashReports("for testing").at(0)["context"], "CrashUtil::InvokeLogError()");
    EXPECT_EQ(report["metadata"]["error"]["errorMessage"], "Pressing: This is a test exception.");
    EXPECT_EQ(report["releaseStage"], "production");
    EXPECT_THAT(report["userId"].get<std::string>(), testing::StartsWith("temp_user_id-"));

    Json& crumbs = report["breadcrumbs"];
    // The newest breadcrumb is the last: the one with parameters comes right after the opening of
    // the settings.
    ASSERT_EQ(crumbs.size(), 25);
    EXPECT_EQ(crumbs[24]["metadata"]["test_data"], "blah");
    EXPECT_EQ(crumbs[23]["metadata"]["menu"], "SettingsWindow");
    EXPECT_THAT(crumbs.dump(), testing::HasSubstr(R"("state":"Finished","duration_milliseconds")"));
    EXPECT_THAT(CrashReports("The server said").at(0).dump(), testing::Not(testing::ContainsRegex("[tr]4711")));
}

TEST_F(Crashes, TheNewestTwentyAreKept)
{
    Found();
    // The messages run from "0" to "24". With 20 kept, the oldest five are gone and "5" is at the
    // front.
    for (int i = 0; i < 25; ++i)
        CrashReportLauncher::Client().Notify({"Test", std::to_string(i), {}});
    const std::vector<Json> reports = CrashReports();
    ASSERT_EQ(reports.size(), 20);
    EXPECT_EQ(reports.front()["errors"][0]["message"], "5");
}

TEST_F(Crashes, OnlyAMarkerOfThisVersionTellsOfAnAbruptEnd)
{
    Found();
    // A real marker, taken while the game is running, from which the cases below are made.
    const std::string marker = *Files::Read(Marker());
    Engine::SetPaused(true);
    EXPECT_FALSE(std::filesystem::exists(Marker())) << "a game in the background may be ended";
    Engine::SetPaused(false);
    EXPECT_TRUE(std::filesystem::exists(Marker()));

    Json ofOlderVersion = Json::parse(marker);
    ofOlderVersion["AppVersion"] = "0.9";
    // What the last session left, and how many reports there are then in total. Reports stay from
    // case to case, so the one that adds a report has to come last. A marker that is cut off
    // counts as none.
    const std::pair<std::string, int> cases[] = {
        {"", 0}, {marker.substr(0, 30), 0}, {ofOlderVersion.dump(), 0}, {marker, 1}};
    for (const auto& [left, reports] : cases)
    {
        SCOPED_TRACE(left);
        // The game must be closed before the marker is planted, or it could still change the file
        // itself.
        game.reset();
        if (!left.empty())
            Files::Write(Marker(), left);
        Open();
        EXPECT_TRUE(std::filesystem::exists(Marker()));
        ASSERT_EQ(CrashReports("Abrupt Termination").size(), reports);
    }
    EXPECT_EQ(CrashReports("Abrupt")[0]["metadata"]["Abrupt Termination"]["Session start"],
              Json::parse(marker)["SessionStartTime"]);
}

// Isn't a test of its own but the body of a victim, which the next test starts by its name.
// Disabled, so that a normal run doesn't hang in it.
TEST_F(Crashes, DISABLED_PlaysForEver)
{
    PlayAsVictim();
    // Tells the waiting test that the game is running and may be killed.
    Files::Write(folder / "playing", "");
    while (true)
        game->Wait(1);
}

TEST_F(Crashes, AKilledGameIsKnownAtTheNextStart)
{
    {
        // Its scope ends before the game is opened, so the two don't use the folder at the same
        // time.
        const Victim victim("Crashes.DISABLED_PlaysForEver", folder);
        ASSERT_TRUE(victim.WaitUntil([&] { return std::filesystem::exists(folder / "playing"); }));
    }
    Open();
    EXPECT_EQ(CrashReports("Abrupt Termination occurred in the previous session.").size(), 1);
}

TEST_F(Crashes, ALogoutIsNone)
{
    Found();
    // Frees the folder for the game on the private screen.
    game.reset();
    PrivateScreen screen;
    screen.OpenGame(folder);
    // Waits up to a minute for the marker, which shows that the other game has started and would
    // be reported if it ended abruptly.
    for (int i = 0; i < 6000 && !std::filesystem::exists(Marker()); ++i)
        std::this_thread::sleep_for(10ms);
    screen.GoAway();
    Open();
    EXPECT_TRUE(CrashReports().empty());
}

TEST_F(Crashes, DISABLED_Aborts)
{
    // The crash is intended, so it shouldn't leave a core file behind.
    const rlimit noCoreFile{0, 0};
    setrlimit(RLIMIT_CORE, &noCoreFile);
    PlayAsVictim();
    CrashUtilAndroid::InvokeNativeException();
}

/// Deeper than any stack.
int Descend(int depth)
{
    // Each call takes at least 4096 bytes, and volatile keeps the array from being optimized away.
    volatile char page[4096];
    page[0] = char(depth);
    // The addition after the call keeps it from being turned into a loop, which would use no more
    // stack.
    return depth < 0 ? 0 : Descend(depth + 1) + page[0];
}

TEST_F(Crashes, DISABLED_RunsOutOfStack)
{
    const rlimit noCoreFile{0, 0};
    setrlimit(RLIMIT_CORE, &noCoreFile);
    PlayAsVictim();
    Descend(0);
}

TEST_F(Crashes, ACrashIsReportedAtTheNextStartWithItsStackAndNotAsAKill)
{
    // The function has to appear in the reported stack, and the error is the text for the signal
    // that ended the process.
    struct
    {
        const char *victim, *function, *error;
    } const crashes[] = {{"Aborts", "abort", "Aborted"}, {"RunsOutOfStack", "Descend", "Segmentation fault"}};
    for (const auto& crash : crashes)
    {
        SCOPED_TRACE(crash.victim);
        {
            const Victim victim(std::string("Crashes.DISABLED_") + crash.victim, folder);
            ASSERT_TRUE(victim.WaitUntil(
                [&]
                {
                    // The file may not be there yet or be only partly written, so its existence
                    // isn't enough. The name of the function shows that the stack has been
                    // written.
                    const std::string lastWords = Files::Read(folder / "CrashReports/pending").value_or("");
                    return lastWords.find(crash.function) != std::string::npos;
                }));
        }
        Open();
        // The second start must not report the crash again, so there is still just one report.
        Open();
        const std::vector<Json> reports = CrashReports(crash.error);
        ASSERT_EQ(reports.size(), 1);
        EXPECT_EQ(reports[0]["breadcrumbs"].back()["name"], "Test Breadcrumb B");
        EXPECT_THAT(reports[0]["errors"][0]["stack"].dump(), testing::HasSubstr(crash.function));
        EXPECT_TRUE(CrashReports("Abrupt").empty());
        game.reset();
        // The next victim needs an empty folder, or reports of this crash would be counted there
        // too. The game is closed first, since it uses these files.
        std::filesystem::remove_all(folder);
    }
}

TEST(Watchdog, BarksOnceForAStallButNotWhileTheGameIsPaused)
{
    // Atomic, because the watchdog barks on another thread while this one sleeps.
    std::atomic<int> barks = 0;
    Watchdog watchdog(0.05f, [&] { ++barks; });
    for (int i = 0; i < 5000 && barks == 0; ++i)
        std::this_thread::sleep_for(1ms);
    // Twice the watchdog's limit without food. A stall that goes on must not be reported again.
    std::this_thread::sleep_for(100ms);
    EXPECT_EQ(barks, 1);
    // Rest comes before the food: feeding ends the stall, and the watchdog could bark anew if it
    // weren't resting by then.
    watchdog.SetResting(true);
    watchdog.Feed();
    std::this_thread::sleep_for(100ms);
    EXPECT_EQ(barks, 1);
}

TEST_F(Crashes, AFailedLoginProbesTheNetworkOnceInTenMinutes)
{
    std::atomic<int> probes = 0;
    // Plays both hosts that are probed. The answer is 404, yet the probe counts as succeeded,
    // since an answer shows that the host can be reached.
    LoopbackServer outside(
        [&](const ReceivedRequest& request)
        {
            EXPECT_THAT(request.method + " " + request.path,
                        testing::AnyOf("GET /time", "HEAD /client_api/v1/buckets/b/entries/e/versions/v/content/"));
            ++probes;
            return Reply{.status = 404, .body = ""};
        });
    backend.emplace();
    backend->Refuse(400, "NotToday");
    Start(
        [&](GameConfig& config)
        {
            config.DiagnosticTimeHost = config.DiagnosticContentHost = outside.Url();
            config.DiagnosticBucketId = "b", config.DiagnosticEntryId = "e", config.DiagnosticVersionId = "v";
        });
    int steps = 0;
    // The subscription lasts as long as this variable, so it has to be kept until the end.
    const Subscription counting = NetworkDiagnosticManager::StepTaken.Add([&](const auto&) { ++steps; });
    game->Wait(0.5f);
    EXPECT_EQ(probes, 0);
    Gallery::EnterTown(*game);
    ASSERT_TRUE(WaitUntil(*game, [&] { return steps == 2; }));
    EXPECT_EQ(probes, 2);

    // Five minutes are too early for another round. The six that follow make eleven, which is past
    // the ten.
    game->Skip(TimeSpan::FromMinutes(5));
    NetworkDiagnosticManager::AttemptToDispatchOperations();
    EXPECT_EQ(steps, 2);
    game->Skip(TimeSpan::FromMinutes(6));
    // Stopped before the second round, so its probes get no answer and end with the code 0.
    outside.Stop();
    NetworkDiagnosticManager::AttemptToDispatchOperations();
    ASSERT_TRUE(WaitUntil(*game, [&] { return steps == 4; }));

    // Holds the last two rounds side by side, "prev_" with the server still there and "curr_"
    // without it.
    Json report = ReportNow();
    Json& connection = report["metadata"]["Connection"];
    EXPECT_EQ(connection["prev_zccd_hash_state"], "Succeeded");
    EXPECT_EQ(connection["prev_qel_time_debugData"], "Response Code: 404");
    EXPECT_EQ(connection["curr_requestNum"], "2");
    EXPECT_EQ(connection["curr_zccd_hash_state"], "Failed");
    EXPECT_EQ(connection["curr_qel_time_debugData"], "Response Code: 0");
    EXPECT_EQ(report["breadcrumbs"].back()["metadata"].dump(), R"({"name":"finish","request_num":"2"})");
}

TEST_F(Crashes, KeysStartTheAttributionAndAreNeverLogged)
{
    const Logged log(LogLevel::Info);
    Found();
    // The text breaks off inside the key, so a message that quoted what couldn't be read would
    // give the key away.
    Files::Write(folder / "keys.json", R"({"attributionAppToken": "key4711)");
    Open();
    EXPECT_TRUE(log.Has("keys.json can't be understood"));
    EXPECT_FALSE(log.Has("Attribution: started"));

    Files::Write(folder / "keys.json",
                 R"({"attributionAppToken": "key4711", "attributionAppSecret": [1, 98765432, 3, 4, 5]})");
    Open();
    EXPECT_TRUE(log.Has("Attribution: started in production"));
    // The log was kept from the first start on, so this covers the broken file as well as the good
    // one.
    EXPECT_FALSE(log.Has("key4711") || log.Has("98765432"));
}
