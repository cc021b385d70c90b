#pragma once

#include "engine/core/Files.h"
#include "engine/core/JsonReader.h"
#include "engine/core/StateRecord.h"

#include <exception>
#include <memory>
#include <string>
#include <vector>

/// The text of a save file in pieces, so that records which did not change need not be written down again.
struct SaveText
{
    using Line = std::shared_ptr<const std::string>; // a record and its id

    std::string frame; // all but the records, as JSON with empty members for them
    std::vector<std::pair<std::string, std::vector<Line>>> records; // by member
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

    static std::string Dump(const Json& json, int indentation = -1);
    static SaveText::Line LineOf(const std::string& id, const Json& record);
    static std::string Join(const SaveText& text);

    /// Writes each file and then its backup, up to the first failure. Each is the old or the new one at any moment.
    static Outcome Write(const std::vector<File>& files);

    /// `largestId` rises to the largest instance id in it, wherever that waits. `oddities` are what this version has no
    /// use for.
    static std::shared_ptr<StateRecord> ReadRecord(const Json& content, const std::string& source,
                                                   std::int64_t& largestId, std::vector<std::string>& oddities);

    static Files::Path BackupOf(const Files::Path& file) { return file.string() + ".bak"; }

    /// A name from outside that is a name, no path, and fits into a file's.
    static bool IsPlainName(const std::string& name);
};
