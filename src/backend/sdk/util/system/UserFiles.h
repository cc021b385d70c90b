#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace Morvo
{
// The small files in which a user keeps profiles and settings. Failures are IOExceptions.

/// What HOME says, else USERPROFILE.
std::optional<std::filesystem::path> HomeFolder();

/// What HOME says, else the folder that the system has on record for the user. May be empty.
std::filesystem::path UserProfileFolder();

/// None when there is no such file. One of more than four megabytes is a failure.
std::optional<std::string> ReadUserFile(const std::filesystem::path& file);

/// With all folders on the way. Those that it makes are open to their owner alone.
void CreatePrivateFolder(const std::filesystem::path& folder);

/// Only its owner can read the file, and it is the old one or the new one, never half of it.
void WritePrivateFile(const std::filesystem::path& file, std::string_view content);
}
