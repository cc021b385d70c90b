#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"

#include <filesystem>

namespace Morvo
{
/// The profiles of a credentials file and of the file "config" beside it; where both have a key, the first wins.
/// Each call reads both anew. New profiles go into the credentials file, which only its owner can read afterwards.
class SharedCredentialsFile : public ICredentialProfileStore
{
public:
    /// Without a path: the one of the settings, else ".morvo/credentials" in the home folder.
    explicit SharedCredentialsFile(const std::string& filePath = {});

    const std::filesystem::path filePath;

    /// Throws InvalidDataException for a file with a line that makes no sense.
    std::optional<CredentialProfile> TryGetProfile(const std::string& profileName) const override;
    std::vector<CredentialProfile> ListProfiles() const override;

    void RegisterProfile(const CredentialProfile& profile) override;
    void UnregisterProfile(const std::string& name) override;
    void RenameProfile(const std::string& from, const std::string& to, bool force = false) override;
    void CopyProfile(const std::string& from, const std::string& to, bool force = false) override;
};
}
