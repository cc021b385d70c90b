#pragma once

#include "engine/core/OrderedMap.h"
#include "frame/save/SaveFiles.h"

#include <set>

/// A save file while the game runs: the text of each of its records as the last checkpoint knows it, which of them have
/// changed since, and which the file itself lacks.
class SavedFile
{
public:
    SavedFile() = default;
    /// `lacking` are the journal's keys of what `content` has and the file hasn't.
    SavedFile(Files::Path path, const Json& content, std::set<std::string> lacking);
    /// There is no file yet, nor will there be one until something changes.
    SavedFile(Files::Path path, const StateRecord& begun);

    /// The next checkpoint stores it as it is by then; none when it is gone.
    void RecordChanged(const std::string& member, const std::string& id, std::shared_ptr<const StateRecord> record);
    /// Any of a member's records may have changed, or gone.
    template<class Records>
    void AllChanged(const std::string& member, const Records& records)
    {
        for (const auto& [id, line] : _records[member])
            RecordChanged(member, id, nullptr);
        for (const auto& [id, record] : records)
            RecordChanged(member, fmt::format("{}", id), record);
    }
    /// Everything else in the file. `frame` has no records.
    void SetFrame(const StateRecord& frame);
    void NoteChanges();

    /// It is to be written, whether something changes or not.
    void SetDue() { _isDue = true; }
    bool IsDue() const { return _isDue || !_lacking.empty(); }
    SaveText Text() const;
    SaveFiles::File BeginWriting();
    void EndWriting(bool hasSucceeded);

private:
    struct Change
    {
        std::string member, id;
        std::shared_ptr<const StateRecord> record;
    };

    void Note(const std::string& key, SaveText::Line line);

    Files::Path _path;
    std::string _frame, _changedFrame;
    OrderedMap<std::string, OrderedMap<std::string, SaveText::Line>> _records;
    OrderedMap<std::string, Change> _changes; // by the journal's key
    std::set<std::string> _lacking, _inWriting;
    bool _isDue = false, _hasBegun = true;
};
