// The searches of the grid. Which cell or item is visited first decides which one wins.
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/MergeHelperManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

// ---- Placing

namespace
{
/// Marks an item so tall that the cell behind it is out of sight: what looks for a place takes another while there is
/// one.
class HidesItsBack : public Component
{
public:
    DESCRIBE(HidesItsBack, (Component), ())
};
REGISTER_TYPE(HidesItsBack)

bool IsStoveInUse(const BaseItemScript* item)
{
    // An empty cell arrives here as null and counts as no stove in use.
    const auto* stove = item ? item->Find<ApplianceScript>() : nullptr;
    return stove && stove->IsCooking();
}

/// Behind something tall or its price, behind the deck, where the guests stand, or behind the clock above a stove.
bool IsHidden(const GroundManager& ground, glm::ivec2 cell)
{
    // Looks the given number of cells toward smaller second coordinates. For cell (5, 8), the item
    // at (5, 7) hides it by its height or price, and a cooking stove at (5, 6) or (5, 5) hides it
    // by its clock.
    const auto itemBefore = [&](int rows) { return ground.GetItemInPosition(cell - glm::ivec2(0, rows)); };
    const BaseItemScript* item = itemBefore(1);
    return (item && (item->Find<HidesItsBack>() || (item->UI() && item->UI()->CostUIInstance()))) ||
           ground.GetGroundType(cell - glm::ivec2(0, 1)) == GroundType::Restaurant || IsStoveInUse(itemBefore(2)) ||
           IsStoveInUse(itemBefore(3));
}

/// What is larger looks out.
bool IsInSight(const GroundManager& ground, glm::ivec2 cell, glm::ivec2 size)
{
    // Only a footprint of one by one can be hidden. For anything larger the neighbours are not
    // even looked at.
    return size != glm::ivec2(1) || !IsHidden(ground, cell);
}
}

// Tests the footprint cell by cell and gives up at the first one that fails. Being hidden from
// view is no reason to refuse here; the searches that call this weigh that themselves.
bool GroundManager::IsPositionPlacable(glm::ivec2 position, glm::ivec2 size, std::int64_t instanceId, bool canDisplace,
                                       GroundType groundTypes, int placingItemID) const
{
    for (const glm::ivec2 cell : CellRect{position, size})
    {
        // This comes first because it also turns away cells outside the bounds, for which there
        // would be no node to dereference below.
        if (!IsPositionInteractable(cell))
            return false;
        const GroundNode& node = *Node(cell);
        if (!GroundTypeUtils::Intersects(node.groundTypes, groundTypes))
            return false;
        const BaseItemScript* item = GetItemInPosition(cell);
        // The item being placed may overlap its own present footprint. With NoItem as the id,
        // whatever stands here is somebody else's.
        if (item && item->instanceID != instanceId && !(canDisplace && CanStepAside(*item)))
            return false;
        // An id of -1 skips the area's rule, and a cell without an owning area has none to ask.
        if (placingItemID != -1 && node.owningArea && !node.owningArea->Allows(placingItemID))
            return false;
        if (size == glm::ivec2(1) && IsKeptFree(cell, instanceId)) // what is larger looks out
            return false;
    }
    return true;
}

// Asks whether another free cell exists, but moves nothing and reserves nothing. The search it
// starts passes false for `canDisplace`, so one item stepping aside can't depend on a second one
// doing the same, and the recursion ends there.
bool GroundManager::CanStepAside(const BaseItemScript& item) const
{
    // NoItem is passed instead of the item's own id so that its present cell counts as taken;
    // otherwise it would find itself as its new place.
    return item.isDraggable && item.gridSize == glm::ivec2(1) &&
           GroundTypeUtils::Contains(item.placeableGroundTypes, GroundType::Default) &&
           GetFreePositionForItemNearPosition(item.GetGridPoint(), item.gridSize, item.placeableGroundTypes, NoItem,
                                              item.uniqueId);
}

