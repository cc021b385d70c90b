#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfileOptions.h"

#include <boost/describe/enum.hpp>
#include <optional>

namespace Morvo
{
BOOST_DEFINE_ENUM_CLASS(CredentialProfileType, AssumeRole, AssumeRoleCredentialSource, AssumeRoleExternal,
                        AssumeRoleExternalMFA, AssumeRoleMFA, Basic, SAMLRole, SAMLRoleUserIdentity, Session,
                        CredentialProcess, AssumeRoleWithWebIdentity, AssumeRoleWithWebIdentitySessionName,
                        AssumeRoleSessionName, AssumeRoleCredentialSourceSessionName, AssumeRoleExternalSessionName,
                        AssumeRoleExternalMFASessionName, AssumeRoleMFASessionName)

class CredentialProfileTypeDetector
{
public:
    /// The type that has exactly the options that are filled in: one too many, and there is none.
    static std::optional<CredentialProfileType> DetectProfileType(const CredentialProfileOptions& options);

    /// Empty for the types that have no name for users.
    static std::string GetUserFriendlyCredentialType(CredentialProfileType type);
};
}
