#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"

#include <memory>

namespace Morvo
{
/// The credentials of one profile, from the SDK's encrypted store or else from the first shared file that is found.
class StoredProfileMorvoCredentials : public MorvoCredentials
{
public:
    // What isn't given comes from the settings; an empty name is "default". ArgumentException when nothing is found.
    StoredProfileMorvoCredentials();
    explicit StoredProfileMorvoCredentials(const std::string& profileName);
    StoredProfileMorvoCredentials(const std::string& profileName, const std::string& profilesLocation);

    std::string profileName;
    /// The shared file that was used, if one was.
    std::optional<std::string> profilesLocation;

    std::optional<ImmutableCredentials> GetCredentials() override { return _wrappedCredentials->GetCredentials(); }
    const std::shared_ptr<MorvoCredentials>& WrappedCredentials() const { return _wrappedCredentials; }

    static bool CanCreateFrom(const std::string& profileName, const std::string& profilesLocation);
    static bool IsProfileKnown(const std::string& profileName, const std::string& profilesLocation);

    /// The first file that exists: at this location, that of the settings, that of the variable
    /// Morvo_SHARED_CREDENTIALS_FILE, or in a home folder. A folder stands for its file "credentials".
    static std::optional<std::string> ResolveSharedCredentialFileLocation(const std::string& profileLocation);

private:
    std::shared_ptr<MorvoCredentials> _wrappedCredentials;
};
}
