/*
 * Logs the player in to the identity service and keeps the resulting identity in memory, in
 * MorvoConfigs and on disk. StartInitializationAsync leads through RetryInitialization to SetUp,
 * which takes up a stored session, logs in again with the stored login id or asks for a new
 * account. Answers pass through Await and ResponseOf to TakeAccount, which sets LoggedIn. _state
 * decides which calls are accepted, so it has to be set before the next step is called. Changes to
 * a held identity are followed by SyncUserIDData, to keep the three places in agreement.
 */
#include "backend/services/identity/UserIDService.h"

#include "backend/services/identity/CryptographyUtil.h"
#include "backend/services/identity/IdentityCalls.h"
#include "backend/services/identity/UserIDUtil.h"
#include "engine/core/Pool.h"
#include "engine/core/Preferences.h"

using namespace UserIdentity;
using namespace std::chrono_literals;

namespace
{
// The random login id is always added, so the list is never empty. Each entry has another login
// type, which lets TakeAccount find the one that was used. With only a vendor identifier the list
// is HashIDFV, then HashRandom.
std::vector<Credentials> GenerateAllCredentials(bool useDeviceIdentifiers)
{
    std::vector<Credentials> credentials;
    const auto add = [&](LoginType type, const std::string& loginId) {
        credentials.push_back({{}, loginId, UserIDUtil::CredentialsLoginTypeFromLoginType(type)});
    };
    const auto addDevice = [&](LoginType type, const std::optional<std::string>& identifier)
    {
        // Absent and empty identifiers are both skipped. The hash of an empty text would be the
        // same on every device, and so would the login id.
        if (!identifier.value_or("").empty())
            add(type, CryptographyUtil::SHA1Hash(*identifier));
    };
    if (useDeviceIdentifiers)
    {
        addDevice(LoginType::HashIDFA, UserIDUtil::AdvertiserIdentifier());
        addDevice(LoginType::HashIDFV, UserIDUtil::VendorIdentifier());
    }
    add(LoginType::HashRandom, CryptographyUtil::GenerateRandomSha1Hash());
    return credentials;
}

}

// The stored identity is only loaded here. It reaches MorvoConfigs later, through SetUp or
// SyncUserIDData.
UserIDService::UserIDService(std::unique_ptr<IUserIDServiceHandler> handler)
    : _handler(std::move(handler)), _userIDData(UserIDData::LoadFromLocalStorage())
{
}

Task<> UserIDService::StartInitializationAsync(bool useDeviceIdentifiers)
{
    if (_state != UserIDState::NotInitialized)
    {
        Log::Error("Trying to initialize more than once.");
        return Task<>::Done();
    }
    // RetryInitialization goes ahead only in this state. The flag below is kept in a member
    // because a later retry may need to build the credentials again.
    _state = UserIDState::Initializing;
    _useDeviceIdentifiers = useDeviceIdentifiers;
    return RetryInitialization(0s);
}

// Serves the first start, a retry after a failed login and RenewSession. Without a delay SetUp
// runs at once; in any state but Initializing the call only logs and returns a finished task.
Task<> UserIDService::RetryInitialization(std::chrono::milliseconds delay)
{
    if (_state == UserIDState::Initializing)
        return delay > 0s ? SetUpAfter(delay) : SetUp();
    if (_state == UserIDState::NotInitialized)
        Log::Error("Trying to retry initialization without starting it.");
    else if (_state == UserIDState::LoggedIn)
        Log::Warning("Trying to retry initialization, but service is already logged in.");
    else
        Log::Error("Initialization is already in process.");
    return Task<>::Done();
}

Task<> UserIDService::SetUpAfter(std::chrono::milliseconds delay)
{
    // The lambdas hold copies of these tasks, and completing a copy completes the task that the
    // caller waits for.
    const Task<> waited, ended;
    Pool::RunAfter(delay, [waited] { waited.Complete(); });
    waited.Then(
        [self = Ref<UserIDService>(this), ended](const Task<>&)
        {
            // The state is checked again because it may have changed during the wait, for instance
            // by DeleteLocalIdentifiers. The other branch still completes the task, so that the
            // caller isn't left waiting.
            if (self && self->_state == UserIDState::Initializing)
                self->SetUp().Then([ended](const Task<>&) { ended.Complete(); });
            else
                ended.Complete();
        });
    return ended;
}

