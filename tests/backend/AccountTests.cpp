/*
 * Plays the whole game against a backend in the same process and follows a player's account
 * through linking, logging in, lost files and lost sessions. A device is a folder: opening the
 * same name again is a restart with everything that was stored, another name is a new device. The
 * backend outlives each game and numbers new players, so the first device to sign up becomes
 * player-1 and the next player-2. Tests act through buttons and forms or directly on the services,
 * wait in real time for the answers, and then compare the gold on the device with what the backend
 * was sent. Gold amounts are chosen to tell the games apart: 4711 is the one kept by the service.
 */
#include "Gallery.h"
#include "Logged.h"
#include "Purse.h"
#include "app/DrivenGame.h"
#include "app/WaitUntil.h"
#include "backend/BackendServer.h"
#include "backend/services/SdkNames.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/windows/UserLoginMenu.h"
#include "backend/services/state/ChatClient.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/DataStore.h"
#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/content/Content.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/LifeCycleManager.h"
#include "hud/HudWindows.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

#include <unistd.h>

namespace
{
/// The whole game, built with e-mail accounts, on several devices.
class Accounts : public testing::Test
{
protected:
    // The game goes first, as it still uses the folder that is removed next. The configs are
    // shared by the whole process and would otherwise reach the next test.
    ~Accounts() override
    {
        game.reset();
        std::filesystem::remove_all(devices);
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
    }

    // Writes into the loaded asset, not into the game, so it has to be done before each start and
    // again whenever the content is read anew. A changed rulesVersion counts from the next call
    // on.
    void Configure() const
    {
        GameConfig& config = Content::Asset<GameConfig>("Config/Players");
        config.QSModuleVersion = rulesVersion;
        config.UseEmailAccounts = true;
        config.SupportEmail = "help@fenwoble.example";
    }

    void Open(const std::string& device)
    {
        // The old game has to end before the configs change and before the same folder is opened
        // again. This also stands for a crash or a closed app in the tests.
        game.reset();
        MorvoConfigs::Change(
            [&](MorvoConfigs& configs)
            {
                configs = {};
                configs.serviceURL = backend.Url();
            });
        Configure();
        game.emplace(Launch{.dataFolder = devices / device});
        game->afterFrame = [this] { Configure(); }; // a game that starts anew reads its content anew
        Renderer::Close();
    }

    void BeginOn(const std::string& device)
    {
        Open(device);
        Gallery::EnterTown(*game);
        // On return the player has a session and nothing is left to send, so later requests belong
        // to the test. A failed assertion leaves only this helper; the calling test goes on.
        ASSERT_TRUE(
            WaitUntil(*game, [] { return Identity().IsValidSession() && !AppInterface::DataManager->IsSending(); }));
    }

    static bool Shows(const std::string& text)
    {
        // There is no UIManager while the game starts anew, which counts as not shown. Part of a
        // label's text is enough. This looks once; Sees keeps looking while the game plays on.
        return AppInterface::UIManager &&
               std::ranges::any_of(AppInterface::UIManager->Object().FindAllBelow<Label>(false),
                                   [&](const Label* label) { return label->text.find(text) != text.npos; });
    }
    bool Sees(const std::string& text)
    {
        return WaitUntil(*game, [&] { return Shows(text); });
    }
    bool IsInTownAs(const std::string& uid)
    {
        return WaitUntil(*game,
                         [&]
                         {
                             // All three are needed: the level can be there while startup work is
                             // still queued, and after a change of account the town may still be
                             // that of the former player.
                             return GameLevel::Current && !LifeCycleManager::Instance().IsExecutingStartupQueue() &&
                                    QSConfigs::UserId() == uid;
                         });
    }

