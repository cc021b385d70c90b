#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"

namespace Morvo
{
/// A profile as the keys and values of a section of the shared file.
class CredentialProfilePropertyMapping
{
public:
    /// None, and a line in the log, when a reserved key has a value that it can't have.
    static std::optional<CredentialProfile> Read(const std::string& name, CredentialProfile::Properties section);

    /// Throws ArgumentException when one of the user's own properties has a key of the SDK.
    static CredentialProfile::Properties Write(const CredentialProfile& profile);
};
}
