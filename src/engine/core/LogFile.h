#pragma once

#include <filesystem>
#include <memory>

/// Writes the log to a file instead of the terminal, for as long as it lives. A full file becomes the one with ".old"
/// behind its name, so that both together never hold much more than twice the limit.
class LogFile
{
public:
    explicit LogFile(const std::filesystem::path& file, std::size_t limit = 512 << 10);
    ~LogFile();
    LogFile(const LogFile&) = delete;

private:
    std::shared_ptr<void> _listening;
};
