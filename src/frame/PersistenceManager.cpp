/*
 * Keeps the saved game in memory and writes it to one file for the whole game and one for each
 * level. Data is loaded at the first access, levels one by one as they are opened. Changes reach
 * the records through StateChanged and set dirty flags, both for the game and for the level.
 * OnLateFrame prepares the texts of changed items bit by bit and starts a save on another thread
 * when it is due; FinishWriting collects the outcome and marks again what wasn't written. The maps
 * and flags are touched on the calling thread only, while the writer gets finished texts.
 */
#include "frame/PersistenceManager.h"

#include "backend/services/state/DataBase.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/levels/SceneTransitionManager.h"
#include "items/ItemData.h"
#include "ui/menus/UIManager.h"

#include <system_error>

REGISTER_TYPE(PersistenceManager)

void PersistenceManager::Initialize()
{
    // The first automatic save comes a whole period after the start.
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
}

// Loading

void PersistenceManager::LoadOrCreateDataIfNecessary()
{
    if (_loaded)
        return;
    // Set before the work begins, so that loading is tried once, even if something below throws.
    _loaded = true;
    std::error_code failure;
    // With an error code, a folder that can't be made doesn't throw here.
    std::filesystem::create_directories(GameDataDirectoryPath(), failure);

    bool isIncompatible = false;
    if (!disableLoading)
    {
        if (const auto stored = ReadGameData())
        {
            if (IsVersionCompatible(stored->savedGameDataVersion))
            {
                _data = stored;
                return;
            }
            isIncompatible = true;
            Log::Warning("The save is of version {} and can't be continued.", stored->savedGameDataVersion);
        }
        // This has to happen before new data is made, as the next save goes to the same file names
        // and would replace the old game.
        SetSaveAside();
    }

    // Only after the setting aside, which includes this very database file.
    Guarded("The old game state could not be deleted", [] { DataBase::DeleteDBFile(QSConfigs::DBFilePath.Value()); });
    _data = std::make_shared<GameData>();
    _data->savedGameDataVersion = FENWOBLE_VERSION;
    // Tells of a reset when a save of an unfit version was found, or when a file is still at the
    // old path.
    _data->didResetGameState = isIncompatible || std::filesystem::exists(OldGameDataFilePath(), failure);
}

std::shared_ptr<GameData> PersistenceManager::ReadGameData() const
{
    // Without the main file there is no saved game, and the backup isn't tried.
    if (!std::filesystem::exists(GameDataFilePath()))
        return nullptr;
    // The first file that can be read wins. One that fails is set aside before the next is tried,
    // and null comes back when both have failed.
    for (const Files::Path& file : {GameDataFilePath(), SaveFiles::BackupOf(GameDataFilePath())})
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
            SaveFiles::SetAside(file, GameDataDirectoryPath());
        }
    return nullptr;
}

/// A new game begins although there are files of an old one. They stay, with the game state that belongs to them.
void PersistenceManager::SetSaveAside() const
{
    const Files::Path folder = GameDataDirectoryPath();
    std::vector<Files::Path> files;
    // A folder that can't be listed gives an empty loop instead of an exception.
    std::error_code failure;
    // The files of levels begin with the name of the game file too, so this finds them along with
    // it.
    for (const auto& entry : std::filesystem::directory_iterator(folder, failure))
        if (const std::string name = entry.path().filename().string();
            name.starts_with(gameDataFile) && name.find(".unreadable") == name.npos)
            files.push_back(entry.path());
    // With no old files this is a first start, and the database isn't set aside either.
    if (files.empty())
        return;
    const std::string database = DataBase::DBGlobalPath(QSConfigs::DBFilePath.Value()).string();
    // SQLite keeps recent changes in the file ending in -wal until they are merged, so the
    // database is complete only together with it.
    files.insert(files.end(), {database, database + "-wal"});
    for (const Files::Path& file : files)
        SaveFiles::SetAside(file, folder);
}

