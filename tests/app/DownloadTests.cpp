/*
 * Plays the game against a loopback HTTP server that hands out packed levels, then checks where
 * the player ends up, what lies in the cache and what was logged. A level is written as loose
 * JSON, packed into the served folder and fetched when the game starts or travels there. Each
 * restart uses the same data folder, so the save, the catalog and the cached files carry over from
 * one game to the next. Replies can be altered on their way out, which is how delays, damage and
 * wrong hashes are staged. Several tests need no game and call the catalog parser, the level
 * rules, the size measure or the HTTP client directly.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "backend/LoopbackServer.h"
#include "backend/sdk/util/system/Process.h"
#include "engine/content/Content.h"
#include "engine/core/Preferences.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Image.h"
#include "frame/config/GameConfig.h"
#include "frame/levels/SceneEnteringMenu.h"
#include "frame/levels/SceneManifest.h"
#include "frame/startup/LifeCycleManager.h"
#include "hud/HudWindows.h"
#include "params/dlc/DLCConfigFactory.h"
#include "params/dlc/remote/ContentCatalog.h"
#include "params/dlc/remote/ContentHost.h"
#include "params/dlc/remote/LevelMeasure.h"
#include "params/dlc/remote/LevelRules.h"
#include "ui/windows/QuestionWindow.h"
#include "world/travel/SceneTransitionManager.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "params/dlc/IDLCManager.h"
#include <boost/algorithm/string/replace.hpp>

using namespace std::chrono_literals;

namespace
{
/// A build whose second expedition is the harbour, which only a server has.
class Downloads : public KeptTown
{
protected:
    using Meddling = std::function<void(const std::string& path, Reply&)>;

    // Founds the town before a server is configured, so a later start finds the save of a player
    // who has already entered it.
    Downloads() { Found(); }
    ~Downloads() override
    {
        // The game goes first because it may still be asking the server, and the server stops
        // before its folder is removed because each reply is read from there. The base destructor
        // then removes the data folder.
        game.reset();
        server.Stop();
        std::filesystem::remove_all(work);
    }

    // Writes the level's two source files afresh and packs them, so a second call publishes a new
    // version of the same level. The sign's text goes into the JSON unescaped, and one test uses
    // that to slip in further fields. A failed assertion here leaves only this function, not the
    // test that called it.
    void Publish(const std::string& sign)
    {
        Files::Write(work / "levels/Harbour/Harbour/Sign.json", R"({ "tag": ")" + sign + "\" }");
        // The scene takes over the shipped second expedition and adds nothing but the child
        // "Sign", by which Seen recognises the harbour and its version.
        Files::Write(
            work / "levels/Harbour/Scenes/Harbour.json",
            R"({ "extends": "@Scenes/Expedition2", "override": { "Expedition2": { "children": { "Sign": { "extends": "@Harbour/Sign" } } } } })");
        ASSERT_EQ(Morvo::RunProcess({"tools/pack-levels", {work / "levels", work / "host/bucket/v1"}}).exitCode, 0);
    }
    // Writes the hash anew after the replacement, so the catalog still agrees with it and can't be
    // refused on that account. What is wrong afterwards is only what the catalog says about its
    // files.
    void ChangeCatalog(const std::string& from, const std::string& to)
    {
        const Files::Path host = work / "host/bucket/v1/Android";
        const std::string text = boost::replace_all_copy(*Files::Read(host / "catalog_1.json"), from, to);
        Files::Write(host / "catalog_1.json", text);
        Files::Write(host / "catalog_1.hash", ContentCatalog::HashOf(text));
    }
    void Meddle(Meddling how)
    {
        // Serve calls the function while holding the same lock, so an exchange can't fall into the
        // middle of a reply. For that reason the function must not call Meddle itself, as the
        // mutex isn't recursive.
        const std::scoped_lock guard(lock);
        meddling = std::move(how);
    }
    Reply Serve(const ReceivedRequest& request)
    {
        // The leading slash has to go, since joining a path with an absolute one would drop the
        // work folder from the result.
        const auto file = Files::Read(work / "host" / request.path.substr(1));
        Reply reply{file ? 200 : 404, file.value_or("")};
        // Requests for the catalog and its hash have no "/files/" in their path and don't count. A
        // request for a missing file does, as the count ignores the outcome.
        filesAsked += request.path.find("/files/") != std::string::npos;
        const std::scoped_lock guard(lock);
        if (meddling)
            meddling(request.path, reply);
        return reply;
    }

    static bool HasStarted() { return !LifeCycleManager::Instance().IsExecutingStartupQueue(); }
    // Closes the running game, points the configuration to the server and opens a new game on the
    // same data folder. The configuration must be in place before the game is created. The
    // condition decides how far the start gets: a test can stop at a window or at a stored
    // preference instead of the end of the startup queue.
    void Start(const std::function<bool()>& isThere = HasStarted)
    {
        game.reset();
        Files::Write(work / "DLC/DLC_GCloud_Android_Default.json", R"({ "BucketName": "bucket", "Version": "v1" })");
        DLCConfigFactory::resourceFolder = work;
        GameConfig& config = Content::Asset<GameConfig>("Config/Players");
        config.DLCIsLocal = false;
        config.DLCScheme = "http";
        config.DLCCloudStorageHost = server.Url().substr(std::strlen("http://"));
        // Both fields get the name under which Publish packs the folder and the scene.
        Harbour().downloadReference = Harbour().sceneName = "Harbour";
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        PlayUntil(isThere);
    }
    static SceneManifestEntry& Harbour() { return Content::Asset<SceneManifestEntry>("Levels/Expedition2"); }

    /// The server works in real time, so the game's must not run away.
    void PlayUntil(const std::function<bool()>& isThere)
    {
        for (const auto end = std::chrono::steady_clock::now() + 30s; !isThere(); std::this_thread::sleep_for(2ms))
        {
            // After thirty seconds this returns to the caller with a failure on record. The test
            // itself goes on, so expectations that follow may fail as a consequence.
            ASSERT_LT(std::chrono::steady_clock::now(), end) << logged.Text();
            game->Wait(0.017f);
            // Samples the loading bar once per frame while it runs. The set keeps each value once
            // and isn't cleared between journeys.
            if (const auto* screen = Scene::FindFirst<SceneEnteringMenu>(); screen && screen->loadingBar->IsRunning())
                bar.insert(screen->loadingBar->fillAmount);
        }
    }
    void GoTo(SceneManifestEntry& level)
    {
        AppInterface::SceneTransitionManager->GoToGameLevel(level, false);
        // One frame passes first so that the loading screen can appear. Otherwise the condition
        // below, that there is none, could hold before the journey has begun.
        game->Wait(0.017f);
        // A question ends the wait too, so one that comes up while the loading screen is still
        // there doesn't use up the time limit.
        PlayUntil([] { return !Scene::FindFirst<SceneEnteringMenu>() || Scene::FindFirst<QuestionWindow>(); });
    }
    /// What the harbour's sign says, or the level in which the player is instead.
    static std::string Seen()
    {
        const SceneObject* sign = GameLevel::Current->Object().FindChild("Sign");
        return sign ? sign->tag : GameLevel::Current->LevelIdentifier();
    }
    // Maps each cached file to its content, so comparing two results compares names and bytes at
    // once. The folder must exist already, because the iterator throws on a missing one.
    std::map<Files::Path, std::string> Cached() const
    {
        std::map<Files::Path, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / "Downloads/Levels"))
            if (entry.is_regular_file())
                files[entry.path()] = *Files::Read(entry.path());
        return files;
    }

    // Lies beside the data folder, not in it, so published files never mix with what the game
    // stores.
    const Files::Path work = folder.string() + " catalogs";
    const Logged logged;
    std::set<float> bar;
    // Atomic because Serve raises it before taking the lock and the tests read it without the
    // lock.
    std::atomic<int> filesAsked = 0;
    std::mutex lock;
    Meddling meddling;
    // Declared last, so it is built after everything that Serve touches and destroyed before it.
    LoopbackServer server{[this](const ReceivedRequest& request) { return Serve(request); }};
};

// One way in which a download goes wrong. Either `path` falsifies the catalog or `meddle` alters
// the replies, and the one left null is not used. `logged` is a part of the message that must
// appear, and `name` becomes part of the test's name, so it may hold only letters and digits.
struct Mishap
{
    const char* name;
    const char* logged;
    const char* path = nullptr; // what the catalog says in place of `truePath`
    void (*meddle)(Reply&) = nullptr;
    const char* truePath = "Harbour/Sign.json";
};
// WrongHash flips one bit, which keeps the length and leaves the hash to tell; the reply needs at
// least five bytes for that. Endless adds a space, after which the JSON is still valid but longer
// than announced. LeavesTheCache climbs four folders up, and the test looks for the file it would
// have left there. Unreadable renames the scene in the catalog: its bytes arrive intact, but the
// level finds no scene under the name it asks for.
const Mishap mishaps[] = {
    {"Stall", "Operation timed-out", nullptr, [](Reply& reply) { reply.delay = 60s; }},
    {"WrongHash", "is not the file that the catalog names", nullptr, [](Reply& reply) { reply.body[4] ^= 1; }},
    {"CutOff", "didn't come (0)", nullptr, [](Reply& reply) { reply.cutAfter = 48; }},
    {"Endless", "larger than it may be", nullptr, [](Reply& reply) { reply.body += " "; }},
    {"LeavesTheCache", "may not bring", "../../../../GameData/Sign.json"},
    {"Script", "may not bring", "Scripts/Sign.js"},
    {"BuiltIn", "may not replace", "Items/Tomato.json"},
    {"Unreadable", "is not loaded after operation completed", "Scenes/Other.json", nullptr, "Scenes/Harbour.json"},
};

// The parameter is an index into `mishaps`, so the test's body and the naming function look up the
// same row.
class FailingDownloads : public Downloads, public testing::WithParamInterface<int>
{
};
}

TEST_F(Downloads, ALevelComesOnceIsPlayedWithoutTheServerAndIsRenewed)
{
    Publish("first");
    // Slows each reply so that the loading bar stands at its intermediate values for long enough
    // to be sampled.
    Meddle([](const std::string&, Reply& reply) { reply.delay = 100ms; });
    Start();
    // Starting in a level that ships with the game fetches no level files. They come with the
    // first journey, one for the scene and one for the sign.
    EXPECT_EQ(filesAsked, 0);
    GoTo(Harbour());
    EXPECT_EQ(Seen(), "first");
    EXPECT_EQ(filesAsked, 2);
    EXPECT_THAT(bar, testing::IsSupersetOf({0.f, 0.25f, 0.5f, 1.f}));
    EXPECT_THAT(bar, testing::Contains(testing::AllOf(testing::Gt(0), testing::Lt(0.25f)))); // the small file is there
    GoTo(SceneManifest::Instance().Home());
    EXPECT_FALSE(Content::Find("Harbour/Sign"));
    GoTo(Harbour());
    // The count stays at two although the level was unloaded at home, so the second visit was
    // served from the cache.
    EXPECT_EQ(filesAsked, 2);
    // Without its first letter the word matches both "Download" and "download".
    EXPECT_EQ(logged.Count("ownload"), 0) << logged.Text();

    server.Stop();
    // The player was last in the harbour, so this start has to open it from the cache alone.
    Start();
    EXPECT_EQ(Seen(), "first");

    Publish("second");
    server.Start();
    Start();
    EXPECT_EQ(Seen(), "second");
    // Two files again, not four: the first version was removed when the second one arrived.
    EXPECT_EQ(Cached().size(), 2u);

    // The text is valid JSON, so only a comparison with the catalog can expose it. The temporary
    // map lives until the end of the statement, which keeps the reference to its first path valid
    // during the write.
    Files::Write(Cached().begin()->first, "{ \"tag\": \"mouldy\" }");
    // The stored catalog is broken as well, so the start must get both the catalog and the damaged
    // file from the server again.
    Files::Write(folder / "Downloads/catalog_1.json", "{");
    Start();
    EXPECT_EQ(Seen(), "second");
}

TEST_F(Downloads, AStartThatDiesInADownloadedLevelIsFollowedByOneAtHome)
{
    Publish("first");
    Start();
    GoTo(Harbour());
    // Stops as soon as the preference is there, while the level is still opening. The next start
    // then drops this game halfway, as a crash would.
    Start([] { return Preferences::Has("DLC-LevelOpening"); });
    Start([] { return Scene::FindFirst<QuestionWindow>() != nullptr; });
    EXPECT_EQ(Seen(), "Home");
    // This start waits for no question: the player simply stays at home, and the journey below
    // shows that the level can still be entered by choice.
    Start();
    EXPECT_EQ(Seen(), "Home");
    GoTo(Harbour());
    EXPECT_EQ(Seen(), "first");

    // A level may also be deadly later.
    const Files::Path preferences = folder / "preferences.json";
    // Saves the preferences as they are just after the level has opened and puts them back once
    // the game has closed. Whatever an orderly end writes is undone, so the next start finds what
    // a sudden death would have left.
    Preferences::Save();
    const std::string ofThisMoment = *Files::Read(preferences);
    game.reset();
    Files::Write(preferences, ofThisMoment);
    Start([] { return Scene::FindFirst<QuestionWindow>() != nullptr; });
    EXPECT_EQ(Seen(), "Home");
}

TEST_F(Downloads, ForgettingOldVersionsEmptiesNoFolderBehindALink)
{
    Publish("first");
    Start();
    GoTo(Harbour());
    // Goes from the innermost folder outwards. A link made in one round is moved along with its
    // parent in the next, and its full target path keeps it working.
    for (const char* name : {"Downloads/Levels/Harbour", "Downloads/Levels", "Downloads"})
    {
        SCOPED_TRACE(name);
        game.reset();
        const Files::Path linked = work / Files::Path(name).filename();
        std::filesystem::rename(folder / name, linked);
        std::filesystem::create_symlink(linked, folder / name);
        // Puts a foreign file in the harbour's folder, whichever level is linked. For
        // "Downloads/Levels" the relative part is "Harbour/diary", so it lands in
        // "Levels/Harbour/diary" below the work folder.
        const Files::Path diary = linked / Files::Path("Downloads/Levels/Harbour/diary").lexically_relative(name);
        Files::Write(diary, "Dear diary");
        Start();
        EXPECT_EQ(Seen(), "first");
        EXPECT_TRUE(std::filesystem::exists(diary));
    }
}

TEST(ContentCatalog, IsReadInAMomentOrNotAtAll)
{
    // Each of the 120,000 entries ends with a comma, and the "Harbour" entry after them completes
    // the JSON, which makes 120,001 levels.
    std::string names;
    for (int i = 0; i < 120'000; ++i)
        names += fmt::format(R"("level{}": [],)", i);
    const std::clock_t begin = std::clock(); // of this process alone
    EXPECT_EQ(ContentCatalog::Parse(R"({ "levels": {)" + names + R"( "Harbour": [] } })").levels.size(), 120'001u);
    EXPECT_LT(std::clock() - begin, 5 * CLOCKS_PER_SEC);
    // Over a million opening brackets must end in an exception. A parser that went one call deeper
    // for each of them could exhaust the stack.
    EXPECT_THROW(ContentCatalog::Parse(R"({ "levels": )" + std::string(1 << 20, '[')), std::runtime_error);
}

TEST_F(Downloads, ACatalogWithAWrongHashLeavesTheOldOne)
{
    Publish("first");
    Start();
    GoTo(Harbour());
    Publish("second");
    // The hash file doesn't end in ".json" and comes unchanged, so it no longer fits the catalog.
    // The added space keeps the catalog valid JSON, which leaves the hash as the only reason to
    // refuse it.
    Meddle([](const std::string& path, Reply& reply) { reply.body += path.ends_with(".json") ? " " : ""; });
    Start();
    EXPECT_TRUE(logged.Has("Update failed: The catalog is not the one")) << logged.Text();
    EXPECT_EQ(Seen(), "first");
}

TEST_F(Downloads, AMisspelledFolderLeavesTheHostAsItIs)
{
    Publish("first");
    const Files::Path host = work / "host/bucket/v1";
    const auto catalog = Files::Read(host / "Android/catalog_1.json");
    // The source folder doesn't exist. The tool has to report failure and must not replace the
    // catalog with an empty one.
    EXPECT_NE(Morvo::RunProcess({"tools/pack-levels", {work / "levls", host}}).exitCode, 0);
    EXPECT_EQ(Files::Read(host / "Android/catalog_1.json"), catalog);
}

TEST_P(FailingDownloads, LeadHomeAndLeaveTheOldCopy)
{
    const Mishap& mishap = mishaps[GetParam()];
    Publish("first");
    Start();
    GoTo(Harbour());
    // Going home matters: the next start would otherwise open the harbour by itself, before the
    // replies are meddled with.
    GoTo(SceneManifest::Instance().Home());
    const auto oldCopy = Cached();

    Publish("second");
    if (mishap.path)
        ChangeCatalog(mishap.truePath, mishap.path);
    Start();
    // Set only after the start, so the new catalog has arrived intact and the journey's own
    // downloads are what suffers.
    if (mishap.meddle)
        Meddle([&](const std::string&, Reply& reply) { mishap.meddle(reply); });
    GoTo(Harbour());
    EXPECT_TRUE(logged.Has(mishap.logged)) << logged.Text();
    EXPECT_FALSE(logged.Has("There is no download"));
    EXPECT_EQ(Seen(), "Home");
    const auto copies = Cached();
    // Both maps are sorted by path, as this algorithm requires. It holds if each old file is still
    // there with the same content.
    EXPECT_TRUE(std::ranges::includes(copies, oldCopy));
    if (std::string(mishap.name) != "Unreadable") // that one has arrived as the catalog says
        EXPECT_EQ(copies, oldCopy);
    EXPECT_FALSE(std::filesystem::exists(folder / "GameData/Sign.json"));

    PlayUntil([] { return bool(Scene::FindFirst<QuestionWindow>()); }); // a moment after the loading screen has gone
    auto* alert = Scene::FindFirst<QuestionWindow>();
    ASSERT_TRUE(alert);
    EXPECT_THAT(alert->questionText->text, testing::HasSubstr("We took you back to your home area"));
    alert->confirmButton->onClick.Raised.Raise();
    PlayUntil([] { return !Scene::FindFirst<SceneEnteringMenu>(); });
}
// The range ends before the number of rows, so a row added to the table becomes a test of its own
// without a change here.
INSTANTIATE_TEST_SUITE_P(Downloads, FailingDownloads, testing::Range(0, int(std::size(mishaps))),
                         [](const auto& info) { return mishaps[info.param].name; });

TEST_F(Downloads, ALevelThatBringsMoreThanAPlaceIsNeitherKeptNorOpened)
{
    Publish("first");
    Start();
    GoTo(Harbour());
    GoTo(SceneManifest::Instance().Home());
    const auto oldCopy = Cached();

    const std::pair<const char*, const char*> signs[] = {
        {R"("PersistenceManager")", "may not name PersistenceManager"},
        {R"({ "GroundManager": { "nodeBounds": { "size": [16000, 16000] } } })", "makes a level too large"}};
    // The messages pile up over both rounds, but the two refusals differ, so neither round can
    // pass on the other's message.
    for (const auto& [component, refusal] : signs)
    {
        // Closes the tag's string early and leaves the last one open for Publish to close. The
        // first round yields { "tag": "second", "components": ["PersistenceManager"], "layer":
        // "Default" }.
        Publish(fmt::format(R"(second", "components": [{}], "layer": "Default)", component));
        Start();
        GoTo(Harbour());
        EXPECT_TRUE(logged.Has(refusal)) << logged.Text();
        EXPECT_EQ(Seen(), "Home");
        EXPECT_EQ(Cached(), oldCopy);
    }
}

TEST(LevelRules, AllowWhatTheExpeditionsAreMadeOfAndNoWayAround)
{
    const LevelRules rules = LevelRules::Read();
    // The level lists one file, which is what permits the reference "@Harbour/Sign" below.
    const ContentCatalog::Level level{"Harbour", {{.path = "Harbour/Sign.json"}}};
    for (const char* scene : {"Scenes/Expedition1.json", "Scenes/Expedition2.json"})
        EXPECT_NO_THROW(rules.Check(LevelRules::Parse(*Content::ReadFile(scene)), level)) << scene;
    EXPECT_NO_THROW(rules.Check(LevelRules::Parse(R"({ "extends": "@Harbour/Sign" })"), level));

    const std::string refused[] = {
        R"({ "override": { "A": { "children": { "B": { "components": [{ "AutoLoadScene": {} }] } } } } })",
        R"({ "GameConfig": { "MorvoBaseDomain": ".elsewhere.invalid" } })",
        R"({ "extends": "@Scenes/PersistentScene" })",
        R"({ "extends": "@./Scenes/PersistentScene" })",
        R"({ "extends": "@World/../Scenes/PersistentScene" })",
        R"({ "components": [{ "TapToClear": { "spawnVFX": "\u0040Store/Managers" } }] })",
        R"({ "components": [{ "Timeline": { "onEnd": ["@./Thing Show @Store/Managers"] } }] })",
        R"({ "components": [{ "Timeline": { "onEnd": ["@Reputations/FriendOfTheCove SetMutableValue 0"] } }] })",
        R"({ "components": [{ "ExpeditionLevel": { "BGM": "../../../secret" } }] })",
        R"({ "tag": )" + std::string(100'000, '[') + std::string(100'000, ']') + R"(, "active": true })",
    };
    // Parsing happens inside the expectation, so a refusal may come from the parser or from the
    // rules. The message is cut because the last text has over 200,000 characters.
    for (const std::string& text : refused)
        EXPECT_THROW(rules.Check(LevelRules::Parse(text), level), std::runtime_error) << text.substr(0, 100);
}

TEST(LevelMeasure, TheExpeditionsFitManyTimesAndWhatFillsTheMemoryDoesNot)
{
    const auto isTooLarge = [](const std::vector<std::string>& texts)
    {
        ContentCatalog::Level level;
        std::vector<Json> files;
        for (const std::string& text : texts)
        {
            // The name is the file's position, taken before the file is added, so the texts can
            // refer to each other as "@Harbour/0", "@Harbour/1" and so on.
            level.files.push_back({.path = fmt::format("Harbour/{}.json", files.size())});
            files.push_back(LevelRules::Parse(text));
        }
        // Parsing is done before this block, so a text that can't be read fails the test instead
        // of passing as too large.
        try
        {
            LevelMeasure(level, files).Check();
            return false;
        }
        catch (const std::runtime_error&)
        {
            return true;
        }
    };
    // Twenty children, alternating between the first and the second expedition. Each ends with a
    // comma, which the "Sign" entry makes valid.
    std::string expeditions;
    for (int copy = 0; copy < 20; ++copy)
        expeditions += fmt::format(R"("{}": {{ "extends": "@Scenes/Expedition{}" }},)", copy, copy % 2 + 1);
    EXPECT_FALSE(isTooLarge({R"({ "children": {)" + expeditions + R"( "Sign": {} } })"}));

    EXPECT_TRUE(
        isTooLarge({R"({ "components": [{ "GroundManager": { "nodeBounds": { "size": [16000, 16000] } } }] })"}));
    EXPECT_TRUE(isTooLarge({R"({ "components": [{ "Effect": { "count": 2000000000 } }] })"}));
    EXPECT_TRUE(isTooLarge({R"({ "components": [{ "AreaBlocker": { "blockingSize": [60000, 60000] } }] })"}));
    // The two files extend each other, so following the references would never end.
    EXPECT_TRUE(isTooLarge({R"({ "extends": "@Harbour/1" })", R"({ "extends": "@Harbour/0" })"}));
    // File 0 is empty, and each later file has ten children that extend the one before it. File 1
    // stands for 10 objects, file 2 for 100 and file 10 for ten thousand million, out of very
    // little text.
    std::vector<std::string> avalanche{"{}"};
    for (int file = 0; file < 10; ++file)
    {
        std::string ten;
        for (int child = 0; child < 10; ++child)
            ten += fmt::format(R"({}"{}": {{ "extends": "@Harbour/{}" }})", child ? "," : "", child, file);
        avalanche.push_back(R"({ "children": {)" + ten + "} }");
    }
    EXPECT_TRUE(isTooLarge(avalanche));
}

TEST(ContentHost, AFileThatDripsHasNoMoreTimeThanOneThatIsSilent)
{
    const LoopbackServer server([](const ReceivedRequest&)
                                { return Reply{.body = std::string(500, 'a'), .drip = 20ms}; });
    // Data keeps coming every 20 ms, so a limit that began anew with each piece would not run out.
    // The 500 ms must cover the whole answer.
    const WebResponse response = ContentHost::Get(server.Url() + "/catalog_1.hash", {.time = 500ms}, {});
    EXPECT_EQ(response.Status, 0);
    EXPECT_EQ(response.Error, "The server took too long");
}

TEST(ContentHost, FollowsRedirectsButNotIntoTheOpen)
{
    const LoopbackServer server(
        [](const ReceivedRequest& request) -> Reply
        {
            // "/new" is not in the map and gets the content, "/loop" leads to itself, and "/open"
            // leads to another host by plain http. The loopback server speaks plain http too and
            // is accepted.
            const std::map<std::string, std::string> moved{
                {"/old", "/new"}, {"/open", "http://host.invalid/new"}, {"/loop", "/loop"}};
            if (moved.contains(request.path))
                return {301, "moved", {{"Location", moved.at(request.path)}}};
            return {200, "here"};
        });
    const WebResponse found = ContentHost::Get(server.Url() + "/old", {}, {});
    EXPECT_EQ(found.Text, "here");
    EXPECT_EQ(found.RequestURL + " " + found.FinalURL, server.Url() + "/old " + server.Url() + "/new");
    EXPECT_EQ(ContentHost::Get(server.Url() + "/open", {}, {}).Error,
              "Content must come by https: http://host.invalid/new");
    EXPECT_EQ(ContentHost::Get(server.Url() + "/loop", {}, {}).Error, "Too many redirects");
}

TEST_F(KeptTown, AsShippedMissesNoRemoteContentAndNamesNone)
{
    // Listens before the town is founded, so messages from the very first start are heard as well.
    // The fixture is the plain one, which leaves the configuration as shipped.
    const Logged logged;
    Found();
    EXPECT_EQ(AppInterface::DLCManager->CurrentConfig()->Mode(), DLCMode::Local);
    EXPECT_FALSE(logged.Has("DLC")) << logged.Text();
    const auto texts = ShowSettingsWidow()->Object().FindAllBelow<Label>(false);
    for (const Label* label : texts)
        EXPECT_EQ(label->text.find("Development"), std::string::npos) << label->text;
}