    // The pause before the tap matters for windows that ignore a tap at first, such as the choice
    // between two games; a test of that has to tap without this helper.
    void Press(const std::string& button) { game->Play(fmt::format("wait 0.5\ntap \"{}\"\nwait 0.1", button)); }
    /// Types into the form from one field on, and sends it off.
    void Fill(const std::string& firstField, const std::vector<std::string>& texts)
    {
        Press(firstField);
        // Two texts a and b become: type a, key tab, type b, key enter. The order of the texts
        // must therefore be the tab order of the fields.
        game->Play(fmt::format("type {}\nkey enter", fmt::join(texts, "\nkey tab\ntype ")));
    }
    static UserLoginMenu& Form()
    {
        // Takes the last menu found, so one has to be open: there is no check for an empty list.
        return *AppInterface::UIManager->Object().FindAllBelow<UserLoginMenu>(false).back();
    }
    static void EmptyForm()
    {
        // Typing adds to what a field holds, so a form is emptied before the next try. Locked
        // fields, like the address when a password is changed, keep their text.
        for (TextField* field : Form().Object().FindAllBelow<TextField>(false))
            if (field->interactable)
                field->SetText("");
    }

    void OpenAccount()
    {
        ShowSettingsWidow();
        Press("Buttons/Account");
        ASSERT_TRUE(Sees("Load Game"));
    }

    /// The first device's player gets an address.
    void LinkGranny()
    {
        BeginOn("desk");
        ASSERT_TRUE(Identity().EmailLinkingEnabled());
        const Task<bool> linked = Identity().LinkEmailAsync(address, "tomato soup");
        // The result is read only once the task is done; the order of the two conditions sees to
        // that.
        ASSERT_TRUE(WaitUntil(*game, [&] { return linked.IsDone(); }) && linked.Result());
        backend.ConfirmMail(address);
        // Puts a newer game on the service behind the device's back: gold 4711 at version 9, which
        // the first device has not fetched. The quests are copied from the running game, so that
        // its story and the kept one agree.
        backend.KeepModel("player-1", "Currency", {{"goldAmount", 4711}, {"gemsAmount", 3}, {"ver", 9}});
        backend.KeepModel("player-1", "Quest", AppInterface::DataManager->GetModel("Quest").ToValue<Json>());
    }
    /// Another device has the session.
    void LogInAgain()
    {
        // Leaves the window confirmed but does not wait for what follows, since that differs: the
        // town, or a question which game to keep.
        backend.EndSession("player-1");
        ASSERT_TRUE(Sees("Please check your connection and login to your account."));
        Fill("Frame/Email", {address, "tomato soup"});
        ASSERT_TRUE(Sees("Login success."));
        Press("Confirm");
    }

    /// What was sent in a player's name, as one text.
    std::string SentAs(const std::string& uid) const
    {
        std::string bodies;
        // Requests without the header belong to no player yet and are left out; asking for it with
        // at() alone would throw on them.
        for (const ReceivedRequest& request : backend.Requests())
            if (request.headers.contains("x-uid") && request.headers.at("x-uid") == uid)
                bodies += request.body;
        return bodies;
    }

    /// The inputs of the actions of this name that the service has accepted.
    std::string Taken(const std::string& name) const
    {
        // Joins the inputs of all accepted actions since the backend was made, over all devices
        // and restarts. Refused or unsent ones are missing, so a search here tells what really
        // arrived.
        std::string inputs;
        for (const Json& action : backend.Actions())
            if (action["action"] == name)
                inputs += action["inputs"][0].get<std::string>();
        return inputs;
    }

    static UserIDService& Identity() { return *AppInterface::UserIDService.Get(); }
    // Gives the difference, which may be negative: from 77 to 5 it is -72. It needs a running game
    // with a CurrencyManager.
    static void SetGold(int amount) { AppInterface::CurrencyManager->GiveGold(amount - Gold()); }

