#include "backend/sdk/credentials/profiles/CredentialProfileTypeDetector.h"

#include <algorithm>
#include <vector>

namespace Morvo
{
namespace
{
struct ProfileSignature
{
    CredentialProfileType type;
    const char* displayName;
    std::vector<std::string CredentialProfileOptions::*> options;

    bool Matches(CredentialProfileOptions rest) const
    {
        for (const auto option : options)
        {
            if ((rest.*option).empty())
                return false;
            (rest.*option).clear();
        }
        return rest == CredentialProfileOptions{};
    }
};

const std::vector<ProfileSignature>& ProfileSignatures()
{
    using enum CredentialProfileType;
    using O = CredentialProfileOptions;
    constexpr auto role = &O::roleArn, source = &O::sourceProfile, session = &O::roleSessionName;
    constexpr auto assumeRole = "Assume Role", webIdentity = "Assume Role with OIDC Web Identity";
    static const std::vector<ProfileSignature> signatures = {
        {AssumeRole, assumeRole, {role, source}},
        {AssumeRoleCredentialSource, "", {role, &O::credentialSource}},
        {AssumeRoleExternal, assumeRole, {role, source, &O::externalID}},
        {AssumeRoleExternalMFA, assumeRole, {role, source, &O::externalID, &O::mfaSerial}},
        {AssumeRoleMFA, assumeRole, {role, source, &O::mfaSerial}},
        {Basic, "Basic", {&O::accessKey, &O::secretKey}},
        {SAMLRole, "SAML", {role, &O::endpointName}},
        {SAMLRoleUserIdentity, "SAML", {role, &O::endpointName, &O::userIdentity}},
        {Session, "Session", {&O::accessKey, &O::secretKey, &O::token}},
        {CredentialProcess, "CredentialProcess", {&O::credentialProcess}},
        {AssumeRoleWithWebIdentity, webIdentity, {role, &O::webIdentityTokenFile}},
        {AssumeRoleWithWebIdentitySessionName, webIdentity, {role, &O::webIdentityTokenFile, session}},
        {AssumeRoleSessionName, assumeRole, {role, source, session}},
        {AssumeRoleCredentialSourceSessionName, "", {role, &O::credentialSource, session}},
        {AssumeRoleExternalSessionName, assumeRole, {role, source, &O::externalID, session}},
        {AssumeRoleExternalMFASessionName, assumeRole, {role, source, &O::externalID, &O::mfaSerial, session}},
        {AssumeRoleMFASessionName, assumeRole, {role, source, &O::mfaSerial, session}},
    };
    return signatures;
}
}

std::optional<CredentialProfileType>
CredentialProfileTypeDetector::DetectProfileType(const CredentialProfileOptions& options)
{
    for (const ProfileSignature& signature : ProfileSignatures())
        if (signature.Matches(options))
            return signature.type;
    return {};
}

std::string CredentialProfileTypeDetector::GetUserFriendlyCredentialType(CredentialProfileType type)
{
    const auto found = std::find_if(ProfileSignatures().begin(), ProfileSignatures().end(),
                                    [&](const ProfileSignature& signature) { return signature.type == type; });
    return found == ProfileSignatures().end() ? "" : found->displayName;
}
}
