/*
 * Swaps an item for replaceWith once the last item of its merge chain has been discovered. The
 * check runs at the start, for a discovery made earlier, and again when the compendium reports
 * that very item.
 */
#include "items/kinds/ReplaceIfLastItemDiscovered.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ReplaceIfLastItemDiscovered)

void ReplaceIfLastItemDiscovered::OnStart()
{
    // Set before subscribing, since the handler reads it without a check.
    _lastMergeItem = &BaseItem()->LastItemInMergeChain();
    AppInterface::CompendiumManager->ItemDiscovered.Add(this,
                                                        &ReplaceIfLastItemDiscovered::CompendiumManager_ItemDiscovered);
    CheckDiscovered();
}

void ReplaceIfLastItemDiscovered::CompendiumManager_ItemDiscovered(int itemID)
{
    if (itemID == _lastMergeItem->uniqueId)
        CheckDiscovered();
}

void ReplaceIfLastItemDiscovered::CheckDiscovered()
{
    BaseItemScript& item = *BaseItem();
    const GameLevel* level = item.Level;
    if (!level || !replaceWith || !_lastMergeItem || !_lastMergeItem->IsDiscovered())
        return;
    // The cell is read while the item still stands on it; the replacement can move in only after
    // the item has gone.
    const glm::ivec2 cell = item.GetGridPoint();
    item.DestroySelf(true, true);
    level->Ground->AddItem(replaceWith->uniqueId, cell);
}
