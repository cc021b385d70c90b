#include "frame/save/PersistenceManager.h"

#include "backend/services/state/DataBase.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Pool.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/ItemData.h"

#include <system_error>

REGISTER_TYPE(PersistenceManager)

void PersistenceManager::Initialize()
{
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
}

// Loading

SaveFolder& PersistenceManager::Folder()
{
    return _folder ? *_folder : _folder.emplace(GameDataDirectoryPath(), gameDataFile);
}

void PersistenceManager::LoadOrCreateDataIfNecessary()
{
    if (_data)
        return;
    Salvage::RecallLoss();
    std::error_code failure;
    std::filesystem::create_directories(GameDataDirectoryPath(), failure);
    const bool wasReset = std::filesystem::remove(ResetMarkPath(), failure);

    const auto canBeContinued = [this](const GameData& game) { return IsVersionCompatible(game.savedGameDataVersion); };
    const auto stored = disableLoading ? nullptr : Folder().ReadGame(canBeContinued);
    if (stored && canBeContinued(*stored))
    {
        _data = stored;
        return;
    }
    if (stored)
        Log::Warning("The save is of version {} and can't be continued.", stored->savedGameDataVersion);
    if (disableLoading || wasReset)
        Guarded("The old game state could not be deleted",
                [] { DataBase::DeleteDBFile(QSConfigs::DBFilePath.Value()); });
    else
        Folder().SetAside();

    _data = std::make_shared<GameData>();
    _data->savedGameDataVersion = FENWOBLE_VERSION;
    _data->didResetGameState = stored || std::filesystem::exists(OldGameDataFilePath(), failure);
}

LevelData& PersistenceManager::GetLevelData(const std::string& levelIdentifier)
{
    return *OpenLevel(levelIdentifier).Data;
}

LoadedLevel& PersistenceManager::OpenLevel(const std::string& levelIdentifier)
{
    LoadOrCreateDataIfNecessary();
    if (LoadedLevel* opened = _levels.Get(levelIdentifier))
        return *opened;

    // Its files count also when the main file has forgotten them.
    std::shared_ptr<LevelData> stored;
    bool isMended = false;
    if (!disableLoading && (_data->validLevelFiles.contains(levelIdentifier) || Folder().HasLevel(levelIdentifier)))
    {
        if (IsVersionCompatible(_data->savedGameDataVersion))
            stored = Folder().ReadLevel(levelIdentifier, isMended);
        else
        {
            Log::Error("Error reading level file {}: Application Version Mismatch.",
                       Folder().GetLevelFilePath(levelIdentifier).string());
            Folder().SetLevelAside(levelIdentifier);
        }
    }
    LoadedLevel& level = _levels[levelIdentifier];
    level.Data = stored ? stored : std::make_shared<LevelData>();
    if (!stored)
    {
        level.Data->savedGameDataVersion = FENWOBLE_VERSION;
        level.Data->levelIdentifier = levelIdentifier;
    }
    if (!stored || isMended)
        level.Dirty = _dirty = true;
    _dirty |= _data->validLevelFiles.insert(levelIdentifier).second;
    level.ForgetTexts();
    return level;
}

bool PersistenceManager::IsVersionCompatible(const std::string& version) const
{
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
    level.Dirty = _dirty = true;
}

void PersistenceManager::SetLevelDirty(const std::string& levelIdentifier)
{
    LoadedLevel& level = OpenLevel(levelIdentifier);
    level.ForgetTexts();
    level.Dirty = _dirty = true;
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
    SaveSoon(); // the game state is begun next, and must not be found without its save
}

