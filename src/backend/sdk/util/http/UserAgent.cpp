#include "backend/sdk/util/http/UserAgent.h"

#include "backend/sdk/util/system/Environment.h"
#include "backend/sdk/util/text/Text.h"

#include <fmt/format.h>
#include <mutex>
#include <sys/utsname.h>

namespace Morvo
{
namespace
{
constexpr char engineName[] = "Fenwoble";
constexpr char enginePlatform[] = "Fenwoble_Linux";

struct CustomUserAgent
{
    std::mutex lock;
    std::string text;

    static CustomUserAgent& Instance()
    {
        static auto& custom = *new CustomUserAgent;
        return custom;
    }
};

bool RunsInEngine()
{
    return InternalSDKUtils::GetExecutionEnvironment().empty();
}

std::string ExecutionPart()
{
    return RunsInEngine() ? "" : "exec-env/" + InternalSDKUtils::GetExecutionEnvironment();
}

std::string DescribeSystem(bool withVersion)
{
    utsname system{};
    uname(&system);
    const std::string description = fmt::format("{} {}", system.sysname, withVersion ? system.release : "");
    return Trim(description).empty() ? "Unknown" : Join(Split(Trim(description), ' '), "_");
}
}

std::string InternalSDKUtils::BuildUserAgentString(std::string_view serviceSdkVersion)
{
    auto& custom = CustomUserAgent::Instance();
    if (std::scoped_lock guard(custom.lock); !custom.text.empty())
        return custom.text;
    return std::string(
        Trim(fmt::format("morvo-sdk-cpp-std/{} morvo-sdk-cpp-core/{} {} OS/{} {}", serviceSdkVersion, coreVersionNumber,
                         DetermineFramework(), PlatformUserAgent(), ExecutionPart())));
}

void InternalSDKUtils::SetUserAgent(std::string_view productName, std::string_view versionNumber,
                                    std::string_view customData)
{
    const std::string text =
        fmt::format("{}/{} {} OS/{} {}{}{}", productName, versionNumber.empty() ? coreVersionNumber : versionNumber,
                    DetermineFramework(), PlatformUserAgent(), ExecutionPart(), RunsInEngine() ? "" : " ", customData);
    auto& custom = CustomUserAgent::Instance();
    std::scoped_lock guard(custom.lock);
    custom.text = productName.empty() ? "" : text;
}

std::string InternalSDKUtils::GetExecutionEnvironment()
{
    return GetEnvironmentVariable("Morvo_EXECUTION_ENV").value_or("");
}

std::string InternalSDKUtils::DetermineFramework()
{
    return RunsInEngine() ? fmt::format("{}/0", engineName) : fmt::format("cpp/{}", __cplusplus);
}

std::string InternalSDKUtils::PlatformUserAgent()
{
    return RunsInEngine() ? enginePlatform : DescribeSystem(true);
}

std::string InternalSDKUtils::DetermineOS()
{
    return RunsInEngine() ? enginePlatform : DescribeSystem(false);
}
}
