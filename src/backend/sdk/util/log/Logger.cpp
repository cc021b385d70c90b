#include "backend/sdk/util/log/Logger.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/Failure.h"

#include <atomic>
#include <cstdio>

namespace Morvo
{
namespace
{
void WriteToConsole(const std::string& type, LoggerLevel level, const std::string& message)
{
    static std::atomic<std::int64_t> sequence = 0;
    static constexpr const char* levels[] = {"DEBUG", "INFO", "ERROR"};
    const std::string line = fmt::format("{} {}|{}|{}|{}\n", WithoutNamespace(type), ++sequence,
                                         FormatISO8601(CorrectedUtcNow()), levels[int(level)], message);
    std::fputs(line.c_str(), stdout);
}

/// Those of the class itself, else those of the nearest namespace around it that has some. The SDK's namespace is the
/// outermost, also for a service's client that lives elsewhere.
std::vector<TraceListener> ListenersOf(std::string source)
{
    while (true)
    {
        auto listeners = MorvoConfigs::TraceListeners(source);
        const std::size_t scope = source.rfind("::");
        if (!listeners.empty())
            return listeners;
        if (scope == source.npos)
            return MorvoConfigs::TraceListeners("Morvo");
        source.resize(scope);
    }
}
}

void Logger::Write(LoggerLevel level, const std::exception* failure, fmt::string_view text, fmt::format_args args) const
{
    const LoggingOptions logTo = MorvoConfigs::Snapshot()->loggingConfig.logTo;
    if (logTo == LoggingOptions::None || _declaringType.empty())
        return;
    const std::string message = fmt::vformat(text, args) + (failure ? " --> " + FailureText(*failure) : "");
    if (HasOption(logTo, LoggingOptions::Console))
        WriteToConsole(_declaringType, level, message);
    if (HasOption(logTo, LoggingOptions::SystemDiagnostics))
        for (const TraceListener& listener : ListenersOf(_declaringType))
            listener.write(level, message);
}

void Logger::Flush() const
{
    if (HasOption(MorvoConfigs::Snapshot()->loggingConfig.logTo, LoggingOptions::Console))
        std::fflush(stdout);
}
}
