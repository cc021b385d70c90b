// Where an item stands, and what lies around it.

#include "engine/core/Random.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

// None while the item is on no level, so callers have to check.
GroundManager* BaseItemScript::Ground() const
{
    return Level ? Level->Ground.Get() : nullptr;
}

// The cell is worked out from the position at each call and stored nowhere else but in the record.
glm::ivec2 BaseItemScript::GetGridPoint() const
{
    return GridUtil::ToGridPoint(GetPosition(), gridSize);
}

void BaseItemScript::SetPosition(const glm::vec3& point, bool shouldUpdateGround)
{
    if (shouldUpdateGround && IsBeingDragged()) // it would stand there and be held at once
        return;
    // The old cells are given up while the item still stands on them, and the new ones are taken
    // after the move. In the other order the grid would be told of the wrong place.
    GroundManager* ground = shouldUpdateGround ? Ground() : nullptr;
    if (ground)
        ground->UpdateBaseItemNodes(*this, GroundManager::Action::REMOVE);
    Object().SetLocalPosition({point.x, 0, point.z});
    // A silent move, or one off any level, ends here: the record keeps the old place.
    if (!ground)
        return;
    ground->UpdateBaseItemNodes(*this, GroundManager::Action::ADD);
    NotifyStateChanged();
}

void BaseItemScript::SetGridPoint(glm::ivec2 cell, bool shouldUpdateGround)
{
    SetPosition(GridUtil::ToCenter(cell, gridSize), shouldUpdateGround);
}

// False as well when the item is on no level.
bool BaseItemScript::IsPositionValid(glm::ivec2 cell) const
{
    const GroundManager* ground = Ground();
    return ground && ground->IsPositionPlacable(cell, gridSize, instanceID, true, placeableGroundTypes, uniqueId);
}

bool BaseItemScript::IsItemShaded() const
{
    const GroundManager* ground = Ground();
    return ground && ground->IsAreaShaded(GetGridPoint());
}

// Walks the two far edges, where x or z equals the width, corner included. A width of 2 gives
// (0,2), (1,2), (2,0), (2,1) and (2,2) from the item's position. Points outside the grid are left
// out; without a ground the list is empty.
std::vector<glm::vec3> BaseItemScript::FrontCellsOnGrid() const
{
    const int width = gridSize.x;
    std::vector<glm::vec3> cells;
    const GroundManager* ground = Ground();
    for (int x = 0; ground && x <= width; ++x)
        for (int z = 0; z <= width; ++z)
            if (x == width || z == width)
                if (const glm::vec3 point = GetPosition() + glm::vec3(x, 0, z);
                    ground->nodeBounds.Contains(GridUtil::ToGridPoint(point)))
                    cells.push_back(point);
    return cells;
}

std::vector<glm::vec3> BaseItemScript::GetFrontCells() const
{
    std::vector<glm::vec3> cells = FrontCellsOnGrid();
    // Padded to the full count, so callers get a fixed length: for a width of 2 it is five slots,
    // and if three lie on the grid the last two are zero.
    cells.resize(std::size_t(2 * gridSize.x + 1));
    return cells;
}

glm::vec3 BaseItemScript::GetRandomFrontCellPosition() const
{
    const std::vector<glm::vec3> cells = FrontCellsOnGrid();
    if (cells.empty())
        return GetPosition();
    // For a width of 2 a full list has five points and four take part, which leaves out the corner
    // at the end. A list cut to three by the grid's edge takes part whole.
    const int count = std::min(int(cells.size()), std::max(1, 2 * gridSize.x)); // the last one is never drawn
    return cells[std::size_t(Random::Range(0, count))];
}

// The ring around the item without its corners, eight points for a width of 2. Unlike the front
// cells these are not checked against the grid.
std::vector<glm::vec3> BaseItemScript::GetBorderCells() const
{
    const int width = gridSize.x;
    std::vector<glm::vec3> cells;
    for (int i = 0; i < width; ++i)
        for (const int side : {-1, width})
            cells.push_back(GetPosition() + glm::vec3(i, 0, side));
    for (int i = 0; i < width; ++i)
        for (const int side : {-1, width})
            cells.push_back(GetPosition() + glm::vec3(side, 0, i));
    return cells;
}

void BaseItemScript::LookAt(const glm::vec3& point)
{
    Renderer()->LookAt(point);
}

std::optional<glm::ivec2> BaseItemScript::FreeCellNearby(const BaseItemScript& kind, int placingItemID) const
{
    const GroundManager* ground = Ground();
    if (!ground)
        return {};
    // Size and ground types are those of the new kind, the starting cell is this item's.
    return ground->GetFreePositionForItemNearPosition(GetGridPoint(), kind.gridSize, kind.placeableGroundTypes,
                                                      GroundManager::NoItem, placingItemID);
}

BaseItemScript* BaseItemScript::PlaceNearby(const BaseItemScript& kind)
{
    const auto cell = FreeCellNearby(kind);
    // A cell was found only if there is a ground, so it needs no second check.
    return cell ? Ground()->AddItem(kind.uniqueId, cell) : nullptr;
}
