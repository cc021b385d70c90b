#include "backend/services/identity/MorvoUserIDClient.h"

#include "backend/services/WirePaths.h"

using namespace UserIdentity;

namespace
{
constexpr FailureKind known[] = {
    FailureKind::Of<BadRequestException>("BadRequest"), FailureKind::Of<InternalFailureException>("InternalFailure"),
    FailureKind::Of<InvalidInputException>("InvalidInput"), FailureKind::Of<UnauthorizedException>("Unauthorized")};

template<class Request>
using Command = Operation<Request, MorvoWebServiceResponse>;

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
    : BackendClient(config, "Morvo.UserID", FailureKind::Of<MorvoUserIDException>())
{
}

Task<LoginResponse> MorvoUserIDClient::LoginAsync(LoginRequest request, std::stop_token stop) const
{
    return InvokeAsync(login, std::move(request), stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::LogoutAsync(std::stop_token stop) const
{
    return InvokeAsync(logout, {}, stop);
}

Task<CheckLoginTypeResponse> MorvoUserIDClient::CheckLoginTypeAsync(std::stop_token stop) const
{
    return InvokeAsync(checkLoginType, {}, stop);
}

Task<GetSupportCodeResponse> MorvoUserIDClient::GetSupportCodeAsync(std::stop_token stop) const
{
    return InvokeAsync(getSupportCode, {}, stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::ChangePasswordAsync(ChangePasswordRequest request,
                                                                     std::stop_token stop) const
{
    return InvokeAsync(changePassword, std::move(request), stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::RequestLinkEmailAsync(RequestLinkEmailRequest request,
                                                                       std::stop_token stop) const
{
    return InvokeAsync(requestLinkEmail, std::move(request), stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::ResetPasswordRequestAsync(ResetPasswordRequestRequest request,
                                                                           std::stop_token stop) const
{
    return InvokeAsync(resetPassword, std::move(request), stop);
}

Task<MorvoWebServiceResponse> MorvoUserIDClient::LinkFacebookAccountAsync(LinkFacebookAccountRequest request,
                                                                          std::stop_token stop) const
{
    return InvokeAsync(linkFacebook, std::move(request), stop);
}
