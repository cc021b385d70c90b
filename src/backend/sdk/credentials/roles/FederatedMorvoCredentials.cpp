/*
 * Gets temporary keys for a role by signing a user in at a SAML endpoint. GenerateNewCredentials
 * first looks for a stored role session that lasts long enough; otherwise it asks for the user
 * through AskUser and passes the answer to Authenticate, which registers the new session under the
 * same SessionName for later lookups. The options may change on any thread, so the methods work on
 * copies taken under the lock.
 */
#include "backend/sdk/credentials/roles/FederatedMorvoCredentials.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/text/Enums.h"

namespace Morvo
{
FederatedMorvoCredentials::FederatedMorvoCredentials(SAMLEndpoint samlEndpoint, std::string roleArn,
                                                     FederatedMorvoCredentialsOptions options)
    : samlEndpoint(std::move(samlEndpoint)), roleArn(std::move(roleArn)), _options(std::move(options))
{
    // The parameter of the same name has been moved from, so the check must look at the member.
    if (this->roleArn.empty())
        throw ArgumentException("RoleArn must not be null or empty.", "roleArn");
    SetPreemptExpiryTime(std::chrono::minutes(5));
}

FederatedMorvoCredentialsOptions FederatedMorvoCredentials::Options() const
{
    // Returning a copy means the lock is free again before a caller runs the credential callback,
    // which may therefore call ChangeOptions itself.
    std::scoped_lock guard(_syncLock);
    return _options;
}

void FederatedMorvoCredentials::ChangeOptions(const std::function<void(FederatedMorvoCredentialsOptions&)>& change)
{
    std::scoped_lock guard(_syncLock);
    // The function runs with the lock held, and the mutex isn't recursive: it must not call
    // Options or ChangeOptions on this object.
    change(_options);
}

auto FederatedMorvoCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    // A stored session must outlast the preempt time of five minutes: one with 20 minutes left is
    // returned without asking the user, one with 3 minutes left is passed over.
    if (const auto session = _sessionManager.TryGetRoleSession(SessionName()))
        if (const CredentialsRefreshState kept{*session, session->expires}; !kept.IsExpiredWithin(PreemptExpiryTime()))
            return kept;

    constexpr int maxAuthenticationAttempts = 3;
    for (int attempt = 0; attempt < maxAuthenticationAttempts; ++attempt)
    {
        // This stands outside the try, so a cancelled request ends the loop at once. The flag is
        // false on the first attempt and true on the second and third, which lets the callback
        // tell the user that the last sign-in failed.
        const auto user = AskUser(attempt > 0);
        try
        {
            return Authenticate(user);
        }
        catch (const FederatedAuthenticationFailureException&)
        {
        }
    }
    // Three refused sign-ins give an empty result rather than an exception.
    return {};
}

std::optional<NetworkCredential> FederatedMorvoCredentials::AskUser(bool previousAuthenticationFailed) const
{
    const auto options = Options();
    if (options.userIdentity.empty())
        return {};
    if (!options.credentialRequestCallback)
    {
        Logger::GetLogger<FederatedMorvoCredentials>().InfoFormat(
            "FederatedMorvoCredentials configured for a specific user but no credential request callback registered; "
            "falling back to default identity.");
        return {};
    }
    if (auto user = options.credentialRequestCallback(
            {options.profileName, options.userIdentity, options.customCallbackState, previousAuthenticationFailed}))
        return user;
    throw FederatedAuthenticationCancelledException("User cancelled credential request.");
}

auto FederatedMorvoCredentials::Authenticate(const std::optional<NetworkCredential>& userCredential)
    -> CredentialsRefreshState
{
    const auto options = Options();
    // Asking for the base type separates two failures: CreateClient throws when no client can be
    // created, while the cast gives null for one that lacks the SAML contract.
    const auto client =
        std::dynamic_pointer_cast<ICoreMorvoTokenService_SAML>(TokenService::CreateClient<MorvoServiceClient>(
            std::make_shared<AnonymousMorvoCredentials>(), options.proxySettings, options.tokenServiceRegion,
            "this profile class"));
    if (!client)
        throw NotImplementedException(
            "The currently loaded version of MorvoSDK.SecurityToken doesn't support SAML authentication.");
    try
    {
        const auto keys = client->CredentialsFromSAMLAuthentication(samlEndpoint.endpointUri.AbsoluteUri(),
                                                                    NameOf(samlEndpoint.authenticationType), roleArn,
                                                                    std::chrono::hours(1), userCredential);
        _sessionManager.RegisterRoleSession(SessionName(), keys);
        return {keys, keys.expires};
    }
    catch (const FederatedAuthenticationFailureException&)
    {
        // This handler must stay ahead of the general one, which would wrap the exception and so
        // keep GenerateNewCredentials from trying again.
        throw;
    }
    catch (const std::exception&)
    {
        const MorvoClientException failure("Credential generation from SAML authentication failed.",
                                           std::current_exception());
        Logger::GetLogger<FederatedMorvoCredentials>().Error(failure, "{}", failure.what());
        throw failure;
    }
}

std::string FederatedMorvoCredentials::SessionName() const
{
    // Lookup and registration must build the same name. Endpoint "corp", role "R" and user "ann"
    // give "corp,R,ann"; a profile named "dev" gives just "dev".
    const auto options = Options();
    return options.profileName.empty() ? samlEndpoint.name + "," + roleArn + "," + options.userIdentity
                                       : options.profileName;
}
}
