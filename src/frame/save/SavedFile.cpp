/*
 * Holds a save file as lines of text while the game runs, so that a checkpoint gets only what
 * really differs. RecordChanged and SetFrame merely collect; NoteChanges turns this into text,
 * compares it with the known lines and notes the differences for the journal. Their keys wait in
 * _lacking until BeginWriting moves them to _inWriting and hands out the whole text. EndWriting
 * must follow, to clear them from the journal or put them back.
 */
#include "frame/save/SavedFile.h"

#include "backend/services/state/Checkpoint.h"
#include "engine/core/Types.h"
#include "frame/save/SaveJournal.h"

SavedFile::SavedFile(Files::Path path, const Json& content, std::set<std::string> lacking)
    : _path(std::move(path)), _lacking(std::move(lacking))
{
    Json frame;
    for (const auto& [member, value] : content.items())
    {
        // An object leaves only {} in the frame, and its entries become lines in _records.
        frame[member] = value.is_object() ? Json::object() : value;
        if (value.is_object())
            for (auto& records = _records[member]; const auto& [id, record] : value.items())
                records[id] = SaveFiles::LineOf(id, record);
    }
    _frame = SaveFiles::Dump(frame);
}

SavedFile::SavedFile(Files::Path path, const StateRecord& begun) : _path(std::move(path))
{
    SetFrame(begun);
    // SetFrame has just set this to true. It is taken back so that NoteChanges does nothing until
    // a real change comes.
    _hasBegun = false;
}

void SavedFile::RecordChanged(const std::string& member, const std::string& id,
                              std::shared_ptr<const StateRecord> record)
{
    _hasBegun = true;
    // A later change of the same record replaces the earlier one. AllChanged needs this: it enters
    // every known record as gone, then again those that still exist.
    _changes[SaveJournal::KeyOf(_path, member, id)] = {member, id, std::move(record)};
}

void SavedFile::SetFrame(const StateRecord& frame)
{
    Json json;
    WriteObject(frame, json);
    _changedFrame = SaveFiles::Dump(json);
    _hasBegun = true;
}

void SavedFile::NoteChanges()
{
    if (!_hasBegun)
        return;
    if (const std::string frame = std::exchange(_changedFrame, {}); !frame.empty() && frame != _frame)
    {
        // No known frame means no file yet. This note lets the journal stand alone until there is
        // one.
        if (_frame.empty())
            Checkpoint::Note(SaveJournal::table, SaveJournal::KeyOfNoText(_path),
                             std::make_shared<const std::string>());
        _frame = frame;
        // The outer braces are cut off, as LayOver puts them back.
        Note(SaveJournal::KeyOf(_path), std::make_shared<const std::string>(frame.substr(1, frame.size() - 2)));
    }
    for (const auto& [key, change] : std::exchange(_changes, {}))
    {
        auto& records = _records[change.member];
        const SaveText::Line* known = records.Get(change.id);
        if (!change.record)
        {
            // A record that came and went between two checkpoints was never known and leaves no
            // note.
            if (records.erase(change.id))
                Note(key, std::make_shared<const std::string>());
            continue;
        }
        Json json;
        WriteObject(*change.record, json);
        const SaveText::Line line = SaveFiles::LineOf(change.id, json);
        if (known && **known == *line)
            continue;
        records[change.id] = line;
        Note(key, line);
    }
}

void SavedFile::Note(const std::string& key, SaveText::Line line)
{
    _lacking.insert(key);
    Checkpoint::Note(SaveJournal::table, key, std::move(line));
}

SaveText SavedFile::Text() const
{
    SaveText text{_frame, {}};
    for (const auto& [member, records] : _records)
    {
        auto& lines = text.records.emplace_back(member, std::vector<SaveText::Line>()).second;
        lines.reserve(records.size());
        for (const auto& [id, line] : records)
            lines.push_back(line);
    }
    return text;
}

SaveFiles::File SavedFile::BeginWriting()
{
    _isDue = false;
    _inWriting = std::exchange(_lacking, {});
    return {_path, Text()};
}

void SavedFile::EndWriting(bool hasSucceeded)
{
    for (const std::string& key : std::exchange(_inWriting, {}))
        if (!hasSucceeded)
            _lacking.insert(key);
        else if (!_lacking.contains(key)) // or it has changed again meanwhile
            Checkpoint::Note(SaveJournal::table, key, nullptr);
    // A failed write stays due even if no key was lacking, as after SetDue. A SetDue made during
    // the writing is kept.
    _isDue |= !hasSucceeded;
}
