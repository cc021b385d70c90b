/*
 * Follows a player's identity through the user id service: first login, restored session, logout,
 * failed logins and email operations. A service is started, the main thread is pumped until a
 * login ends, and the results are then read from the service, the shared configuration, the stored
 * file and the backend's list of requests. StartGame replaces the service but keeps the stored
 * data, which stands for a restart of the game. Since warnings are compared in order in several
 * tests, an extra or missing one fails them too.
 */
#include "backend/services/identity/UserIDService.h"

#include "backend/BackendTest.h"
#include "backend/services/identity/CryptographyUtil.h"
#include "backend/services/identity/UserIDServiceExtensions.h"
#include "backend/services/identity/UserIDServiceHandler.h"
#include "backend/services/identity/UserIDUtil.h"
#include "engine/core/Preferences.h"

#include <sys/stat.h>

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::StartsWith;

namespace
{
/// Keeps the other try for the test, which decides when it comes.
struct Patience : IUserIDServiceHandler
{
    explicit Patience(std::function<void()>& retry) : retry(retry) {}
    void PromptFailedSessionSetupAndRetry(UserIDService&, std::function<void()> again) override
    {
        // Nothing is retried by itself: the function stays in the fixture until a test calls it,
        // and a filled one tells that a login has failed.
        retry = std::move(again);
    }
    std::function<void()>& retry;
};

class IdentityTest : public BackendTest
{
protected:
    IdentityTest() { StartGame(); }
    // The identifier sources are static and outlive the fixture. Left set, they would add
    // credentials to the logins of later tests.
    ~IdentityTest() override { UserIDUtil::AdvertiserIdentifier = UserIDUtil::VendorIdentifier = nothing; }

    /// A new process with the same data folder.
    void StartGame()
    {
        // Cleared together with the counter, so that what a test sees afterwards comes from the
        // new service and not from the one before.
        retry = nullptr;
        sessionChanges = 0;
        service = std::make_unique<UserIDService>(std::make_unique<Patience>(retry));
        service->OnUserIDSessionChanged.Add(service.get(), [this] { ++sessionChanges; });
    }

    void LogInFromStart()
    {
        service->StartInitializationAsync(false);
        // A failed assertion leaves only this helper; the calling test goes on and fails at its
        // own checks.
        ASSERT_TRUE(PumpUntil([&] { return service->IsValidSession(); }));
    }

    /// What the latest login tried to log in with.
    Json LastCredentials() const { return backend.Bodies("/userid/login").back()["credentials"]; }

    static Files::Path File() { return Files::DataFolder() / "com.tindlevark.core/userid.json"; }

    static inline const auto nothing = [] { return std::optional<std::string>(); };

    std::unique_ptr<UserIDService> service;
    std::function<void()> retry;
    int sessionChanges = 0;
};
}

TEST_F(IdentityTest, AnAccountIsMadeOnceAndTakenOverAfterwards)
{
    service->StartInitializationAsync(false);
    // The answer is handled only when the main thread is pumped, so no session can exist yet.
    EXPECT_FALSE(service->IsValidSession());
    // With false a missing session is no cause for a warning; with true it would be reported.
    EXPECT_EQ(service->UserID(false), std::nullopt);
    const std::string temporary = service->TemporaryID(); // asked for while the login is on its way
    // The prefix has 13 characters, which leaves 40 for the random part.
    EXPECT_EQ(temporary.size(), 53);
    EXPECT_THAT(temporary, StartsWith("temp_user_id-"));

    ASSERT_TRUE(PumpUntil([&] { return service->IsValidSession(); }));
    EXPECT_EQ(service->UserID(true), "player-1");
    EXPECT_EQ(service->LoginType(), LoginType::HashRandom);
    EXPECT_TRUE(service->IsNewUser());
    // An id handed out before the login must stay valid after it.
    EXPECT_EQ(service->TemporaryID(), temporary);
    EXPECT_EQ(sessionChanges, 1);
    EXPECT_EQ(MorvoConfigs::Current().userId, "player-1");
    EXPECT_EQ(MorvoConfigs::Current().authToken, "token-1");
    EXPECT_EQ(Preferences::GetText("user_id"), "player-1");

    struct stat file;
    ASSERT_EQ(stat(File().c_str(), &file), 0);
    // Only the owner may read or write the file, since it holds the token that restores the
    // session.
    EXPECT_EQ(file.st_mode & 0777, 0600);

    StartGame();
    // The configuration lives on in this process. Emptying it proves that the values found below
    // were put back from the file.
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.userId = configs.authToken = ""; });
    service->StartInitializationAsync(false);
    // Checked without pumping: a stored token makes the session valid at once. No login is sent,
    // so the backend still has the single request from the first start, and listeners hear of no
    // change.
    EXPECT_TRUE(service->IsValidSession());
    EXPECT_EQ(service->TemporaryID(), temporary);
    EXPECT_EQ(MorvoConfigs::Current().authToken, "token-1");
    EXPECT_EQ(sessionChanges, 0);
    EXPECT_EQ(backend.Requests().size(), 1);
    EXPECT_THAT(warnings, ElementsAre());
}

