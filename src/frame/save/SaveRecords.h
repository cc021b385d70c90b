#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/StateRecord.h"

#include <cstdint>
#include <set>
#include <string>

class ItemData;

using StateRecords = OrderedMap<std::string, std::shared_ptr<StateRecord>>;

/// What the main save file holds.
class GameData : public StateRecord
{
public:
    std::string savedGameDataVersion; // of the application when this record was made
    std::set<std::string> validLevelFiles;
    StateRecords globalPersistedObjects;
    bool hasAcceptedTermsOfService = false;
    bool didResetGameState = false; // an older save could not be used

    DESCRIBE(GameData, (StateRecord),
             (savedGameDataVersion, validLevelFiles, globalPersistedObjects, hasAcceptedTermsOfService,
              didResetGameState))
};

/// What the file of one level holds.
class LevelData : public StateRecord
{
public:
    using Items = OrderedMap<std::int64_t, std::shared_ptr<ItemData>>;

    std::string savedGameDataVersion;
    std::string levelIdentifier;
    bool initialized = false; // its first items have been placed
    Items items;              // by instance id
    StateRecords persistedObjects;

    DESCRIBE(LevelData, (StateRecord), (savedGameDataVersion, levelIdentifier, initialized, items, persistedObjects))
};
