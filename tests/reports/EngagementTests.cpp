/*
 * These tests cover what the game asks or offers beside the play itself: the rating question, mail
 * to the help desk, links to the terms and the groups of split tests. No browser opens, because
 * the fixture replaces Browser::opener and collects the links for comparison. The tests begin with
 * Found() and then often act on the managers directly, raising an event or calling an operation by
 * name instead of playing up to that point.
 */
#include "backend/services/identity/UserIDService.h"
#include "engine/platform/Browser.h"
#include "engine/ui/Label.h"
#include "frame/config/SplitTestManager.h"
#include "hud/HudWindows.h"
#include "params/IParameterManager.h"
#include "params/records/RateOurAppParameters.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "reports/ReportingTown.h"
#include "reports/feedback/RateOurAppManager.h"
#include "ui/menus/UIManager.h"

namespace
{
class Engagement : public ReportingTown
{
protected:
    Engagement()
    {
        // The opener is static and captures this fixture, so the destructor has to remove it; a
        // later link would otherwise be written into a vector that is gone.
        Browser::opener = [this](const std::string& link) { links.push_back(link); };
    }
    ~Engagement() override { Browser::opener = nullptr; }

    static RateOurAppManager& Rating() { return *AppInterface::RateOurAppManager; }
    static bool Reads(std::string_view text)
    {
        return std::ranges::any_of(AppInterface::UIManager->Object().FindAllBelow<Label>(false),
                                   [&](const Label* label) { return label->text == text; });
    }
    // Raises the event of a collected quest without playing the quest. The manager is switched on
    // at each call, so this also works right after Open.
    bool CollectingAsks(const std::string& quest)
    {
        Rating().SetEnabled(true);
        AppInterface::QuestManager->QuestCollected.Raise(*Content::Template("Quests/" + quest).Find<Quests::Quest>());
        game->Wait(0.5f);
        return Reads("Having fun?");
    }
    void Tap(const std::string& name) { game->Play(fmt::format("tap \"{}\"\nwait 0.5", name)); }

    std::vector<std::string> links;
};
}

TEST_F(Engagement, ThePlayerIsAskedNowAndThenUntilTheyHaveRated)
{
    Found();
    const auto parameters = AppInterface::ParameterManager->Settings<PryxParameters::RateOurAppParameters>();
    const std::string trigger = parameters.QuestsTriggeringRate(0);
    // Taken from the parameters, at 86400 s a day, so the test holds for any configured interval
    // longer than an hour.
    const TimeSpan interval = TimeSpan::FromSeconds(parameters.DaysBetweenAsks() * 86400),
                   hour = TimeSpan::FromMinutes(60);

    EXPECT_FALSE(CollectingAsks("GreenFingers"));
    ASSERT_TRUE(CollectingAsks(trigger));
    Tap("Buttons/No");
    EXPECT_FALSE(Reads("Feedback")) << "there is no address to write to";

    // One hour short of the interval the question must stay away, also in a game opened anew, so
    // the time of the last question has to be kept. The next hour completes the interval.
    game->Skip(interval - hour);
    Open();
    EXPECT_FALSE(CollectingAsks(trigger));
    game->Skip(hour);
    ASSERT_TRUE(CollectingAsks(trigger));
    Tap("Buttons/Yes");
    // Yes alone doesn't count as a rating; Done on the next page does.
    EXPECT_FALSE(Rating().Rated());
    Tap("Frame/Done");
    EXPECT_TRUE(Rating().Rated());

    game->Skip(interval + hour);
    EXPECT_FALSE(CollectingAsks(trigger));
}

TEST_F(Engagement, FeedbackCountsAsRatingButLaterDoesNot)
{
    Found();
    Rating().feedbackAddress = "us@example.com";
    // Maybe Later leaves Rated false, which the second round checks at its start. That round goes
    // on to the mail, so one link is collected in all. No time is skipped between the two, so the
    // interval doesn't hold back a direct call of RateOurApp.
    for (const std::string answer : {"Maybe Later", "Buttons/Yes"})
    {
        EXPECT_FALSE(Rating().Rated());
        Rating().RateOurApp();
        game->Wait(0.5f);
        Tap("Buttons/No");
        Tap(answer);
    }
    EXPECT_TRUE(Rating().Rated());
    EXPECT_THAT(links, testing::ElementsAre("mailto:us@example.com?subject=Fenwoble%20Feedback"));
}