TEST_F(IdentityTest, DeviceIdentifiersFindTheAccountAgain)
{
    UserIDUtil::AdvertiserIdentifier = [] { return "advertiser"; };
    UserIDUtil::VendorIdentifier = [] { return "device"; };
    // The answer names only the type of the login that matched. The service has to find the login
    // id itself among the credentials it sent.
    const auto answer = R"({"account":{"isNew":false,"loginTypeID":"HashIDFV","token":"t","uid":"u"}})";
    backend.AnswerInstead({200, answer});
    service->StartInitializationAsync(true);
    ASSERT_TRUE(PumpUntil([&] { return service->IsValidSession(); }));

    const Json sent = LastCredentials();
    ASSERT_EQ(sent.size(), 3);
    // The identifiers are sent as SHA-1 hashes, not in the clear. Advertiser comes first, then
    // vendor, then the random secret as the last resort.
    EXPECT_EQ(sent[0], (Json{{"loginID", CryptographyUtil::SHA1Hash("advertiser")}, {"loginTypeID", "HashIDFA"}}));
    EXPECT_EQ(sent[1], (Json{{"loginID", CryptographyUtil::SHA1Hash("device")}, {"loginTypeID", "HashIDFV"}}));
    EXPECT_EQ(sent[2]["loginTypeID"], "HashRandom");
    EXPECT_EQ(service->LoginType(), LoginType::HashIDFV);
    EXPECT_FALSE(service->IsNewUser());
    // Of the three ids sent, the one stored is that of the type in the answer, HashIDFV, so the
    // next login uses the same one.
    EXPECT_EQ(UserIDData::LoadFromLocalStorage()->loginId, sent[1]["loginID"].get<std::string>());
}

TEST_F(IdentityTest, AFailedLoginIsTriedAgainWithAnotherSecret)
{
    // Each answer fails at a different point: refused, no account, no or unsuitable login type, a
    // type that was never sent, and a missing token. The text is the start of the single warning
    // expected for it.
    const std::pair<Reply, const char*> failures[] = {
        {{401, R"({"code":"Unauthorized"})"}, "LoginRequestAsync [Error: UserIdentity::UnauthorizedException: "},
        {{200, "{}"}, "No account returned."},
        {{200, R"({"account":null})"}, "No account returned."},
        {{200, R"({"account":{"uid":"u","token":"t"}})"}, "Invalid LoginRequestAsync Type ."},
        {{200, R"({"account":{"uid":"u","token":"t","loginTypeID":"Phone"}})"},
         "Invalid LoginRequestAsync Type Phone."},
        {{200, R"({"account":{"uid":"u","token":"t","loginTypeID":"Email"}})"}, "Unknown LoginId."},
        {{200, R"({"account":{"uid":"u","loginTypeID":"HashRandom"}})"}, "The account has no user id or no token."},
    };
    std::set<std::string> secrets;
    for (const auto& [reply, message] : failures)
    {
        SCOPED_TRACE(message);
        backend.AnswerInstead(reply);
        warnings.clear();
        // The first round has nothing to retry and starts the service. Later rounds empty the
        // stored function before calling it, so that the wait below sees the new failure and not
        // the old one. The cast gives both branches the type void.
        retry ? std::exchange(retry, nullptr)() : void(service->StartInitializationAsync(false));
        ASSERT_TRUE(PumpUntil([&] { return bool(retry); }));
        EXPECT_THAT(warnings, ElementsAre(StartsWith(message)));
        secrets.insert(LastCredentials()[0]["loginID"]);
        EXPECT_FALSE(service->IsValidSession());
    }
    // A set drops duplicates, so seven entries for seven failures prove that no secret was used
    // twice.
    EXPECT_EQ(secrets.size(), std::size(failures));

    // No answer is replaced this time, so the same service must still be able to log in after all
    // the failures.
    retry();
    EXPECT_TRUE(PumpUntil([&] { return service->IsValidSession(); }));
}

