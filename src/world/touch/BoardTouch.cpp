/*
 * Turns the pointer's presses, moves and releases into taps, drags and deselection on the board. A
 * press records what lies under it, and the later steps work from that record. Within a frame taps
 * come first, then drags, then the ground, since each step reads flags that the one before may
 * have set. Panning holds back taps but not the drag step, and design mode switches that step off.
 */
#include "world/touch/BoardTouch.h"

#include "engine/core/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LastPress.h"
#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "items/design/DesignWindow.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Decoration.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/rewards/MergeBonusItem.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"

void BoardTouch::Update(const CameraManager& camera, bool isPanning)
{
    if (!isPanning && !IsDragging())
        UpdateBaseItemTap(camera);
    if (!DesignWindow::IsDesignMode())
        UpdateBaseItemMove(camera);
    if (!isPanning && !IsDragging())
        UpdateWorldTap(camera);
}

// ---- Taps

static bool AnswersNow(const BaseItemTappableUI* tappable)
{
    // A tappable answers in one of the two modes, never in both.
    return tappable && tappable->TappableInDesignMode() == DesignWindow::IsDesignMode();
}

void BoardTouch::UpdateBaseItemTap(const CameraManager& camera)
{
    if (Input::PointerWentDown())
        Press(camera);
    else if (Input::PointerWentUp())
        Release(camera);
}

void BoardTouch::Press(const CameraManager& camera)
{
    const glm::vec2 pixel = Input::Pointer();
    _selectedBaseItem = nullptr;
    _interactingMergeBonusItem = camera.MergeBonusItemAt(pixel);
    if (_interactingMergeBonusItem)
    {
        // Keeps the bubble's distance from the ground under the pointer, so that it doesn't jump
        // when dragged. Without ground there the offset is zero.
        const glm::vec3 bubble = _interactingMergeBonusItem->Object().Position();
        _mergeBonusItemOffset = bubble - camera.GroundAt(pixel).value_or(bubble);
    }
    BaseItemScript* item = camera.ItemAt(pixel);
    auto* notification = dynamic_cast<Component*>(camera.NotificationAt(pixel));
    _pressedNotification = notification;
    // Asks about the foremost thing under the pointer: the bubble, then the notification, then the
    // item.
    _isStrayClick = !LastPress::IsMeantFor(_interactingMergeBonusItem ? _interactingMergeBonusItem.Get()
                                           : notification             ? notification
                                                                      : item);
    if (_isStrayClick)
        _interactingMergeBonusItem = nullptr;
    // Counts as tapped even when stray, so that UpdateWorldTap doesn't clear the selection on
    // release.
    if (_isStrayClick || _interactingMergeBonusItem || notification)
        _isTappedBaseItem = true;
    else if (!item)
        _isTappedBaseItem = false;
    else if (!item->IsItemShaded())
    {
        _isTappedBaseItem = true;
        _selectedBaseItem = item;
        // Selected on the press already; Release compares with this selection.
        GameLevel::Current->SetSelectedItem(item);
    }
}

void BoardTouch::Release(const CameraManager& camera)
{
    if (_isStrayClick)
        return;
    // What was pressed is tapped, whatever has come or gone there since.
    const bool isStill = LastPress::IsHere();
    const glm::vec2 pixel = Input::Pointer();
    // After a move, what lies under the pointer now counts instead.
    BaseItemScript* item = isStill ? _selectedBaseItem.Get() : camera.ItemAt(pixel);
    auto* notification =
        isStill ? dynamic_cast<BaseItemTappableUI*>(_pressedNotification.Get()) : camera.NotificationAt(pixel);
    if (const Ref<MergeBonusItem> bubble = std::exchange(_interactingMergeBonusItem, nullptr))
        bubble->OnTap(); // it floats above the fog, which must not be bought through it
    else if (AnswersNow(notification))
    {
        notification->DidTapItemUi();
        // UpdateWorldTap runs later in this frame and would otherwise deselect.
        _isTappedBaseItem = true;
    }
    else if (item && item == GameLevel::Current->SelectedItem)
        Tap(*item);
}

