#pragma once

#include "engine/core/Task.h"

#include <string>
#include <variant>

/// An outside service that counts a few named events, beside the game's own collector.
class IAnalyticsPlatform
{
public:
    struct Parameter
    {
        std::string name;
        std::variant<std::string, std::int64_t, double> value;

        bool operator==(const Parameter&) const = default;
    };
    using Parameters = std::vector<Parameter>;

    static constexpr const char* available = "Available";

    virtual ~IAnalyticsPlatform() = default;

    /// Gives the name of its status. Only when that is `available` can it be used.
    virtual Task<std::string> CheckAndFixDependencies() = 0;
    virtual void EnableCollection() = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
};