    const std::string address = "granny@fenwoble.example";
    std::string rulesVersion = "12"; // none: the service knows players, but not their games
    // The process number keeps test runs at the same time out of each other's folders.
    const Files::Path devices = std::filesystem::temp_directory_path() / fmt::format("fenwoble-devices-{}", getpid());
    // Declared before the game and so destroyed after it: a game that is closing can still reach
    // its service.
    BackendServer backend;
    const Logged logged{LogLevel::Info};
    std::optional<DrivenGame> game;
};
}

using testing::HasSubstr;
using testing::Not;

TEST_F(Accounts, AnAddressIsLinkedAndItsPasswordChangedAndReset)
{
    BeginOn("desk");
    OpenAccount();
    EXPECT_TRUE(Shows("player-1"));
    Press("LinkEmail");
    // The second password has 7 characters but 14 bytes in UTF-8, so characters must be counted.
    // In the third case the repetition is both too short and different, and the length is told
    // first.
    const std::pair<std::vector<std::string>, const char*> mistakes[] = {
        {{"granny@home", "12345678", "12345678"}, "Invalid Email"},
        {{address, "äöüäöüä", "äöüäöüä"}, "Password must be at least 8 characters."},
        {{address, "12345678", "1234567"}, "Password must be at least 8 characters."},
        {{address, "12345678", "12345679"}, "Passwords do not match."}};
    for (const auto& [texts, complaint] : mistakes)
    {
        Fill("Frame/Email", texts);
        EXPECT_TRUE(Shows(complaint)) << complaint;
        EXPECT_FALSE(Shows(texts[1]));
        EmptyForm();
    }
    // Capitals and the blank at the end must be gone in the request below. The second submit must
    // not send another one: the list there has a single entry.
    Fill("Frame/Email", {"Granny@Fenwoble.example ", "tomato soup", "tomato soup"});
    Form().SubmitButtonPressed(); // by an impatient player
    ASSERT_TRUE(Sees("Please check your email to finish account creation."));
    EXPECT_EQ(Json(backend.Bodies("/userid/email/link/start")).dump(),
              R"([{"appName":"Fenwoble","credential":"d576b2e35240118a65acade077268101",)"
              R"("email":"granny@fenwoble.example","sendFrom":"help@fenwoble.example"}])");

    backend.ConfirmMail(address);
    Press("Confirm");
    ASSERT_TRUE(Sees(address));
    Press("ChangePassword");
    Fill("Password1", {"not the soup", "pancake day"});
    ASSERT_TRUE(Sees("Unable to change password.  Please try again."));
    EmptyForm();
    EXPECT_EQ(Form().emailInputField->text, address) << "it stays locked";
    Fill("Password1", {"tomato soup", "pancake day"});
    ASSERT_TRUE(Sees("Your password was successfully changed."));
    Press("Confirm");

    Press("ForgotPassword");
    Fill("Frame/Email", {address});
    ASSERT_TRUE(Sees("Please check your email for password resetting instructions."));
    EXPECT_EQ(backend.Bodies("/userid/email/password/reset/request").at(0)["email"], address);

    // Without a session the game asks for the password, and goes on where it was.
    SetGold(77);
    // Ends the session but keeps the device's files, so the next start is in the town at once and
    // asks for the login on top of it.
    const Task<bool> loggedOut = Identity().LogoutAsync();
    ASSERT_TRUE(WaitUntil(*game, [&] { return loggedOut.IsDone(); }));
    Open("desk");
    ASSERT_TRUE(IsInTownAs("player-1"));
    ASSERT_TRUE(Shows("Please check your connection and login to your account."));
    Fill("Frame/Email", {address, "pancake day"});
    ASSERT_TRUE(Sees("Login success."));
    EXPECT_EQ(Gold(), 77);
    // The same player logs in on the same device, so its own game goes on and nothing may be
    // fetched over it.
    EXPECT_THAT(SentAs("player-1"), Not(HasSubstr("FetchModelsAction")));
    EXPECT_THAT(SentAs("player-1") + logged.Text(), Not(testing::ContainsRegex("tomato soup|pancake day")));
}