Task<> UserIDService::SetUp()
{
    const bool isKnown = _userIDData && _userIDData->HasValidIdentity();
    // A stored session is taken up without asking the server; if its token turns out to be
    // refused, RenewSession clears it and comes back here. Nothing is saved or raised, as the
    // stored data hasn't changed.
    if (isKnown && _userIDData->HasValidSession())
    {
        PublishIdentity();
        _state = UserIDState::LoggedIn;
    }
    else if (!MorvoConfigs::Current().HasService())
        Log::Info("There is no identity service to log in to. The game plays on under its temporary id.");
    else
        return isKnown ? ReLoginAsync() : NewLoginAsync();
    return Task<>::Done();
}

Task<> UserIDService::NewLoginAsync()
{
    _state = UserIDState::CreatingNewLogin;
    return HandOverFailure(LoginRequestAsync(GenerateAllCredentials(_useDeviceIdentifiers), true));
}

// Needs a stored identity, which SetUp has checked. Accounts that aren't linked log in with their
// stored login id alone, and without createIfNeeded, so that an unknown id fails instead of asking
// for a new account. For an e-mail account the task is finished as soon as the prompt has been
// started, not when the player is logged in.
Task<> UserIDService::ReLoginAsync()
{
    _state = UserIDState::ReloggingIn;
    if (!IsAccountLinked())
    {
        const auto type = UserIDUtil::CredentialsLoginTypeFromLoginType(_userIDData->loginType);
        return HandOverFailure(LoginRequestAsync({{{}, _userIDData->loginId, type}}, false));
    }
    if (_userIDData->loginType == LoginType::Facebook)
        Log::Error("Facebook login isn't handled yet.");
    else if (RequireEmailHandler())
        _emailHandler->PromptUserEmailRelogin(*this);
    return Task<>::Done();
}

Task<> UserIDService::HandOverFailure(const Task<bool>& login)
{
    return Await(this, login,
                 [this](const Task<bool>& ended)
                 {
                     if (ended.Result() || _state == UserIDState::LoggedIn) // by e-mail, in the meantime
                         return;
                     // Without this the state would still be CreatingNewLogin or ReloggingIn, and
                     // RetryInitialization would turn the retry away as already in process.
                     _state = UserIDState::Initializing;
                     const auto retry = [this] { RetryInitialization(0s); };
                     if (_emailHandler)
                         _emailHandler->PromptFailedSessionSetupAndRetryOrRelogin(*this, retry);
                     else
                         _handler->PromptFailedSessionSetupAndRetry(*this, retry);
                 });
}

Task<bool> UserIDService::LoginRequestAsync(std::vector<Credentials> credentials, bool createIfNeeded)
{
    // The request gets a copy of the credentials, because the callback needs them again to find
    // the login id. The callback can use `this`, since Await runs it only while the service
    // exists.
    return Await(this, GetClient().LoginAsync({createIfNeeded, credentials}),
                 [this, credentials](const Task<LoginResponse>& call)
                 {
                     const auto answer = ResponseOf("LoginRequestAsync", call);
                     return answer && TakeAccount(*answer, credentials);
                 });
}

// Checks the whole answer before it changes anything, so a refused answer leaves the identity, the
// file and the state as they were.
bool UserIDService::TakeAccount(const LoginResponse& answer, const std::vector<Credentials>& credentials)
{
    const auto refuse = [](const std::string& reason)
    {
        Log::Error("{}", reason);
        return false;
    };
    if (!answer.account)
        return refuse("No account returned.");
    const Account& account = *answer.account;
    const LoginTypeId typeId = account.loginTypeID.value_or(LoginTypeId());
    const auto type = UserIDUtil::LoginTypeFromServerString(typeId.Text());
    if (type == LoginType::None)
        return refuse(fmt::format("Invalid LoginRequestAsync Type {}.", typeId.Text()));
    const std::string userID = account.uid.value_or(""), token = account.token.value_or("");
    if (userID.empty() || token.empty())
        return refuse("The account has no user id or no token.");
    // The account comes with its login type but no login id, so the id is looked up among the
    // credentials sent. If HashIDFV and HashRandom were sent and the answer says HashIDFV, the
    // hashed vendor identifier is stored.
    const auto used = std::find_if(credentials.begin(), credentials.end(),
                                   [&](const Credentials& sent) { return sent.loginTypeID == typeId; });
    if (used == credentials.end() || used->loginID.value_or("").empty())
        return refuse("Unknown LoginId.");

    // Compared before _userIDData is replaced. Logging in again with the same login id keeps the
    // flag, so a player who was new stays so after RenewSession, even if the second answer says
    // isNew is false.
    if (!_userIDData || _userIDData->loginId != *used->loginID)
        _isNewUser = account.isNew.value_or(false);
    // Also has to be worked out before the replacement, or old and new would always be equal.
    const bool sessionChanged = !_userIDData || _userIDData->userID != userID || _userIDData->token != token;
    // What was played before any login becomes the account's, unless that has a game of its own, which it would spoil.
    const bool adoptsGame = _userIDData && _userIDData->userID.empty() && type != LoginType::Email;
    // The temporary id also stays when the same account logs in again. If user A was stored and B
    // logs in, it is dropped, and TemporaryID makes a fresh one when next asked.
    const bool keepsTemporaryID = adoptsGame || UserID(false) == userID;

    // TemporaryID() still works on the old identity here, as the right-hand side is evaluated
    // before the assignment.
    _userIDData = {*used->loginID, type, userID, token, keepsTemporaryID ? TemporaryID() : ""};
    SyncUserIDData();
    Preferences::Set("user_id", userID);
    _state = UserIDState::LoggedIn;
    Log::Info("Logged in as user {}. IsNew: {}", userID, account.isNew.value_or(false));
    // Raised last, so that listeners find the new identity published and the state LoggedIn. An
    // answer with the same user id and token raises nothing.
    if (sessionChanged)
        TryInvokeSessionChangedCallback();
    return true;
}

