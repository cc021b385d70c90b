/*
 * Keeps the board of a level: one node per cell of nodeBounds, with its area, ground types, shade
 * and the id of the item on it. Setup comes first, then the areas register their cells, then
 * EmptyAllNonareaPoints shades the rest. Items are held by instance id and by template, and the
 * nodes refer to them by id alone, so AddItem and RemoveItem must keep both tables and the nodes
 * in step. Queries go through Node(), which answers null outside the bounds. Whatever alters
 * items, areas, keepers or shade ends in Changed().
 */
#include "world/GroundManager.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Ground.h"
#include "frame/AppInterface.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistenceManager.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "world/GameLevel.h"
#include "world/KeepsFree.h"
#include "world/land/UnlockArea.h"

REGISTER_TYPE(CellRect)
REGISTER_TYPE(GroundManager)

// ---- Set-up

void GroundManager::Setup(GameLevel& level)
{
    _gameLevel = &level;
    // Until the nodes exist, Node() answers null for every cell, so the queries report no land and
    // no items.
    _nodes.assign(std::size_t(nodeBounds.Count()), {});
    _validGroundSlots = _reachableNodes = CellSet(nodeBounds);
}

void GroundManager::RegisterPointsInArea(UnlockArea& area)
{
    // Cells outside the bounds are skipped. If two areas claim a cell, the one registered last
    // owns it and sets its ground types.
    for (const glm::ivec2 cell : area.gridPoints)
        if (GroundNode* node = Node(cell))
        {
            node->isValid = true;
            node->groundTypes = area.groundTypes;
            node->owningArea = &area;
            _validGroundSlots.Add(cell);
        }
    if (area.autoReachabilityStart && !area.gridPoints.empty())
        _gameLevel->TransientReachabilityStartLocations.push_back(area.gridPoints.front());
    Changed();
}

// Needs all areas registered first: a cell that is not yet valid gets a shade here, and
// RegisterPointsInArea does not take it away again, so it would stay out of reach.
void GroundManager::EmptyAllNonareaPoints()
{
    for (const glm::ivec2 cell : nodeBounds)
        if (GroundNode& node = *Node(cell); !node.isValid)
        {
            ++node.shadeCount;
            ShowShade(cell);
        }
    Changed();
}

// ---- Items

BaseItemScript* GroundManager::AddItem(const std::shared_ptr<ItemData>& record, bool addToCompendium, bool isCreating)
{
    const int templateID = record->templateID;
    // Both refusals come before anything is created, so there is nothing to undo. A second item
    // with the same id would make the nodes ambiguous.
    if (_itemInstances.contains(record->instanceID))
    {
        const BaseItemScript* known = ItemFactory::GetPrefabBaseItem(templateID);
        Log::Error("Adding item with id {0} and name {1} but the key already exists", templateID,
                   known ? known->Name() : "");
        return nullptr;
    }
    if (!nodeBounds.Contains(record->Position()))
    {
        Log::Error("Not adding item {0} because out of bounds: ({1}, {2})", templateID, record->positionX,
                   record->positionZ);
        return nullptr;
    }
    BaseItemScript* item = ItemFactory::CreateItem(templateID, _gameLevel->ItemsContainer);
    if (!item)
        return nullptr;

    record->templateID = item->uniqueId; // a placeholder has become a real item
    if (addToCompendium)
        Discover(item->uniqueId);
    // The id must be set before the item goes into the tables and onto its cells, since
    // UpdateBaseItemNodes writes item.instanceID into the nodes.
    item->SetInstanceId(record->instanceID);
    ItemPlaced.Raise(item->uniqueId);
    item->Level = _gameLevel;
    item->Object().SetActive(true);
    _itemInstances[record->instanceID] = item;
    _itemsByTemplate[item->uniqueId].push_back(item);

    // The defaults go in first, so that LoadState then applies the record on top of them.
    if (record->reinitializeOnNextLoad)
    {
        item->Setup();
        item->LoadDefaultState(record->instanceID);
    }
    item->LoadState(record);
    // The footprint is taken only after LoadState, and before the save and InvokeAddedToLevel, so
    // that what these set off finds the item on its cells.
    UpdateBaseItemNodes(*item, Action::ADD);
    item->Renderer()->UpdateViewState();
    AppInterface::PersistenceManager->AddItem(_gameLevel->LevelIdentifier(), *item);
    item->InvokeAddedToLevel(isCreating);
    // A new keeper may claim cells on which others lie, so they have to move. While the level is
    // still being set up this is left out.
    if (_gameLevel->IsSetup && item->Find<KeepsFree>())
        _gameLevel->MakeRoom();
    return item;
}

BaseItemScript* GroundManager::AddItem(int itemID, std::optional<glm::ivec2> position)
{
    ItemPlaced.Raise(itemID);
    if (!position)
    {
        // What a placeholder stands for may be drawn by lot: draw once, so that the cell fits what comes.
        const BaseItemScript* item = ItemFactory::GetRealItem(ItemFactory::GetPrefabBaseItem(itemID));
        if (!item)
            return nullptr;
        itemID = item->uniqueId;
        position = GetRandomFreeGridPointForItem(item->gridSize, item->placeableGroundTypes, -1);
    }
    // With no position given and no free cell found, position is still empty and the caller gets
    // null.
    return position ? AddItem(ItemData::Create(itemID, *position, false), true, true) : nullptr;
}

