#include "items/storage/PlaceOrOverflow.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

BaseItemScript* PlaceOrOverflow(BaseItemScript& kind, const BaseItemScript& near, const glm::vec3& from, float delay,
                                bool fromUI)
{
    // What a placeholder stands for may be drawn by lot: draw once, so that the cell fits what comes.
    const BaseItemScript* real = ItemFactory::GetRealItem(&kind);
    if (!real)
        return nullptr;
    GameLevel& level = near.Level ? *near.Level : *GameLevel::Current;
    const auto cell = level.Ground->GetFreePositionForItemNearPosition(
        near.GetGridPoint(), real->gridSize, real->placeableGroundTypes, GroundManager::NoItem, real->uniqueId);
    BaseItemScript* placed = cell ? level.Ground->AddItem(real->uniqueId, cell) : nullptr;
    if (!placed)
        level.AddItemToOverflowWithDoober(ItemData::Create(real->uniqueId, {0, 0}, false), from, delay, fromUI);
    return placed;
}
