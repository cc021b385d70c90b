#include "backend/sdk/credentials/profiles/CredentialProfilePropertyMapping.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/text/Enums.h"

#include <boost/uuid/string_generator.hpp>
#include <boost/uuid/uuid_io.hpp>

namespace Morvo
{
namespace
{
using Options = CredentialProfileOptions;
constexpr std::pair<const char*, std::string Options::*> optionKeys[] = {
    {"morvo_access_key_id", &Options::accessKey},
    {"morvo_secret_access_key", &Options::secretKey},
    {"morvo_session_token", &Options::token},
    {"credential_source", &Options::credentialSource},
    {"external_id", &Options::externalID},
    {"mfa_serial", &Options::mfaSerial},
    {"role_arn", &Options::roleArn},
    {"role_session_name", &Options::roleSessionName},
    {"source_profile", &Options::sourceProfile},
    {"credential_process", &Options::credentialProcess},
    {"web_identity_token_file", &Options::webIdentityTokenFile},
};

/// Calls `visit(key, field, what is expected)` for each reserved key, in the order in which they are checked.
template<class Profile, class Visit>
void ForEachReservedKey(Profile& profile, Visit visit)
{
    constexpr auto truth = "A boolean true/false is expected.", reach = "A string regional/legacy is expected.";
    visit("toolkit_artifact_guid", profile.uniqueKey, "GUID expected.");
    visit("region", profile.region, "");
    visit("endpoint_discovery_enabled", profile.endpointDiscoveryEnabled, truth);
    visit("sts_regional_endpoints", profile.stsRegionalEndpoints, reach);
    visit("storage_use_arn_region", profile.storageUseArnRegion, truth);
    visit("storage_us_east_1_regional_endpoint", profile.storageRegionalEndpoint, reach);
    visit("retry_mode", profile.retryMode, "A string legacy/standard/adaptive is expected.");
    visit("max_attempts", profile.maxAttempts, "A positive integer is expected.");
}

bool ReadReserved(const std::string& text, std::optional<std::string>& uuid)
{
    try
    {
        uuid = to_string(boost::uuids::string_generator()(text));
        return true;
    }
    catch (const std::runtime_error&)
    {
        return false;
    }
}

bool ReadReserved(const std::string& text, const RegionEndpoint*& region)
{
    region = text.empty() ? nullptr : &RegionEndpoint::GetBySystemName(text);
    return true;
}

bool ReadReserved(const std::string& text, std::optional<bool>& truth)
{
    return (truth = TryParseBool(text)).has_value();
}

bool ReadReserved(const std::string& text, std::optional<int>& positive)
{
    return (positive = TryParseNumber<int>(text)) > 0;
}

template<class Enum>
bool ReadReserved(const std::string& text, std::optional<Enum>& choice)
{
    return (choice = TryParseEnum<Enum>(text)).has_value();
}

template<class T>
std::string ReservedText(const T& value)
{
    if constexpr (std::is_same_v<T, RegionEndpoint>)
        return value.systemName;
    else if constexpr (std::is_enum_v<T>)
        return ToLower(NameOf(value));
    else
        return fmt::to_string(value);
}
}

std::optional<CredentialProfile> CredentialProfilePropertyMapping::Read(const std::string& name,
                                                                        CredentialProfile::Properties section)
{
    CredentialProfile profile(name, {});
    for (const auto& [key, option] : optionKeys)
        if (const auto found = section.extract(key))
            profile.options.*option = found.mapped();

    bool isValid = true;
    ForEachReservedKey(profile,
                       [&](const char* key, auto& field, const char* expected)
                       {
                           const auto found = section.extract(key);
                           if (!isValid || !found || ReadReserved(found.mapped(), field))
                               return;
                           isValid = false;
                           Logger::GetLogger<CredentialProfilePropertyMapping>().InfoFormat(
                               "Invalid value {0} for {1} in profile {2}. {3}", found.mapped(), key, name, expected);
                       });
    profile.properties = std::move(section);
    return isValid ? std::optional(std::move(profile)) : std::nullopt;
}

CredentialProfile::Properties CredentialProfilePropertyMapping::Write(const CredentialProfile& profile)
{
    CredentialProfile::Properties section = profile.properties;
    const auto put = [&](const char* key, const std::string& text)
    {
        if (section.contains(key))
            throw ArgumentException(fmt::format("The property name {} is reserved.", key), "profile");
        if (!text.empty())
            section[key] = text;
    };
    for (const auto& [key, option] : optionKeys)
        put(key, profile.options.*option);
    ForEachReservedKey(profile, [&](const char* key, const auto& field, const char*)
                       { put(key, field ? ReservedText(*field) : ""); });
    return section;
}
}
