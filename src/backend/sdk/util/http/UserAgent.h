#pragma once

#include <string>
#include <string_view>

namespace Morvo
{
/// How the SDK introduces itself in "User-Agent".
struct InternalSDKUtils
{
    static constexpr char coreVersionNumber[] = "1.0.0.0";

    static std::string BuildUserAgentString(std::string_view serviceSdkVersion);

    /// Replaces the text for every service from now on; an empty product name goes back to the SDK's own.
    static void SetUserAgent(std::string_view productName, std::string_view versionNumber,
                             std::string_view customData = {});

    static std::string GetExecutionEnvironment();

    /// The engine, or in a named execution environment the C++ library.
    static std::string DetermineFramework();
    /// The engine's platform, or in a named execution environment the operating system with its version.
    static std::string PlatformUserAgent();
    /// The same without the version.
    static std::string DetermineOS();
};
}
