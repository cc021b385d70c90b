#pragma once

#include <future>
#include <string>
#include <vector>

namespace Morvo
{
struct ProcessStartInfo
{
    /// Looked for along PATH unless it has a slash.
    std::string fileName;
    /// Each reaches the program as it is; no shell reads them.
    std::vector<std::string> arguments;
};

struct ProcessExecutionResult
{
    /// 128 + the signal when one ended the program.
    int exitCode = 0;
    std::string standardOutput;
    std::string standardError;
};

/// Runs a program to its end. Throws IOException when it can't be started or writes without end.
ProcessExecutionResult RunProcess(const ProcessStartInfo& startInfo);
std::future<ProcessExecutionResult> RunProcessAsync(ProcessStartInfo startInfo);
}