void PersistenceManager::RegisterPersistedObject(IPersistedObject& object)
{
    const PersistedObjectRegistrationMode mode = object.RegistrationMode();
    if (mode == PersistedObjectRegistrationMode::Manual)
        return;
    LoadOrCreateDataIfNecessary();

    std::string level; // none for what belongs to the whole game
    if (mode == PersistedObjectRegistrationMode::Level)
        level = CurrentLevelIdentifier();
    const auto recordOf = [this, level](const std::string& id) -> std::shared_ptr<StateRecord>&
    { return (level.empty() ? _data->globalPersistedObjects : GetLevelData(level).persistedObjects)[id]; };
    const auto markDirty = [this, level](const std::string& id)
    {
        _dirty = true;
        if (level.empty())
            _globals.RecordChanged(id);
        else
            OpenLevel(level).Dirty = true;
    };

    const std::shared_ptr<StateRecord> stored = recordOf(object.ID());
    if (!stored)
    {
        object.LoadDefaultState();
        recordOf(object.ID()) = object.State();
    }
    object.StateChanged.RemoveAll(this);
    object.StateChanged.Add(this,
                            [=](IPersistedObject& changed)
                            {
                                recordOf(changed.ID()) = changed.State();
                                markDirty(changed.ID());
                            });
    markDirty(object.ID());
    if (stored)
        object.LoadState(stored);
}

void PersistenceManager::AddItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return Log::Error("An item without a record can't be saved.");
    ItemsForLevel(levelIdentifier)[record->instanceID] = record;
    OpenLevel(levelIdentifier).ItemChanged(record->instanceID);
    _dirty = true;

    item.StateChanged.RemoveAll(this);
    item.StateChanged.Add(this,
                          [this, levelIdentifier](IPersistedObject& changed)
                          {
                              const auto state = std::dynamic_pointer_cast<ItemData>(changed.State());
                              if (!state)
                                  return;
                              if (auto* saved = ItemsForLevel(levelIdentifier).Get(state->instanceID))
                                  *saved = state;
                              OpenLevel(levelIdentifier).ItemChanged(state->instanceID);
                              _dirty = true;
                          });
}

void PersistenceManager::RemoveItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    item.StateChanged.RemoveAll(this);
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return;
    ItemsForLevel(levelIdentifier).erase(record->instanceID);
    OpenLevel(levelIdentifier).ItemChanged(record->instanceID);
    _dirty = true;
}

void PersistenceManager::OpenAllLevels()
{
    for (const std::string& level : ValidLevels())
        if (Folder().HasLevel(level))
            OpenLevel(level);
}

// Saving

void PersistenceManager::OnLateFrame()
{
    for (auto& [identifier, level] : _levels)
        level.WriteDownSomeItems();
    if (_writing && _writing->IsDone())
        FinishWriting();
    if (Clock::frame <= _hurriesUntilFrame)
        _nextSaveTime = 0;
    if (!_writing && Clock::realTime > _nextSaveTime)
        StartWriting();
    _alerts.Look();
}

void PersistenceManager::OnApplicationFocus(bool focused)
{
    if (!focused)
        DoSave();
}

void PersistenceManager::SaveSoon()
{
    _hurriesUntilFrame = Clock::frame + 1; // what is destroyed at this frame's end belongs to the move, too
}

void PersistenceManager::DoSave()
{
    SavingEverything.Raise();
    FinishWriting();
    StartWriting();
    FinishWriting();
}

void PersistenceManager::StartWriting()
{
    if (!_dirty || disableSaving)
        return;
    const SaveFolder& folder = Folder();
    std::vector<SaveFiles::File> files;
    if (auto game = _globals.TextIfChanged(*_data))
    {
        files.push_back({folder.GameFile(), std::move(*game)});
        _inWriting.emplace_back();
    }
    for (auto& [identifier, level] : _levels)
        if (level.Dirty)
        {
            files.push_back({folder.GetLevelFilePath(identifier), level.Text()});
            _inWriting.push_back(identifier);
            level.Dirty = false;
        }
    _dirty = false;
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
    _writing = Pool::Run([files = std::move(files)] { return SaveFiles::Write(files); });
}

void PersistenceManager::FinishWriting()
{
    if (!_writing)
        return;
    const SaveFiles::Outcome outcome = std::exchange(_writing, {})->Result();
    const std::vector<std::string> files = std::exchange(_inWriting, {});
    if (!outcome.failure)
        return _alerts.SaveSucceeded();
    // What wasn't written waits for the next save.
    _dirty = true;
    for (std::size_t i = outcome.written; i < files.size(); ++i)
        if (files[i].empty())
            _globals.WritingFailed();
        else
            _levels[files[i]].Dirty = true;
    _alerts.SaveFailed(outcome.failure);
}