TEST_F(Accounts, NoAddressIsAskedForWhereNobodyKnowsItsGame)
{
    // Has to happen before the game opens, because the version is copied into the config there.
    rulesVersion.clear();
    BeginOn("desk");
    EXPECT_FALSE(Identity().EmailLinkingEnabled());
}

TEST_F(Accounts, AServiceThatDoesNotKnowAllOfAGameIsToldTheWhole)
{
    const auto goldHandedOver = [&]
    {
        std::vector<int> gold;
        // Every hand-over contains the whole game as text; the number behind each goldAmount is
        // read up to the first character that is no digit. The result is in the order of arrival.
        const std::string games = Taken("TakeOverGameAction"), member = "\"goldAmount\":";
        for (auto place = games.find(member); place != games.npos; place = games.find(member, place + 1))
            gold.push_back(std::stoi(games.substr(place + member.size())));
        return gold;
    };
    const auto isSent = [&] { return Identity().IsValidSession() && !AppInterface::DataManager->IsSending(); };
    // The first start is without a rules version, so the service gets to know the player but not
    // the game. With the version set later, the whole game is due, and it has to wait as the
    // service is stopped.
    rulesVersion.clear();
    BeginOn("desk");
    SetGold(77);
    rulesVersion = "12";
    backend.Stop();
    Open("desk");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_TRUE(AppInterface::DataManager->IsSending());
    SetGold(78);
    game.reset(); // before it was taken
    backend.Start();
    for (int start = 0; start < 2; ++start)
    {
        Open("desk");
        ASSERT_TRUE(IsInTownAs("player-1") && WaitUntil(*game, isSent));
        // The game with 77 that was waiting and the one with 78 both arrive. The second round
        // shows that neither is sent again once it was taken.
        EXPECT_EQ(goldHandedOver(), std::vector({77, 78}));
    }

    backend.Stop();
    SetGold(79);
    // After 192 hours the waiting change to 79 is too old to be sent by itself, so the whole game
    // is handed over once more.
    game->Restart(TimeSpan::FromHours(8 * 24)); // nothing waits that long
    backend.Start();
    ASSERT_TRUE(IsInTownAs("player-1") && WaitUntil(*game, isSent));
    EXPECT_EQ(goldHandedOver(), std::vector({77, 78, 79}));
}

TEST_F(Accounts, OnASecondDeviceTheAccountsGameTakesThePlaceOfTheOneThere)
{
    LinkGranny();
    BeginOn("laptop");
    OpenAccount();
    Press("LoadGame");
    ASSERT_TRUE(Shows("all progress will be lost"));
    Press("Yes");
    Fill("Frame/Email", {address, "not the soup"});
    ASSERT_TRUE(Sees("Unable to login to account.  Please try again."));
    // A failed login must leave the device with the player it had.
    EXPECT_EQ(Identity().UserID(true), "player-2");
    EmptyForm();
    Fill("Frame/Email", {address, "tomato soup"});
    ASSERT_TRUE(Sees("Login success."));
    EXPECT_EQ(PersistentDictionary("GameState.db", "identity").Get("TemporaryID"), Identity().TemporaryID());
    SetGold(31337); // the town behind the window is still the old one

    // The slow answer leaves a gap between the old town and the new game, in which the 31337 could
    // slip through if it were sent in the new player's name.
    backend.Spoil([](Reply& fetched) { fetched.delay = std::chrono::milliseconds(300); });
    Press("Confirm");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_FALSE(std::filesystem::exists(devices / "laptop/GameState.db.unreadable")) << "no copy of it is taken";
    EXPECT_EQ(Gold(), 4711);
    SetGold(4712);
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    EXPECT_THAT(SentAs("player-1"), testing::AllOf(HasSubstr(":4712}"), Not(HasSubstr(":31337}"))));

    Open("laptop");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4712) << "it is fetched once";
}

