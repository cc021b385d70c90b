/*
 * Holds the main record and the level records in memory and brings them to their files in the
 * background. Records are read on first use; registered objects and added items then replace their
 * entry and mark it in the matching SavedFile when they raise StateChanged. A checkpoint being
 * taken lets the open files note their changes, and StartWriting hands those that are due to a
 * pool worker, whose outcome FinishWriting collects on the caller's thread. One batch at most is
 * being written at a time.
 */
#include "frame/save/PersistenceManager.h"

#include "backend/services/state/Checkpoint.h"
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

void PersistenceManager::OnCreated()
{
    Checkpoint::Taking.Add(this, &PersistenceManager::NoteChanges);
}

void PersistenceManager::Initialize()
{
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
}

// Loading

SaveFolder& PersistenceManager::Folder()
{
    // Built on the first call. The directory is worked out once here, so a later change of
    // gameDataDirectory doesn't reach the folder.
    return _folder ? *_folder : _folder.emplace(GameDataDirectoryPath(), gameDataFile);
}

void PersistenceManager::LoadOrCreateDataIfNecessary()
{
    if (_data)
        return;
    Salvage::RecallLoss();
    std::error_code failure;
    // Tested before anything is created, removed or set aside in it. With the error code, a
    // directory that doesn't exist yet counts as no link.
    if (std::filesystem::is_symlink(GameDataDirectoryPath(), failure))
        throw std::runtime_error(GameDataDirectoryPath().string() + " is a link and could lead to another town's");
    std::filesystem::create_directories(GameDataDirectoryPath(), failure);
    // Removing the mark also tells whether it was there, so one reset counts for one start.
    const bool wasReset = std::filesystem::remove(ResetMarkPath(), failure);

    const auto canBeContinued = [this](const GameData& game) { return IsVersionCompatible(game.savedGameDataVersion); };
    const auto stored = disableLoading ? SaveReading<GameData>() : Folder().ReadGame(canBeContinued);
    // The reader was given the same test, but its record is tested again: one that fails it serves
    // only for the warning and for didResetGameState below.
    if (stored.record && canBeContinued(*stored.record))
    {
        _data = stored.record;
        _file = OpenFile(GameDataFilePath(), stored, *_data);
        return;
    }
    if (stored.record)
        Log::Warning("The save is of version {} and can't be continued.", stored.record->savedGameDataVersion);
    if (disableLoading || wasReset)
        Guarded("The old game state could not be deleted",
                [] { DataBase::DeleteDBFile(QSConfigs::DBFilePath.Value()); });
    else
        Folder().SetAside();

    _data = std::make_shared<GameData>();
    _data->savedGameDataVersion = FENWOBLE_VERSION;
    // Set when a record was read that can't be continued, or when a file of the older name exists.
    // A first start with neither leaves it false.
    _data->didResetGameState = stored.record || std::filesystem::exists(OldGameDataFilePath(), failure);
    _file = OpenFile(GameDataFilePath(), SaveReading<GameData>(), *_data);
}

template<class Record>
SavedFile PersistenceManager::OpenFile(const Files::Path& path, const SaveReading<Record>& stored,
                                       const Record& record) const
{
    std::set<std::string> lacking;
    // The journal is left alone while saving is off. When no record was read it gets an empty
    // text, and what it answers isn't used.
    if (!disableSaving)
        lacking = SaveJournal(path).Take(stored.record ? stored.text : SaveJournal::Text());
    if (!stored.record)
        return SavedFile(path, record);
    SavedFile file(path, *stored.content, lacking);
    // The record now differs from what the file holds, so the file has to be written even if
    // nothing changes in play.
    if (stored.isMended)
        file.SetDue();
    return file;
}

LevelData& PersistenceManager::GetLevelData(const std::string& levelIdentifier)
{
    return *OpenLevel(levelIdentifier).Data;
}

PersistenceManager::LoadedLevel& PersistenceManager::OpenLevel(const std::string& levelIdentifier)
{
    LoadOrCreateDataIfNecessary();
    if (LoadedLevel* opened = _levels.Get(levelIdentifier))
        return *opened;

    // Its files count also when the main file has forgotten them.
    SaveReading<LevelData> stored;
    if (!disableLoading && (_data->validLevelFiles.contains(levelIdentifier) || Folder().HasLevel(levelIdentifier)))
    {
        // The main record's version decides for its levels too. On a mismatch the level is set
        // aside and `stored` stays empty, so it begins anew below.
        if (IsVersionCompatible(_data->savedGameDataVersion))
            stored = Folder().ReadLevel(levelIdentifier);
        else
        {
            Log::Error("Error reading level file {}: Application Version Mismatch.",
                       Folder().GetLevelFilePath(levelIdentifier).string());
            Folder().SetLevelAside(levelIdentifier);
        }
    }
    LoadedLevel& level = _levels[levelIdentifier];
    level.Data = stored.record ? stored.record : std::make_shared<LevelData>();
    if (!stored.record)
    {
        level.Data->savedGameDataVersion = FENWOBLE_VERSION;
        level.Data->levelIdentifier = levelIdentifier;
    }
    level.File = OpenFile(Folder().GetLevelFilePath(levelIdentifier), stored, *level.Data);
    if (!stored.record)
        FrameChanged(level);
    // insert tells whether the name was new, so the main file's frame is renewed only when the
    // list has grown.
    if (_data->validLevelFiles.insert(levelIdentifier).second)
        FrameChanged();
    return level;
}

