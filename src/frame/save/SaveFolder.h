#pragma once

#include "frame/save/SaveReading.h"
#include "frame/save/SaveRecords.h"

/// Where a save lies and how it is read. A broken file costs as little as it must: its backup takes its place, and the
/// file itself is set aside. Whatever can't be examined or set aside throws, and then nothing may be saved.
class SaveFolder
{
public:
    SaveFolder(Files::Path folder, std::string gameFile) : _folder(std::move(folder)), _gameFile(std::move(gameFile)) {}

    Files::Path GameFile() const { return _folder / _gameFile; }
    Files::Path GetLevelFilePath(const std::string& levelIdentifier) const;
    bool HasLevel(const std::string& levelIdentifier) const;
    /// The main file, the levels and all their backups.
    std::vector<Files::Path> AllFiles() const;

    /// One that can be continued goes before one of another version. None when nothing of it can be read.
    SaveReading<GameData> ReadGame(const std::function<bool(const GameData&)>& canBeContinued);
    SaveReading<LevelData> ReadLevel(const std::string& levelIdentifier);
    /// Of the instance ids in all that was read.
    std::int64_t LargestId() const { return _largestId; }

    /// A new game begins in its place. The old files are kept, with the game state that belongs to them.
    void SetAside() const;
    void SetLevelAside(const std::string& levelIdentifier) const;

private:
    SaveReading<GameData> ReadGameFile(const Files::Path& file, const SaveJournal& journal);
    SaveReading<LevelData> ReadLevelFile(const Files::Path& file, const SaveJournal& journal, bool isBackup);

    Files::Path _folder;
    std::string _gameFile;
    std::int64_t _largestId = 0;
};