// Despite the parameter's name nothing is thrown; it only decides whether a missing id is logged.
// The id is also given before LoggedIn is reached and after a logout, which clears just the token.
std::optional<std::string> UserIDService::UserID(bool throwErrorOnNull) const
{
    if (_userIDData && !_userIDData->userID.empty())
        return _userIDData->userID;
    if (throwErrorOnNull)
        Log::Error("Calling UserID before we have a IsValidSession().");
    return {};
}

// Made at the first request and saved at once, so that later calls and later starts get the same
// id. A record created here has LoginType::None, so SetUp still takes the player for unknown and
// starts a new login.
std::string UserIDService::TemporaryID()
{
    if (!_userIDData)
        _userIDData.emplace();
    if (_userIDData->temporaryID.empty())
    {
        _userIDData->temporaryID = "temp_user_id-" + CryptographyUtil::GenerateRandomSha1Hash();
        SyncUserIDData();
    }
    return _userIDData->temporaryID;
}

UserIDData UserIDService::Identity()
{
    // Called for its effect: afterwards _userIDData surely holds a value.
    TemporaryID();
    return *_userIDData;
}

void UserIDService::RestoreIdentity(const UserIDData& kept)
{
    // An identity that already has a user id isn't overwritten, and an equal one isn't written
    // again.
    if (UserID(false) || _userIDData == kept)
        return;
    _userIDData = kept;
    SyncUserIDData();
}

bool UserIDService::IsValidSession() const
{
    // User id and token alone aren't enough: a session loaded from disk counts only once SetUp has
    // taken it up.
    return _state == UserIDState::LoggedIn && _userIDData && _userIDData->HasValidSession();
}

bool UserIDService::IsNewUser() const
{
    // Asks for a user id and a token but not for the state LoggedIn, unlike IsValidSession.
    // LoginType does the same.
    if (_userIDData && _userIDData->HasValidSession())
        return _isNewUser;
    Log::Error("Calling IsNewUser before we have a IsValidSession().");
    return false;
}

LoginType UserIDService::LoginType() const
{
    if (_userIDData && _userIDData->HasValidSession())
        return _userIDData->loginType;
    Log::Error("Calling LoginType before we have a IsValidSession().");
    return LoginType::None;
}

// Several calls may be refused with the same token, but only the first starts a new login. If A
// was refused and B has replaced it, a late refusal of A no longer matches and gives false.
bool UserIDService::RenewSession(const std::string& refusedToken)
{
    if (!IsValidSession() || _userIDData->token != refusedToken)
        return false;
    Log::Warning("The session has ended. Logging in again.");
    // With the token gone HasValidSession is false, so SetUp logs in again instead of taking up
    // the stored session. The login id stays, as it is needed for that.
    _userIDData->token.clear();
    SyncUserIDData();
    _state = UserIDState::Initializing;
    RetryInitialization(1s);
    return true;
}

