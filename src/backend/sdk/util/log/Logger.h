#pragma once

#include "backend/sdk/util/text/TypeName.h"

#include <exception>
#include <fmt/format.h>
#include <string>

namespace Morvo
{
enum class LoggerLevel
{
    Debug,
    Info,
    Error
};

/// Writes for one class to where MorvoConfigs says at that moment; by default that is nowhere. Any thread may use it.
class Logger
{
public:
    /// `declaringType` is a full name, "Morvo::RetryHandler".
    explicit Logger(std::string declaringType) : _declaringType(std::move(declaringType)) {}

    template<class Type>
    static Logger GetLogger()
    {
        return GetLogger(typeid(Type));
    }
    static Logger GetLogger(const std::type_info& type) { return Logger(FullTypeName(type)); }
    /// For the functions that belong to no class.
    static Logger OfUtilities() { return Logger("Morvo::MorvoSDKUtils"); }
    /// Never writes.
    static Logger EmptyLogger() { return Logger(""); }

    template<class... Args>
    void InfoFormat(fmt::format_string<Args...> text, Args&&... args) const
    {
        Write(LoggerLevel::Info, nullptr, text, fmt::make_format_args(args...));
    }
    template<class... Args>
    void DebugFormat(fmt::format_string<Args...> text, Args&&... args) const
    {
        Write(LoggerLevel::Debug, nullptr, text, fmt::make_format_args(args...));
    }
    template<class... Args>
    void Debug(const std::exception& failure, fmt::format_string<Args...> text, Args&&... args) const
    {
        Write(LoggerLevel::Debug, &failure, text, fmt::make_format_args(args...));
    }
    template<class... Args>
    void Error(const std::exception& failure, fmt::format_string<Args...> text, Args&&... args) const
    {
        Write(LoggerLevel::Error, &failure, text, fmt::make_format_args(args...));
    }
    template<class... Args>
    void Error(fmt::format_string<Args...> text, Args&&... args) const
    {
        Write(LoggerLevel::Error, nullptr, text, fmt::make_format_args(args...));
    }

    void Flush() const;

private:
    void Write(LoggerLevel level, const std::exception* failure, fmt::string_view text, fmt::format_args args) const;

    std::string _declaringType;
};
}