TEST_F(IdentityTest, ASessionEndsAndTheSameAccountComesBack)
{
    LogInFromStart();
    EXPECT_EQ(Wait(service->GetSupportCodeAsync()), "CODE-player-1");
    EXPECT_TRUE(Wait(service->CheckLoginTypeAsync()));
    const std::string temporary = service->TemporaryID();
    const Json credentials = LastCredentials();

    EXPECT_TRUE(Wait(service->LogoutAsync()));
    // One change for the login and one for the logout.
    EXPECT_EQ(sessionChanges, 2);
    EXPECT_FALSE(service->IsValidSession());
    // Logging out drops the token but keeps the user id, which the next login needs to recognise
    // the account.
    EXPECT_EQ(service->UserID(false), "player-1");
    EXPECT_EQ(MorvoConfigs::Current().authToken, "");

    StartGame();
    LogInFromStart();
    // The stored secret is used again, and createIfNeeded is false, so a known account is looked
    // up and not replaced by a new one.
    EXPECT_EQ(LastCredentials(), credentials);
    EXPECT_EQ(backend.Bodies("/userid/login").back()["createIfNeeded"], false);
    EXPECT_EQ(service->UserID(true), "player-1");
    EXPECT_EQ(service->TemporaryID(), temporary);
    EXPECT_FALSE(service->IsNewUser());
    EXPECT_EQ(sessionChanges, 1);

    // When the login belongs to somebody else by now, the temporary id doesn't go with it.
    UserIDData::WriteToLocalStorage({credentials[0]["loginID"], LoginType::HashRandom, "player-7", "", temporary});
    // The file now names player-7 without a token, which forces a login. The backend answers
    // player-1, and because the two differ a new temporary id must be made.
    StartGame();
    LogInFromStart();
    EXPECT_EQ(service->UserID(true), "player-1");
    EXPECT_NE(service->TemporaryID(), temporary);
}

TEST_F(IdentityTest, ADamagedFileIsSetAside)
{
    // An empty file, JSON that breaks off, a list in place of an object, and a field of the wrong
    // type.
    for (const char* content : {"", "{\"LoginId\":\"a", "[]", R"({"LoginId":7})"})
    {
        SCOPED_TRACE(content);
        warnings.clear();
        Files::Write(File(), content);
        EXPECT_FALSE(UserIDData::LoadFromLocalStorage());
        // The damaged content is kept word for word under another name, not lost.
        EXPECT_EQ(Files::Read(File().string() + ".unreadable"), content);
        EXPECT_EQ(warnings.size(), 1);
        // Removed so that the next round can't pass on the copy left by this one.
        std::filesystem::remove(File().string() + ".unreadable");
    }
}

TEST_F(IdentityTest, WithoutAServiceTheGameStaysOffline)
{
    MorvoConfigs::Change(
        [](MorvoConfigs& configs)
        {
            // Having no URL is what keeps the service offline. The transport is there only to fail
            // the test should a request be made all the same.
            configs.serviceURL.reset();
            configs.serverVersion = "fenwoble1-0-0.test";
            configs.transport = [](const HttpRequest& request, std::stop_token) -> HttpResponse
            {
                ADD_FAILURE() << request.url;
                throw HttpRequestException("offline");
            };
        });
    service->StartInitializationAsync(false);
    // Leaves time for a request from another thread, then runs what was posted to the main thread,
    // so that a late failure or retry would show.
    std::this_thread::sleep_for(20ms);
    MainThread::RunPosted();
    EXPECT_EQ(service->TemporaryID().size(), 53);
    EXPECT_FALSE(retry);
    EXPECT_THAT(warnings, ElementsAre());
}

