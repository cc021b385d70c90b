#include "frame/save/SaveFolder.h"

#include "backend/services/state/DataBase.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Log.h"
#include "frame/save/ItemData.h"

namespace
{
void DropMissingItems(LevelData::Items& items)
{
    std::vector<std::int64_t> missing;
    for (const auto& [id, item] : items)
        if (!item)
            missing.push_back(id);
    for (const std::int64_t id : missing)
        items.erase(id);
}
}

Files::Path SaveFolder::LevelFile(const std::string& levelIdentifier) const
{
    return _folder / fmt::format("{}_LVL_{}.dat", _gameFile, levelIdentifier);
}

std::shared_ptr<GameData> SaveFolder::ReadGame() const
{
    if (!std::filesystem::exists(GameFile()))
        return nullptr;
    for (const Files::Path& file : {GameFile(), SaveFiles::BackupOf(GameFile())})
        try
        {
            const auto data = SaveFiles::Read<GameData>(file);
            // Their names become paths.
            if (std::erase_if(data->validLevelFiles, [](auto& level) { return !SaveFiles::IsPlainName(level); }))
                Log::Error("{} names levels that can't exist. They are left out.", file.string());
            return data;
        }
        catch (const std::exception& failure)
        {
            Log::Error("Error reading save file {}: {}.", file.string(), failure.what());
            SaveFiles::SetAside(file, _folder);
        }
    return nullptr;
}

std::shared_ptr<LevelData> SaveFolder::ReadLevel(const std::string& levelIdentifier) const
{
    const Files::Path file = LevelFile(levelIdentifier), backup = SaveFiles::BackupOf(file);
    if (!std::filesystem::exists(file))
    {
        Log::Error("Level file {} not found for previously loaded level {}.", file.string(), levelIdentifier);
        return nullptr;
    }
    for (const Files::Path& path : {file, backup})
        try
        {
            auto level = SaveFiles::Read<LevelData>(path);
            DropMissingItems(level->items);
            return level;
        }
        catch (const std::exception& failure)
        {
            if (path == file)
                Log::Error("Error reading level file {}: {}. Will try loading backup file.", path.string(),
                           failure.what());
            else
                Log::Error("Error reading backup level file {}: {}", path.string(), failure.what());
            SaveFiles::SetAside(path, _folder);
        }
    return nullptr;
}

void SaveFolder::SetAside() const
{
    std::vector<Files::Path> files;
    std::error_code failure;
    for (const auto& entry : std::filesystem::directory_iterator(_folder, failure))
        if (const std::string name = entry.path().filename().string();
            name.starts_with(_gameFile) && name.find(".unreadable") == name.npos)
            files.push_back(entry.path());
    if (files.empty())
        return;
    const std::string database = DataBase::DBGlobalPath(QSConfigs::DBFilePath.Value()).string();
    files.insert(files.end(), {database, database + "-wal"});
    for (const Files::Path& file : files)
        SaveFiles::SetAside(file, _folder);
}