// Walks outward from the start and returns the first placeable cell in sight. Failing that it
// returns the first placeable but hidden one, and nothing only if no cell will do.
std::optional<glm::ivec2> GroundManager::GetFreePositionForItemNearPosition(glm::ivec2 startingPosition,
                                                                            glm::ivec2 size, GroundType groundTypes,
                                                                            std::int64_t ignoreInstanceId,
                                                                            int placingItemID) const
{
    if (GroundTypeUtils::Intersects(groundTypes, GroundType::Default)) // the rest is for design mode
        groundTypes = groundTypes & (GroundType::DefaultOrRoad | GroundType::Restaurant);
    // The start is not part of the key, because the walk covers the whole grid from wherever it
    // begins, so a failure holds for every start. Whatever changes the outcome of
    // IsPositionPlacable has to clear `_hopeless`, or a stale failure is returned.
    const Search search{size.x, size.y, groundTypes, ignoreInstanceId, placingItemID};
    if (_hopeless.contains(search))
        return {};
    // The clamp may give a cell one past the last, which the placing test refuses. With bounds
    // from (0, 0) and a size of 44, the start is at most (44, 44), and a radius of 44 still
    // reaches back to 0.
    const glm::ivec2 start = glm::clamp(startingPosition, nodeBounds.min, nodeBounds.min + nodeBounds.size);
    const int radius = std::max(nodeBounds.size.x, nodeBounds.size.y);
    std::optional<glm::ivec2> hidden;
    for (const glm::ivec2 cell : SpiralGridPoints(start.x, start.y, radius))
    {
        if (!IsPositionPlacable(cell, size, ignoreInstanceId, false, groundTypes, placingItemID))
            continue;
        if (IsInSight(*this, cell, size))
            return cell;
        // Only the first hidden cell is remembered, as it is on the nearest ring; the walk goes on
        // in the hope of one in sight.
        if (!hidden)
            hidden = cell;
    }
    // Only a complete failure is remembered. A hidden cell is still an answer, and the next search
    // may start elsewhere and get a nearer one.
    if (!hidden)
        _hopeless.insert(search);
    return hidden;
}

std::optional<glm::vec3> GroundManager::GetFreePositionForItemNearPosition(const glm::vec3& startingPosition,
                                                                           glm::ivec2 size, GroundType groundTypes,
                                                                           std::int64_t ignoreInstanceId,
                                                                           int placingItemID) const
{
    // The size goes into both conversions, to the grid and back to the centre, so that the
    // returned point is the middle of the whole footprint and not of its first cell.
    const auto cell = GetFreePositionForItemNearPosition(GridUtil::ToGridPoint(startingPosition, size), size,
                                                         groundTypes, ignoreInstanceId, placingItemID);
    return cell ? std::optional(GridUtil::ToCenter(*cell, size)) : std::nullopt;
}

std::optional<glm::ivec2> GroundManager::GetRandomFreeGridPointForItem(glm::ivec2 size, GroundType groundTypes,
                                                                       int placingItemID) const
{
    return GetFreePositionForItemNearPosition(giftCell, size, groundTypes, NoItem, placingItemID);
}

std::optional<glm::ivec2> GroundManager::GetDroppablePointNearPoint(glm::ivec2 gridPoint,
                                                                    const BaseItemScript& item) const
{
    std::optional<glm::ivec2> hidden;
    // Visits square rings column by column, in another order than Spiral, so ties within a ring
    // fall differently. The two outer columns are walked in full and those between only at both
    // ends: ring 2 gives 5 + 2 + 2 + 2 + 5 = 16 cells. At ring 0, x equals the ring, so the step
    // is 1 and not 0, which would never end.
    for (int ring = 0; ring < nodeBounds.size.x; ++ring)
        for (int x = -ring; x <= ring; ++x)
            for (int z = -ring; z <= ring; z += std::abs(x) == ring ? 1 : 2 * ring)
            {
                const glm::ivec2 cell = gridPoint + glm::ivec2(x, z);
                // The bounds and the shade are checked before the item is asked about the cell by
                // its own rule, which takes the place of IsPositionPlacable here.
                if (!nodeBounds.Contains(cell) || GetShadeCount(cell) != 0 || !item.IsPositionValid(cell))
                    continue;
                if (ring == 0 || IsInSight(*this, cell, item.gridSize)) // where it was put, it was put on purpose
                    return cell;
                if (!hidden)
                    hidden = cell;
            }
    return hidden;
}

BaseItemScript* GroundManager::FirstInSight(const std::vector<BaseItemScript*>& items) const
{
    // The item's own grid point stands for the whole footprint, so shade on its other cells
    // doesn't count.
    const auto isSeen = [this](const BaseItemScript* item)
    { return IsPositionInteractable(item->GetGridPoint()) && IsInSight(*this, item->GetGridPoint(), item->gridSize); };
    const auto seen = std::ranges::find_if(items, isSeen);
    return seen != items.end() ? *seen : items.empty() ? nullptr : items.front();
}