TEST_F(Accounts, WhatADeviceLosesComesBackWithTheSameAccount)
{
    BeginOn("desk");
    const int newGold = Gold();
    SetGold(77);
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    backend.KeepModel("player-1", "Currency", {{"goldAmount", 4711}, {"gemsAmount", 3}, {"ver", 9}});
    // The order matters. Without its identity file the device finds its player again and keeps the
    // stored 77; only when the stored game is lost too does the 4711 of the service come in.
    const std::pair<const char*, int> cases[] = {{"com.tindlevark.core/userid.json", 77}, {"GameState.db", 4711}};
    for (const auto& [file, gold] : cases)
    {
        SCOPED_TRACE(file);
        game.reset();
        Files::Write(devices / "desk" / file, "garbled");
        Open("desk");
        ASSERT_TRUE(IsInTownAs("player-1"));
        EXPECT_EQ(Gold(), gold);
    }
    SetGold(5);
    // Lets the 5 be stored first, so that the broken model replaces it and not the other way
    // round. The file stays readable this time; just one model in it has text for a number.
    game->Wait(0.1f);
    PersistentDictionary("GameState.db", "models")
        .Set(DataStore::GetStorageKey("Currency", "player-1", "main"), R"({ "goldAmount": "much" })");
    Open("desk");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4711);
    SetGold(4712);
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    // A device that has recovered must also be able to send again, not only to show the fetched
    // game.
    EXPECT_THAT(SentAs("player-1"), HasSubstr(":4712}"));

    game.reset();
    std::filesystem::remove_all(devices / "desk/GameData");
    BeginOn("desk");
    EXPECT_EQ(Gold(), newGold) << "the old story can't go on without its town";

    // Unlike the garbled file above, deleting the identifiers must not lead back to the old
    // player.
    Identity().DeleteLocalIdentifiers();
    Open("desk");
    EXPECT_TRUE(IsInTownAs("player-2")) << "on purpose";
}

TEST_F(Accounts, WhoeverWasPutOutByAnotherDeviceGoesOnWithItsGame)
{
    LinkGranny();
    // With this the device learns that its account has an address. Without it, a lost session
    // shows "Unable to setup account" in place of the login, as the next test has it.
    const Task<bool> known = Identity().CheckLoginTypeAsync();
    ASSERT_TRUE(WaitUntil(*game, [&] { return known.IsDone(); }));
    backend.EndSession("player-1");
    SetGold(78);
    ASSERT_TRUE(Sees("Please check your connection and login to your account."));
    SetGold(79);
    // Keeps the login unanswered long enough for the escape key to come in between; the form must
    // not close on it.
    backend.Spoil([](Reply& login) { login.delay = std::chrono::milliseconds(200); });
    Fill("Frame/Email", {address, "tomato soup"});
    game->Play("key escape");
    EXPECT_TRUE(Shows("Loading...")) << "the answer is on its way";
    ASSERT_TRUE(Sees("Login success."));
    Press("Confirm");
    // The game starts anew after the window, and for a while there is no CurrencyManager to ask.
    ASSERT_TRUE(WaitUntil(*game, [] { return AppInterface::CurrencyManager && Gold() == 4711; }))
        << "the other device's game";
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    // The search for :7 catches both the 78 and the 79 that were set without a session.
    EXPECT_EQ(Taken("SetGoldAction").find(":7"), std::string::npos) << "the older game was sent over the newer one";
}