Task<bool> UserIDService::LogoutAsync()
{
    if (_state != UserIDState::LoggedIn)
        return Refuse("Cannot log out of an invalid session.");
    return Await(this, GetClient().LogoutAsync(),
                 [this](const Task<MorvoWebServiceResponse>& call)
                 {
                     // The local session is given up only after the server has agreed; if the call
                     // fails, the player stays logged in.
                     if (!ResponseOf("LogoutAsync", call))
                         return false;
                     // Allows StartInitializationAsync again. The login id is kept, so that start
                     // leads back to the same account.
                     _state = UserIDState::NotInitialized;
                     // The identity may have been deleted while the call was under way. The answer
                     // is noted before the token is cleared, since it decides whether listeners
                     // are told.
                     const bool heldToken = _userIDData && !_userIDData->token.empty();
                     if (heldToken)
                         _userIDData->token.clear();
                     SyncUserIDData();
                     Log::Warning("Logged out of user session.");
                     if (heldToken)
                         TryInvokeSessionChangedCallback();
                     return true;
                 });
}

void UserIDService::DeleteLocalIdentifiers()
{
    Log::Warning("Debug deleting all User Identity Data from local storage.");
    UserIDData::DeleteFromLocalStorage();
    _state = UserIDState::NotInitialized;
    // The exchange empties the identity before listeners are called, so they find none. If none
    // was held, they aren't called.
    if (std::exchange(_userIDData, std::nullopt))
        TryInvokeSessionChangedCallback();
}

Task<std::optional<std::string>> UserIDService::GetSupportCodeAsync()
{
    if (!IsValidSession())
    {
        Log::Error("Calling GetSupportCodeAsync() before there is a IsValidSession().");
        return Task<std::optional<std::string>>::Done();
    }
    return Await(this, GetClient().GetSupportCodeAsync(),
                 [](const Task<GetSupportCodeResponse>& call)
                 {
                     // With false, a lost connection is logged as an error here, not as a warning
                     // as for the other calls.
                     const auto answer = ResponseOf("GetSupportCodeAsync", call, false);
                     return answer ? answer->supportCode : std::nullopt;
                 });
}

Task<bool> UserIDService::CheckLoginTypeAsync()
{
    if (!_userIDData || !_userIDData->HasValidSession())
        return Refuse("Cannot check login type for an invalid session.");
    return Await(this, GetClient().CheckLoginTypeAsync(),
                 [this, asked = UserID(false)](const Task<CheckLoginTypeResponse>& call)
                 {
                     const auto answer = ResponseOf("CheckLoginTypeAsync", call);
                     return answer && asked == UserID(false) && TakeLoginType(*answer);
                 });
}

bool UserIDService::TakeLoginType(const CheckLoginTypeResponse& answer)
{
    const std::string typeText = answer.loginTypeID.value_or(LoginTypeId()).Text();
    const auto type = UserIDUtil::LoginTypeFromServerString(typeText);
    if (type == LoginType::None)
        Log::Error("Invalid CheckLoginTypeAsync Type: {}", typeText);
    else if (answer.loginID.value_or("").empty())
        Log::Error("Invalid CheckLoginTypeAsync LoginId: ");
    else if (_userIDData)
    {
        // Type and login id change together, since ReLoginAsync sends them as a pair. User id and
        // token stay the same, so no session change is raised.
        _userIDData->loginType = type;
        _userIDData->loginId = *answer.loginID;
        SyncUserIDData();
        return true;
    }
    return false;
}

// Needs a held identity; SetUp and SyncUserIDData both check that before calling.
void UserIDService::PublishIdentity() const
{
    MorvoConfigs::Change(
        [&](MorvoConfigs& configs)
        {
            configs.userId = _userIDData->userID;
            configs.authToken = _userIDData->token;
        });
}

void UserIDService::SyncUserIDData() const
{
    if (!_userIDData)
        return Log::Error("Trying to write null userIDData to local storage.");
    // Published before it is saved, so that calls use the new identity even when the file can't be
    // written.
    PublishIdentity();
    Guarded("The identity can't be saved", [&] { UserIDData::WriteToLocalStorage(*_userIDData); });
}

// A listener's exception ends here in the log. Otherwise it would leave TakeAccount after the
// login had already succeeded, and the caller would never get its result.
void UserIDService::TryInvokeSessionChangedCallback() const
{
    try
    {
        OnUserIDSessionChanged.RaiseOrThrow();
    }
    catch (const std::exception& failure)
    {
        Log::Error("Exception thrown while invoking OnUserIDSessionChanged: {}", failure.what());
    }
}