void GroundManager::RemoveItem(BaseItemScript& item)
{
    // The save and the cells are cleared while the item still has its id, its cells and its level.
    // Level becomes null before the object is destroyed, which is how code that still holds the
    // item can tell that it has left.
    AppInterface::PersistenceManager->RemoveItem(_gameLevel->LevelIdentifier(), item);
    UpdateBaseItemNodes(item, Action::REMOVE);
    _itemInstances.erase(item.instanceID);
    std::erase(_itemsByTemplate[item.uniqueId], &item);
    Changed();
    item.Level = nullptr;
    Destroy(&item.Object());
}

bool GroundManager::UpdateBaseItemNodes(BaseItemScript& item, Action action, bool canReplace)
{
    // A cell changes only if it holds what is expected. Adding item 7 turns NoItem into 7, and
    // removing it turns 7 into NoItem; a cell that holds item 9 stays as it is and the result is
    // false. Removing an item thus cannot wipe out another that has taken over one of its cells.
    const std::int64_t before = action == Action::ADD ? NoItem : item.instanceID;
    const std::int64_t after = action == Action::ADD ? item.instanceID : NoItem;
    bool allChanged = true;
    for (const glm::ivec2 cell : item.GetGridRect())
    {
        GroundNode* node = Node(cell);
        if (!node && action == Action::REMOVE && item.IsBeingDragged()) // it ends while it is held beside the grid
            continue;
        if (!node)
        {
            Log::Error("Trying to place item {0} outside the grid (at position ({1}, {2})).", item.Name(), cell.x,
                       cell.y);
            return false;
        }
        // With canReplace an added item takes the cell whoever holds it. The former holder stays
        // in the tables, and its own later removal skips this cell.
        if (node->itemInstance == before || (canReplace && action == Action::ADD))
            node->itemInstance = after;
        else
            allChanged = false;
    }
    Changed();
    // Listeners are told even if some cells kept another item; only the return value shows that.
    ItemUpdated.Raise(item, action);
    StaticItemUpdated.Raise(item, action);
    return allChanged;
}

BaseItemScript* GroundManager::GetItemInPosition(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    if (!node || node->itemInstance == NoItem)
        return nullptr;
    const Ref<BaseItemScript>* item = _itemInstances.Get(node->itemInstance);
    return item ? item->Get() : nullptr;
}

std::vector<BaseItemScript*> GroundManager::GetAllItems() const
{
    std::vector<BaseItemScript*> items;
    items.reserve(_itemInstances.size());
    for (const auto& [id, item] : _itemInstances)
        items.push_back(item);
    return items;
}

std::vector<BaseItemScript*> GroundManager::GetItemsWithId(int itemId, bool onlyReachable)
{
    std::vector<BaseItemScript*> items;
    // The cell from GetGridPoint alone decides whether an item counts as reachable, not its whole
    // footprint.
    for (BaseItemScript* item : _itemsByTemplate[itemId])
        if (!onlyReachable || IsPositionInteractable(item->GetGridPoint()))
            items.push_back(item);
    return items;
}

int GroundManager::GetCountOfItem(int itemId, bool onlyReachable)
{
    const auto& items = _itemsByTemplate[itemId];
    if (!onlyReachable)
        return int(items.size());
    return int(std::count_if(items.begin(), items.end(),
                             [this](const auto& item) { return IsPositionInteractable(item->GetGridPoint()); }));
}

void GroundManager::Discover(int itemID)
{
    AppInterface::CompendiumManager->GainedItem(itemID);
}

// ---- Cells

const GroundManager::GroundNode* GroundManager::Node(glm::ivec2 cell) const
{
    if (_nodes.empty() || !nodeBounds.Contains(cell))
        return nullptr;
    // Nodes lie row by row, x fastest, as a loop over CellRect goes. With min (-2, -1) and size
    // (5, 4), cell (1, 0) is at place (3, 1), so its index is 1 * 5 + 3 = 8.
    const glm::ivec2 place = cell - nodeBounds.min;
    return &_nodes[std::size_t(place.y * nodeBounds.size.x + place.x)];
}

bool GroundManager::IsAreaValid(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    return node && node->isValid;
}

bool GroundManager::IsPositionInteractable(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    return node && node->isValid && node->shadeCount <= 0;
}

int GroundManager::GetShadeCount(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    // Zero also comes back for a cell outside the grid, so it does not prove that the cell can be
    // used; IsPositionInteractable does.
    return node ? node->shadeCount : 0;
}

bool GroundManager::IsAreaCovered(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    return node && node->coverCount > 0;
}

GroundType GroundManager::GetGroundType(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    return node ? node->groundTypes : GroundType::None;
}

