#include "frame/save/UniqueIDManager.h"

#include "engine/core/Types.h"
#include "frame/save/PersistenceManager.h"

REGISTER_TYPE(UniqueIDState)
REGISTER_TYPE(UniqueIDManager)

std::int64_t UniqueIDManager::GetUniqueID()
{
    std::int64_t id;
    do
    {
        id = InternalState().currentID;
        DoAction("UseCurrentID");
    }
    // When the game state was lost but the boards were not, it counts from the beginning again.
    while (AppInterface::PersistenceManager && AppInterface::PersistenceManager->IsItemSaved(id));
    return id;
}
