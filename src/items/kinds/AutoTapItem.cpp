/*
 * Goes through the listed kinds in order and taps matching items on the current level, ending
 * after the first tap unless tapAllReachable is set.
 */
#include "items/kinds/AutoTapItem.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(AutoTapItem)

void AutoTapItem::Activate()
{
    if (!GameLevel::Current)
        return;
    for (const auto& kind : itemsToTap)
    {
        // A kind without a tappable component is logged and passed over, and the kinds after it
        // still get their turn.
        if (!kind->Find<BaseItemTappableUI>())
        {
            Log::Error("Item {} is not tappable.", kind->Name());
            continue;
        }
        for (const BaseItemScript* item : GameLevel::Current->Ground->GetItemsWithId(kind->uniqueId, true))
        {
            auto* tappable = item->Find<BaseItemTappableUI>();
            if (!tappable || !item->Level) // an earlier tap has taken it away
                continue;
            tappable->DidTapItemUi();
            if (!tapAllReachable)
                return;
        }
    }
}
