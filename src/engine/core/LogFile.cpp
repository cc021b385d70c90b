/*
 * Appends each log entry to a file whose size is bounded, through a listener that lives as long as
 * the LogFile.
 */
#include "engine/core/LogFile.h"

#include "engine/core/Log.h"

#include <fstream>
#include <mutex>

namespace
{
/// A log that can't be written is no reason to stop a game, so failures pass in silence.
class BoundedFile
{
public:
    BoundedFile(std::filesystem::path file, std::size_t limit) : _file(std::move(file)), _limit(limit)
    {
        std::error_code ignored;
        std::filesystem::create_directories(_file.parent_path(), ignored);
        // Looks at a link itself, not at its target. If what lies there can't be removed, the
        // stream stays closed and Append writes nothing.
        const auto lying = std::filesystem::symlink_status(_file, ignored);
        if (!std::filesystem::exists(lying) || std::filesystem::is_regular_file(lying) ||
            std::filesystem::remove(_file, ignored)) // a link could lead anywhere
            _stream.open(_file, std::ios::app | std::ios::ate);
    }

    void Append(const std::string& text)
    {
        std::scoped_lock guard(_lock);
        // Tested before writing, so the last entry may go past the limit. A closed stream gives -1
        // and never gets in here.
        if (_stream.tellp() >= std::streamoff(_limit))
        {
            std::error_code ignored;
            _stream.close();
            // Replaces an earlier ".old" file.
            std::filesystem::rename(_file, _file.string() + ".old", ignored);
            _stream.open(_file, std::ios::trunc);
        }
        _stream << text << std::flush;
    }

private:
    const std::filesystem::path _file;
    const std::size_t _limit;
    std::mutex _lock;
    std::ofstream _stream;
};
}

LogFile::LogFile(const std::filesystem::path& file, std::size_t limit)
    : _listening(Log::Listen([file = std::make_shared<BoundedFile>(file, limit)](const LogEntry& entry)
                             { file->Append(entry.ToText()); }))
{
    Log::printFrom.reset();
}

LogFile::~LogFile()
{
    // Printing resumes at Info, whatever was set before; `_listening` ends only after this.
    Log::printFrom = LogLevel::Info;
}