TEST_F(Accounts, ADeviceThatHasNotHeardOfItsAddressFetchesTheNewerGameToo)
{
    LinkGranny();
    backend.EndSession("player-1");
    SetGold(78);
    ASSERT_TRUE(Sees("Unable to setup account"));
    // Closing the game without an answer changes nothing: the device keeps its 78 and asks again.
    Open("desk"); // nobody has answered
    ASSERT_TRUE(IsInTownAs("player-1") && Sees("Unable to setup account"));
    EXPECT_EQ(Gold(), 78);
    Press("Email Login");
    Fill("Frame/Email", {address, "tomato soup"});
    ASSERT_TRUE(Sees("Login success."));
    // The login has succeeded, so the account's game must be fetched at the next start even though
    // the window was never confirmed.
    Open("desk"); // nor confirmed it
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4711);
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    EXPECT_EQ(Taken("SetGoldAction").find(":78"), std::string::npos);
}

TEST_F(Accounts, WhoHasPlayedOnBothDevicesChoosesTheGameThatGoesOn)
{
    LinkGranny();
    const Task<bool> known = Identity().CheckLoginTypeAsync();
    ASSERT_TRUE(WaitUntil(*game, [&] { return known.IsDone(); }));
    const std::pair<const char*, int> answers[] = {{"No", 78}, {"Yes", 4711}};
    for (const auto& [answer, gold] : answers)
    {
        SCOPED_TRACE(answer);
        backend.EndSession("player-1");
        // The experience makes the difference: with gold alone, as two tests before, the service's
        // game wins without a question.
        AppInterface::PlayerLevelManager->GainExp(1);
        SetGold(78);
        LogInAgain();
        ASSERT_TRUE(Sees("Which game goes on?"));
        Open("desk"); // a crash is no answer
        ASSERT_TRUE(Sees("Which game goes on?"));
        // While the question is open, nothing that was earned without a session may reach the
        // account, not even after a restart.
        EXPECT_EQ(Taken("SetGoldAction"), "");
        // Taps at once, without the half second that Press waits, and must be ignored.
        game->Tap(DrivenGame::PlaceOf(answer));
        game->Wait(0.2f);
        EXPECT_TRUE(Shows("Which game goes on?")) << "nobody has read it yet";
        Press(answer);
        ASSERT_TRUE(IsInTownAs("player-1") && WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
        EXPECT_EQ(Gold(), gold);
        // After "No" the device's game is handed over whole. The text is gathered over both
        // rounds, so the second finds the hand-over of the first.
        EXPECT_THAT(Taken("TakeOverGameAction"), HasSubstr("\"goldAmount\":78,"));
    }
}

TEST_F(Accounts, AStoryThatIsBehindTheBoardsBeginsWithNewOnes)
{
    LinkGranny();
    BeginOn("laptop");
    // Puts the laptop a quest ahead of the account's story, which was copied from a new game.
    AppInterface::DataManager->DoAction("CollectQuestAction", {{"questID", "TheFeast"}});
    const Task<bool> login = Identity().EmailLoginAsync(address, "tomato soup");
    // At this point the stored game is still in its place. It is set aside under the new name only
    // later, when the player has begun again, and the account's gold comes in all the same.
    ASSERT_TRUE(Sees("The old one is kept in"));
    EXPECT_TRUE(std::filesystem::exists(devices / "laptop/GameState.db"));
    Press("Confirm");
    ASSERT_TRUE(Sees("Let's cook!"));
    Press("Let's cook!");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4711);
    EXPECT_TRUE(std::filesystem::exists(devices / "laptop/GameState.db.unreadable"));
    EXPECT_TRUE(std::filesystem::exists(devices / "laptop/GameData/SaveGameNew.dat.unreadable"));
}

