#pragma once

#include "backend/sdk/runtime/FallbackSettings.h"
#include "backend/sdk/runtime/MorvoConfigs.h"

#include <atomic>
#include <gmock/gmock.h>

namespace Morvo
{
/// The SDK in a world of the test's making: a clock that stands until somebody sleeps, no variables but those that are
/// set here, and a log that is kept.
class SdkTest : public testing::Test
{
protected:
    SdkTest()
    {
        MorvoConfigs::Change(
            [this](MorvoConfigs& configs)
            {
                configs = {};
                configs.appId = "fenwoble";
                configs.loggingConfig.logTo = LoggingOptions::SystemDiagnostics;
                configs.utcNowSource = [this] { return now.load(); };
                configs.sleep = [this](std::chrono::milliseconds time, std::stop_token) { Slept(time); };
                configs.environment = [this](const std::string& name)
                { return variables.contains(name) ? std::optional(variables.at(name)) : std::nullopt; };
            });
        MorvoConfigs::AddTraceListener("Morvo",
                                       {"test", [this](LoggerLevel, const std::string& line) { Logged(line); }});
        FallbackSettings::Reset();
    }
    ~SdkTest() override
    {
        MorvoConfigs::RemoveTraceListener("Morvo", "test");
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
        FallbackSettings::Reset();
    }

    void Pass(Duration time) { now = now.load() + time; }

    std::string LogText()
    {
        std::scoped_lock guard(_lock);
        return _log;
    }

    std::vector<std::chrono::milliseconds> Sleeps()
    {
        std::scoped_lock guard(_lock);
        return _sleeps;
    }

    /// The message of the failure, which must be of this kind; "nothing failed" when there is none.
    template<class Kind = std::exception, class Work>
    static std::string FailureOf(Work work)
    {
        try
        {
            work();
            return "nothing failed";
        }
        catch (const Kind& failure)
        {
            return failure.what();
        }
    }

    std::atomic<Instant> now{ConvertFromUnixEpochSeconds(1'709'622'000)}; // Tuesday, 5 March 2024, 07:00
    std::map<std::string, std::string> variables;

private:
    void Slept(std::chrono::milliseconds time)
    {
        std::scoped_lock guard(_lock);
        _sleeps.push_back(time);
        Pass(time);
    }

    void Logged(const std::string& line)
    {
        std::scoped_lock guard(_lock);
        _log += line + "\n";
    }

    std::mutex _lock;
    std::string _log;
    std::vector<std::chrono::milliseconds> _sleeps;
};
}
