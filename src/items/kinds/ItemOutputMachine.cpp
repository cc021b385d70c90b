/*
 * Places the items of a list near itself, at most one per frame. OnFrame counts time up to the
 * delay that is due, Output looks for a free cell, and the index moves on only when one was found,
 * so a full board holds up the list without skipping an entry. With destroyOnFinish the machine
 * removes itself after the last item, or on its first frame in a level if the list is empty.
 */
#include "items/kinds/ItemOutputMachine.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ItemOutputMachine)

void ItemOutputMachine::OnFrame()
{
    if (!GameLevel::Current)
        return;
    if (_nextItemIndex < outputItems.size())
    {
        _timer += Clock::frameTime;
        const float wait = _nextItemIndex == 0 ? initialDelay : perItemDelay;
        if (_timer <= wait)
            return;
        // Subtracting keeps the overshoot: 0.52 against a wait of 0.5 leaves 0.02 for the next
        // item. A failed try has used up its wait, too.
        _timer -= wait;
        if (Output(*outputItems[_nextItemIndex]))
            ++_nextItemIndex;
    }
    if (_nextItemIndex >= outputItems.size() && destroyOnFinish)
        Remove();
}

bool ItemOutputMachine::Output(const BaseItemScript& kind) const
{
    GroundManager& ground = *GameLevel::Current->Ground;
    const glm::vec3 position = Object().Position();
    const auto cell = ground.GetFreePositionForItemNearPosition(targetOffset + glm::ivec2(position.x, position.z),
                                                                kind.gridSize, kind.placeableGroundTypes);
    if (!cell)
        return false;
    if (const BaseItemScript* item = ground.AddItem(kind.uniqueId, cell))
        item->Renderer()->LerpViewFromPointOverTime(position, 0.25f);
    if (BaseItem())
        BaseItem()->Renderer()->AnimateBounce();
    return true;
}

void ItemOutputMachine::Remove() const
{
    if (BaseItem() && BaseItem()->Level)
        BaseItem()->Level->Ground->RemoveItem(*BaseItem());
    else
        Destroy(&Object());
}
