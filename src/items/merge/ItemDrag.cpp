/*
 * Carries one item from the moment it is picked up until it is put down. The constructor takes it
 * off the grid, MoveTo follows the finger and shows where it could go and what it would merge
 * with, and Drop settles the matter. The destructor takes down the placement indicators and
 * releases the remaining partners. Drop tries a drop target, then a merge, then a free place, and
 * last the overflow.
 */
#include "items/merge/ItemDrag.h"

#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/merge/IItemDropTarget.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "items/view/BaseItemSelectionUIScript.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/KeepsFree.h"

namespace
{
constexpr int lastLevelOfAdvice = 3;
constexpr float pushAsideTime = 0.25f;

BaseItemSelectionUIScript* SelectionOf(const BaseItemScript& item)
{
    return item.UI() ? item.UI()->SelectionUIInstance() : nullptr;
}

void ShowSelection(BaseItemScript& item, bool show)
{
    if (UIScript* ui = item.UI())
        ui->ShowSelectionUI(show);
}
}

// The item must stand on a level. Its own cells are given up first, so that they count as free
// while it is carried and a lookup there does not find the item itself.
ItemDrag::ItemDrag(BaseItemScript& item) : _item(item), _ground(*item.Level->Ground)
{
    _ground.UpdateBaseItemNodes(item, GroundManager::Action::REMOVE);
    item.Renderer()->SetLifted(true);
    if (!item.showPlacementIndicators || !item.placementIndicatorTemplate)
        return;
    for (const glm::ivec2 cell : _ground.GetSpacesWithGroundType(item.placeableGroundTypes, true))
    {
        SceneObject& indicator = Instantiate(*item.placementIndicatorTemplate, &item.Level->Object());
        indicator.SetPosition(GridUtil::ToCenter(cell));
        _placementIndicators.push_back(&indicator);
    }
}

ItemDrag::~ItemDrag()
{
    for (SceneObject* indicator : _placementIndicators)
        Destroy(indicator);
    // After a merge Drop has emptied this list, so the partners that went into it are not touched.
    for (BaseItemScript* partner : _willMergeItems)
        if (partner)
            Release(*partner);
}

// ---- On the way

void ItemDrag::MoveTo(const glm::vec3& point)
{
    _item.SetPosition(point, false);
    const glm::ivec2 cell = _item.GetGridPoint();
    if (cell != _cell)
    {
        _cell = cell;
        ShowPlace(cell);
    }
    if (_item.IsItemMergeable())
        FindPartners(cell); // they come and go also under a resting finger
    if (BaseItemSelectionUIScript* selection = SelectionOf(_item))
        selection->SetGridToPosition(GridUtil::ToCenter(OnTheGrid(cell), _item.gridSize));
    for (BaseItemScript* partner : _willMergeItems)
        if (partner && partner->Level)
            partner->Renderer()->TugViewTowardsItem(_item);
}

// A cell is good if the item fits there or if its occupant would take the item. The occupant is
// looked up at the cell clamped to the grid, but the fit is tested at the cell as it is.
void ItemDrag::ShowPlace(glm::ivec2 cell)
{
    const glm::ivec2 target = OnTheGrid(cell);
    IItemDropTarget* dropTarget = DropTargetAt(target);
    bool isPlaceable = _item.IsPositionValid(cell);
    if (!isPlaceable && dropTarget && _ground.IsPositionInteractable(target))
        isPlaceable = dropTarget->CanDrop(_item);

    if (BaseItemSelectionUIScript* selection = SelectionOf(_item))
        selection->SetGridColor(isPlaceable ? selection->green : selection->red);
    SetHighlightedTarget(isPlaceable ? dropTarget : nullptr);
}

glm::ivec2 ItemDrag::OnTheGrid(glm::ivec2 cell) const
{
    const CellRect& bounds = _ground.nodeBounds;
    return glm::clamp(cell, bounds.min, bounds.min + bounds.size);
}

void ItemDrag::FindPartners(glm::ivec2 cell)
{
    std::vector<BaseItemScript*>& partners = _found;
    partners.clear();
    _ground.GetSameNearbyObjects(cell, _item.uniqueId, partners, true, true);
    // The carried item counts as one: with a minimum of 3, two partners are enough and a single
    // one is discarded.
    if (partners.size() + 1 < GroundManager::MinMergeCount)
        partners.clear();
    // The partners have just been lost, so the grid gets back the colour its cell earns without
    // them. This needs the old list, which is replaced at the end.
    if (partners.empty() && !_willMergeItems.empty())
        ShowPlace(cell);
    else if (BaseItemSelectionUIScript* selection = partners.empty() ? nullptr : SelectionOf(_item))
        selection->SetGridColor(selection->green);

    const auto isIn = [](const auto& list, BaseItemScript* item)
    { return std::find(list.begin(), list.end(), item) != list.end(); };
    // Old and new lists are compared, so a partner that stays keeps its highlight without being
    // switched off and on.
    for (BaseItemScript* former : _willMergeItems)
        if (former && !isIn(partners, former))
            Release(*former);
    for (BaseItemScript* partner : partners)
        if (!isIn(_willMergeItems, partner))
        {
            ShowSelection(*partner, true);
            if (BaseItemSelectionUIScript* selection = SelectionOf(*partner))
            {
                selection->SetGridColor(selection->green);
                selection->SetRangeVisibility(false);
                selection->ShowOnlyGrid();
            }
        }
    _willMergeItems.assign(partners.begin(), partners.end());
}

