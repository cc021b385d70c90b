#pragma once

#include <chrono>
#include <fmt/format.h>
#include <string>
#include <string_view>

/// What one call took, for the log.
class RequestMetrics
{
public:
    explicit RequestMetrics(bool isEnabled) : isEnabled(isEnabled) {}

    template<class T>
    void Add(std::string_view name, const T& value)
    {
        if (isEnabled)
            text += fmt::format("{}{} = {}", text.empty() ? "" : ", ", name, value);
    }

    /// Adds the time that `work` takes, also when it fails.
    template<class Work>
    decltype(auto) Measure(std::string_view name, Work&& work)
    {
        struct Timer
        {
            RequestMetrics& metrics;
            std::string_view name;
            std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
            ~Timer()
            {
                const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
                metrics.Add(name, fmt::format("{:.1f} ms", time.count()));
            }
        } timer{*this, name};
        return work();
    }

    const bool isEnabled;
    std::string text;
};