LevelData& PersistenceManager::GetLevelData(const std::string& levelIdentifier)
{
    return *OpenLevel(levelIdentifier).Data;
}

PersistenceManager::LoadedLevel& PersistenceManager::OpenLevel(const std::string& levelIdentifier)
{
    LoadOrCreateDataIfNecessary();
    // Only levels named in the game data have a file to read. Another one starts empty and is
    // added to the names below.
    const bool isValid = _data->validLevelFiles.contains(levelIdentifier);
    if (isValid)
        if (LoadedLevel* opened = _levels.Get(levelIdentifier))
            return *opened;

    LoadedLevel& level = _levels[levelIdentifier];
    if (isValid && !disableLoading)
        level.Data = ReadLevelData(levelIdentifier);
    // Reached by a new level, by one whose files couldn't be read, and by any level when loading
    // is disabled. Both flags are set, so that the level's file and the list naming it are written
    // in the same save.
    if (!level.Data)
    {
        level.Data = std::make_shared<LevelData>();
        level.Data->savedGameDataVersion = FENWOBLE_VERSION;
        level.Data->levelIdentifier = levelIdentifier;
        level.Dirty = true;
        _data->validLevelFiles.insert(levelIdentifier);
        _dirty = true;
    }
    // Queues every item, so that its text is prepared over the coming frames and not all at once
    // in the first save.
    for (const auto& [id, item] : level.Data->items)
        level.changed.push_back(id);
    return level;
}

std::shared_ptr<LevelData> PersistenceManager::ReadLevelData(const std::string& levelIdentifier) const
{
    const Files::Path file = GetLevelFilePath(gameDataFile, levelIdentifier);
    const Files::Path backup = SaveFiles::BackupOf(file);
    const auto read = [&](const Files::Path& path) -> std::shared_ptr<LevelData>
    {
        auto level = SaveFiles::Read<LevelData>(path);
        if (IsVersionCompatible(_data->savedGameDataVersion))
        {
            // Items without a record are taken out, because writing the level dereferences each
            // one. Their ids are collected first, so that nothing is erased while the loop walks
            // the map.
            std::vector<std::int64_t> missing;
            for (const auto& [id, item] : level->items)
                if (!item)
                    missing.push_back(id);
            for (const std::int64_t id : missing)
                level->items.erase(id);
            return level;
        }
        Log::Error("Error reading {}level file {}: Application Version Mismatch.", path == backup ? "backup " : "",
                   path.string());
        SaveFiles::SetAside(path, GameDataDirectoryPath());
        return nullptr;
    };

    if (!std::filesystem::exists(file))
    {
        Log::Error("Level file {} not found for previously loaded level {}.", file.string(), levelIdentifier);
        // OpenLevel answers null by starting the level anew.
        return nullptr;
    }
    // An exception leads on to the backup, while a null from read is returned as it is.
    try
    {
        return read(file);
    }
    catch (const std::exception& failure)
    {
        Log::Error("Error reading level file {}: {}. Will try loading backup file.", file.string(), failure.what());
        SaveFiles::SetAside(file, GameDataDirectoryPath());
    }
    try
    {
        return read(backup);
    }
    catch (const std::exception& failure)
    {
        Log::Error("Error reading backup level file {}: {}", backup.string(), failure.what());
        SaveFiles::SetAside(backup, GameDataDirectoryPath());
    }
    return nullptr;
}

Files::Path PersistenceManager::GetLevelFilePath(const std::string& gameFile, const std::string& levelIdentifier) const
{
    // For a game file named save and a level Farm this is save_LVL_Farm.dat. SetSaveAside relies
    // on the name beginning with that of the game file.
    return GameDataDirectoryPath() / fmt::format("{}_LVL_{}.dat", gameFile, levelIdentifier);
}

bool PersistenceManager::IsVersionCompatible(const std::string& version) const
{
    // Versions are compared as whole texts, without any order: a newer or older one fits only if
    // it is listed.
    return version == FENWOBLE_VERSION ||
           std::find(compatibleVersions.begin(), compatibleVersions.end(), version) != compatibleVersions.end();
}

