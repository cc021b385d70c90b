#include "backend/sdk/credentials/providers/MorvoCredentialsFactory.h"

#include "backend/sdk/credentials/metadata/ContainerTaskCredentials.h"
#include "backend/sdk/credentials/metadata/DefaultInstanceProfileMorvoCredentials.h"
#include "backend/sdk/credentials/providers/EnvironmentVariablesMorvoCredentials.h"
#include "backend/sdk/credentials/providers/ProcessMorvoCredentials.h"
#include "backend/sdk/credentials/roles/AssumeRoleMorvoCredentials.h"
#include "backend/sdk/credentials/roles/AssumeRoleWithWebIdentityCredentials.h"
#include "backend/sdk/credentials/roles/FederatedMorvoCredentials.h"
#include "backend/sdk/util/text/Enums.h"

#include <set>

namespace Morvo
{
BOOST_DEFINE_ENUM_CLASS(CredentialSourceType, ComputeInstanceMetadata, Environment, EcsContainer)

namespace
{
/// One walk from a profile along its source profiles.
class ProviderBuilder
{
public:
    using Credentials = MorvoCredentialsFactory::Credentials;

    explicit ProviderBuilder(const ICredentialProfileSource& profileSource) : _profileSource(profileSource) {}

    Credentials Build(const std::string& name, const CredentialProfileOptions& options, const RegionEndpoint* region)
    {
        const auto type = CredentialProfileTypeDetector::DetectProfileType(options);
        if (!type)
            throw InvalidDataException(name.empty()
                                           ? "The credential options provided are not valid.  Please ensure the "
                                             "options contain a valid combination of properties."
                                           : fmt::format("Credential profile [{0}] is not valid.  Please ensure the "
                                                         "profile contains a valid combination of properties.",
                                                         name));
        switch (*type)
        {
            using enum CredentialProfileType;
        case Basic:
            return std::make_shared<BasicMorvoCredentials>(options.accessKey, options.secretKey);
        case Session:
            return std::make_shared<SessionMorvoCredentials>(options.accessKey, options.secretKey, options.token);
        case CredentialProcess:
            return std::make_shared<ProcessMorvoCredentials>(options.credentialProcess);
        case AssumeRoleWithWebIdentity:
        case AssumeRoleWithWebIdentitySessionName:
            return std::make_shared<AssumeRoleWithWebIdentityCredentials>(options.webIdentityTokenFile, options.roleArn,
                                                                          options.roleSessionName);
        case SAMLRole:
        case SAMLRoleUserIdentity:
            return Federated(name, options, region);
        default:
            return AssumedRole(name, options);
        }
    }

private:
    static Credentials Federated(const std::string& name, const CredentialProfileOptions& options,
                                 const RegionEndpoint* region)
    {
        if (!NamedSettingsManager::IsAvailable())
            throw InvalidDataException("Federated credentials are not available on this platform.");
        return std::make_shared<FederatedMorvoCredentials>(
            SAMLEndpointManager().GetEndpoint(options.endpointName), options.roleArn,
            FederatedMorvoCredentialsOptions{
                .userIdentity = options.userIdentity, .profileName = name, .tokenServiceRegion = region});
    }

    Credentials AssumedRole(const std::string& name, const CredentialProfileOptions& options)
    {
        constexpr std::size_t longestChain = 64;
        const bool hasProfile = !options.sourceProfile.empty();
        if (hasProfile && !name.empty() && !_profileLoopAvoidance.insert(name).second)
            throw InvalidDataException(
                fmt::format("Error reading profile [{0}]: the source profile definition is cyclical.", name));
        if (_profileLoopAvoidance.size() > longestChain)
            throw InvalidDataException(
                fmt::format("Error reading profile [{0}]: there are too many source profiles.", name));

        Credentials source;
        try
        {
            source =
                hasProfile ? FromSourceProfile(options.sourceProfile) : FromCredentialSource(options.credentialSource);
        }
        catch (const InvalidDataException&)
        {
            throw InvalidDataException(
                fmt::format("Error reading {} [{}] for {}.", hasProfile ? "source profile" : "credential source",
                            hasProfile ? options.sourceProfile : options.credentialSource,
                            name.empty() ? "the credential options provided" : "profile [" + name + "]"),
                std::current_exception());
        }
        const std::string session =
            options.roleSessionName.empty()
                ? fmt::format("morvo-sdk-session-{}", (CorrectedUtcNow() - earliestInstant).count())
                : options.roleSessionName;
        return std::make_shared<AssumeRoleMorvoCredentials>(
            source, options.roleArn, session,
            AssumeRoleMorvoCredentialsOptions{.externalId = options.externalID, .mfaSerialNumber = options.mfaSerial});
    }