TEST_F(IdentityTest, CallsInTheWrongStateOnlyTell)
{
    // Each misuse here adds exactly one warning, and the list at the end expects them in the order
    // of these calls. The results are harmless defaults: false, nothing or None.
    service->RetryInitialization(0s);
    EXPECT_FALSE(Wait(service->LogoutAsync()));
    EXPECT_FALSE(Wait(service->CheckLoginTypeAsync()));
    EXPECT_EQ(Wait(service->GetSupportCodeAsync()), std::nullopt);
    EXPECT_EQ(service->UserID(true), std::nullopt);
    EXPECT_FALSE(service->IsNewUser());
    EXPECT_EQ(service->LoginType(), LoginType::None);
    UserIDServiceExtensions::Logout(*service);
    EXPECT_TRUE(backend.Requests().empty());
    LogInFromStart();
    // From here on the session is valid, so starting and retrying are now the mistakes.
    service->StartInitializationAsync(false);
    service->RetryInitialization(0s);
    EXPECT_THAT(warnings,
                ElementsAre("Trying to retry initialization without starting it.",
                            "Cannot log out of an invalid session.", "Cannot check login type for an invalid session.",
                            "Calling GetSupportCodeAsync() before there is a IsValidSession().",
                            "Calling UserID before we have a IsValidSession().",
                            "Calling IsNewUser before we have a IsValidSession().",
                            "Calling LoginType before we have a IsValidSession().", "Session Already Invalid",
                            "Trying to initialize more than once.",
                            "Trying to retry initialization, but service is already logged in."));
}

TEST_F(IdentityTest, AFailingListenerStopsOnlyTheLaterOnes)
{
    int later = 0;
    // Listeners run in the order they were added: the fixture's counter first, then the one that
    // throws, which keeps the last from being called. The login itself must still succeed.
    const Subscription failing = service->OnUserIDSessionChanged.Add([] { throw std::runtime_error("broken"); });
    const Subscription last = service->OnUserIDSessionChanged.Add([&] { ++later; });
    LogInFromStart();
    EXPECT_EQ(sessionChanges, 1);
    EXPECT_EQ(later, 0);
    EXPECT_THAT(warnings, ElementsAre("Exception thrown while invoking OnUserIDSessionChanged: broken"));
}

TEST_F(IdentityTest, TheServiceMayGoDuringACall)
{
    service->StartInitializationAsync(false);
    // The login is still under way, and its request reaches the backend even without the service.
    service.reset();
    ASSERT_TRUE(PumpUntil([&] { return backend.Requests().size() == 1; }));
    // Lets the answer arrive, so that its handling runs on the main thread after the service is
    // gone and must do nothing.
    std::this_thread::sleep_for(20ms);
    MainThread::RunPosted();
    EXPECT_THAT(warnings, ElementsAre());
}

TEST_F(IdentityTest, EmailOperationsThatCannotSucceedAreNotEvenSent)
{
    // The task must be finished without any pumping, which shows that nothing was waited for. Its
    // result is read only once it is done, as reading it earlier could block.
    const auto refusal = [&](const Task<bool>& operation)
    { return operation.IsDone() && !operation.Result() ? warnings.back() : "not refused"; };
    const std::string address = "a@b.example";

    EXPECT_EQ(refusal(service->LinkEmailAsync(address, "password")),
              "Implement IUserIDServiceEmailHandler to allow email functionality.");
    service->InstallEmailHandler(std::make_unique<UserIDServiceHandler>());
    // The checks have an order: the address first, then the passwords, then the state of the
    // session. That is why an empty password is reported even before initialization.
    EXPECT_EQ(refusal(service->ResetPasswordAsync("a@b")), "Invalid email a@b.");
    EXPECT_EQ(refusal(service->EmailLoginAsync(address, "")), "No password provided.");
    EXPECT_EQ(refusal(service->EmailLoginAsync(address, "x")), "Trying to login with email before initialization.");
    EXPECT_EQ(refusal(service->LinkEmailAsync(address, "x")), "Cannot link account: not logged in.");
    EXPECT_EQ(refusal(service->ChangePasswordAsync(address, "", "")), "No current password provided.");
    EXPECT_EQ(refusal(service->ChangePasswordAsync(address, "x", "")), "No new password provided.");

    // A stored email account with a token gives a valid session without a request, which leads to
    // the refusal for an account that is already linked.
    UserIDData::WriteToLocalStorage({address, LoginType::Email, "player-1", "token-1", ""});
    StartGame();
    // StartGame made a new service, and the handler went with the old one.
    service->InstallEmailHandler(std::make_unique<UserIDServiceHandler>());
    EXPECT_TRUE(service->StartInitializationAsync(false).IsDone());
    EXPECT_EQ(refusal(service->LinkEmailAsync(address, "x")), "Cannot link account: already linked.");
    EXPECT_TRUE(backend.Requests().empty());
}
