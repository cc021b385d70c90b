#include "backend/sdk/credentials/profiles/FallbackEndpointDiscoveryEnabledFactory.h"

#include "backend/sdk/credentials/FirstThatWorks.h"
#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/runtime/MorvoConfigs.h"

namespace Morvo
{
bool EnvironmentVariableMorvoEndpointDiscoveryEnabled()
{
    constexpr char variable[] = "Morvo_ENABLE_ENDPOINT_DISCOVERY";
    const std::string text = GetEnvironmentVariable(variable).value_or("");
    if (text.empty())
        throw InvalidOperationException(
            fmt::format("The environment variable {0} was not set with a boolean value.", variable));
    const auto enabled = TryParseBool(text);
    if (!enabled)
        throw InvalidOperationException(fmt::format(
            "The environment variable {0} was set with value {1}, but it could not be parsed as a valid boolean value.",
            variable, text));
    Logger::GetLogger<FallbackEndpointDiscoveryEnabledFactory>().InfoFormat(
        "Endpoint discovery enabled found using environment variable.");
    return *enabled;
}

bool ProfileMorvoEndpointDiscoveryEnabled(const ICredentialProfileSource& source, const std::string& profileName)
{
    constexpr char key[] = "endpoint_discovery_enabled";
    const auto profile = source.TryGetProfile(profileName);
    if (!profile)
        throw InvalidOperationException(source.MissingProfileText(profileName));
    if (!profile->endpointDiscoveryEnabled)
        throw InvalidOperationException(source.MissingSettingText(key, profileName));
    Logger::GetLogger<FallbackEndpointDiscoveryEnabledFactory>().InfoFormat("{}",
                                                                            source.FoundSettingText(key, profileName));
    return *profile->endpointDiscoveryEnabled;
}

std::optional<bool> FallbackEndpointDiscoveryEnabledFactory::GetEnabled()
{
    return FirstThatWorks<std::optional<bool>>({
        EnvironmentVariableMorvoEndpointDiscoveryEnabled,
        [] { return ProfileMorvoEndpointDiscoveryEnabled(CredentialProfileStoreChain()); },
    });
}
}
