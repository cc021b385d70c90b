/*
 * Finds places to stand and drives the animator for the builder and the cooks. FreeCellNear
 * searches outward from a cell, with CanRestAt as the strict test, and then settles for any cell
 * the ground allows. StepAside applies the same search to the worker's own cell. Poses go through
 * Fire and SetWorking, which do nothing when there is no animator.
 */
#include "kitchen/workers/Worker.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/KeepsFree.h"

REGISTER_TYPE(Worker)

void Worker::OnCreated()
{
    _animator = FindBelow<Animator>();
}

// ---- Where to stand

std::optional<glm::ivec2> Worker::FreeCellNear(glm::ivec2 cell) const
{
    constexpr int farthest = 6; // on a crowded board it is better to be there than to be polite
    for (const glm::ivec2 place : GroundManager::SpiralGridPoints(cell.x, cell.y, farthest))
        if (CanRestAt(place))
            return place;
    const BaseItemScript& item = *BaseItem();
    // Reached when no cell in the spiral passes CanRestAt. Only the ground's own rules count here,
    // and there may still be no result, which callers must handle.
    return item.Level->Ground->GetFreePositionForItemNearPosition(cell, item.gridSize, item.placeableGroundTypes,
                                                                  item.instanceID, item.uniqueId);
}

void Worker::StepAside() const
{
    BaseItemScript& item = *BaseItem();
    const glm::ivec2 own = item.GetGridPoint();
    // Without any free cell the own one is used, which makes the condition false, so the worker
    // stays put.
    if (const glm::ivec2 cell = FreeCellNear(own).value_or(own); cell != own)
        item.SetGridPoint(cell, true);
}

// The cell itself must be placeable. Then a block of 3 by 2 around it, for cell (5, 5) x from 4 to
// 6 and y from 5 to 6, must hold no cell that is kept free or covered by fog. Last come the cells
// this worker would hide.
bool Worker::CanRestAt(glm::ivec2 cell) const
{
    const BaseItemScript& item = *BaseItem();
    const GroundManager& ground = *item.Level->Ground;
    if (!ground.IsPositionPlacable(cell, item.gridSize, item.instanceID, false, item.placeableGroundTypes,
                                   item.uniqueId))
        return false;
    // Beside a guest, two wishes would lie one over the other, and at the edge of the fog stand its signs.
    for (const glm::ivec2 near : CellRect{cell - glm::ivec2(1, 0), {3, 2}})
        if (ground.IsKeptFree(near, item.instanceID) || ground.IsAreaCovered(near))
            return false;
    // The component's rectangles are offsets from the cell under test. An item of 1 by 1 in one of
    // them rules the cell out, a larger one doesn't. Workers without the component skip this test.
    if (const auto* room = Find<KeepsFree>())
        for (const CellRect& rect : room->cells)
            for (const glm::ivec2 behind : CellRect{cell + rect.min, rect.size})
                if (const BaseItemScript* other = ground.GetItemInPosition(behind);
                    other && other != &item && other->gridSize == glm::ivec2(1)) // what is larger looks out
                    return false;
    return true;
}

void Worker::Face(const BaseItemScript& item) const
{
    BaseItem()->LookAt(item.GetPosition());
}

void Worker::Fire(const std::string& trigger) const
{
    if (_animator)
        _animator->Fire(trigger);
}

void Worker::SetWorking(bool isWorking) const
{
    if (_animator)
        _animator->SetFlag("Work", isWorking);
}
