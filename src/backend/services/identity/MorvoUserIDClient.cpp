/*
 * Binds each operation of the identity service to its name, path, record types and the failures it
 * names. The public methods come in pairs that share one such constant: the plain one goes through
 * Invoke, the Async one through InvokeAsync and gives a Task. To add an operation, add a path, a
 * constant and a pair of methods; nothing else here depends on the single operation.
 */
#include "backend/services/identity/MorvoUserIDClient.h"

#include "backend/services/WirePaths.h"

using namespace UserIdentity;

namespace
{
// Ties the names of failures to the exception classes. The names lack the "Exception" at the end
// of the class names.
constexpr FailureKind known[] = {
    FailureKind::Of<BadRequestException>("BadRequest"), FailureKind::Of<InternalFailureException>("InternalFailure"),
    FailureKind::Of<InvalidInputException>("InvalidInput"), FailureKind::Of<UnauthorizedException>("Unauthorized")};

// For operations whose answer has no members of its own, so that a caller learns only whether they
// succeeded.
template<class Request>
using Command = Operation<Request, MorvoWebServiceResponse>;

// These three answer with a record of their own and list the known failures. The commands below
// them pass an empty list.
constexpr Operation<LoginRequest, LoginResponse> login{"Login", WirePaths::login, known};
constexpr Operation<Nothing, CheckLoginTypeResponse> checkLoginType{"CheckLoginType", WirePaths::checkLoginType, known};
constexpr Operation<Nothing, GetSupportCodeResponse> getSupportCode{"GetSupportCode", WirePaths::getSupportCode, known};

constexpr Command<Nothing> logout{"Logout", WirePaths::logout, {}};
constexpr Command<ChangePasswordRequest> changePassword{"ChangePassword", WirePaths::changePassword, {}};
constexpr Command<RequestLinkEmailRequest> requestLinkEmail{"RequestLinkEmail", WirePaths::requestLinkEmail, {}};
constexpr Command<ResetPasswordRequestRequest> resetPassword{
    "ResetPasswordRequest", WirePaths::resetPasswordRequest, {}};
constexpr Command<LinkFacebookAccountRequest> linkFacebook{"LinkFacebookAccount", WirePaths::linkFacebookAccount, {}};
}

MorvoUserIDClient::MorvoUserIDClient(const ClientConfig& config)
    : BackendClient(typeid(MorvoUserIDClient), config, "Morvo.UserID", FailureKind::Of<MorvoUserIDException>())
{
}

// Delegates to the other constructor, so that both ways of making a client register the same name
// and the same general failure. The server version and app id are laid over the default
// configuration.
MorvoUserIDClient::MorvoUserIDClient(std::string serverVersion, std::string appId)
    : MorvoUserIDClient(WithServer(MorvoUserIDConfig(), std::move(serverVersion), std::move(appId)))
{
}

LoginResponse MorvoUserIDClient::Login(const LoginRequest& request, std::stop_token stop) const
{
    return Invoke(login, request, stop);
}

// The request is taken by value and moved on, since the call may outlast the caller's object;
// Login can take a reference because its caller waits. UserIDService calls this on a temporary
// from GetClient, which is gone at the end of that statement.
Task<LoginResponse> MorvoUserIDClient::LoginAsync(LoginRequest request, std::stop_token stop) const
{
    return InvokeAsync(*this, login, std::move(request), stop);
}

// The request is empty and says nothing of whose session is to end; the same holds for
// CheckLoginType and GetSupportCode.
MorvoWebServiceResponse MorvoUserIDClient::Logout(std::stop_token stop) const
{
    return Invoke(logout, {}, stop);
}

// UserIDService clears its token only after this task has ended with a 2xx status.
Task<MorvoWebServiceResponse> MorvoUserIDClient::LogoutAsync(std::stop_token stop) const
{
    return InvokeAsync(*this, logout, {}, stop);
}

CheckLoginTypeResponse MorvoUserIDClient::CheckLoginType(std::stop_token stop) const
{
    return Invoke(checkLoginType, {}, stop);
}

// The answer can arrive after another account has logged in, so UserIDService compares user ids
// before it takes it.
Task<CheckLoginTypeResponse> MorvoUserIDClient::CheckLoginTypeAsync(std::stop_token stop) const
{
    return InvokeAsync(*this, checkLoginType, {}, stop);
}

GetSupportCodeResponse MorvoUserIDClient::GetSupportCode(std::stop_token stop) const
{
    return Invoke(getSupportCode, {}, stop);
}

Task<GetSupportCodeResponse> MorvoUserIDClient::GetSupportCodeAsync(std::stop_token stop) const
{
    return InvokeAsync(*this, getSupportCode, {}, stop);
}

MorvoWebServiceResponse MorvoUserIDClient::ChangePassword(const ChangePasswordRequest& request,
                                                          std::stop_token stop) const
{
    return Invoke(changePassword, request, stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::ChangePasswordAsync(ChangePasswordRequest request,
                                                                     std::stop_token stop) const
{
    return InvokeAsync(*this, changePassword, std::move(request), stop);
}

MorvoWebServiceResponse MorvoUserIDClient::RequestLinkEmail(const RequestLinkEmailRequest& request,
                                                            std::stop_token stop) const
{
    return Invoke(requestLinkEmail, request, stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::RequestLinkEmailAsync(RequestLinkEmailRequest request,
                                                                       std::stop_token stop) const
{
    return InvokeAsync(*this, requestLinkEmail, std::move(request), stop);
}

// The method has the operation's full name, while its constant is just resetPassword, and the
// request type ends in a second "Request".
MorvoWebServiceResponse MorvoUserIDClient::ResetPasswordRequest(const ResetPasswordRequestRequest& request,
                                                                std::stop_token stop) const
{
    return Invoke(resetPassword, request, stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::ResetPasswordRequestAsync(ResetPasswordRequestRequest request,
                                                                           std::stop_token stop) const
{
    return InvokeAsync(*this, resetPassword, std::move(request), stop);
}

MorvoWebServiceResponse MorvoUserIDClient::LinkFacebookAccount(const LinkFacebookAccountRequest& request,
                                                               std::stop_token stop) const
{
    return Invoke(linkFacebook, request, stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::LinkFacebookAccountAsync(LinkFacebookAccountRequest request,
                                                                          std::stop_token stop) const
{
    return InvokeAsync(*this, linkFacebook, std::move(request), stop);
}