// Records

LevelData::Items& PersistenceManager::ItemsForLevel(const std::string& levelIdentifier)
{
    return GetLevelData(levelIdentifier).items;
}

bool PersistenceManager::IsLevelInitialized(const std::string& levelIdentifier)
{
    return GetLevelData(levelIdentifier).initialized;
}

void PersistenceManager::LevelWasInitialized(const std::string& levelIdentifier)
{
    LoadedLevel& level = OpenLevel(levelIdentifier);
    level.Data->initialized = true;
    // Both are needed: StartWriting looks at the flag of the game first and would skip the level
    // if only its own were set.
    level.Dirty = _dirty = true;
}

void PersistenceManager::SetLevelDirty(const std::string& levelIdentifier)
{
    // A level that isn't open has nothing in memory to write.
    if (LoadedLevel* level = _levels.Get(levelIdentifier))
    {
        level->Dirty = true;
        // Which items have changed isn't known here, so all prepared texts go. The next save makes
        // them again.
        level->texts.clear();
    }
    _dirty = true;
}

const std::set<std::string>& PersistenceManager::ValidLevels()
{
    LoadOrCreateDataIfNecessary();
    return _data->validLevelFiles;
}

bool PersistenceManager::HasAcceptedTermsOfService()
{
    LoadOrCreateDataIfNecessary();
    return _data->hasAcceptedTermsOfService;
}

void PersistenceManager::SetHasAcceptedTermsOfService(bool accepted)
{
    LoadOrCreateDataIfNecessary();
    _data->hasAcceptedTermsOfService = accepted;
    _dirty = true;
}

void PersistenceManager::RegisterPersistedObject(IPersistedObject& object)
{
    const PersistedObjectRegistrationMode mode = object.RegistrationMode();
    if (mode == PersistedObjectRegistrationMode::Manual)
        return;
    LoadOrCreateDataIfNecessary();

    std::string level; // none for what belongs to the whole game
    // Taken once, at registration. The functions below keep a copy, so later changes still go to
    // this level when another scene is current.
    if (mode == PersistedObjectRegistrationMode::Level)
        level = AppInterface::SceneTransitionManager->CurrentScene->LevelIdentifier();
    // Looks the place up at each use instead of holding on to it. An unknown id gets an empty
    // place, which is how a missing record shows.
    const auto recordOf = [this, level](const std::string& id) -> std::shared_ptr<StateRecord>&
    { return (level.empty() ? _data->globalPersistedObjects : GetLevelData(level).persistedObjects)[id]; };
    const auto markDirty = [this, level]
    {
        _dirty = true;
        if (!level.empty())
            OpenLevel(level).Dirty = true;
    };

    // A copy of the pointer, not a reference: if the object reports a change while it loads, its
    // place is given a new record, and this one must live on.
    const std::shared_ptr<StateRecord> stored = recordOf(object.ID());
    if (!stored)
    {
        object.LoadDefaultState();
        // The default state is recorded at once, so the object is in the next save even if it
        // never changes.
        recordOf(object.ID()) = object.State();
    }
    // Registering a second time replaces the handler instead of adding another.
    object.StateChanged.RemoveAll(this);
    object.StateChanged.Add(this,
                            [=](IPersistedObject& changed)
                            {
                                recordOf(changed.ID()) = changed.State();
                                markDirty();
                            });
    markDirty();
    // Last, so that changes the object reports while loading are already recorded.
    if (stored)
        object.LoadState(stored);
}

