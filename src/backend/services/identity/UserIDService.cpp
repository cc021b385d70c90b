#include "backend/services/identity/UserIDService.h"

#include "backend/services/identity/CryptographyUtil.h"
#include "backend/services/identity/MorvoUserIDClient.h"
#include "backend/services/identity/MorvoUtil.h"
#include "backend/services/identity/UserIDUtil.h"
#include "engine/core/Pool.h"
#include "engine/core/Preferences.h"

using namespace UserIdentity;
using namespace std::chrono_literals;

namespace
{
/// Each call has a client of its own, since the identity may have changed.
MorvoUserIDClient GetClient()
{
    MorvoUserIDConfig config;
    config.retryMode = RequestRetryMode::Standard;
    config.SetTimeout(30s);
    return MorvoUserIDClient(config);
}

std::vector<Credentials> GenerateAllCredentials(bool useDeviceIdentifiers)
{
    std::vector<Credentials> credentials;
    const auto add = [&](LoginType type, const std::string& loginId) {
        credentials.push_back({{}, loginId, UserIDUtil::CredentialsLoginTypeFromLoginType(type)});
    };
    const auto addDevice = [&](LoginType type, const std::optional<std::string>& identifier)
    {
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

/// Goes on with `next` on the main thread when a call has ended, unless the service is gone by then.
template<class Response, class Next>
auto Await(Ref<UserIDService> service, const Task<Response>& call, Next next)
{
    using Result = std::invoke_result_t<Next, const Task<Response>&>;
    Task<std::conditional_t<std::is_void_v<Result>, Nothing, Result>> done;
    call.Then([=](const Task<Response>& ended)
              { service ? done.Run([&] { return next(ended); }) : void(done.Cancel()); });
    return done;
}

/// The response of an ended call, or none after its failure was logged.
template<class Response>
std::optional<Response> ResponseOf(std::string_view name, const Task<Response>& call, bool mayBeOffline = true)
{
    try
    {
        Response response = call.Result();
        if (MorvoUtil::IsHttpStatusCode2xx(response))
            return response;
        MorvoUtil::LogResponseError(name, &response, nullptr);
    }
    catch (const std::exception& failure)
    {
        const bool isHarmless = mayBeOffline && MorvoUtil::IsExceptionRelatedToInternetConnectivity(failure);
        (isHarmless ? MorvoUtil::LogResponseWarning : MorvoUtil::LogResponseError)(name, nullptr, &failure);
    }
    return {};
}
}

UserIDService::UserIDService(std::unique_ptr<IUserIDServiceHandler> handler)
    : _handler(std::move(handler)), _userIDData(UserIDData::LoadFromLocalStorage())
{
}

void UserIDService::StartInitializationAsync(bool useDeviceIdentifiers)
{
    if (_state != State::NotInitialized)
        return Log::Error("Trying to initialize more than once.");
    _state = State::Initializing;
    _useDeviceIdentifiers = useDeviceIdentifiers;
    RetryInitialization(0s);
}

void UserIDService::RetryInitialization(std::chrono::milliseconds delay)
{
    switch (_state)
    {
    case State::NotInitialized:
        return Log::Error("Trying to retry initialization without starting it.");
    case State::LoggedIn:
        return Log::Warning("Trying to retry initialization, but service is already logged in.");
    case State::CreatingNewLogin:
    case State::ReloggingIn:
        return Log::Error("Initialization is already in process.");
    case State::Initializing:
        if (delay <= 0s)
            return SetUp();
        const auto setUp = [self = Ref<UserIDService>(this)]
        {
            if (self)
                self->SetUp();
        };
        Pool::RunAfter(delay, [setUp] { MainThread::Post(setUp); });
    }
}

void UserIDService::SetUp()
{
    if (_state != State::Initializing)
        return;
    const bool isKnown = _userIDData && _userIDData->HasValidIdentity();
    if (isKnown && _userIDData->HasValidSession())
    {
        PublishIdentity();
        _state = State::LoggedIn;
    }
    else if (!MorvoConfigs::Current().HasService())
        Log::Info("There is no identity service to log in to. The game plays on under its temporary id.");
    else
        isKnown ? ReLogin() : NewLogin();
}

void UserIDService::NewLogin()
{
    _state = State::CreatingNewLogin;
    LogIn(GenerateAllCredentials(_useDeviceIdentifiers), true);
}

void UserIDService::ReLogin()
{
    _state = State::ReloggingIn;
    if (_userIDData->loginType == LoginType::Email)
        return Log::Error("Implement IUserIDServiceEmailHandler to allow email functionality.");
    if (_userIDData->loginType == LoginType::Facebook)
        return Log::Error("Facebook login isn't handled yet.");
    LogIn({{{}, _userIDData->loginId, UserIDUtil::CredentialsLoginTypeFromLoginType(_userIDData->loginType)}}, false);
}

void UserIDService::LogIn(std::vector<Credentials> credentials, bool createIfNeeded)
{
    Await(this, GetClient().LoginAsync({createIfNeeded, credentials}),
          [this, credentials](const Task<LoginResponse>& call)
          {
              const auto answer = ResponseOf("LoginRequestAsync", call);
              if (answer && TakeAccount(*answer, credentials))
                  return;
              _state = State::Initializing;
              _handler->PromptFailedSessionSetupAndRetry(*this, [this] { RetryInitialization(0s); });
          });
}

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
    const auto used = std::find_if(credentials.begin(), credentials.end(),
                                   [&](const Credentials& sent) { return sent.loginTypeID == typeId; });
    if (used == credentials.end() || used->loginID.value_or("").empty())
        return refuse("Unknown LoginId.");

    if (!_userIDData || _userIDData->loginId != *used->loginID)
        _isNewUser = account.isNew.value_or(false);
    const bool sessionChanged = !_userIDData || _userIDData->userID != userID || _userIDData->token != token;
    const bool keepsTemporaryID = _userIDData && (_userIDData->userID.empty() || _userIDData->userID == userID);

    _userIDData = {*used->loginID, type, userID, token, keepsTemporaryID ? TemporaryID() : ""};
    SyncUserIDData();
    Preferences::Set("user_id", userID);
    _state = State::LoggedIn;
    Log::Info("Logged in as user {}. IsNew: {}", userID, account.isNew.value_or(false));
    if (sessionChanged)
        RaiseSessionChanged();
    return true;
}

std::optional<std::string> UserIDService::UserID(bool throwErrorOnNull) const
{
    if (_userIDData && !_userIDData->userID.empty())
        return _userIDData->userID;
    if (throwErrorOnNull)
        Log::Error("Calling UserID before we have a IsValidSession().");
    return {};
}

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

void UserIDService::RestoreTemporaryID(const std::string& id)
{
    if (!_userIDData)
        _userIDData.emplace();
    if (_userIDData->userID.empty() && std::exchange(_userIDData->temporaryID, id) != id)
        SyncUserIDData();
}

bool UserIDService::IsValidSession() const
{
    return _state == State::LoggedIn && _userIDData && _userIDData->HasValidSession();
}

bool UserIDService::IsNewUser() const
{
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

Task<bool> UserIDService::LogoutAsync()
{
    if (_state != State::LoggedIn)
    {
        Log::Error("Cannot log out of an invalid session.");
        return Task<bool>::Done(false);
    }
    return Await(this, GetClient().LogoutAsync(),
                 [this](const Task<MorvoWebServiceResponse>& call)
                 {
                     if (!ResponseOf("LogoutAsync", call))
                         return false;
                     _state = State::NotInitialized;
                     const bool heldToken = _userIDData && !_userIDData->token.empty();
                     if (heldToken)
                         _userIDData->token.clear();
                     SyncUserIDData();
                     Log::Warning("Logged out of user session.");
                     if (heldToken)
                         RaiseSessionChanged();
                     return true;
                 });
}

void UserIDService::DeleteLocalIdentifiers()
{
    Log::Warning("Debug deleting all User Identity Data from local storage.");
    UserIDData::DeleteFromLocalStorage();
    _state = State::NotInitialized;
    if (std::exchange(_userIDData, std::nullopt))
        RaiseSessionChanged();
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
                     const auto answer = ResponseOf("GetSupportCodeAsync", call, false);
                     return answer ? answer->supportCode : std::nullopt;
                 });
}

Task<bool> UserIDService::CheckLoginTypeAsync()
{
    if (!_userIDData || !_userIDData->HasValidSession())
    {
        Log::Error("Cannot check login type for an invalid session.");
        return Task<bool>::Done(false);
    }
    return Await(this, GetClient().CheckLoginTypeAsync(),
                 [this](const Task<CheckLoginTypeResponse>& call)
                 {
                     const auto answer = ResponseOf("CheckLoginTypeAsync", call);
                     return answer && TakeLoginType(*answer);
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
        _userIDData->loginType = type;
        _userIDData->loginId = *answer.loginID;
        SyncUserIDData();
        return true;
    }
    return false;
}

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
    PublishIdentity();
    Guarded("The identity can't be saved", [&] { UserIDData::WriteToLocalStorage(*_userIDData); });
}

void UserIDService::RaiseSessionChanged() const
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
