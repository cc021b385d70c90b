#pragma once

#include "backend/services/identity/UserIDData.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

namespace UserIdentity
{
struct Credentials;
struct LoginResponse;
struct CheckLoginTypeResponse;
}
class UserIDService;

class IUserIDServiceHandler
{
public:
    virtual ~IUserIDServiceHandler() = default;

    /// Decides after a failed login whether and when there is another try; `retry` tries at once.
    virtual void PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()> retry) = 0;
};

/// The installation's account with the identity service. It logs in without asking the player, keeps the session on the
/// device and takes it over at the next start. Until the first login the game runs under a temporary id.
class UserIDService : public Referable
{
public:
    enum class State
    {
        NotInitialized,
        Initializing,
        CreatingNewLogin,
        ReloggingIn,
        LoggedIn
    };

    /// Reads the stored identity; nothing is sent.
    explicit UserIDService(std::unique_ptr<IUserIDServiceHandler> handler);

    /// The user id or the token has changed. Not raised when a stored session is taken over at the start.
    Event<> OnUserIDSessionChanged;

    /// Called once per run. Without a service to reach the game stays offline, under its temporary id.
    void StartInitializationAsync(bool useDeviceIdentifiers);
    void RetryInitialization(std::chrono::milliseconds delay);

    /// None before the first login. After a logout the id stays.
    std::optional<std::string> UserID(bool throwErrorOnNull) const;
    /// Made on the first call, and the same until another player logs in.
    std::string TemporaryID();
    /// Takes back the one under which the game state was written, unless somebody has logged in.
    void RestoreTemporaryID(const std::string& id);
    bool IsValidSession() const;
    bool IsNewUser() const;
    ::LoginType LoginType() const;
    bool EmailLinkingEnabled() const { return false; }

    Task<bool> LogoutAsync();
    /// Forgets who plays here. The next start makes a new account.
    void DeleteLocalIdentifiers();
    /// What the player tells the support; none when it can't be had.
    Task<std::optional<std::string>> GetSupportCodeAsync();
    /// Asks the service how the account logs in, and remembers it.
    Task<bool> CheckLoginTypeAsync();

private:
    void SetUp();
    void NewLogin();
    void ReLogin();
    void LogIn(std::vector<UserIdentity::Credentials> credentials, bool createIfNeeded);
    bool TakeAccount(const UserIdentity::LoginResponse& answer,
                     const std::vector<UserIdentity::Credentials>& credentials);
    bool TakeLoginType(const UserIdentity::CheckLoginTypeResponse& answer);
    /// Backend clients that are made from now on speak for this player.
    void PublishIdentity() const;
    void SyncUserIDData() const;
    void RaiseSessionChanged() const;

    const std::unique_ptr<IUserIDServiceHandler> _handler;
    State _state = State::NotInitialized;
    std::optional<UserIDData> _userIDData;
    bool _isNewUser = false;
    bool _useDeviceIdentifiers = false;
};