    Credentials FromSourceProfile(const std::string& name)
    {
        const auto profile = _profileSource.TryGetProfile(name);
        if (!profile)
            throw InvalidDataException(fmt::format("Source profile [{0}] was not found.", name));
        return Build(profile->name, profile->options, profile->region);
    }

    static Credentials FromCredentialSource(const std::string& text)
    {
        const auto type = TryParseEnum<CredentialSourceType>(text);
        if (!type)
            throw InvalidDataException(fmt::format("Credential source [{0}] is invalid.", text));
        if (type == CredentialSourceType::ComputeInstanceMetadata)
            return DefaultInstanceProfileMorvoCredentials::Instance();
        if (type == CredentialSourceType::Environment)
            return std::make_shared<EnvironmentVariablesMorvoCredentials>();
        if (!ContainerTaskCredentials::IsConfigured())
            throw InvalidDataException(
                fmt::format("Container environment variable {0} is not set.", ContainerTaskCredentials::pathVariable));
        return std::make_shared<ContainerTaskCredentials>();
    }

    const ICredentialProfileSource& _profileSource;
    std::set<std::string> _profileLoopAvoidance;
};

std::string CallbackRefusal(const std::string& name, CredentialProfileType type)
{
    if (type == CredentialProfileType::SAMLRoleUserIdentity)
        return name.empty()
                   ? "The credential options represent FederatedMorvoCredentials that specify a user identity.  This "
                     "is not allowed here.  Please use credential options for FederatedMorvoCredentials without an "
                     "explicit user identity, or a different type of credentials."
                   : fmt::format("The profile [{0}] is a SAML role profile that specifies a user identity.  This type "
                                 "of profile is not allowed here.  Please use a SAML role profile without an explicit "
                                 "user identity, or a different type of profile.",
                                 name);
    return name.empty() ? "The credential options represent AssumeRoleMorvoCredentials that require an MFA.  This is "
                          "not allowed here.  Please use credential options for AssumeRoleMorvoCredentials that don't "
                          "require an MFA, or a different type of credentials."
                        : fmt::format("The profile [{0}] is an assume role profile that requires an MFA.  This type of "
                                      "profile is not allowed here.  Please use an assume role profile that doesn't "
                                      "require an MFA, or a different type of profile.",
                                      name);
}
}

auto MorvoCredentialsFactory::GetMorvoCredentials(const CredentialProfile& profile,
                                                  const ICredentialProfileSource& profileSource, bool nonCallbackOnly)
    -> Credentials
{
    return GetMorvoCredentials(profile.name, profileSource, profile.options, profile.region, nonCallbackOnly);
}

auto MorvoCredentialsFactory::GetMorvoCredentials(const CredentialProfileOptions& options,
                                                  const ICredentialProfileSource& profileSource, bool nonCallbackOnly)
    -> Credentials
{
    return GetMorvoCredentials("", profileSource, options, nullptr, nonCallbackOnly);
}

auto MorvoCredentialsFactory::GetMorvoCredentials(const std::string& profileName,
                                                  const ICredentialProfileSource& profileSource,
                                                  const CredentialProfileOptions& options,
                                                  const RegionEndpoint* stsRegion, bool nonCallbackOnly) -> Credentials
{
    if (const auto type = CredentialProfileTypeDetector::DetectProfileType(options);
        nonCallbackOnly && IsCallbackRequired(type))
        throw InvalidOperationException(CallbackRefusal(profileName, *type));
    return ProviderBuilder(profileSource).Build(profileName, options, stsRegion);
}

bool MorvoCredentialsFactory::IsCallbackRequired(std::optional<CredentialProfileType> type)
{
    using enum CredentialProfileType;
    return type == SAMLRoleUserIdentity || type == AssumeRoleExternalMFA || type == AssumeRoleMFA;
}
}
