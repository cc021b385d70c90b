#pragma once

#include "engine/core/Log.h"

#include <mutex>
#include <string>
#include <vector>

/// Hears what is logged while it lives: warnings and worse, unless it is told another level.
class Logged
{
public:
    Logged() = default;
    explicit Logged(LogLevel from) : _from(from) {}

    bool Has(std::string_view part) const { return Count(part) > 0; }
    int Count(std::string_view part = {}) const
    {
        std::scoped_lock guard(_lock);
        return int(std::count_if(_lines.begin(), _lines.end(),
                                 [&](const std::string& line) { return line.find(part) != line.npos; }));
    }

    /// Everything, so that a test that wants silence shows what broke it.
    std::string Text() const
    {
        std::scoped_lock guard(_lock);
        return fmt::format("{}", fmt::join(_lines, "\n"));
    }

private:
    const LogLevel _from = LogLevel::Warning;
    mutable std::mutex _lock;
    std::vector<std::string> _lines;
    std::shared_ptr<void> _listening = Log::Listen(
        [this](const LogEntry& entry)
        {
            std::scoped_lock guard(_lock);
            if (entry.level >= _from)
                _lines.push_back(entry.message);
        });
};
