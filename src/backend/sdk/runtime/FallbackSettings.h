#pragma once

#include <boost/describe/enum.hpp>
#include <optional>

namespace Morvo
{
enum class RequestRetryMode
{
    Legacy,
    Standard,
    Adaptive
};
BOOST_DESCRIBE_ENUM(RequestRetryMode, Legacy, Standard, Adaptive)

/// What a configuration that says nothing gets from the environment, else from the profile.
struct FallbackSettings
{
    std::optional<bool> endpointDiscoveryEnabled;
    std::optional<int> maxAttempts;
    std::optional<RequestRetryMode> retryMode;

    /// Read once, so that a mistake is told once. Nothing that is wrong there reaches the caller.
    static FallbackSettings Current();
    /// The next Current reads again.
    static void Reset();
};
}
