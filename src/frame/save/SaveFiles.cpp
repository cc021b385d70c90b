#include "frame/save/SaveFiles.h"

#include "engine/core/Types.h"

#include <charconv>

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

std::string Indented(const Json& json)
{
    return json.dump(1, ' ', false, Json::error_handler_t::replace);
}

/// An id is an item's "instanceID", or the key of a record, as of a pet.
void FindLargestId(const Json& json, std::int64_t& largest)
{
    constexpr std::int64_t beyondBelief = 1 << 30; // a damaged number must not use up all others
    if (json.is_array())
        for (const Json& element : json)
            FindLargestId(element, largest);
    if (!json.is_object())
        return;
    for (const auto& [key, value] : json.get_ref<const Json::object_t&>())
    {
        std::int64_t id = 0;
        if (value.is_object())
            std::from_chars(key.data(), key.data() + key.size(), id);
        else if (value.is_number_integer() && key == "instanceID")
            id = value.get<std::int64_t>();
        if (id < beyondBelief)
            largest = std::max(largest, id);
        FindLargestId(value, largest);
    }
}
}

SaveText SaveFiles::TextOf(const StateRecord& record)
{
    Json json;
    WriteObject(record, json);
    return {Indented(json), {}, {}};
}

SaveText SaveFiles::TextAround(const StateRecord& frame, std::string_view member)
{
    Json json;
    WriteObject(frame, json);
    json.erase(std::string(member)); // it goes to the end
    std::string head = Indented(json);
    head.resize(head.size() - std::string_view("\n}").size());
    return {head + fmt::format(",\n \"{}\": {{", member), {}, "\n }\n}"};
}

std::shared_ptr<const std::string> SaveFiles::LineOf(const std::string& key, const Json& record)
{
    return std::make_shared<const std::string>(
        fmt::format("  {}: {}", Json(key).dump(), record.dump(-1, ' ', false, Json::error_handler_t::replace)));
}

SaveFiles::Outcome SaveFiles::Write(const std::vector<File>& files)
{
    Outcome outcome;
    try
    {
        for (const File& file : files)
        {
            const std::string text = Join(file.text);
            Files::Write(file.path, text);
            Files::Write(BackupOf(file.path), text);
            ++outcome.written;
        }
    }
    catch (...)
    {
        outcome.failure = std::current_exception();
    }
    return outcome;
}

std::shared_ptr<StateRecord> SaveFiles::ReadRecord(const Files::Path& file, std::int64_t& largestId,
                                                   std::vector<std::string>& oddities)
{
    const auto text = Files::Read(file);
    if (!text)
        throw std::runtime_error("it can't be read");
    const Json json = JsonReader::Parse(*text);
    FindLargestId(json, largestId);
    JsonReader reader(JsonReader::Rules::Save, file.filename().string());
    std::shared_ptr<StateRecord> record;
    ReadJson(json, record, reader);
    oddities = reader.Oddities();
    return record;
}

bool SaveFiles::IsPlainName(const std::string& name)
{
    return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}
