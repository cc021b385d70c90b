/*
 * Defines the records that travel to and from the identity service, the exceptions for its
 * failures and the client that sends them. A request is filled by the caller, passed to a client
 * method and comes back as an answer derived from MorvoWebServiceResponse, which carries the HTTP
 * status. Members are optional so that one left unset is not sent, and one absent from an answer
 * can be told from an empty one. Their names are the names on the wire, so renaming a member
 * changes the protocol.
 */
#pragma once

#include "backend/services/BackendClient.h"
#include "backend/services/identity/LoginType.h"

/// The client of the identity service. Requests and answers are named member by member as on the wire.
namespace UserIdentity
{
// One way to log in. UserIDService fills it by position as {{}, loginId, type}; credential and
// loginID have the same type, so swapping them would still compile and send the login id as the
// credential.
struct Credentials
{
    std::optional<std::string> credential;
    std::optional<std::string> loginID;
    std::optional<LoginTypeId> loginTypeID;

    DESCRIBE(Credentials, (), (credential, loginID, loginTypeID))
};

// Offers several credentials at once; the answer tells by its login type which of them was used.
// Filled by position too, so the order of the members matters.
struct LoginRequest
{
    std::optional<bool> createIfNeeded;
    std::vector<Credentials> credentials;

    DESCRIBE(LoginRequest, (), (createIfNeeded, credentials))
};

// UserIDService refuses an account without uid or token, or with a login type that it can't map. A
// missing isNew counts as false.
struct Account
{
    std::optional<bool> isNew;
    std::optional<LoginTypeId> loginTypeID;
    std::optional<std::string> token;
    std::optional<std::string> uid;

    DESCRIBE(Account, (), (isNew, loginTypeID, token, uid))
};

// The base isn't listed in DESCRIBE, so the HTTP status isn't looked for among the members of the
// JSON body. The same goes for the other answers.
struct LoginResponse : MorvoWebServiceResponse
{
    std::optional<Account> account;

    DESCRIBE(LoginResponse, (), (account))
};

// Both members are needed: TakeLoginType changes nothing if the type is invalid or the login id is
// missing or empty.
struct CheckLoginTypeResponse : MorvoWebServiceResponse
{
    std::optional<std::string> loginID;
    std::optional<LoginTypeId> loginTypeID;

    DESCRIBE(CheckLoginTypeResponse, (), (loginID, loginTypeID))
};

// The code stays optional up to the caller of GetSupportCodeAsync, who gets none both for a failed
// call and for an answer without a code.
struct GetSupportCodeResponse : MorvoWebServiceResponse
{
    std::optional<std::string> supportCode;

    DESCRIBE(GetSupportCodeResponse, (), (supportCode))
};

struct ChangePasswordRequest
{
    std::optional<std::string> currentCredential;
    std::optional<std::string> email;
    std::optional<std::string> newCredential;

    DESCRIBE(ChangePasswordRequest, (), (currentCredential, email, newCredential))
};

struct RequestLinkEmailRequest
{
    std::optional<std::string> appName;
    std::optional<std::string> credential;
    std::optional<std::string> email;
    std::optional<std::string> sendFrom;

    DESCRIBE(RequestLinkEmailRequest, (), (appName, credential, email, sendFrom))
};

struct ResetPasswordRequestRequest
{
    std::optional<std::string> appName;
    std::optional<std::string> email;
    std::optional<std::string> sendFrom;

    DESCRIBE(ResetPasswordRequestRequest, (), (appName, email, sendFrom))
};

struct LinkFacebookAccountRequest
{
    std::optional<std::string> facebookAccessToken;
    std::optional<std::int32_t> facebookID;

    DESCRIBE(LinkFacebookAccountRequest, (), (facebookAccessToken, facebookID))
};

/// Every failure that the identity service reports; the kinds below are those that it names.
struct MorvoUserIDException : MorvoServiceException
{
    using MorvoServiceException::MorvoServiceException;
};
// A handler for one of these kinds must stand before one for MorvoUserIDException, which would
// catch them all.
struct BadRequestException : MorvoUserIDException
{
    using MorvoUserIDException::MorvoUserIDException;
};
struct InternalFailureException : MorvoUserIDException
{
    using MorvoUserIDException::MorvoUserIDException;
};
struct InvalidInputException : MorvoUserIDException
{
    using MorvoUserIDException::MorvoUserIDException;
};
struct UnauthorizedException : MorvoUserIDException
{
    using MorvoUserIDException::MorvoUserIDException;
};

// The defaults that a client starts from. GetClient takes them and sets the retry mode and a
// timeout of 30 seconds on top.
struct MorvoUserIDConfig : ClientConfig
{
    MorvoUserIDConfig() : ClientConfig("userid", "2020-10-10", "1.0.8.0") {}
};

// Its methods are const and it declares no state of its own; what it works with is given at
// construction. UserIdentity::GetClient therefore makes a new one for each call, so that a changed
// identity is taken up.
class MorvoUserIDClient : public BackendClient
{
public:
    explicit MorvoUserIDClient(const ClientConfig& config = MorvoUserIDConfig());
    MorvoUserIDClient(std::string serverVersion, std::string appId);

    // These wait for the answer.
    LoginResponse Login(const LoginRequest& request, std::stop_token stop = {}) const;
    MorvoWebServiceResponse Logout(std::stop_token stop = {}) const;
    CheckLoginTypeResponse CheckLoginType(std::stop_token stop = {}) const;
    GetSupportCodeResponse GetSupportCode(std::stop_token stop = {}) const;
    MorvoWebServiceResponse ChangePassword(const ChangePasswordRequest& request, std::stop_token stop = {}) const;
    MorvoWebServiceResponse RequestLinkEmail(const RequestLinkEmailRequest& request, std::stop_token stop = {}) const;
    MorvoWebServiceResponse ResetPasswordRequest(const ResetPasswordRequestRequest& request,
                                                 std::stop_token stop = {}) const;
    MorvoWebServiceResponse LinkFacebookAccount(const LinkFacebookAccountRequest& request,
                                                std::stop_token stop = {}) const;

    // The same without waiting.
    Task<LoginResponse> LoginAsync(LoginRequest request, std::stop_token stop = {}) const;
    // Dropping the returned task gives up the only report of how the call ended.
    Task<MorvoWebServiceResponse> LogoutAsync(std::stop_token stop = {}) const;
    Task<CheckLoginTypeResponse> CheckLoginTypeAsync(std::stop_token stop = {}) const;
    Task<GetSupportCodeResponse> GetSupportCodeAsync(std::stop_token stop = {}) const;

    Task<MorvoWebServiceResponse> ChangePasswordAsync(ChangePasswordRequest request, std::stop_token stop = {}) const;
    Task<MorvoWebServiceResponse> RequestLinkEmailAsync(RequestLinkEmailRequest request,
                                                        std::stop_token stop = {}) const;
    Task<MorvoWebServiceResponse> ResetPasswordRequestAsync(ResetPasswordRequestRequest request,
                                                            std::stop_token stop = {}) const;
    Task<MorvoWebServiceResponse> LinkFacebookAccountAsync(LinkFacebookAccountRequest request,
                                                           std::stop_token stop = {}) const;
};
}
