/*
 * Copies, resets and replaces the local save. A copy lies in the same directory as the running
 * save, under another name. Loading one puts its files in place of the running save's, then
 * restarts the engine so that everything is read afresh. Before files are replaced, pending writes
 * are finished and saving is disabled, so that the state still in memory doesn't overwrite them.
 */
#include "backend/services/state/Checkpoint.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Preferences.h"
#include "engine/core/Types.h"
#include "engine/scene/Scene.h"
#include "frame/save/ManualSaveAsset.h"
#include "frame/save/PersistenceManager.h"

// What developers do with saves.

REGISTER_TYPE(ManualSaveAsset)

bool PersistenceManager::DoSave(const std::string& file)
{
    if (!SaveFiles::IsPlainName(file))
    {
        Log::Error("{} is no name for a save.", file);
        return false;
    }
    // The running save's own name takes the regular way of saving.
    if (file == gameDataFile)
    {
        DoSave();
        return std::ranges::none_of(AllFiles(), &SavedFile::IsDue); // what could not be written stays so
    }
    LoadOrCreateDataIfNecessary();
    // Comes before any text is taken, so that the copy includes what the checkpoint records.
    Checkpoint::Take();
    const SaveFolder copy(GameDataDirectoryPath(), file);
    std::vector<SaveFiles::File> files;
    // Loops over a copy of the set, so that nothing OpenLevel does to the original can disturb the
    // loop.
    for (const std::string& level : std::set(ValidLevels()))
        files.push_back({copy.GetLevelFilePath(level), OpenLevel(level).File.Text()});
    files.push_back({copy.GameFile(), _file.Text()});
    const auto outcome = SaveFiles::Write(files);
    if (outcome.failure)
        _alerts.SaveFailed(outcome.failure);
    return !outcome.failure;
}

void PersistenceManager::ResetGameState()
{
    FinishWriting();
    // The paths are collected first because removing files during the iteration could upset it.
    std::vector<Files::Path> files;
    for (const auto& entry : std::filesystem::directory_iterator(GameDataDirectoryPath()))
        if (const std::string name = entry.path().filename().string();
            name.find(gameDataFile) != name.npos || name.find(oldGameDataFile) != name.npos)
            files.push_back(entry.path());
    for (const Files::Path& file : files)
        std::filesystem::remove(file);
    Files::Write(ResetMarkPath(), "");
    SaveJournal::Clear();
    // Stays set after the return: the old state is still in memory until the engine restarts.
    disableSaving = true;
    Preferences::Clear();
}

void PersistenceManager::LoadManualSave(const ManualSaveAsset& asset)
{
    // Must come first, as it deletes the files that are written next. Levels whose names can't
    // serve as file names are skipped.
    ResetGameState();
    Files::Write(GameDataFilePath(), asset.mainData);
    for (const auto& [level, data] : asset.levelData)
        if (SaveFiles::IsPlainName(level))
            Files::Write(Folder().GetLevelFilePath(level), data);
    Reload();
}

void PersistenceManager::LoadManualSave(const std::string& file)
{
    // The running save can't be loaded over itself.
    if (!SaveFiles::IsPlainName(file) || file == gameDataFile)
        return Log::Error("{} is no save that could be loaded.", file);
    // All of it is read before anything is replaced.
    const SaveFolder copy(GameDataDirectoryPath(), file);
    std::map<Files::Path, std::string> files;
    try
    {
        // Read needs a place for the largest id, but the value isn't used here.
        std::int64_t largestId = 0;
        SaveReading<GameData> main{copy.GameFile()};
        // Checks that the main file can be read and yields the list of its levels; what gets
        // copied is the raw text.
        main.Read(SaveJournal(copy.GameFile()), largestId);
        files[Folder().GameFile()] = Files::Read(copy.GameFile()).value();
        // One unreadable level throws and rejects the whole save, while the running one is still
        // untouched.
        for (const std::string& level : main.record->validLevelFiles)
            if (SaveFiles::IsPlainName(level))
                files[Folder().GetLevelFilePath(level)] = Files::Read(copy.GetLevelFilePath(level)).value();
    }
    catch (const std::exception&)
    {
        return Log::Warning("{} is no whole save.", file);
    }
    FinishWriting();
    SaveJournal::Clear();
    disableSaving = true;
    for (const auto& [path, text] : files)
        Files::Write(path, text);
    // Removes levels of the replaced save that the loaded one doesn't have. This follows the
    // writing, and files just written are spared.
    for (const Files::Path& path : Folder().AllFiles())
        if (!files.contains(path))
            std::filesystem::remove(path);
    Reload();
}

void PersistenceManager::SetFakeSaveDataVersion(const std::string& version)
{
    LoadOrCreateDataIfNecessary();
    _data->savedGameDataVersion = version;
    // The version is set directly in the record, so the change has to be announced before DoSave.
    FrameChanged();
    DoSave();
}

void PersistenceManager::Reload()
{
    // Posted so that the caller can finish before the engine is reset. The task captures nothing,
    // and so doesn't depend on this manager.
    MainThread::Post(
        []
        {
            Engine::Reset();
            Scene::Load("PersistentScene");
        });
}
