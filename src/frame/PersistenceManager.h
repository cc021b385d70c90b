#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"
#include "frame/SaveRecords.h"

class IPersistedObject;

/// The local save: what stands on the boards, and the state of whoever lives there. It hands stored states to
/// persisted objects, follows their changes and writes what changed: every minute, and whenever the player leaves.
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

    void Initialize() override;

    /// Everything else calls it first.
    void LoadOrCreateDataIfNecessary();
    LevelData& GetLevelData(const std::string& levelIdentifier);
    LevelData::Items& ItemsForLevel(const std::string& levelIdentifier);
    bool IsLevelInitialized(const std::string& levelIdentifier);
    void LevelWasInitialized(const std::string& levelIdentifier);
    /// Any of its records may have changed.
    void SetLevelDirty(const std::string& levelIdentifier);
    const std::set<std::string>& ValidLevels();

    bool HasAcceptedTermsOfService();
    void SetHasAcceptedTermsOfService(bool accepted);
    bool DidResetGameState() const;
    bool IsVersionCompatible(const std::string& version) const;

    /// Gives the object its stored state, or stores its default one, and follows its changes.
    void RegisterPersistedObject(IPersistedObject& object);
    /// Saves the item with its level from now on. Its state is an ItemData.
    void AddItem(const std::string& levelIdentifier, IPersistedObject& item);
    void RemoveItem(const std::string& levelIdentifier, IPersistedObject& item);

    /// Writes what changed; done when it returns.
    void DoSave();

    DESCRIBE(PersistenceManager, (Component),
             (disableSaving, disableLoading, gameDataDirectory, gameDataFile, oldGameDataFile, compatibleVersions,
              autoSavePeriod))
};