bool PersistenceManager::IsVersionCompatible(const std::string& version) const
{
    // Versions are compared as whole strings, without any order: with "1.2" in the list, "1.2.1"
    // is still not compatible.
    return version == FENWOBLE_VERSION ||
           std::find(compatibleVersions.begin(), compatibleVersions.end(), version) != compatibleVersions.end();
}

void PersistenceManager::ReadAnew()
{
    // The worker has to be done first, because _inWriting points at the files of the levels that
    // are cleared next.
    FinishWriting();
    _levels = {};
    _data.reset();
    OpenAllLevels();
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
    FrameChanged(level);
}

void PersistenceManager::SetLevelDirty(const std::string& levelIdentifier)
{
    LoadedLevel& level = OpenLevel(levelIdentifier);
    FrameChanged(level);
    // Single changes can't be told apart here, so both groups of records are handed over whole.
    level.File.AllChanged("persistedObjects", level.Data->persistedObjects);
    level.File.AllChanged("items", level.Data->items);
}

void PersistenceManager::FrameChanged()
{
    // Records are tracked one by one through RecordChanged, so the frame goes without them.
    // Everything else in GameData is copied along.
    GameData frame = *_data;
    frame.globalPersistedObjects.clear();
    _file.SetFrame(frame);
}

void PersistenceManager::FrameChanged(LoadedLevel& level)
{
    // Filled field by field, unlike the main frame. A new member of LevelData that is no record
    // must be copied here too, or its changes don't reach the file.
    LevelData frame;
    frame.savedGameDataVersion = level.Data->savedGameDataVersion;
    frame.levelIdentifier = level.Data->levelIdentifier;
    frame.initialized = level.Data->initialized;
    level.File.SetFrame(frame);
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
    FrameChanged();
}

void PersistenceManager::RegisterPersistedObject(IPersistedObject& object)
{
    const PersistedObjectRegistrationMode mode = object.RegistrationMode();
    if (mode == PersistedObjectRegistrationMode::Manual)
        return;
    LoadOrCreateDataIfNecessary();

    // Fixed at registration and captured by value below. Later changes still go to this level,
    // even when another one is current by then.
    std::string level; // none for what belongs to the whole game
    if (mode == PersistedObjectRegistrationMode::Level)
        level = CurrentLevelIdentifier();
    // Looked up anew on each call instead of keeping a reference, since ReadAnew replaces _data
    // and the levels. An unknown id gets an empty entry, which the default state fills right away.
    const auto recordOf = [this, level](const std::string& id) -> std::shared_ptr<StateRecord>&
    { return (level.empty() ? _data->globalPersistedObjects : GetLevelData(level).persistedObjects)[id]; };
    const auto follow = [this, level](const IPersistedObject& changed)
    {
        if (level.empty())
            _file.RecordChanged("globalPersistedObjects", changed.ID(), changed.State());
        else
            OpenLevel(level).File.RecordChanged("persistedObjects", changed.ID(), changed.State());
    };

    const std::shared_ptr<StateRecord> stored = recordOf(object.ID());
    if (!stored)
    {
        // On a first registration nobody here listens yet, so a notification raised while the
        // default is loaded, as PersistedHideable does, would be lost. The state is therefore
        // stored and reported by hand.
        object.LoadDefaultState();
        recordOf(object.ID()) = object.State();
        follow(object);
    }
    // Removing first keeps a second registration from following each change twice. Following
    // starts before LoadState on purpose: PersistedState takes a clone of the stored record, and
    // an object that notifies while loading thereby puts its clone in the record's place. For
    // others the entry stays the old record until their first notification.
    object.StateChanged.RemoveAll(this);
    object.StateChanged.Add(this,
                            [=](IPersistedObject& changed)
                            {
                                recordOf(changed.ID()) = changed.State();
                                follow(changed);
                            });
    if (stored)
        object.LoadState(stored);
}

void PersistenceManager::AddItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return Log::Error("An item without a record can't be saved.");
    LoadedLevel& level = OpenLevel(levelIdentifier);
    // The level keeps the pointer that State() gave, not a copy, under the record's instanceID.
    level.Data->items[record->instanceID] = record;
    level.ItemChanged(record->instanceID, record);

    item.StateChanged.RemoveAll(this);
    item.StateChanged.Add(this,
                          [this, levelIdentifier](IPersistedObject& changed)
                          {
                              const auto state = std::dynamic_pointer_cast<ItemData>(changed.State());
                              LoadedLevel& level = OpenLevel(levelIdentifier);
                              // Only an entry that exists is replaced. A change that comes under
                              // an id the level doesn't hold is ignored and adds nothing.
                              if (auto* saved = state ? level.Data->items.Get(state->instanceID) : nullptr)
                              {
                                  *saved = state;
                                  level.ItemChanged(state->instanceID, state);
                              }
                          });
}

