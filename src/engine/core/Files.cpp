/*
 * Reads and writes whole files and settles the data folder on first use. Write fills a neighboring
 * file and renames it over the target, so that the old content stays until the new is complete.
 * Read answers a file system failure with no value, while Write throws.
 */
#include "engine/core/Files.h"

#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace
{
Files::Path dataFolder;

// Call it right after the failed call, while errno still belongs to that.
[[noreturn]] void Fail(const std::string& what)
{
    throw std::system_error(errno, std::generic_category(), what);
}

class Descriptor
{
public:
    Descriptor(const Files::Path& path, int flags, mode_t mode = 0)
        : _number(open(path.c_str(), flags | O_CLOEXEC, mode))
    {
        if (_number < 0)
            Fail(path.string());
    }
    ~Descriptor() { close(_number); }
    operator int() const { return _number; }

private:
    int _number;
};

void WriteAll(int file, std::string_view content, const std::string& name)
{
    while (!content.empty())
    {
        // It may take only a part; the rest goes in the next round.
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written < 0)
            Fail(name);
        content.remove_prefix(std::size_t(written));
    }
}
}

const Files::Path& Files::DataFolder()
{
    if (dataFolder.empty())
    {
        // An empty variable counts as unset; then .local/share under HOME is used, or under /tmp
        // without a HOME.
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        SetDataFolder((data && *data ? Path(data) : Path(home ? home : "/tmp") / ".local/share") / "fenwoble");
    }
    return dataFolder;
}

void Files::SetDataFolder(Path folder)
{
    std::filesystem::create_directories(folder);
    dataFolder = std::move(folder);
}

// Goes down `name` part by part and removes a symbolic link where it meets one. It creates
// nothing, so the folder returned may not exist yet.
Files::Path Files::OwnFolder(const Path& name, Path above)
{
    for (const Path& part : name)
        if (std::filesystem::is_symlink(above /= part))
            std::filesystem::remove(above);
    return above;
}

std::optional<std::string> Files::Read(const Path& file, std::uintmax_t limit)
{
    std::error_code failure;
    if (!std::filesystem::is_regular_file(file, failure) || std::filesystem::file_size(file, failure) > limit ||
        failure)
        return {};
    try
    {
        const Descriptor source(file, O_RDONLY);
        std::string content;
        char block[65536];
        while (true)
        {
            const ssize_t count = read(source, block, sizeof block);
            if (count < 0 && errno == EINTR)
                continue;
            // The file may have grown since its size was asked. This check comes before the return
            // below, so content over the limit isn't handed out.
            if (count < 0 || content.size() > limit)
                return {};
            if (count == 0)
                return content;
            content.append(block, std::size_t(count));
        }
    }
    catch (const std::system_error&)
    {
        return {};
    }
}

void Files::Write(const Path& file, std::string_view content, bool secret)
{
    std::filesystem::create_directories(file.parent_path());
    const Path beside = file.string() + ".new";
    try
    {
        unlink(beside.c_str()); // a link there could lead anywhere
        // The file is always a new one, so the mode holds from its first byte.
        const Descriptor target(beside, O_WRONLY | O_CREAT | O_EXCL, secret ? 0600 : 0644);
        WriteAll(target, content, beside);
        // The data must be on the disk before the rename, or a crash could leave the final name on
        // an incomplete file.
        if (fsync(target) != 0)
            Fail(beside);
        if (rename(beside.c_str(), file.c_str()) != 0)
            Fail(file);
    }
    catch (...)
    {
        unlink(beside.c_str());
        throw;
    }
}

std::int64_t Files::FreeMegabytes(const Path& folder)
{
    std::error_code failure;
    const auto space = std::filesystem::space(folder, failure);
    // Bytes to units of 2^20, rounded down: 5,000,000,000 give 4768.
    return failure ? 0 : std::int64_t(space.available >> 20);
}
