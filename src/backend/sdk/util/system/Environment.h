#pragma once

#include <chrono>
#include <optional>
#include <stop_token>
#include <string>

namespace Morvo
{
// What the SDK asks of its process. Both go through MorvoConfigs, where tests replace them.

/// None when it isn't set; it may be set and empty.
std::optional<std::string> GetEnvironmentVariable(const std::string& name);

/// Blocks the thread. Throws OperationCanceledException when it is stopped.
void Sleep(std::chrono::milliseconds time, std::stop_token stop = {});

// What the two do unless they are replaced.
std::optional<std::string> ReadProcessEnvironment(const std::string& name);
void SleepInRealTime(std::chrono::milliseconds time, std::stop_token stop);
}
