#pragma once

#include "engine/core/Files.h"
#include "engine/core/JsonReader.h"

#include <set>

/// What a save file doesn't hold yet. The changed records of the boards are stored together with the game state, in a
/// table of its database, and leave it when the file and its backup have them. A file that was restored or begun anew
/// gets nothing of another's: the table knows by their checksums over which texts it may be laid.
class SaveJournal
{
public:
    using Text = std::optional<std::string>; // of a file; none while there is no file

    static constexpr const char* table = "SaveJournal";
    /// Of a record, by the member of the file in which it stands and its id there. Without them, of the file's frame.
    static std::string KeyOf(const Files::Path& file, const std::string& member = {}, const std::string& id = {});
    /// Of the note that it belongs to a file which doesn't exist yet.
    static std::string KeyOfNoText(const Files::Path& file);

    /// Reads what there is for this file. Its backup has the same journal.
    explicit SaveJournal(const Files::Path& file);

    bool BelongsTo(const Text& text) const { return _texts.contains(Checksum(text)); }
    /// There is no file yet, and still something to read.
    bool StandsAlone() const { return BelongsTo({}) && !_records.empty(); }
    /// What the file holds by now. Throws when that can't be told.
    std::shared_ptr<const Json> Complete(const Text& text) const;
    /// The keys of what was laid over this text, which is the file's from now on. Those of another text are dropped.
    std::set<std::string> Take(const Text& text);

    /// It belongs to the new text, too, before a file is written, and to no other when file and backup are.
    static void WillWrite(const Files::Path& file, const std::string& text);
    static void HasWritten(const Files::Path& file, const std::string& text);
    /// When other boards or another game state come.
    static void Clear();

private:
    static std::string Checksum(const Text& text);
    void LayOver(Json& content) const;

    std::string _file;
    std::vector<std::pair<std::string, std::string>> _records; // by key
    std::set<std::string> _texts;
};
