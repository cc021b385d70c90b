#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

/// A process that crashes can do next to nothing. It writes down a text that was made ready before, and its stack; the
/// next start makes a report of them.
class FatalSignals
{
public:
    struct LastWords
    {
        std::string text;
        int signal = 0;
        std::vector<std::string> stack;
    };

    /// An empty path: a crash leaves nothing.
    static void WriteTo(const std::filesystem::path& file);
    /// One line. One thread at a time.
    static void Prepare(std::string text);

    static std::optional<LastWords> Read(const std::filesystem::path& file);
};
