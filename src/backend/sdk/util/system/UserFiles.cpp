/*
 * Finds the user's home folder and reads and writes small files there. WritePrivateFile first
 * makes the missing folders through CreatePrivateFolder, then writes a temporary file and renames
 * it over the target, so a reader meets either the old content or the new. System errors are
 * turned into exceptions by FailOnFile.
 */
#include "backend/sdk/util/system/UserFiles.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/system/Environment.h"

#include <fmt/format.h>
#include <fstream>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Morvo
{
namespace
{
[[noreturn]] void FailOnFile(const std::filesystem::path& path, int error)
{
    throw IOException(fmt::format("{}: {}", path.string(), std::generic_category().message(error)));
}
}

std::optional<std::filesystem::path> HomeFolder()
{
    for (const char* name : {"HOME", "USERPROFILE"})
        if (const std::string folder = GetEnvironmentVariable(name).value_or(""); !folder.empty())
            return folder;
    return {};
}

std::filesystem::path UserProfileFolder()
{
    if (const std::string home = GetEnvironmentVariable("HOME").value_or(""); !home.empty())
        return home;
    passwd record{}, *found = nullptr;
    // The record points into this buffer, so the folder is copied into the result before
    // returning.
    char texts[16384];
    getpwuid_r(getuid(), &record, texts, sizeof texts, &found);
    return found ? found->pw_dir : "";
}

std::optional<std::string> ReadUserFile(const std::filesystem::path& file)
{
    constexpr std::size_t largest = 4 << 20;
    // A folder of that name also gives none.
    if (std::error_code absent; !std::filesystem::is_regular_file(file, absent))
        return {};
    std::ifstream source(file, std::ios::binary);
    if (!source)
        FailOnFile(file, errno);
    std::string content;
    // The last block is usually short and makes read fail, so the count decides and not the state
    // of the stream.
    for (char block[8192]; source.read(block, sizeof block).gcount() > 0;)
        if (content.append(block, std::size_t(source.gcount())).size() > largest)
            FailOnFile(file, EFBIG);
    if (source.bad())
        FailOnFile(file, EIO);
    return content;
}

void CreatePrivateFolder(const std::filesystem::path& folder)
{
    if (std::error_code absent; folder.empty() || std::filesystem::is_directory(folder, absent))
        return;
    // Parents come first; the recursion stops at an existing folder or an empty path.
    CreatePrivateFolder(folder.parent_path());
    if (mkdir(folder.c_str(), 0700) == 0)
        return;
    // Kept, as the check below may change errno. Another process may have made the folder in the
    // meantime, which is no failure.
    const int error = errno;
    if (std::error_code absent; !std::filesystem::is_directory(folder, absent))
        FailOnFile(folder, error);
}

void WritePrivateFile(const std::filesystem::path& file, std::string_view content)
{
    CreatePrivateFolder(file.parent_path());
    std::error_code isNew;
    // Follows symbolic links, so that the rename replaces the file they lead to and not the link.
    // For a file that doesn't exist yet, the given path is used.
    const std::filesystem::path linked = std::filesystem::canonical(file, isNew);
    const std::filesystem::path& target = isNew ? file : linked;

    // In the same folder, because rename can't cross file systems. mkstemp fills in the X's and
    // opens the file to its owner alone.
    std::string beside = target.string() + ".XXXXXX";
    const int descriptor = mkstemp(beside.data());
    if (descriptor < 0)
        FailOnFile(file, errno);
    errno = ENOSPC; // the reason of a short write
    // Each step needs the one before it: the content is on disk before the name points to it.
    const bool isWritten = write(descriptor, content.data(), content.size()) == ssize_t(content.size()) &&
                           fsync(descriptor) == 0 && rename(beside.c_str(), target.c_str()) == 0;
    // Saved before close and unlink can change it.
    const int error = errno;
    close(descriptor);
    if (isWritten)
        return;
    unlink(beside.c_str());
    FailOnFile(file, error);
}
}
