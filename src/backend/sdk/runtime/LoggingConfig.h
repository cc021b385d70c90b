#pragma once

#include "backend/sdk/runtime/ConfigValues.h"
#include "backend/sdk/util/log/Logger.h"

#include <functional>

namespace Morvo
{
class RequestMetrics;

/// Where the SDK's log goes; flags.
enum class LoggingOptions
{
    None = 0,
    /// No such library is known here: it hears nothing.
    ExternalLibrary = 1,
    /// The trace listeners of MorvoConfigs.
    SystemDiagnostics = 2,
    Console = 16
};
BOOST_DESCRIBE_ENUM(LoggingOptions, None, ExternalLibrary, SystemDiagnostics, Console)

constexpr LoggingOptions operator|(LoggingOptions a, LoggingOptions b)
{
    return LoggingOptions(int(a) | int(b));
}

constexpr bool HasOption(LoggingOptions options, LoggingOptions option)
{
    return int(options) & int(option);
}

enum class ResponseLoggingOption
{
    Never,
    OnError,
    Always
};
BOOST_DESCRIBE_ENUM(ResponseLoggingOption, Never, OnError, Always)

enum class LogMetricsFormatOption
{
    Standard,
    JSON
};

struct LoggingConfig
{
    LoggingOptions logTo = GetConfigEnum<LoggingOptions>(ConfigKeys::loggingKey);
    ResponseLoggingOption logResponses = GetConfigEnum<ResponseLoggingOption>(ConfigKeys::responseLoggingKey);
    int logResponsesSizeLimit = 1024;
    bool logMetrics = GetConfigBool(ConfigKeys::logMetricsKey, false);
    LogMetricsFormatOption logMetricsFormat = LogMetricsFormatOption::Standard;
    /// Takes the place of both formats.
    std::function<std::string(const RequestMetrics&)> logMetricsCustomFormatter;
};

struct TraceListener
{
    std::string name;
    /// Called on the thread that logs.
    std::function<void(LoggerLevel, const std::string& message)> write;
};
}
