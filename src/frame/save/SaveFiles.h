#pragma once

#include "engine/core/Files.h"
#include "engine/core/StateRecord.h"

#include <exception>
#include <memory>
#include <string>
#include <vector>

/// The text of a save file in pieces, so that records which did not change need not be written down again.
struct SaveText
{
    std::string head;
    std::vector<std::shared_ptr<const std::string>> records; // one a line
    std::string tail;
};

/// Reads and writes the files of the local save. A file holds one record as JSON. Any thread.
class SaveFiles
{
public:
    struct File
    {
        Files::Path path;
        SaveText text;
    };
    struct Outcome
    {
        std::size_t written = 0;
        std::exception_ptr failure;
    };

    static SaveText TextOf(const StateRecord& record);
    /// With a gap for the records of this member, which comes last.
    static SaveText TextAround(const StateRecord& frame, std::string_view member);
    static std::shared_ptr<const std::string> LineOf(const std::string& key, const nlohmann::ordered_json& record);

    /// Writes each file and then its backup, up to the first failure. Each is the old or the new one at any moment.
    static Outcome Write(const std::vector<File>& files);

    /// Throws a std::runtime_error when the file can't be read or holds something else. `largestId` rises to the
    /// largest instance id in it, wherever that waits. `oddities` are what this version has no use for.
    template<class Record>
    static std::shared_ptr<Record> Read(const Files::Path& file, std::int64_t& largestId,
                                        std::vector<std::string>& oddities)
    {
        if (auto record = std::dynamic_pointer_cast<Record>(ReadRecord(file, largestId, oddities)))
            return record;
        throw std::runtime_error("it holds a record of another type");
    }

    static Files::Path BackupOf(const Files::Path& file) { return file.string() + ".bak"; }

    /// A name from outside that is a name and no path.
    static bool IsPlainName(const std::string& name);

private:
    static std::shared_ptr<StateRecord> ReadRecord(const Files::Path& file, std::int64_t& largestId,
                                                   std::vector<std::string>& oddities);
};