TEST_F(Engagement, AfterTheLoginTheHelpDeskKnowsTheSupportCode)
{
    Found();
    ShowSettingsWidow();
    game->Wait(0.5f);
    EXPECT_FALSE(Reads("Write to us"));

    // Start takes the service URL from the backend, so the backend has to exist before it.
    backend.emplace();
    Start([](GameConfig& config) { config.SupportEmail = "help@example.com"; });
    ASSERT_TRUE(WaitUntil(*game, [] { return AppInterface::UserIDService->IsValidSession(); }));
    const auto asked = AppInterface::UserIDService->GetSupportCodeAsync();
    ASSERT_TRUE(WaitUntil(*game, [&] { return asked.IsDone(); }));
    const std::string code = asked.Result().value();
    game->Wait(2);

    ShowSettingsWidow();
    game->Wait(0.5f);
    // Tapped again until the link carries the code, since the game learns it in its own time. If
    // no link has come at all, size() - 1 wraps around and at() throws instead of reading outside
    // the vector.
    ASSERT_TRUE(WaitUntil(
        *game, [&] { return Tap("Buttons/Ticket"), links.at(links.size() - 1).find(code) != std::string::npos; }));
    EXPECT_THAT(links.back(), testing::StartsWith("mailto:help@example.com?subject=Fenwoble%20Support&body="));
    Tap("Buttons/Help");
    EXPECT_TRUE(Reads("Your support code: " + code));
}

TEST_F(Engagement, WhoWantsToReadTheTermsIsTakenToThem)
{
    Found();
    // The settings write their links without a slash at the end, the terms window with one.
    const std::pair<const char*, std::string> slashes[] = {{"SettingsWindow", ""}, {"TOSFader", "/"}};
    for (const auto& [name, slash] : slashes)
    {
        SCOPED_TRACE(name);
        DefaultMenu& window = *AppInterface::UIManager->Open(name);
        const TypeInfo& type = TypeInfo::Of(window);
        // The field and the two operations are reached by name, so renaming them breaks this test
        // when it runs and not when it compiles.
        type.Set(*type.FindMember("website", Member::Kind::Field), &window, std::string("https://example.com"));
        for (const char* operation : {"LinkTerms", "LinkPrivacy"})
            CallByName(window, operation);
        EXPECT_THAT(links, testing::ElementsAre("https://example.com/terms-of-service" + slash,
                                                "https://example.com/privacy-policy" + slash));
        links.clear();
        window.CloseMenu();
    }
}

TEST_F(Engagement, ADeviceKeepsItsGroupInASplitTest)
{
    Found();
    SplitTestManager& manager = *AppInterface::SplitTestManager;
    auto& tests = manager.splitTestData->splitTests;
    const Files::Path file = folder / "splitTests.json";
    // A name, the value outside the group, the value inside it and the chance in percent to be
    // inside. With 0 and 100 the draw is certain.
    tests = {{"Never", 1, 2, 0}, {"Always", 3, 4, 100}, {"Over", 0, 0, 100}};
    manager.Initialize();

    // The chances of Never and Always are swapped, yet both keep what was drawn before, 1 and 4.
    // New is drawn now, and Over, no longer listed, leaves the file.
    tests = {{"New", 5, 6, 100}, {"Never", 1, 2, 100}, {"Always", 3, 4, 0}};
    manager.Initialize();
    EXPECT_EQ(manager.SplitTestValue("Never"), 1);
    EXPECT_EQ(manager.SplitTestValue("Always"), 4);
    EXPECT_THROW(manager.SplitTestValue("Unknown"), std::out_of_range);
    EXPECT_EQ(*Files::Read(file),
              R"({"splitTestIdentifiers":["New","Never","Always"],"splitTestToggles":[true,false,true]})");

    // One file is cut off, the other has two names but one toggle. Both are dropped as a whole and
    // drawn again: New becomes 6 although the second file begins with false.
    for (const char* damaged :
         {R"({"splitTestId)", R"({"splitTestIdentifiers":["New","Never"],"splitTestToggles":[false]})"})
    {
        Files::Write(file, damaged);
        manager.Initialize();
        EXPECT_EQ(manager.SplitTestValue("New"), 6);
        EXPECT_EQ(manager.SplitTestValue("Never"), 2);
    }

    // Never was last drawn at 100 percent, so without the clearing it would keep the value 2.
    tests = {{"Never", 1, 2, 0}};
    manager.ClearSplitTestData();
    manager.Initialize();
    EXPECT_EQ(manager.SplitTestValue("Never"), 1) << "it is drawn anew";
}
