#pragma once

#include "engine/core/Salvage.h"
#include "frame/save/SaveFiles.h"
#include "frame/save/SaveJournal.h"

#include <functional>

/// One of the two files that hold the same record, as it was read.
template<class Record>
struct SaveReading
{
    Files::Path file;
    SaveJournal::Text text = {};              // of the file itself
    std::shared_ptr<const Json> content = {}; // with what came later
    std::shared_ptr<Record> record = {};      // none when it can't be read
    std::vector<std::string> oddities = {};   // what this version has no use for
    bool isMended = false;                    // the two files differ now

    /// Throws a std::runtime_error when the file can't be read or holds something else. `largestId` rises to the
    /// largest instance id in it, wherever that waits.
    void Read(const SaveJournal& journal, std::int64_t& largestId)
    {
        text = Files::Read(file);
        content = journal.Complete(text);
        record = std::dynamic_pointer_cast<Record>(
            SaveFiles::ReadRecord(*content, file.filename().string(), largestId, oddities));
        if (!record)
            throw std::runtime_error("it holds a record of another type");
    }

    /// The file holds unless its backup is worth more; then it is set aside. After an update both are odd alike. Where
    /// another oddity remains, somebody's state begins anew: a copy is kept, and the player hears of it.
    static SaveReading Choose(SaveReading file, const std::function<SaveReading()>& readBackup,
                              const std::function<bool(const Record&)>& isUsable)
    {
        const auto worth = [&](const SaveReading& one) {
            return !one.record ? 0 : !isUsable(*one.record) ? 1 : !one.oddities.empty() ? 2 : 3;
        };
        if (worth(file) == 3)
            return file;
        SaveReading backup = readBackup();
        const bool areAlike = file.oddities == backup.oddities;
        const bool takesBackup = worth(backup) > worth(file);
        if (takesBackup)
            Salvage::SetAside(file.file);
        SaveReading& taken = takesBackup ? backup : file;
        const bool losesState = !taken.oddities.empty() && !areAlike;
        if (losesState)
        {
            Salvage::KeepCopy(taken.file);
            Salvage::NoteLoss();
        }
        taken.isMended = takesBackup || losesState;
        return std::move(taken);
    }
};
