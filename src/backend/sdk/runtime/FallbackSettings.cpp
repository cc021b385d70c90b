#include "backend/sdk/runtime/FallbackSettings.h"

#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/runtime/MorvoConfigs.h"

#include <mutex>

namespace Morvo
{
namespace
{
std::mutex fallbackLock;
std::optional<FallbackSettings> fallback;

template<class T>
std::optional<T> ReadVariable(const std::string& name, std::optional<T> (*parse)(std::string_view))
{
    const Logger logger = Logger::GetLogger<FallbackSettings>();
    const std::string text = GetEnvironmentVariable(name).value_or("");
    if (text.empty())
    {
        logger.InfoFormat("The environment variable {} was not set with a value.", name);
        return {};
    }
    const auto value = parse(text);
    if (!value)
        logger.Error(FormatException("'" + text + "' is no " + TypeName(typeid(T))),
                     "The environment variable {} was set with value {}, but it could not be parsed as a valid value.",
                     name, text);
    return value;
}

FallbackSettings ReadSelectedProfile()
{
    const Logger logger = Logger::GetLogger<FallbackSettings>();
    const CredentialProfileStoreChain source;
    const std::string name = SelectedProfileName();
    const auto profile = source.TryGetProfile(name);
    if (!profile)
    {
        logger.InfoFormat("{}", source.MissingProfileText(name));
        return {};
    }
    const auto told = [&](const char* key, auto value)
    {
        logger.InfoFormat("{}", value ? source.FoundSettingText(key, name) : source.MissingSettingText(key, name));
        return value;
    };
    FallbackSettings settings;
    settings.endpointDiscoveryEnabled = told("endpoint_discovery_enabled", profile->endpointDiscoveryEnabled);
    settings.retryMode = told("retry_mode", profile->retryMode);
    settings.maxAttempts = told("max_attempts", profile->maxAttempts);
    return settings;
}

FallbackSettings FromProfile()
{
    // A program that never asked for profiles has no business in the user's file of credentials.
    if (MorvoConfigs::Snapshot()->morvoProfilesLocation.empty())
        return {};
    try
    {
        return ReadSelectedProfile();
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<FallbackSettings>().Error(failure, "The profile can't be read and supplies no settings.");
        return {};
    }
}

FallbackSettings ReadFallback()
{
    const auto discovery = ReadVariable("Morvo_ENABLE_ENDPOINT_DISCOVERY", &TryParseBool);
    const auto maxAttempts = ReadVariable("Morvo_MAX_ATTEMPTS", &TryParseNumber<int>);
    const auto retryMode = ReadVariable("Morvo_RETRY_MODE", &TryParseEnum<RequestRetryMode>);
    const FallbackSettings profile = FromProfile();
    return {discovery ? discovery : profile.endpointDiscoveryEnabled, maxAttempts ? maxAttempts : profile.maxAttempts,
            retryMode ? retryMode : profile.retryMode};
}
}

FallbackSettings FallbackSettings::Current()
{
    std::scoped_lock guard(fallbackLock);
    if (!fallback)
        fallback = ReadFallback();
    return *fallback;
}

void FallbackSettings::Reset()
{
    std::scoped_lock guard(fallbackLock);
    fallback.reset();
}
}