// ---- Merging

std::vector<BaseItemScript*> GroundManager::ClosestTogether(std::vector<BaseItemScript*> items)
{
    // Takes each item in turn as the middle, finds its nearest two and keeps the group whose
    // farthest member is closest. For items at 0, 1, 2 and 9 on a line, the middle 0 reaches 2 and
    // the middle 1 reaches 1, so 1 wins with 0 and 2.
    std::erase_if(items, [](const BaseItemScript* item) { return !item->isDraggable; });
    std::vector<BaseItemScript*> closest;
    if (items.size() < MinMergeCount)
        return closest;
    float least = std::numeric_limits<float>::max();
    // The loop runs over a copy because the sort below reorders `items` on each pass.
    for (const BaseItemScript* middle : std::vector(items))
    {
        const auto distance = [middle](const BaseItemScript* other)
        { return glm::distance(middle->GetPosition(), other->GetPosition()); };
        // The middle is at distance 0 from itself and so sorts to the front, which puts it first
        // in the result.
        std::ranges::partial_sort(items, items.begin() + MinMergeCount, {}, distance);
        // With a strict comparison the earlier middle wins when two groups are equally tight.
        if (const float reach = distance(items[MinMergeCount - 1]); reach < least)
        {
            least = reach;
            closest.assign(items.begin(), items.begin() + MinMergeCount);
        }
    }
    return closest;
}

// Spreads recursively from cell to cell. Beyond the first cell each step needs an item that is not
// yet in `nearbyItems`, which is what ends the recursion. Whatever the caller has already put into
// the list is neither added again nor spread from, save at a first cell with `allowEmpty`.
void GroundManager::GetSameNearbyObjects(glm::ivec2 pos, int itemID, std::vector<BaseItemScript*>& nearbyItems,
                                         bool diagonal, bool allowEmpty) const
{
    if (!IsPositionInteractable(pos))
        return;
    BaseItemScript* item = GetItemInPosition(pos);
    const bool isWanted = item && item->uniqueId == itemID && item->isDraggable &&
                          std::find(nearbyItems.begin(), nearbyItems.end(), item) == nearbyItems.end();
    if (!isWanted && !allowEmpty)
        return;
    if (isWanted)
        nearbyItems.push_back(item);
    // Straight steps are the first four entries of AllNeighbors, so the order of that table
    // matters here.
    const std::span<const glm::ivec2> all = GridUtil::AllNeighbors;
    for (const glm::ivec2 offset : diagonal ? all : all.first(4))
        GetSameNearbyObjects(pos + offset, itemID, nearbyItems, false, false);
}

// Returns all the draggable items of the first kind that qualifies, in the order of
// `_itemsByTemplate`; kinds are not compared with each other.
std::vector<BaseItemScript*> GroundManager::FindMergeableItems(bool onlyReachable)
{
    for (const auto& [id, items] : _itemsByTemplate)
    {
        // The count is checked first because a kind whose last item has gone keeps an empty list,
        // which has no front.
        if (int(items.size()) < MinMergeCount || !items.front()->IsItemMergeable())
            continue;
        if (AppInterface::MergeHelperManager && AppInterface::MergeHelperManager->IsIgnored(id))
            continue;
        auto found = GetItemsWithId(id, onlyReachable);
        // The count above included items that are out of reach or can't be dragged, so it is taken
        // again after both are sorted out.
        std::erase_if(found, [](const BaseItemScript* item) { return !item->isDraggable; });
        if (int(found.size()) >= MinMergeCount)
            return found;
    }
    return {};
}

// ---- Walking

bool GroundManager::IsWalkable(glm::ivec2 cell) const
{
    // A cell without an item is walkable, whatever its ground. FindPath therefore asks for
    // reachability as well.
    const BaseItemScript* item = GetItemInPosition(cell);
    return !item || item->isWalkable;
}