// Undoes both the selection and the tug. A partner that has left its level is passed over.
void ItemDrag::Release(BaseItemScript& partner) const
{
    if (!partner.Level)
        return;
    ShowSelection(partner, false);
    partner.Renderer()->ResetRenderQuadsPosition(true);
}

void ItemDrag::SetHighlightedTarget(IItemDropTarget* target)
{
    if (_highlightedTarget == target)
        return;
    if (_highlightedTarget)
        _highlightedTarget->RemoveHighlighter(_item);
    _highlightedTarget = target;
    if (target)
        target->AddHighlighter(_item);
}

IItemDropTarget* ItemDrag::DropTargetAt(glm::ivec2 cell) const
{
    const BaseItemScript* occupant = _ground.GetItemInPosition(cell);
    return occupant ? occupant->DropTarget() : nullptr;
}

// ---- Put down

bool ItemDrag::Drop()
{
    // The highlight goes first, before the item can be destroyed or merged. The result is true
    // only if the item itself was put down on the board.
    SetHighlightedTarget(nullptr);
    if (!_item.Level)
        return false;
    _item.Renderer()->SetLifted(false);

    const glm::ivec2 cell = _item.GetGridPoint();
    if (IItemDropTarget* target = DropTargetAt(cell);
        target && _ground.IsPositionInteractable(cell) && target->Drop(_item))
    {
        _item.DestroySelf(false, true);
        return false;
    }
    if (_item.IsItemMergeable() && _item.TryToMerge(cell))
    {
        _willMergeItems.clear(); // they did
        return false;
    }
    // Has to come before PutDown, after which the cell may hold the carried item itself.
    ExplainNoMerge(_ground.GetItemInPosition(cell));

    const auto place = PlaceFor(cell);
    if (!place)
    {
        SendToOverflow(_item);
        return false;
    }
    PutDown(*place);
    return true;
}

void ItemDrag::ExplainNoMerge(const BaseItemScript* occupant) const
{
    if (!occupant || occupant->uniqueId != _item.uniqueId)
        return;
    if (!_item.IsItemMergeable())
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("This item is not mergeable."));
    else if (AppInterface::PlayerLevelManager->CurrentLevel() <= lastLevelOfAdvice)
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("Combine three of the same item to merge."));
}

// Tries the cell itself, then one near it, then a random free one. If there is none, Drop sends
// the item to the overflow.
std::optional<glm::ivec2> ItemDrag::PlaceFor(glm::ivec2 cell) const
{
    if (_item.IsPositionValid(cell))
        return cell;
    if (const auto near = _ground.GetDroppablePointNearPoint(cell, _item))
        return near;
    return _ground.GetRandomFreeGridPointForItem(_item.gridSize, _item.placeableGroundTypes, -1);
}

void ItemDrag::PutDown(glm::ivec2 cell)
{
    _item.SetGridPoint(cell, false);
    // Moving the item first makes GetGridRect name the cells it will cover. Each occupant is taken
    // off the grid at once, so one that covers two of these cells is collected a single time.
    std::vector<BaseItemScript*> inTheWay;
    for (const glm::ivec2 covered : _item.GetGridRect())
        if (BaseItemScript* other = _ground.GetItemInPosition(covered); other && other != &_item)
        {
            inTheWay.push_back(other);
            _ground.UpdateBaseItemNodes(*other, GroundManager::Action::REMOVE);
        }
    // The carried item takes its cells before the others look for new ones, so that they are not
    // sent back under it.
    _item.SetGridPoint(cell, true);
    for (BaseItemScript* other : inTheWay)
        PushAside(*other);
    if (_item.Find<KeepsFree>())
        _item.Level->MakeRoom();

    SoundManager::Play(&SoundManager::DropItem);
    ShowSelection(_item, false);
}

void ItemDrag::PushAside(BaseItemScript& other) const
{
    // Read before the move, so that the view can slide from the old place to the new one.
    const glm::vec3 from = other.GetPosition();
    const auto free = _ground.GetFreePositionForItemNearPosition(other.GetGridPoint(), other.gridSize,
                                                                 other.placeableGroundTypes, other.instanceID);
    if (!free)
    {
        Log::Error("Destroying intersection object {0} because there's nowhere for it to go.", other.Name());
        SendToOverflow(other);
        return;
    }
    other.SetGridPoint(*free, true);
    other.Renderer()->LerpViewFromPointOverTime(from, pushAsideTime);
}

void ItemDrag::SendToOverflow(BaseItemScript& item) const
{
    // Data and position are read before the item is moved and destroyed.
    item.Level->AddItemToOverflowWithDoober(item.ItemData(), item.GetPosition());
    item.SetGridPoint(_ground.nodeBounds.min, false); // it may have been held beside the grid, which has no cells there
    item.DestroySelf(false, false);
}
