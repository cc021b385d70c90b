/*
 * Reads environment variables and sleeps, either through the functions in the current MorvoConfigs
 * snapshot or directly through the system.
 */
#include "backend/sdk/util/system/Environment.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/Failure.h"

#include <condition_variable>
#include <cstdlib>

namespace Morvo
{
std::optional<std::string> GetEnvironmentVariable(const std::string& name)
{
    return MorvoConfigs::Snapshot()->environment(name);
}

void Sleep(std::chrono::milliseconds time, std::stop_token stop)
{
    MorvoConfigs::Snapshot()->sleep(time, std::move(stop));
}

std::optional<std::string> ReadProcessEnvironment(const std::string& name)
{
    const char* value = std::getenv(name.c_str());
    return value ? std::optional<std::string>(value) : std::nullopt;
}

void SleepInRealTime(std::chrono::milliseconds time, std::stop_token stop)
{
    std::mutex lock;
    std::unique_lock guard(lock);
    std::condition_variable_any stopped;
    // The condition is never true, so a spurious wake-up doesn't cut the sleep short; only the
    // time or a stop request ends it. The check below tells these two apart.
    stopped.wait_for(guard, stop, time, [] { return false; });
    if (stop.stop_requested())
        throw OperationCanceledException();
}
}