void GroundManager::ShadeBasedOnReachability(std::span<const glm::ivec2> startNodes)
{
    // The reach must be complete before any shade changes, since the loop below compares each cell
    // with the new set.
    const std::vector<int> discovered = SpreadReach(startNodes);
    for (const glm::ivec2 cell : _validGroundSlots)
    {
        GroundNode& node = *Node(cell);
        const bool isOutOfReach = !_reachableNodes.Contains(cell);
        // Reachability holds at most one shade per cell, so the count is touched only when its
        // state flips. A cell that stays out of reach over two runs is shaded once, and shade from
        // other sources remains when this one is lifted.
        if (node.isShadedByReach == isOutOfReach)
            continue;
        node.isShadedByReach = isOutOfReach;
        isOutOfReach ? ShadeNode(cell, false) : UnShadeNode(cell, false);
    }
    // Views are updated after all shades are settled, and each mark is cleared before the item is
    // told.
    for (const glm::ivec2 cell : nodeBounds)
        if (std::exchange(Node(cell)->isViewStale, false))
            if (BaseItemScript* item = GetItemInPosition(cell))
                item->Renderer()->UpdateViewState();
    // Whoever hears of a discovery may change the board, and then this runs again.
    for (const int itemID : discovered)
        Discover(itemID);
}

// A breadth-first walk in which `_reachableNodes` is both the result and the queue: cells added at
// the end are visited later in the same loop, and a cell already in the set is not queued twice.
std::vector<int> GroundManager::SpreadReach(std::span<const glm::ivec2> startNodes)
{
    std::vector<int> discovered;
    std::unordered_set<int> known;
    _reachableNodes.Clear();
    // Start cells go in without the validity check that neighbours get, so the caller has to pass
    // cells of this grid.
    for (const glm::ivec2 cell : startNodes)
        _reachableNodes.Add(cell);
    for (std::size_t next = 0; next < _reachableNodes.size(); ++next)
    {
        const glm::ivec2 cell = _reachableNodes[next];
        const GroundNode& node = *Node(cell);
        // The shade from the last run's reachability is left out, or a cell once cut off could
        // never be reached again. A count of 1 that is its own gives 0 and the walk goes on; a
        // count of 2 leaves 1 and stops it. The shaded cell itself stays in the set as the edge of
        // the reach.
        if (node.shadeCount - node.isShadedByReach > 0)
            continue;
        const BaseItemScript* item = GetItemInPosition(cell);
        if (item && known.insert(item->uniqueId).second)
            discovered.push_back(item->uniqueId);
        // An item that blocks the way is itself reached and discovered, but nothing behind it is
        // reached through it.
        if (item && !item->isWalkable)
            continue;
        for (const glm::ivec2 offset : GridUtil::OrthogonalNeighbors)
            if (IsAreaValid(cell + offset))
                _reachableNodes.Add(cell + offset);
    }
    return discovered;
}

// A breadth-first search, so the way found has the fewest steps. The start is not checked, and
// when it equals the destination the path is that one cell.
std::vector<glm::ivec2> GroundManager::FindPath(glm::ivec2 start, glm::ivec2 dest) const
{
    std::vector<std::size_t> previous{0}; // by place in `visited`
    CellSet visited(nodeBounds);
    visited.Add(start);
    for (std::size_t next = 0; next < visited.size(); ++next)
    {
        const glm::ivec2 cell = visited[next];
        if (cell == dest)
        {
            std::vector<glm::ivec2> path{cell};
            // Follows the predecessors back to place 0, the start. If the destination is at place
            // 4 with previous[4] = 1 and previous[1] = 0, the cells at 4, 1 and 0 are collected
            // and then reversed.
            for (std::size_t place = next; place != 0;)
                path.push_back(visited[place = previous[place]]);
            std::reverse(path.begin(), path.end());
            return path;
        }
        for (const glm::ivec2 offset : GridUtil::OrthogonalNeighbors)
        {
            // The destination may hold something that can't be walked on, so a path can lead up to
            // an item. Add has to come last: it marks the cell, and each cell it newly accepts
            // gets exactly one entry in `previous`, which keeps the two lists in step.
            const glm::ivec2 neighbor = cell + offset;
            if (_reachableNodes.Contains(neighbor) && (neighbor == dest || IsWalkable(neighbor)) &&
                visited.Add(neighbor))
                previous.push_back(next);
        }
    }
    return {};
}

float GroundManager::Path::GetDistanceAlongPath() const
{
    // Starting at the second node gives 0 for an empty path or a single point.
    float distance = 0;
    for (std::size_t i = 1; i < nodes.size(); ++i)
        distance += glm::distance(nodes[i - 1], nodes[i]);
    return distance;
}