void PersistenceManager::AddItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return Log::Error("An item without a record can't be saved.");
    // An item with the same instance id replaces the earlier record.
    ItemsForLevel(levelIdentifier)[record->instanceID] = record;
    ItemChanged(levelIdentifier, record->instanceID);

    item.StateChanged.RemoveAll(this);
    item.StateChanged.Add(this,
                          [this, levelIdentifier](IPersistedObject& changed)
                          {
                              const auto state = std::dynamic_pointer_cast<ItemData>(changed.State());
                              if (!state)
                                  return;
                              // Replaces a record that is still there but never adds one, so a
                              // late change can't bring back an item that was removed.
                              if (auto* saved = ItemsForLevel(levelIdentifier).Get(state->instanceID))
                                  *saved = state;
                              ItemChanged(levelIdentifier, state->instanceID);
                          });
}

void PersistenceManager::RemoveItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    // First of all, so that nothing the item reports from now on reaches the save.
    item.StateChanged.RemoveAll(this);
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return;
    ItemsForLevel(levelIdentifier).erase(record->instanceID);
    ItemChanged(levelIdentifier, record->instanceID);
}

bool PersistenceManager::IsItemSaved(std::int64_t instanceID) const
{
    // Looks only through levels that have been opened; no file is read for it.
    return std::any_of(_levels.begin(), _levels.end(),
                       [&](const auto& level) { return level.second.Data->items.contains(instanceID); });
}

// Saving

void PersistenceManager::ItemChanged(const std::string& levelIdentifier, std::int64_t instanceID)
{
    LoadedLevel& level = OpenLevel(levelIdentifier);
    level.Dirty = _dirty = true;
    // The old text must go, or the save would write the item as it was before. The id may stand in
    // the queue several times; the later turns find the text ready.
    level.texts.erase(instanceID);
    level.changed.push_back(instanceID);
}

/// A few in each frame, so that none has much to do when the moment of saving comes.
void PersistenceManager::WriteDownSomeItems()
{
    // Up to 20 for each open level, newest first: 45 changed items of one level take three frames,
    // with 20, 20 and 5.
    for (auto& [identifier, level] : _levels)
        for (int i = 0; i < 20 && !level.changed.empty(); ++i)
        {
            const std::int64_t id = level.changed.back();
            level.changed.pop_back();
            // An item removed since it was queued has no record and is passed over.
            if (const auto* item = level.Data->items.Get(id))
                TextOf(level, id, **item);
        }
}

const std::shared_ptr<const std::string>& PersistenceManager::TextOf(LoadedLevel& level, std::int64_t id,
                                                                     const ItemData& item)
{
    // The text stays until the item changes. It is shared and constant, so a save under way keeps
    // its own hold on it even when it is erased here.
    auto& text = level.texts[id];
    if (!text)
    {
        Json json;
        WriteObject(item, json);
        // Item 12 becomes one line that begins with "12": and holds the compact record. Bytes that
        // aren't valid UTF-8 are replaced, since the default would throw and stop the save.
        text = std::make_shared<const std::string>(
            fmt::format("  \"{}\": {}", id, json.dump(-1, ' ', false, Json::error_handler_t::replace)));
    }
    return text;
}

SaveText PersistenceManager::TextOf(LoadedLevel& level)
{
    // The level without its items. A new field of LevelData must be copied here as well, or it
    // won't reach the file.
    LevelData frame;
    frame.savedGameDataVersion = level.Data->savedGameDataVersion;
    frame.levelIdentifier = level.Data->levelIdentifier;
    frame.initialized = level.Data->initialized;
    frame.persistedObjects = level.Data->persistedObjects;
    Json json;
    WriteObject(frame, json);
    const std::string text = json.dump(1, ' ', false, Json::error_handler_t::replace);
    // Must match what dump writes for the empty items. The text is cut right after this brace: the
    // head ends with it, the prepared records fill the gap, and the tail begins with the closing
    // brace.
    const std::string_view items = "\"items\": {";
    const std::size_t gap = text.find(items) + items.size();

    SaveText result{text.substr(0, gap), {}, text.substr(gap)};
    result.records.reserve(level.Data->items.size());
    for (const auto& [id, item] : level.Data->items)
        result.records.push_back(TextOf(level, id, *item));
    return result;
}

