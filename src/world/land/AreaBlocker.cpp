/*
 * Shades a rectangle of ground cells while blocking, then unshades it, tells the listeners and
 * updates the level's reachability. The rectangle is worked out anew for both steps, so position,
 * facing, blockingSize and hideItems must not change in between, or other cells would be unshaded
 * than were shaded.
 */
#include "world/land/AreaBlocker.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(AreaBlocker)

CellRect AreaBlocker::BlockedArea() const
{
    const glm::vec3 forward = Object().Forward();
    // Facing more along x than z swaps the sides: 3 by 2 becomes 2 by 3.
    const bool isTurned = std::abs(forward.z) < std::abs(forward.x);
    const glm::ivec2 size = isTurned ? glm::ivec2(blockingSize.y, blockingSize.x) : blockingSize;
    return {GridUtil::ToGridPoint(Object().Position(), size), size};
}

void AreaBlocker::StartBlocking()
{
    if (_isBlocking)
        return;
    _isBlocking = true;
    shadedGroundManager = GameLevel::Current->Ground;
    for (const glm::ivec2 cell : BlockedArea())
        shadedGroundManager->ShadeNode(cell, hideItems);
}

void AreaBlocker::StopBlocking()
{
    if (!_isBlocking)
        return;
    _isBlocking = false;
    if (shadedGroundManager)
        for (const glm::ivec2 cell : BlockedArea())
            shadedGroundManager->UnShadeNode(cell, hideItems);
    StoppedBlocking.Raise(*this);
    StaticStoppedBlocking.Raise(*this);
    if (GameLevel::Current)
        GameLevel::Current->UpdateReachability();
}
