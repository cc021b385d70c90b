#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/Time.h"

namespace Morvo
{
// What the role providers need of the security-token service. Its client is no part of the SDK: a program that has one
// registers it with ServiceClientHelpers under these names, and derives it from the contracts that it fulfils.

class MorvoServiceClient;
class RegionEndpoint;

struct AssumeRoleImmutableCredentials : ImmutableCredentials
{
    Instant expiration;

    bool operator==(const AssumeRoleImmutableCredentials&) const = default;
    std::uint32_t GetHashCode() const;
};

struct SAMLImmutableCredentials : ImmutableCredentials
{
    Instant expires;
    std::string subject;

    bool operator==(const SAMLImmutableCredentials&) const = default;
    std::uint32_t GetHashCode() const;
};

struct AssumeRoleMorvoCredentialsOptions
{
    std::string externalId = {};
    std::string policy = {};
    std::optional<int> durationSeconds = {};
    ProxyConfig proxySettings = {};
    std::string mfaSerialNumber = {};
    std::function<std::string()> mfaTokenCodeCallback = {};

    /// Asks the callback; none without a serial number.
    std::optional<std::string> MfaTokenCode() const;
};

struct AssumeRoleWithWebIdentityCredentialsOptions
{
    std::optional<int> durationSeconds = {};
    std::string providerId = {};
    std::string policy = {};
    std::vector<std::string> policyArns = {};
    ProxyConfig proxySettings = {};
};

struct NetworkCredential
{
    std::string userName;
    std::string password;
    std::string domain = {};
};

class ICoreMorvoTokenService
{
public:
    virtual ~ICoreMorvoTokenService() = default;
    virtual AssumeRoleImmutableCredentials
    CredentialsFromAssumeRoleAuthentication(const std::string& roleArn, const std::string& roleSessionName,
                                            const AssumeRoleMorvoCredentialsOptions& options) = 0;
};

class ICoreMorvoTokenService_WebIdentity
{
public:
    virtual ~ICoreMorvoTokenService_WebIdentity() = default;
    virtual AssumeRoleImmutableCredentials CredentialsFromAssumeRoleWithWebIdentityAuthentication(
        const std::string& webIdentityToken, const std::string& roleArn, const std::string& roleSessionName,
        const AssumeRoleWithWebIdentityCredentialsOptions& options) = 0;
};

class ICoreMorvoTokenService_SAML
{
public:
    virtual ~ICoreMorvoTokenService_SAML() = default;
    /// Without a user, the platform's own identity signs in. Throws FederatedAuthenticationFailureException for a wrong
    /// password.
    virtual SAMLImmutableCredentials
    CredentialsFromSAMLAuthentication(const std::string& endpoint, const std::string& authenticationType,
                                      const std::string& roleARN, Duration credentialDuration,
                                      const std::optional<NetworkCredential>& userCredential) = 0;
};

struct TokenService
{
    static constexpr char assemblyName[] = "MorvoSDK.SecurityToken";
    static constexpr char configName[] = "Morvo.SecurityToken.MorvoSecurityTokenServiceConfig";
    static constexpr char clientName[] = "Morvo.SecurityToken.MorvoSecurityTokenServiceClient";

    /// Without a region: that of the settings, else the default one. When there is no client that fulfils the contract,
    /// an InvalidOperationException tells that `neededFor` can't be used.
    template<class Contract>
    static std::shared_ptr<Contract>
    CreateClient(std::shared_ptr<MorvoCredentials> credentials, const ProxyConfig& proxy,
                 const RegionEndpoint* region = nullptr,
                 std::string_view neededFor = "Morvo.Runtime.AssumeRoleMorvoCredentials");
};
}
