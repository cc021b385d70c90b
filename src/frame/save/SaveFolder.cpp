/*
 * Finds the files of one save by name, reads each together with its journal, and falls back to the
 * backup when the file itself is worth less. ReadGame and ReadLevel open one journal for both,
 * read the file at once and pass the backup on as a callback, so that it is read only when needed.
 * Each reading can raise _largestId, so LargestId knows only of what has been read so far. A file
 * that fails to be read is logged and comes back without a record, but what setting aside throws
 * goes on to the caller.
 */
#include "frame/save/SaveFolder.h"

#include "backend/services/state/DataStore.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Log.h"
#include "engine/core/Salvage.h"
#include "frame/save/ItemData.h"

namespace
{
void DropMissingItems(LevelData::Items& items)
{
    // The ids are gathered first, so that the map isn't changed while it is walked.
    std::vector<std::int64_t> missing;
    for (const auto& [id, item] : items)
        if (!item)
            missing.push_back(id);
    for (const std::int64_t id : missing)
        items.erase(id);
}

/// A file may be read and still have lost its board, by one wrong letter.
bool HasBoard(const LevelData& level)
{
    // Without a board a level is worth 1 in SaveReading::Choose, so a backup that has one goes
    // before it.
    return level.initialized && !level.items.empty();
}

/// A first start that was cut off leaves a database in which nobody has played.
bool HasGameState()
{
    // A copy counts by being there, the database only when its table has an entry.
    const std::string file = QSConfigs::DBFilePath.Value();
    return std::filesystem::exists(DataBase::CopyOf(file)) ||
           (std::filesystem::exists(DataBase::DBGlobalPath(file)) &&
            PersistentDictionary(file, DataStore::table).Count() > 0);
}
}

Files::Path SaveFolder::GetLevelFilePath(const std::string& levelIdentifier) const
{
    // With the game file "save" and the level "3" this is save_LVL_3.dat. AllFiles looks for the
    // same "_LVL_".
    return _folder / fmt::format("{}_LVL_{}.dat", _gameFile, levelIdentifier);
}

bool SaveFolder::HasLevel(const std::string& levelIdentifier) const
{
    // One of the three is enough. A level may be in the journal alone, before its file is first
    // written.
    const Files::Path file = GetLevelFilePath(levelIdentifier);
    return std::filesystem::exists(file) || std::filesystem::exists(SaveFiles::BackupOf(file)) ||
           SaveJournal(file).StandsAlone();
}

std::vector<Files::Path> SaveFolder::AllFiles() const
{
    std::vector<Files::Path> files;
    // A folder that doesn't exist yet gives an empty list. For "save" the loop takes save,
    // save.bak and save_LVL_3.dat.bak, but not save_LVL_3.dat.new.
    if (std::filesystem::exists(_folder))
        for (const auto& entry : std::filesystem::directory_iterator(_folder))
            if (const std::string name = entry.path().filename().string();
                (name == _gameFile || name == _gameFile + ".bak" || name.starts_with(_gameFile + "_LVL_")) &&
                name.find(".unreadable") == name.npos && !name.ends_with(".new"))
                files.push_back(entry.path());
    return files;
}

SaveReading<GameData> SaveFolder::ReadGame(const std::function<bool(const GameData&)>& canBeContinued)
{
    const SaveJournal journal(GameFile());
    const auto readBackup = [&] { return ReadGameFile(SaveFiles::BackupOf(GameFile()), journal); };
    return SaveReading<GameData>::Choose(ReadGameFile(GameFile(), journal), readBackup, canBeContinued);
}

SaveReading<GameData> SaveFolder::ReadGameFile(const Files::Path& file, const SaveJournal& journal)
{
    SaveReading<GameData> reading{file};
    // Nothing to read is no error here: the reading has no record and nothing is logged.
    if (!std::filesystem::exists(file) && !journal.StandsAlone())
        return reading;
    // The record is assigned last in Read, so a failure leaves it empty and Choose counts the
    // reading as 0.
    try
    {
        reading.Read(journal, _largestId);
        // Their names become paths.
        if (std::erase_if(reading.record->validLevelFiles, [](auto& level) { return !SaveFiles::IsPlainName(level); }))
            Log::Error("{} names levels that can't exist. They are left out.", file.string());
    }
    catch (const std::exception& failure)
    {
        Log::Error("Error reading save file {}: {}.", file.string(), failure.what());
    }
    return reading;
}

SaveReading<LevelData> SaveFolder::ReadLevel(const std::string& levelIdentifier)
{
    const Files::Path file = GetLevelFilePath(levelIdentifier);
    const SaveJournal journal(file);
    // This is only logged, because the backup may still have the level.
    if (!std::filesystem::exists(file) && !journal.StandsAlone())
        Log::Error("Level file {} not found for previously loaded level {}.", file.string(), levelIdentifier);
    const auto readBackup = [&] { return ReadLevelFile(SaveFiles::BackupOf(file), journal, true); };
    auto taken = SaveReading<LevelData>::Choose(ReadLevelFile(file, journal, false), readBackup, HasBoard);
    if (!taken.record)
        SetLevelAside(levelIdentifier);
    else if (!taken.record->initialized && !taken.record->items.empty()) // the first visit will clear them away
    {
        // This may be the backup by now: the copy is made of whichever file was chosen.
        Salvage::KeepCopy(taken.file);
        Salvage::NoteLoss();
    }
    return taken;
}

SaveReading<LevelData> SaveFolder::ReadLevelFile(const Files::Path& file, const SaveJournal& journal, bool isBackup)
{
    SaveReading<LevelData> reading{file};
    if (!std::filesystem::exists(file) && !journal.StandsAlone())
        return reading;
    try
    {
        reading.Read(journal, _largestId);
        // This must come before HasBoard is asked: a level whose items are all null is empty
        // afterwards and counts as one without a board.
        DropMissingItems(reading.record->items);
    }
    catch (const std::exception& failure)
    {
        if (isBackup)
            Log::Error("Error reading backup level file {}: {}", file.string(), failure.what());
        else
            Log::Error("Error reading level file {}: {}. Will try loading backup file.", file.string(), failure.what());
    }
    return reading;
}

void SaveFolder::SetAside() const
{
    // Both are looked up before anything is moved. Afterwards they would be gone from their
    // places, and no loss would be noted.
    const bool hadState = HasGameState();
    const std::vector<Files::Path> files = AllFiles();
    // The game state goes first: should the rest fail, no new game can come to stand on it.
    DataBase::SetAside(QSConfigs::DBFilePath.Value());
    for (const Files::Path& file : files)
        Salvage::SetAside(file);
    if (hadState || !files.empty())
        Salvage::NoteLoss();
}

void SaveFolder::SetLevelAside(const std::string& levelIdentifier) const
{
    Salvage::SetAside(GetLevelFilePath(levelIdentifier));
    Salvage::SetAside(SaveFiles::BackupOf(GetLevelFilePath(levelIdentifier)));
    Salvage::NoteLoss();
}
