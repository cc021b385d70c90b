#pragma once

#include "backend/sdk/util/text/Enums.h"

namespace Morvo
{
/// The names under which a source of configuration would give the settings their first values.
namespace ConfigKeys
{
inline constexpr char morvoRegionKey[] = "MorvoRegion";
inline constexpr char morvoProfileNameKey[] = "MorvoProfileName";
inline constexpr char morvoProfilesLocationKey[] = "MorvoProfilesLocation";
inline constexpr char loggingKey[] = "MorvoLogging";
inline constexpr char responseLoggingKey[] = "MorvoResponseLogging";
inline constexpr char logMetricsKey[] = "MorvoLogMetrics";
inline constexpr char endpointDefinitionKey[] = "MorvoEndpointDefinition";
inline constexpr char useSdkCacheKey[] = "MorvoCache";

inline constexpr char loggingDestinationProperty[] = "LogTo";
}

/// Empty for every name: this platform has no such source, so each setting starts from its default.
inline std::string GetConfig(std::string_view)
{
    return {};
}

inline bool GetConfigBool(std::string_view name, bool defaultValue)
{
    return TryParseBool(GetConfig(name)).value_or(defaultValue);
}

template<class Enum>
Enum GetConfigEnum(std::string_view name)
{
    const std::string text = GetConfig(name);
    return text.empty() ? Enum() : ParseEnum<Enum>(text);
}
}
