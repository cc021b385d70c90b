#include "backend/sdk/credentials/profiles/CredentialProfile.h"

#include "backend/sdk/credentials/providers/MorvoCredentialsFactory.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/system/Environment.h"
#include "backend/sdk/util/text/TypeName.h"

#include <fmt/format.h>

namespace Morvo
{
CredentialProfile::CredentialProfile(std::string name, CredentialProfileOptions options)
    : name(std::move(name)), options(std::move(options))
{
    if (this->name.empty())
        throw ArgumentException("Name must not be null or empty.", "name");
}

bool CredentialProfile::IsCallbackRequired() const
{
    return MorvoCredentialsFactory::IsCallbackRequired(ProfileType());
}

std::shared_ptr<MorvoCredentials> CredentialProfile::GetMorvoCredentials(const ICredentialProfileSource& profileSource,
                                                                         bool nonCallbackOnly) const
{
    return MorvoCredentialsFactory::GetMorvoCredentials(*this, profileSource, nonCallbackOnly);
}

std::string SelectedProfileName()
{
    return GetEnvironmentVariable("Morvo_PROFILE").value_or("default");
}

std::string ICredentialProfileSource::FoundSettingText(std::string_view key, std::string_view profileName) const
{
    return fmt::format("{0} found in profile '{1}' in store {2}", key, profileName, FullTypeName(typeid(*this)));
}

std::string ICredentialProfileSource::MissingSettingText(std::string_view key, std::string_view profileName) const
{
    return fmt::format("There is no {0} set in the profile named '{1}' in store {2}", key, profileName,
                       FullTypeName(typeid(*this)));
}

std::string ICredentialProfileSource::MissingProfileText(std::string_view profileName) const
{
    return fmt::format("Unable to find a profile named '{0}' in store {1}", profileName, FullTypeName(typeid(*this)));
}

std::vector<std::string> ICredentialProfileStore::ListProfileNames() const
{
    std::vector<std::string> names;
    for (const CredentialProfile& profile : ListProfiles())
        names.push_back(profile.name);
    return names;
}
}
