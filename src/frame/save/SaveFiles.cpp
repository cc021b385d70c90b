#include "frame/save/SaveFiles.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"

#include <future>

namespace
{
std::string Join(const SaveText& text)
{
    std::size_t size = text.head.size() + text.tail.size();
    for (const auto& record : text.records)
        size += record->size() + 2;
    std::string whole;
    whole.reserve(size);
    whole = text.head;
    const char* separator = "\n";
    for (const auto& record : text.records)
    {
        whole += separator;
        whole += *record;
        separator = ",\n";
    }
    return whole += text.tail;
}
}

SaveText SaveFiles::TextOf(const StateRecord& record)
{
    Json json;
    WriteObject(record, json);
    return {json.dump(1, ' ', false, Json::error_handler_t::replace), {}, {}};
}

SaveFiles::Outcome SaveFiles::Write(const std::vector<File>& files)
{
    Outcome outcome;
    try
    {
        for (const File& file : files)
        {
            const std::string text = Join(file.text);
            // Side by side they wait for the disk only once.
            auto backup = std::async(std::launch::async, [&] { Files::Write(BackupOf(file.path), text); });
            Files::Write(file.path, text);
            backup.get();
            ++outcome.written;
        }
    }
    catch (...)
    {
        outcome.failure = std::current_exception();
    }
    return outcome;
}

std::shared_ptr<StateRecord> SaveFiles::ReadRecord(const Files::Path& file)
{
    const auto text = Files::Read(file);
    if (!text)
        throw std::runtime_error("it can't be read");
    return FromJson<std::shared_ptr<StateRecord>>(JsonReader::Parse(*text), JsonReader::Rules::Save,
                                                  file.filename().string());
}

void SaveFiles::SetAside(const Files::Path& file, const Files::Path& folder)
{
    std::error_code failure;
    const auto written = std::filesystem::last_write_time(file, failure);
    if (failure)
        return;
    const auto moment = std::chrono::file_clock::to_sys(written).time_since_epoch();
    const auto mark = std::chrono::duration_cast<std::chrono::seconds>(moment).count(); // the same file is kept once
    const Files::Path copy = folder / fmt::format("{}.unreadable-{}", file.filename().string(), mark);
    if (std::filesystem::copy_file(file, copy, std::filesystem::copy_options::skip_existing, failure))
        Log::Warning("{} can't be used. A copy is kept as {}.", file.string(), copy.filename().string());
}

bool SaveFiles::IsPlainName(const std::string& name)
{
    return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}
