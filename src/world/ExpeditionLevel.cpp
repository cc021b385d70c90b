/*
 * Starts the music before the base set-up and, from the second visit on, gathers draggable and
 * storable items around one point; on exit it has the transport manager save items.
 */
#include "world/ExpeditionLevel.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemTransportManager.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ExpeditionLevel)

void ExpeditionLevel::Setup()
{
    PlayMusic();
    GameLevel::Setup();
    // Needs the base Setup, which decides IsFirstVisit and puts the saved items on the ground.
    if (consolidateItems && !IsFirstVisit)
        ConsolidateItems();
}

void ExpeditionLevel::ConsolidateItems()
{
    for (BaseItemScript* item : Ground->GetAllItems())
    {
        if (!(item->isDraggable || item->Find<Storable>()) || !Ground->IsPositionInteractable(item->GetGridPoint()))
            continue;
        if (const auto cell = Ground->GetFreePositionForItemNearPosition(
                consolidatePosition, item->gridSize, item->placeableGroundTypes, item->instanceID, item->uniqueId))
            item->SetGridPoint(*cell, true);
    }
}

void ExpeditionLevel::NotifyExit()
{
    // Puts down a held item before the items are saved.
    GameLevel::NotifyExit();
    AppInterface::ItemTransportManager->SaveItems();
}
