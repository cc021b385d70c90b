/*
 * Registers the record types of the main file and the levels.
 */
#include "frame/save/SaveRecords.h"

#include "engine/core/Types.h"
#include "frame/save/ItemData.h"

REGISTER_TYPE(GameData)
REGISTER_TYPE(LevelData)