SaveText PersistenceManager::TextOfGameData() const
{
    Json json;
    WriteObject(*_data, json);
    return {json.dump(1, ' ', false, Json::error_handler_t::replace), {}, {}};
}

void PersistenceManager::OnLateFrame()
{
    WriteDownSomeItems();
    // Waiting for zero seconds only asks whether the writer is done and doesn't hold up the frame.
    if (_writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
        FinishWriting();
    // One save at a time: while one is being written, the next waits, even if it is due.
    if (!_writing.valid() && Clock::realTime > _nextSaveTime)
        StartWriting();
}

void PersistenceManager::OnApplicationFocus(bool focused)
{
    // Saves and waits for it, because there may be no further frame to finish in.
    if (!focused)
        DoSave();
}

void PersistenceManager::SaveSoon()
{
    // Only ever brings the save forward: at 100 with the next due at 130 it comes at 100.5, but
    // one due at 100.2 stays.
    _nextSaveTime = std::min(_nextSaveTime, Clock::realTime + 0.5);
}

void PersistenceManager::DoSave()
{
    // A save under way has to end first, as its future and its list of levels would be mixed up
    // with the new one's. If it failed, its flags are set again and this save takes up what it
    // left.
    FinishWriting();
    StartWriting();
    FinishWriting();
}

void PersistenceManager::StartWriting()
{
    // The time isn't moved on here, so when a save is due with nothing to write, the next change
    // is written without waiting for another period.
    if (!_dirty || disableSaving)
        return;
    // The game's file goes first, even if only a level has changed. FinishWriting counts on this
    // place.
    std::vector<SaveFiles::File> files{{GameDataFilePath(), TextOfGameData()}};
    for (auto& [identifier, level] : _levels)
        if (level.Dirty)
        {
            files.push_back({GetLevelFilePath(gameDataFile, identifier), TextOf(level)});
            _levelsInWriting.push_back(identifier);
            // Cleared as soon as the text is taken, so a change made during the writing sets it
            // again and goes into the next save.
            level.Dirty = false;
        }
    _dirty = false;
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
    // The texts move into the task, which then needs nothing of this object.
    _writing = std::async(std::launch::async, [files = std::move(files)] { return SaveFiles::Write(files); });
}

void PersistenceManager::FinishWriting()
{
    if (!_writing.valid())
        return;
    // Taking the result leaves the future invalid, which allows the next save to start.
    const SaveFiles::Outcome outcome = _writing.get();
    const std::vector<std::string> levels = std::exchange(_levelsInWriting, {});
    if (!outcome.failure)
    {
        _hasToldOfFailure = false;
        return;
    }
    // What wasn't written waits for the next save. The first file is that of the whole game.
    _dirty = true;
    // Level i is file i + 1. With levels A, B and C and 2 files written, the game and A are done,
    // so B and C become dirty again.
    for (std::size_t i = 0; i < levels.size(); ++i)
        if (i + 1 >= outcome.written)
            _levels[levels[i]].Dirty = true;
    TellOfFailure(outcome.failure);
}

/// Once, until a save succeeds again.
void PersistenceManager::TellOfFailure(const std::exception_ptr& failure)
{
    // Saves are tried again and again while the disk is full, so the flag keeps the player from an
    // alert each time.
    if (std::exchange(_hasToldOfFailure, true))
        return;
    try
    {
        std::rethrow_exception(failure);
    }
    catch (const std::system_error& error)
    {
        // EDQUOT, a quota used up, has no name in std::errc and is compared by its number.
        const bool isFull = error.code() == std::errc::no_space_on_device || error.code().value() == EDQUOT;
        // Other failures go to the log, and so does a full disk as long as there is no interface
        // to show it.
        if (!isFull || !AppInterface::UIManager)
            return Log::CurrentException("The game could not be saved");
        AppInterface::UIManager->ShowAlertWindow("Failed to Save!",
                                                 "Cannot save your game, since it looks like you're out of space.");
    }
    catch (...)
    {
        Log::CurrentException("The game could not be saved");
    }
}
