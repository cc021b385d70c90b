/*
 * Builds save files from prepared lines, writes them with a backup, and turns parsed JSON back
 * into records. LineOf makes the text of one record, Join sets such lines into the frame, and
 * Write stores the result between two calls to the journal.
 */
#include "frame/save/SaveFiles.h"

#include "engine/core/Types.h"
#include "frame/save/SaveJournal.h"

#include <charconv>

namespace
{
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
        // from_chars takes leading digits and leaves 0 when there are none: "42" gives 42, "items"
        // gives 0. Keys count only above an object, so a number under a numeric key is no id.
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

std::string SaveFiles::Dump(const Json& json, int indentation)
{
    // Invalid UTF-8 is replaced instead of throwing, so one bad string can't stop a save.
    return json.dump(indentation, ' ', false, Json::error_handler_t::replace);
}

std::string SaveFiles::Join(const SaveText& text)
{
    Json frame = Json::parse(text.frame);
    std::size_t size = 1000;
    for (const auto& [member, lines] : text.records)
    {
        // The frame may hold these members as empty ones; they would otherwise appear twice.
        frame.erase(member);
        for (const SaveText::Line& line : lines)
            size += line->size() + 4;
    }
    std::string whole = Dump(frame, 1);
    whole.reserve(whole.size() + size);
    // Cuts the closing brace so that members can follow: "{\n \"a\": 1\n}" becomes "{\n \"a\": 1".
    // The frame needs a member besides the records, since an empty object is dumped as "{}",
    // without the line break.
    whole.resize(whole.size() - std::string_view("\n}").size());
    for (const auto& [member, lines] : text.records)
    {
        whole += fmt::format(",\n \"{}\": {{", member);
        const char* separator = "\n  ";
        for (const SaveText::Line& line : lines)
        {
            whole += separator;
            whole += *line;
            separator = ",\n  ";
        }
        whole += "\n }";
    }
    return whole += "\n}";
}

SaveText::Line SaveFiles::LineOf(const std::string& id, const Json& record)
{
    return std::make_shared<const std::string>(Dump(id) + ": " + Dump(record));
}

SaveFiles::Outcome SaveFiles::Write(const std::vector<File>& files)
{
    Outcome outcome;
    try
    {
        for (const File& file : files)
        {
            const std::string text = Join(file.text);
            SaveJournal::WillWrite(file.path, text);
            Files::Write(file.path, text);
            Files::Write(BackupOf(file.path), text);
            SaveJournal::HasWritten(file.path, text);
            // Counted only after the backup too, so a file whose backup fails is reported as not
            // written.
            ++outcome.written;
        }
    }
    catch (...)
    {
        outcome.failure = std::current_exception();
    }
    return outcome;
}

std::shared_ptr<StateRecord> SaveFiles::ReadRecord(const Json& content, const std::string& source,
                                                   std::int64_t& largestId, std::vector<std::string>& oddities)
{
    FindLargestId(content, largestId);
    JsonReader reader(JsonReader::Rules::Save, source);
    std::shared_ptr<StateRecord> record;
    ReadJson(content, record, reader);
    oddities = reader.Oddities();
    return record;
}

bool SaveFiles::IsPlainName(const std::string& name)
{
    constexpr std::size_t longest = 100; // a file's has 255, with what is put before and behind
    // The length of 3 makes the null character part of the set; without it the string would end
    // before it. A name of 100 bytes passes, one of 101 doesn't.
    return !name.empty() && name.size() <= longest && name != "." && name != ".." &&
           name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}
