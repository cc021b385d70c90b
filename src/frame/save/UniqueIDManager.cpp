#include "frame/save/UniqueIDManager.h"

#include "engine/core/Types.h"
#include "frame/save/PersistenceManager.h"

REGISTER_TYPE(UniqueIDState)
REGISTER_TYPE(UniqueIDManager)

void UniqueIDManager::Initialize()
{
    QSPersistedManager::Initialize();
    // When the game state was lost but the boards were not, it would count from the beginning again.
    const std::int64_t largest =
        AppInterface::PersistenceManager ? AppInterface::PersistenceManager->LargestSavedId() : 0;
    if (InternalState().currentID <= largest)
        DoAction("UseCurrentID", {{"upTo", largest}});
}

std::int64_t UniqueIDManager::GetUniqueID()
{
    const std::int64_t id = InternalState().currentID;
    DoAction("UseCurrentID");
    return id;
}
