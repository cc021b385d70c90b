/*
 * Registers itself with the level's ground while enabled, and answers whether a given cell is
 * among those it keeps free. Without a level or ground above it, it registers nowhere.
 */
#include "world/KeepsFree.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(KeepsFree)

void KeepsFree::OnEnabled()
{
    _item = Find<BaseItemScript>();
    const auto* level = FindAbove<GameLevel>();
    _ground = level ? level->FindBelow<GroundManager>() : nullptr;
    if (_ground)
        _ground->AddKeeper(*this);
}

void KeepsFree::OnDisabled()
{
    if (_ground)
        _ground->RemoveKeeper(*this);
}

bool KeepsFree::Keeps(glm::ivec2 cell) const
{
    // While its item is being dragged it claims nothing.
    if (_item && _item->IsBeingDragged())
        return false;
    const glm::ivec2 own = _item ? _item->GetGridPoint() : GridUtil::ToGridPoint(Object().Position());
    // The rectangles are relative: with its own cell at (5, 5), a rectangle holding (0, 1) keeps
    // (5, 6).
    return std::ranges::any_of(cells, [&](const CellRect& rect) { return rect.Contains(cell - own); });
}
