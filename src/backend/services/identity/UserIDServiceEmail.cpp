// The e-mail side of the UserIDService.

#include "backend/services/identity/CryptographyUtil.h"
#include "backend/services/identity/IdentityCalls.h"
#include "backend/services/identity/UserIDUtil.h"

using namespace UserIdentity;

namespace
{
constexpr const char* productName = "Fenwoble";

/// The password itself never leaves the device.
std::string CredentialOf(const std::string& loginId, const std::string& password)
{
    return CryptographyUtil::MD5Hash(loginId + password);
}

// Reduces a call with any response type to yes or no: true when ResponseOf finds a response in the
// ended task. What the response contains is not looked at. The lambda keeps the name as a bare
// pointer, so pass a string literal.
template<class Response>
Task<bool> Succeeds(UserIDService* service, const char* name, const Task<Response>& call)
{
    return Await(service, call, [name](const Task<Response>& ended) { return ResponseOf(name, ended).has_value(); });
}
}

void UserIDService::InstallEmailHandler(std::unique_ptr<IUserIDServiceEmailHandler> handler)
{
    // Passing null turns the e-mail side off again, since EmailLinkingEnabled tests just this
    // pointer. A handler installed before is destroyed here.
    _emailHandler = std::move(handler);
}

std::optional<std::string> UserIDService::LinkedAccountLoginId() const
{
    return IsAccountLinked() ? std::optional(_userIDData->loginId) : std::nullopt;
}

bool UserIDService::RequireEmailHandler() const
{
    if (!_emailHandler)
        Log::Error("Implement IUserIDServiceEmailHandler to allow email functionality.");
    return EmailLinkingEnabled();
}

bool UserIDService::CanUseEmail(const std::string& email) const
{
    // The handler is tested first, so without one the address is not judged and no second error is
    // logged.
    if (!RequireEmailHandler())
        return false;
    const bool isValid = UserIDUtil::IsValidEmail(email);
    if (!isValid)
        Log::Error("Invalid email {}.", email);
    return isValid;
}

std::optional<std::string> UserIDService::MailSender() const
{
    // The handler is used without a test, so call this only after CanUseEmail has agreed. An empty
    // address becomes none, and the request then carries no sender instead of an empty one.
    const std::string address = _emailHandler->SupportEmail();
    return address.empty() ? std::nullopt : std::optional(address);
}

Task<bool> UserIDService::EmailLoginAsync(const std::string& email, const std::string& password)
{
    if (!CanUseEmail(email))
        return Task<bool>::Done(false);
    if (password.empty())
        return Refuse("No password provided.");
    // Any later state will do, LoggedIn included, because this is also how another account takes
    // over on a device already in use.
    if (_state == UserIDState::NotInitialized)
        return Refuse("Trying to login with email before initialization.");

    const std::string loginId = UserIDUtil::LoginIdOfEmail(email);
    const auto type = UserIDUtil::CredentialsLoginTypeFromLoginType(LoginType::Email);
    // The false is createIfNeeded: a mistyped address must not ask for a fresh account.
    return LoginRequestAsync({{CredentialOf(loginId, password), loginId, type}}, false);
}

Task<bool> UserIDService::LinkEmailAsync(const std::string& email, const std::string& password)
{
    if (!CanUseEmail(email))
        return Task<bool>::Done(false);
    if (password.empty())
        return Refuse("No password provided.");
    // Linking ties the address to the account that plays now, so it needs a valid session and an
    // account without an address.
    if (!IsValidSession())
        return Refuse("Cannot link account: not logged in.");
    if (IsAccountLinked())
        return Refuse("Cannot link account: already linked.");

    const std::string loginId = UserIDUtil::LoginIdOfEmail(email);
    const RequestLinkEmailRequest request{productName, CredentialOf(loginId, password), loginId, MailSender()};
    // True means that the request was answered, not that the account is linked. Nothing is stored
    // here, so IsAccountLinked does not change with this call.
    return Succeeds(this, "LinkEmailAsync", GetClient().RequestLinkEmailAsync(request));
}

Task<bool> UserIDService::ChangePasswordAsync(const std::string& email, const std::string& currentPassword,
                                              const std::string& newPassword)
{
    // No session is required here: the address and the current password say which account is
    // meant.
    if (!CanUseEmail(email))
        return Task<bool>::Done(false);
    if (currentPassword.empty())
        return Refuse("No current password provided.");
    if (newPassword.empty())
        return Refuse("No new password provided.");

    const std::string loginId = UserIDUtil::LoginIdOfEmail(email);
    // Both hashes use the same login id, so the new one has the form that EmailLoginAsync will
    // send at the next login.
    const ChangePasswordRequest request{CredentialOf(loginId, currentPassword), loginId,
                                        CredentialOf(loginId, newPassword)};
    return Succeeds(this, "ChangePasswordAsync", GetClient().ChangePasswordAsync(request));
}

Task<bool> UserIDService::ResetPasswordAsync(const std::string& email)
{
    if (!CanUseEmail(email))
        return Task<bool>::Done(false);
    const ResetPasswordRequestRequest request{productName, UserIDUtil::LoginIdOfEmail(email), MailSender()};
    return Succeeds(this, "ResetPasswordAsync", GetClient().ResetPasswordRequestAsync(request));
}
