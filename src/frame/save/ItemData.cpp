/*
 * Builds the record of a new item, with a fresh instance id and no component states.
 */
#include "frame/save/ItemData.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/save/UniqueIDManager.h"

REGISTER_TYPE(ItemData)

std::shared_ptr<ItemData> ItemData::Create(int templateID, glm::ivec2 position, bool reinitializeOnNextLoad)
{
    auto record = std::make_shared<ItemData>();
    // The id manager must exist before the first item is created.
    record->instanceID = AppInterface::UniqueIDManager->GetUniqueID();
    record->templateID = templateID;
    // The cell's y is stored as positionZ.
    record->SetPosition(position);
    record->reinitializeOnNextLoad = reinitializeOnNextLoad;
    return record;
}
