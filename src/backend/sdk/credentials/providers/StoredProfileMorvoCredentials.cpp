#include "backend/sdk/credentials/providers/StoredProfileMorvoCredentials.h"

#include "backend/sdk/credentials/profiles/SharedCredentialsFile.h"
#include "backend/sdk/credentials/providers/MorvoCredentialsFactory.h"
#include "backend/sdk/credentials/stores/ProfileManager.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/system/UserFiles.h"

namespace Morvo
{
namespace
{
Logger StoredProfileLogger()
{
    return Logger::GetLogger<StoredProfileMorvoCredentials>();
}

bool IsInSdkStore(const std::string& profileName, const std::string& profilesLocation)
{
    return profilesLocation.empty() && ProfileManager::IsProfileKnown(profileName);
}

bool ValidCredentialsExistInSharedFile(const std::string& profilesLocation, const std::string& profileName)
{
    const auto path = StoredProfileMorvoCredentials::ResolveSharedCredentialFileLocation(profilesLocation);
    if (!path)
    {
        StoredProfileLogger().InfoFormat("Credentials file not found {0}.", profilesLocation);
        return false;
    }
    try
    {
        if (const auto profile = SharedCredentialsFile(*path).TryGetProfile(profileName);
            profile && profile->CanCreateMorvoCredentials())
            return true;
    }
    catch (const InvalidDataException&)
    {
    }
    StoredProfileLogger().InfoFormat("Credentials file {0} does not contain a valid profile named {1}.", *path,
                                     profileName);
    return false;
}
}

StoredProfileMorvoCredentials::StoredProfileMorvoCredentials()
    : StoredProfileMorvoCredentials(MorvoConfigs::Snapshot()->morvoProfileName)
{
}

StoredProfileMorvoCredentials::StoredProfileMorvoCredentials(const std::string& name)
    : StoredProfileMorvoCredentials(name, MorvoConfigs::Snapshot()->morvoProfilesLocation)
{
}

StoredProfileMorvoCredentials::StoredProfileMorvoCredentials(const std::string& name, const std::string& location)
    : profileName(name.empty() ? "default" : name)
{
    if (IsInSdkStore(profileName, location) && MorvoCredentialsProfile::CanCreateFrom(profileName))
    {
        _wrappedCredentials = ProfileManager::GetMorvoCredentials(profileName);
        StoredProfileLogger().InfoFormat("Credentials found using account name {0} and looking in SDK account store.",
                                         profileName);
        return;
    }
    profilesLocation = ResolveSharedCredentialFileLocation(location);
    if (profilesLocation)
    {
        const SharedCredentialsFile file(*profilesLocation);
        if (const auto profile = file.TryGetProfile(profileName))
            _wrappedCredentials = MorvoCredentialsFactory::TryGetMorvoCredentials(*profile, file);
    }
    if (!_wrappedCredentials)
        throw ArgumentException("App.config does not contain credentials information. Either add the MorvoAccessKey "
                                "and MorvoSecretKey properties or the MorvoProfileName property.");
    StoredProfileLogger().InfoFormat("Credentials found using account name {0} and looking in {1}.", profileName,
                                     *profilesLocation);
}

bool StoredProfileMorvoCredentials::CanCreateFrom(const std::string& profileName, const std::string& profilesLocation)
{
    return IsInSdkStore(profileName, profilesLocation)
               ? MorvoCredentialsProfile::CanCreateFrom(profileName)
               : ValidCredentialsExistInSharedFile(profilesLocation, profileName);
}

bool StoredProfileMorvoCredentials::IsProfileKnown(const std::string& profileName, const std::string& profilesLocation)
{
    return IsInSdkStore(profileName, profilesLocation) ||
           ValidCredentialsExistInSharedFile(profilesLocation, profileName);
}

std::optional<std::string>
StoredProfileMorvoCredentials::ResolveSharedCredentialFileLocation(const std::string& profileLocation)
{
    struct Candidate
    {
        std::filesystem::path path;
        std::string how;
    };
    const auto byVariable = [](const char* name) -> Candidate {
        return {GetEnvironmentVariable(name).value_or(""), fmt::format("using environment variable '{}'", name)};
    };
    const auto asHome = [](Candidate folder)
    {
        if (!folder.path.empty())
            folder.path /= ".morvo/credentials";
        return folder;
    };
    Candidate candidates[] = {
        {profileLocation, "at supplied location"},
        {MorvoConfigs::Snapshot()->morvoProfilesLocation, "using application configuration setting"},
        byVariable("Morvo_SHARED_CREDENTIALS_FILE"),
        asHome(byVariable("HOME")),
        asHome(byVariable("USERPROFILE")),
        asHome({UserProfileFolder(), "in user profile location"}),
    };
    for (auto& [path, how] : candidates)
    {
        std::error_code absent;
        if (is_directory(path, absent))
            path /= "credentials";
        if (!is_regular_file(path, absent))
            continue;
        StoredProfileLogger().InfoFormat("Credentials file found {}: {}", how, path.string());
        return path.string();
    }
    StoredProfileLogger().InfoFormat("No credentials file found using location probing.");
    return {};
}
}