UnlockArea* GroundManager::GetOwningArea(glm::ivec2 cell) const
{
    const GroundNode* node = Node(cell);
    return node ? node->owningArea.Get() : nullptr;
}

std::vector<glm::ivec2> GroundManager::GetSpacesWithGroundType(GroundType type, bool canReplace) const
{
    std::vector<glm::ivec2> spaces;
    // One shared ground type is enough, so a search for Default also finds cells of DefaultOrRoad.
    // With canReplace, both items and keepers are disregarded, but shade still rules a cell out.
    for (const glm::ivec2 cell : nodeBounds)
        if (const GroundNode* node = Node(cell); node && node->isValid && node->shadeCount == 0 &&
                                                 GroundTypeUtils::Intersects(node->groundTypes, type) &&
                                                 (canReplace || (node->itemInstance == NoItem && !IsKeptFree(cell))))
            spaces.push_back(cell);
    return spaces;
}

int GroundManager::GetNumFreeSpaces() const
{
    return int(GetSpacesWithGroundType(GroundType::Default, false).size());
}

void GroundManager::AddKeeper(KeepsFree& keeper)
{
    _keepers.emplace_back(&keeper);
    // A keeper alters which cells count as free although no node changes, so this has to be
    // announced too.
    Changed();
}

void GroundManager::RemoveKeeper(const KeepsFree& keeper)
{
    std::erase(_keepers, &keeper);
    Changed();
}

bool GroundManager::IsKeptFree(glm::ivec2 cell, std::int64_t instanceId, bool isRooted) const
{
    // A plinth is there to be decorated and a fence to be whole, whoever stands before them just now.
    if (GroundTypeUtils::Intersects(GetGroundType(cell), GroundType::DecoFurniture | GroundType::DecoFence))
        return false;
    // One keeper is enough to block the cell. An item is not blocked by its own keeper, and a
    // rooted one is not blocked by a keeper whose item can be dragged, since that one can step
    // aside instead.
    return std::ranges::any_of(_keepers,
                               [&](const KeepsFree* keeper)
                               {
                                   const BaseItemScript* item = keeper->Item();
                                   const bool isOwn = item && instanceId != NoItem && item->instanceID == instanceId;
                                   const bool canGoItself = isRooted && item && item->isDraggable;
                                   return !isOwn && !canGoItself && keeper->Keeps(cell);
                               });
}

// ---- Shade and highlight

void GroundManager::ShadeNode(glm::ivec2 cell, bool covered)
{
    GroundNode* node = Node(cell);
    if (!node)
        return;
    // Shades are counted because several may lie on one cell: after two ShadeNode calls and one
    // UnShadeNode the count is 1 and the cell is still out of reach. Each UnShadeNode must pass
    // the same `covered` as its ShadeNode, or coverCount drifts away from the covers that are
    // really there.
    ++node->shadeCount;
    node->coverCount += covered;
    node->isViewStale = true;
    ShowShade(cell);
    Changed();
}

void GroundManager::UnShadeNode(glm::ivec2 cell, bool covered)
{
    GroundNode* node = Node(cell);
    if (!node)
        return;
    --node->shadeCount;
    node->coverCount -= covered;
    node->isViewStale = true;
    ShowShade(cell);
    Changed();
}

// The order is the precedence: a cover hides everything else, then comes land without an area,
// then plain shadow. A reference is returned, so the empty style has to be a static that outlives
// the call.
const std::string& GroundManager::ShadeStyle(const GroundNode& node) const
{
    static const std::string nothing;
    if (node.coverCount > 0)
        return coverQuad;
    if (!node.isValid)
        return emptySpaceQuad;
    // DefaultOrRoad (3) contains Default (1) and gets a shadow; Road (2) alone does not, though
    // its shade count still blocks it.
    const bool isPlainLand = GroundTypeUtils::Contains(node.groundTypes, GroundType::Default);
    return isPlainLand && node.shadeCount > 0 ? shadowQuad : nothing;
}

void GroundManager::ShowShade(glm::ivec2 cell)
{
    // Node() is dereferenced unchecked, so callers must pass a cell within the bounds.
    if (shadowContainer)
        shadowContainer->SetCell(cell, ShadeStyle(*Node(cell)));
}

void GroundManager::HideShadedNode(glm::ivec2 cell)
{
    // Only the picture goes; the counts stay, so the cell is as unreachable as before, and the
    // next ShowShade for it brings the picture back.
    if (shadowContainer && Node(cell))
        shadowContainer->SetCell(cell, {});
}

void GroundManager::ShowShadedNode(glm::ivec2 cell)
{
    if (Node(cell))
        ShowShade(cell);
}

void GroundManager::SetNodeHighlighted(glm::ivec2 cell, bool on)
{
    GroundNode* node = Node(cell);
    if (!node || node->isHighlighted == on)
        return;
    // The flag is kept even for cells that show no highlight because they lack Default ground or
    // there is no container.
    node->isHighlighted = on;
    if (highlightContainer && GroundTypeUtils::Contains(node->groundTypes, GroundType::Default))
        highlightContainer->SetCell(cell, on ? highlightQuad : std::string());
}