void PersistenceManager::RemoveItem(const std::string& levelIdentifier, IPersistedObject& item)
{
    // Comes before the record is looked at, so an item without an ItemData stops being followed
    // too.
    item.StateChanged.RemoveAll(this);
    const auto record = std::dynamic_pointer_cast<ItemData>(item.State());
    if (!record)
        return;
    LoadedLevel& level = OpenLevel(levelIdentifier);
    level.Data->items.erase(record->instanceID);
    // A null record stands for an entry that is gone.
    level.ItemChanged(record->instanceID, nullptr);
}

void PersistenceManager::OpenAllLevels()
{
    LoadOrCreateDataIfNecessary();
    if (ValidLevels().empty())
        return;
    const auto journal = DataBase::Open(QSConfigs::DBFilePath.Value()); // opened once for all of them
    // Names without a stored level are dropped first, since OpenLevel would create an empty level
    // for each of them.
    if (std::erase_if(_data->validLevelFiles, [this](const std::string& level) { return !Folder().HasLevel(level); }))
        FrameChanged();
    // OpenLevel inserts into the very set that is walked here, but only a name that is already in
    // it, so the set doesn't grow meanwhile.
    for (const std::string& level : ValidLevels())
        OpenLevel(level);
}

// Saving

void PersistenceManager::NoteChanges()
{
    if (disableSaving)
        return;
    _file.NoteChanges();
    for (auto& [identifier, level] : _levels)
        level.File.NoteChanges();
}

void PersistenceManager::OnLateFrame()
{
    // Collecting comes first, so that a finished batch can be followed by the next one in the same
    // frame. _nextSaveTime moves only when a batch really starts; with nothing due, it is tried
    // again in each frame.
    if (_writing && _writing->IsDone())
        FinishWriting();
    if (!_writing && Clock::realTime > _nextSaveTime)
        StartWriting();
    _alerts.Look();
}

void PersistenceManager::OnApplicationFocus(bool focused)
{
    if (!focused)
        DoSave();
}

void PersistenceManager::DoSave()
{
    // Changes that were held back must arrive before the checkpoint. The first FinishWriting makes
    // room for a new batch, as _writing and _inWriting hold just one; the last one waits for it.
    // When the checkpoint isn't taken, no new batch starts.
    SavingEverything.Raise();
    FinishWriting();
    if (Checkpoint::Take())
        StartWriting();
    FinishWriting();
}

void PersistenceManager::SetAside()
{
    DoSave();
    // After the last save and before the move: from here on StartWriting returns at once, so
    // neither the timer nor losing focus nor quitting writes the files back.
    disableSaving = true;
    Folder().SetAside();
    Salvage::TakeLoss(); // it was no accident
    Salvage::ForgetLoss();
}

std::vector<SavedFile*> PersistenceManager::AllFiles()
{
    std::vector<SavedFile*> files{&_file};
    for (auto& [identifier, level] : _levels)
        files.push_back(&level.File);
    return files;
}

/// The files get what was committed last. As long as that fails, they keep what goes with the game state.
void PersistenceManager::StartWriting()
{
    if (disableSaving || !_data || Checkpoint::IsBehind())
        return;
    _inWriting = AllFiles();
    std::erase_if(_inWriting, [](const SavedFile* file) { return !file->IsDue(); });
    if (_inWriting.empty())
        return;
    // The texts are gathered on this thread and moved to the worker, which so never touches the
    // records that go on changing. Their order is that of _inWriting, which FinishWriting relies
    // on.
    std::vector<SaveFiles::File> files;
    for (SavedFile* file : _inWriting)
        files.push_back(file->BeginWriting());
    std::vector<std::function<void()>> before;
    Writing.Raise(before);
    _nextSaveTime = Clock::realTime + double(autoSavePeriod);
    _writing = Pool::Run(
        [files = std::move(files), before = std::move(before)]
        {
            for (const auto& work : before)
                work();
            return SaveFiles::Write(files);
        });
}

void PersistenceManager::FinishWriting()
{
    if (!_writing)
        return;
    const SaveFiles::Outcome outcome = std::exchange(_writing, {})->Result();
    // Files are written in order up to the first failure, so the count tells which ones made it:
    // with three files and `written` at 1, the first ends as written and the other two as not.
    for (std::size_t i = 0; i < _inWriting.size(); ++i)
        _inWriting[i]->EndWriting(i < outcome.written);
    outcome.failure ? _alerts.SaveFailed(outcome.failure) : _alerts.SaveSucceeded();
}
