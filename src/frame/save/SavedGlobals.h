#pragma once

#include "frame/save/SaveFiles.h"
#include "frame/save/SaveRecords.h"

#include <unordered_map>

/// The text of the main file, and of each record in it that has not changed since it was written down. Most saves are
/// about a level alone, and must not pay for what else is kept.
class SavedGlobals
{
public:
    void RecordChanged(const std::string& id) { _texts.erase(id); }
    /// What was last handed out has not reached the disk.
    void WritingFailed() { _written = {}; }

    /// None when it is what was handed out before.
    std::optional<SaveText> TextIfChanged(const GameData& game);

private:
    std::unordered_map<std::string, std::shared_ptr<const std::string>> _texts;
    SaveText _written;
};
