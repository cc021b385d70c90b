#pragma once

#include <fmt/format.h>
#include <functional>
#include <memory>
#include <optional>
#include <string>

enum class LogLevel
{
    Info,
    Warning,
    Error,
    Exception
};

struct LogEntry
{
    LogLevel level;
    std::string message;
    std::string stackTrace; // for errors and exceptions

    /// As it is printed, with the end of its line.
    std::string ToText() const;
};

/// The engine log. Any thread may write; a listener hears each line on the thread that wrote it.
class Log
{
public:
    using Listener = std::function<void(const LogEntry&)>;

    static void Write(LogLevel level, std::string message);

    template<class... Args>
    static void Info(fmt::format_string<Args...> text, Args&&... args)
    {
        Write(LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
    }
    template<class... Args>
    static void Warning(fmt::format_string<Args...> text, Args&&... args)
    {
        Write(LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
    }
    template<class... Args>
    static void Error(fmt::format_string<Args...> text, Args&&... args)
    {
        Write(LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
    }

    /// An error in what designers write. It names its place: the calls that came across it would only bury that.
    template<class... Args>
    static void Mistake(fmt::format_string<Args...> text, Args&&... args)
    {
        WriteMistake(fmt::format(text, std::forward<Args>(args)...));
    }

    /// Logs the exception that is being handled, with the stack at which it was thrown. Call it in a catch block.
    static void CurrentException(const std::string& where);

    /// Hears every line for as long as the returned handle lives.
    [[nodiscard]] static std::shared_ptr<void> Listen(Listener listener);

    /// Lines below this level are not printed; without one, none is. Listeners hear them all.
    static inline std::optional<LogLevel> printFrom = LogLevel::Info;

private:
    static void WriteMistake(std::string message);
};

/// Runs one piece of game code; a failure is logged and goes no further.
template<class Function>
void Guarded(const char* where, Function&& function)
{
    try
    {
        function();
    }
    catch (...)
    {
        Log::CurrentException(where);
    }
}