TEST_F(Accounts, AnAccountsGameThatDoesNotComeIsNotWaitedForForEver)
{
    LinkGranny();
    BeginOn("laptop");
    const Task<bool> login = Identity().EmailLoginAsync(address, "tomato soup");
    // The service may stop only after the login is through and the old level is gone; earlier, the
    // login itself would fail.
    ASSERT_TRUE(WaitUntil(*game, [&] { return login.IsDone() && !GameLevel::Current; })); // it starts anew
    backend.Stop();
    ASSERT_TRUE(Sees("The game of this account can't be loaded."));

    game.reset();
    backend.Start();
    for (int fetches = 0; fetches < 2; ++fetches) // the one that was given up is sent again, too
        backend.AnswerInstead({200, R"({"results": [{"result": "{}"}]})"});
    Open("laptop");
    ASSERT_TRUE(Sees("The game of this account can't be loaded.")) << "an answer without models is none";

    // The fetch stays due over all these starts, so one more login is enough to bring the
    // account's game in.
    backend.EndSession("player-1");
    Open("laptop");
    ASSERT_TRUE(Sees("Please check your connection and login to your account."));
    Fill("Frame/Email", {address, "tomato soup"});
    ASSERT_TRUE(Sees("Login success."));
    Press("Confirm");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4711);
}

TEST_F(Accounts, WhoGetsNoNewAccountMayTryAgainOrLogInWithoutSpoilingTheOldOne)
{
    LinkGranny();
    // Counted beforehand, as the first device has logged in too. Two refusals then make exactly
    // two more: the first try and the retry.
    const std::size_t logins = backend.Bodies("/userid/login").size();
    for (int tries = 0; tries < 2; ++tries)
        backend.Refuse(400, "BadRequest");
    // BeginOn can't be used here, since it waits for a session that the refusals prevent. The town
    // is entered by hand, under the temporary ID.
    Open("laptop");
    game->Wait(1);
    Press("Let's cook!");
    ASSERT_TRUE(Sees("Unable to setup account"));
    Press("Retry");
    ASSERT_TRUE(Sees("Unable to setup account"));
    EXPECT_EQ(backend.Bodies("/userid/login").size(), logins + 2);
    ASSERT_TRUE(IsInTownAs(Identity().TemporaryID()));
    SetGold(31337);

    Press("Email Login");
    game->Play("wait 0.5\nkey escape");
    Press("Email Login"); // the question has come back
    Fill("Frame/Email", {address, "tomato soup"});
    ASSERT_TRUE(Sees("Login success."));

    // Refuses the fetch and not the login, so the device has the new account but no game for it.
    // The next start has to try again and must not send the 31337 made before.
    backend.Refuse(404, "NotFound", "/quillstone/doActions");
    Press("Confirm");
    ASSERT_TRUE(Sees("The game of this account can't be loaded."));
    Open("laptop");
    ASSERT_TRUE(IsInTownAs("player-1"));
    EXPECT_EQ(Gold(), 4711);
    ASSERT_TRUE(WaitUntil(*game, [] { return !AppInterface::DataManager->IsSending(); }));
    EXPECT_THAT(SentAs("player-1"), Not(HasSubstr(":31337}")));
}

TEST_F(Accounts, TheGameHearsThePushesOfTheChatClientThatItIsGiven)
{
    struct Chat : ChatClient
    {
        // Keeps the handler that was registered last, whatever its channel, so that the test can
        // call it like a chat server.
        ChannelHandler root;
        void AddChannelHandler(const std::string&, ChannelHandler handler) override { root = handler; }
    };
    const auto chat = std::make_shared<Chat>();
    const auto usual = std::exchange(ChatClient::Make, [chat] { return chat; });
    BeginOn("desk");
    // The game has made its client by now. The factory is shared by all tests, so the usual one is
    // put back at once.
    ChatClient::Make = usual;

    backend.KeepModel("player-1", "Currency", {{"goldAmount", 4711}, {"gemsAmount", 3}, {"ver", 900}});
    // The push names a model and its version but no gold. The 4711 can therefore only come from a
    // fetch that the higher version 900 sets off.
    chat->root.onMessageReceived(
        {"notifications"},
        {"quillstone-update",
         R"({"modelVersions": [{"model": "Currency", "id": "player-1", "sk": "main", "data": {"ver": 900}}]})", true});
    EXPECT_TRUE(WaitUntil(*game, [] { return Gold() == 4711; }));
}
