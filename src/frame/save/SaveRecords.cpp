#include "frame/save/SaveRecords.h"

#include "engine/core/Types.h"
#include "items/ItemData.h"

REGISTER_TYPE(GameData)
REGISTER_TYPE(LevelData)