void BoardTouch::Tap(BaseItemScript& item) const
{
    UIManager& ui = *AppInterface::UIManager;
    // An item that answers the tap itself gets no options, and the hint about merging is left out
    // as well.
    if (auto* tappable = item.Find<BaseItemTappableUI>(); AnswersNow(tappable))
    {
        HideItemOptions();
        tappable->DidTapItemUi();
        return;
    }
    if (DesignWindow::IsDesignMode())
        return;
    ShowItemOptions();
    if (item.nextMergeItem)
        ui.SpawnFadingAlertLabel(StringExtensions::GetLocalizedString("Drag to merge!"));
}

// ---- Drags

void BoardTouch::UpdateBaseItemMove(const CameraManager& camera)
{
    if (Input::PointerWentDown())
    {
        PutDown(); // its release went unseen
        // Empty when the press misses the ground; then this press can't start a drag.
        _tapItemStartPos = camera.GroundAt(Input::Pointer());
        _didShowTapHint = false;
    }
    if (!Input::PointerIsDown())
    {
        _tapItemStartPos.reset();
        PutDown();
        return;
    }
    // A second finger halts the drag without putting the item down.
    if (Input::Touches().size() > 1 || !_tapItemStartPos || !_isTappedBaseItem ||
        !(_selectedBaseItem || _interactingMergeBonusItem))
        return;
    const auto point = camera.GroundAt(Input::Pointer());
    // The minimum distance matters only for the start. Once something is dragged, the smallest
    // move counts.
    if (point && (IsDragging() || glm::distance(*point, *_tapItemStartPos) >= MinimumMoveDistanceForItemMove))
        Drag(*point);
}

void BoardTouch::Drag(const glm::vec3& point)
{
    if (_interactingMergeBonusItem)
    {
        _isDraggingMergeBonusItem = true;
        return _interactingMergeBonusItem->OnDrag(point + _mergeBonusItemOffset);
    }
    if (!IsDragging())
    {
        if (_selectedBaseItem->IsItemShaded())
            return;
        if (!_selectedBaseItem->isDraggable)
            return ShowTapHint(*_selectedBaseItem);
        constexpr float farthestGrip = 2; // as by the hand that points at it
        _draggingItem = _selectedBaseItem;
        // Keeps the item where it was gripped: with the item at 4 and the press at 3.4, a pointer
        // at 7 puts it at 7.6. A grip longer than farthestGrip is dropped, and the item goes to
        // the pointer itself.
        _grip = _draggingItem->GetPosition() - *_tapItemStartPos;
        if (glm::length(_grip) > farthestGrip)
            _grip = glm::vec3(0);
        _draggingItem->OnItemDragStart();
    }
    // An item that has left its level is let go, without OnItemDragStop.
    if (_draggingItem->Level)
        _draggingItem->OnItemDrag(point + _grip);
    else
        _draggingItem = nullptr;
}

// Ends whatever drag there is. It runs in every frame without a pressed pointer, and does nothing
// when nothing is held.
void BoardTouch::PutDown()
{
    if (std::exchange(_isDraggingMergeBonusItem, false))
        _interactingMergeBonusItem = nullptr;
    // Cleared before OnItemDragStop is called, so the drag is already over for whatever that sets
    // off.
    const Ref<BaseItemScript> item = std::exchange(_draggingItem, nullptr);
    if (!item)
        return;
    _isTappedBaseItem = false;
    _selectedBaseItem = nullptr;
    item->OnItemDragStop();
}

void BoardTouch::ShowTapHint(const BaseItemScript& item)
{
    // One hint for each press at most; the next press lowers the flag again.
    if (std::exchange(_didShowTapHint, true) || !item.Find<BaseItemTappableUI>())
        return;
    const auto* consumable = item.Find<Consumable>();
    // The order matters: a consumable that costs energy is cleared, while one that costs none is
    // collected, like a storable.
    const char* hint = consumable && consumable->energyToConsume > 0 ? "Tap to clear!"
                       : consumable || item.Find<Storable>()         ? "Tap to collect!"
                       : item.Find<Decoration>()                     ? "Tap Design to move it!"
                                                                     : "Tap to interact!";
    AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(hint));
}

// ---- The ground

void BoardTouch::UpdateWorldTap(const CameraManager& camera) const
{
    // A release counts for the ground only if the press took hold of nothing and there is ground
    // under the pointer.
    if (!Input::PointerWentUp() || _isTappedBaseItem || !camera.GroundAt(Input::Pointer()))
        return;
    GameLevel::Current->SetSelectedItem(nullptr);
    GameLevel::Current->SetSelectedPet(nullptr);
}
