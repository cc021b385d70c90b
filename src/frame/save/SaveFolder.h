#pragma once

#include "frame/save/SaveFiles.h"
#include "frame/save/SaveRecords.h"

/// Where a save lies and how it is read. A broken file costs as little as it must: its backup takes its place, and the
/// file itself is kept for somebody who can mend it.
class SaveFolder
{
public:
    SaveFolder(Files::Path folder, std::string gameFile) : _folder(std::move(folder)), _gameFile(std::move(gameFile)) {}

    Files::Path GameFile() const { return _folder / _gameFile; }
    Files::Path LevelFile(const std::string& levelIdentifier) const;

    /// None when nothing of it can be read.
    std::shared_ptr<GameData> ReadGame() const;
    std::shared_ptr<LevelData> ReadLevel(const std::string& levelIdentifier) const;

    /// A new game begins in its place. The old files are kept, with the game state that belongs to them.
    void SetAside() const;

private:
    const Files::Path _folder;
    const std::string _gameFile;
};
