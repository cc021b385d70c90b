#pragma once

#include "engine/core/Event.h"
#include "engine/core/Files.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "frame/IManager.h"
#include "frame/save/SaveAlerts.h"
#include "frame/save/SaveFolder.h"
#include "frame/save/SavedFile.h"

#include <optional>

class IPersistedObject;
class ManualSaveAsset;

/// The local save: what stands on the boards, and the state of whoever lives there. It hands stored states to
/// persisted objects and follows their changes. Each checkpoint stores them with the game state; the files follow every
/// minute, and whenever the player leaves.
class PersistenceManager : public Component, public IManager
{
public:
    bool disableSaving = true;
    bool disableLoading = true;
    std::string gameDataDirectory = "GameData";
    std::string gameDataFile = "SaveGameNew.dat";
    std::string oldGameDataFile = "SaveGame.dat";
    std::vector<std::string> compatibleVersions; // besides the running one
    float autoSavePeriod = 60;

    /// Before each save that is waited for. Whoever holds a change back tells of it now.
    Event<> SavingEverything;
    /// The files are about to get what the database holds now. What is added here is done before, by the same worker.
    Event<std::vector<std::function<void()>>&> Writing;

    void Initialize() override;

    /// Everything else calls it first. Throws when the save can neither be used nor set aside.
    void LoadOrCreateDataIfNecessary();
    void OpenAllLevels();
    LevelData& GetLevelData(const std::string& levelIdentifier);
    LevelData::Items& ItemsForLevel(const std::string& levelIdentifier);
    bool IsLevelInitialized(const std::string& levelIdentifier);
    void LevelWasInitialized(const std::string& levelIdentifier);
    /// Any of its records may have changed.
    void SetLevelDirty(const std::string& levelIdentifier);
    const std::set<std::string>& ValidLevels();

    bool HasAcceptedTermsOfService();
    void SetHasAcceptedTermsOfService(bool accepted);
    bool DidResetGameState() const { return _data && _data->didResetGameState; }
    bool IsVersionCompatible(const std::string& version) const;

    /// Gives the object its stored state, or stores its default one, and follows its changes.
    void RegisterPersistedObject(IPersistedObject& object);
    /// Saves the item with its level from now on. Its state is an ItemData.
    void AddItem(const std::string& levelIdentifier, IPersistedObject& item);
    void RemoveItem(const std::string& levelIdentifier, IPersistedObject& item);
    /// Of the instance ids in the files that were read.
    std::int64_t LargestSavedId() { return Folder().LargestId(); }

    /// Writes what changed; done when it returns.
    void DoSave();
    /// Waits for what is being written.
    void FinishWriting();
    /// The game state was replaced by an older one, and with it what the files don't hold yet. To be called before
    /// anybody has got a state from here.
    void ReadAnew();

    /// Keeps all that was played here under other names, the game state too; nobody may use it any more. The next start
    /// begins anew.
    void SetAside();

    /// Whose level what is created now belongs to. The level changer answers.
    static inline std::function<const std::string&()> CurrentLevelIdentifier;

    // For developers.

    /// Saves everything under another name. False, and told, when that fails.
    bool DoSave(const std::string& file);
    void ResetGameState();
    void LoadManualSave(const ManualSaveAsset& asset);
    void LoadManualSave(const std::string& file);
    void SetFakeSaveDataVersion(const std::string& version);
    /// Begins the game anew, as if it had been opened again.
    static void Reload();

    Files::Path GameDataDirectoryPath() const { return Files::DataFolder() / gameDataDirectory; }
    Files::Path GameDataFilePath() const { return GameDataDirectoryPath() / gameDataFile; }
    Files::Path OldGameDataFilePath() const { return GameDataDirectoryPath() / oldGameDataFile; }

    DESCRIBE(PersistenceManager, (Component),
             (disableSaving, disableLoading, gameDataDirectory, gameDataFile, oldGameDataFile, compatibleVersions,
              autoSavePeriod))

private:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnApplicationFocus(bool focused) override;
    void OnQuit() override { DoSave(); }
    void OnDestroyed() override { FinishWriting(); } // the next game may read the files at once

    struct LoadedLevel
    {
        std::shared_ptr<LevelData> Data;
        SavedFile File;

        void ItemChanged(std::int64_t id, std::shared_ptr<const StateRecord> item)
        {
            File.RecordChanged("items", std::to_string(id), std::move(item));
        }
    };

    SaveFolder& Folder();
    /// Left by a developer's reset: the next start may delete the game state, and has nothing to regret.
    Files::Path ResetMarkPath() const { return GameDataDirectoryPath() / "reset"; }
    LoadedLevel& OpenLevel(const std::string& levelIdentifier);
    /// How it begins: as it was read, or with a new record.
    template<class Record>
    SavedFile OpenFile(const Files::Path& path, const SaveReading<Record>& stored, const Record& record) const;
    void FrameChanged();
    void FrameChanged(LoadedLevel& level);

    void NoteChanges();
    std::vector<SavedFile*> AllFiles();
    void StartWriting();

    std::optional<SaveFolder> _folder;
    std::shared_ptr<GameData> _data;
    SavedFile _file;
    SaveAlerts _alerts;
    OrderedMap<std::string, LoadedLevel> _levels;
    double _nextSaveTime = 0;

    std::optional<Task<SaveFiles::Outcome>> _writing;
    std::vector<SavedFile*> _inWriting;
};
