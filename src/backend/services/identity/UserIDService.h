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

/// With one of these the player can tie the account to an e-mail address, and log in by it on another device.
class IUserIDServiceEmailHandler
{
public:
    virtual ~IUserIDServiceEmailHandler() = default;

    /// Is asked after a failed login, in place of the plain handler.
    virtual void PromptFailedSessionSetupAndRetryOrRelogin(UserIDService& service, std::function<void()> retry) = 0;
    /// The session of a linked account has ended, and only the player knows the password.
    virtual void PromptUserEmailRelogin(UserIDService& service) = 0;
    /// The sender of the service's mails; may be empty.
    virtual std::string SupportEmail() const = 0;
};

enum class UserIDState
{
    NotInitialized,
    Initializing,
    CreatingNewLogin,
    ReloggingIn,
    LoggedIn
};

/// The installation's account with the identity service. It logs in without asking the player, keeps the session on the
/// device and takes it over at the next start. Until the first login the game runs under a temporary id.
class UserIDService : public Referable
{
public:
    /// Reads the stored identity; nothing is sent.
    explicit UserIDService(std::unique_ptr<IUserIDServiceHandler> handler);

    /// The user id or the token has changed. Not raised when a stored session is taken over at the start.
    Event<> OnUserIDSessionChanged;

    /// Called once per run. Without a service to reach the game stays offline, under its temporary id.
    /// The tasks end with the try, however it went.
    Task<> StartInitializationAsync(bool useDeviceIdentifiers);
    Task<> RetryInitialization(std::chrono::milliseconds delay);

    /// None before the first login. After a logout the id stays.
    std::optional<std::string> UserID(bool throwErrorOnNull) const;
    /// Made on the first call, and the same until another player logs in.
    std::string TemporaryID();
    bool IsValidSession() const;
    bool IsNewUser() const;
    ::LoginType LoginType() const;

    /// All that is known of who plays here; whoever keeps a copy must keep it as private as the file.
    UserIDData Identity();
    /// Takes back whom somebody has kept, unless the file knows of an account.
    void RestoreIdentity(const UserIDData& kept);

    /// The service has refused this token. Logs in again, unless that has happened already; then it is false.
    bool RenewSession(const std::string& refusedToken);
    Task<bool> LogoutAsync();
    /// Forgets who plays here. The next start makes a new account.
    void DeleteLocalIdentifiers();
    /// What the player tells the support; none when it can't be had.
    Task<std::optional<std::string>> GetSupportCodeAsync();
    /// Asks the service how the account logs in, and remembers it.
    Task<bool> CheckLoginTypeAsync();

    // Accounts by e-mail. Without a handler for them every operation refuses.

    void InstallEmailHandler(std::unique_ptr<IUserIDServiceEmailHandler> handler);
    bool EmailLinkingEnabled() const { return _emailHandler != nullptr; }
    bool IsAccountLinked() const { return _userIDData && _userIDData->IsAccountLinked(); }
    std::optional<std::string> LinkedAccountLoginId() const;

    /// The account of that address plays here from now on.
    Task<bool> EmailLoginAsync(const std::string& email, const std::string& password);
    /// The service sends a mail. When the player has confirmed it, `CheckLoginTypeAsync` finds the account linked.
    Task<bool> LinkEmailAsync(const std::string& email, const std::string& password);
    Task<bool> ChangePasswordAsync(const std::string& email, const std::string& currentPassword,
                                   const std::string& newPassword);
    Task<bool> ResetPasswordAsync(const std::string& email);

private:
    Task<> SetUp();
    Task<> SetUpAfter(std::chrono::milliseconds delay);
    Task<> NewLoginAsync();
    Task<> ReLoginAsync();
    Task<> HandOverFailure(const Task<bool>& login);
    Task<bool> LoginRequestAsync(std::vector<UserIdentity::Credentials> credentials, bool createIfNeeded);
    bool TakeAccount(const UserIdentity::LoginResponse& answer,
                     const std::vector<UserIdentity::Credentials>& credentials);
    bool TakeLoginType(const UserIdentity::CheckLoginTypeResponse& answer);
    /// Backend clients that are made from now on speak for this player.
    void PublishIdentity() const;
    void SyncUserIDData() const;
    void TryInvokeSessionChangedCallback() const;

    // These two log why not.
    bool RequireEmailHandler() const;
    bool CanUseEmail(const std::string& email) const;
    std::optional<std::string> MailSender() const;

    const std::unique_ptr<IUserIDServiceHandler> _handler;
    std::unique_ptr<IUserIDServiceEmailHandler> _emailHandler;
    UserIDState _state = UserIDState::NotInitialized;
    std::optional<UserIDData> _userIDData;
    bool _isNewUser = false;
    bool _useDeviceIdentifiers = false;
};
