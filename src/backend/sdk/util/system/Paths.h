#pragma once

#include <string_view>

namespace Morvo
{
// Paths as texts. Profiles travel between machines, so the forms of other systems are known here too.

constexpr bool IsWindows()
{
#ifdef _WIN32
    return true;
#else
    return false;
#endif
}

constexpr bool IsWindowsDirectorySeparator(char c)
{
    return c == '/' || c == '\\';
}

constexpr bool IsPathSeparator(char c)
{
    return IsWindowsDirectorySeparator(c) || c == ':';
}

constexpr bool IsValidWindowsDriveChar(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

constexpr bool IsPartiallyQualifiedForWindows(std::string_view path)
{
    if (path.size() < 2)
        return true;
    if (IsWindowsDirectorySeparator(path[0]))
        return path[1] != '?' && !IsWindowsDirectorySeparator(path[1]);
    return path.size() < 3 || !IsValidWindowsDriveChar(path[0]) || path[1] != ':' ||
           !IsWindowsDirectorySeparator(path[2]);
}

constexpr bool IsAbsolutePath(std::string_view path)
{
    return IsWindows() ? !IsPartiallyQualifiedForWindows(path) : path.starts_with('/');
}

/// With its dot; empty when there is none.
constexpr std::string_view GetExtension(std::string_view path)
{
    for (std::size_t at = path.size(); at-- > 0 && !IsPathSeparator(path[at]);)
        if (path[at] == '.')
            return at + 1 == path.size() ? std::string_view() : path.substr(at);
    return {};
}
}
