#include "world/touch/BoardTouch.h"

#include "engine/core/Input.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"

void BoardTouch::Update(const CameraManager& camera, bool isPanning)
{
    if (!isPanning && !IsDragging())
        UpdateBaseItemTap(camera);
    // LATER(items): no drags in design mode
    UpdateBaseItemMove(camera);
    if (!isPanning && !IsDragging())
        UpdateWorldTap(camera);
}

// ---- Taps

// LATER(items): merge bonus bubbles come before everything else; they can be tapped and dragged
// LATER(items): in design mode only what is tappable in design mode answers
void BoardTouch::UpdateBaseItemTap(const CameraManager& camera)
{
    if (!Input::PointerWentDown() && !Input::PointerWentUp())
        return;
    BaseItemScript* item = camera.ItemAt(Input::Pointer());
    BaseItemTappableUI* notification = camera.NotificationAt(Input::Pointer());
    if (Input::PointerWentDown())
        Press(item, notification != nullptr);
    else if (notification && !notification->TappableInDesignMode())
    {
        notification->DidTapItemUi();
        _isTappedBaseItem = true;
    }
    else if (item && item == GameLevel::Current->SelectedItem)
        Tap(*item);
}

void BoardTouch::Press(BaseItemScript* item, bool isOnNotification)
{
    _selectedBaseItem = nullptr;
    if (isOnNotification)
        _isTappedBaseItem = true;
    else if (!item)
        _isTappedBaseItem = false;
    else if (!item->IsItemShaded())
    {
        _isTappedBaseItem = true;
        _selectedBaseItem = item;
        GameLevel::Current->SetSelectedItem(item);
    }
}

void BoardTouch::Tap(BaseItemScript& item) const
{
    UIManager& ui = *AppInterface::UIManager;
    auto* tappable = item.Find<BaseItemTappableUI>();
    if (tappable && !tappable->TappableInDesignMode())
    {
        ui.HideItemOptions();
        tappable->DidTapItemUi();
        return;
    }
    ui.ShowItemOptions();
    if (item.nextMergeItem)
        ui.SpawnFadingAlertLabel(StringExtensions::GetLocalizedString("Drag to merge!"));
}

// ---- Drags

void BoardTouch::UpdateBaseItemMove(const CameraManager& camera)
{
    if (Input::PointerWentDown())
    {
        PutDown(); // its release went unseen
        _tapItemStartPos = camera.GroundAt(Input::Pointer());
        _didShowTapHint = false;
    }
    if (!Input::PointerIsDown())
    {
        _tapItemStartPos.reset();
        PutDown();
        return;
    }
    if (Input::Touches().size() > 1 || !_tapItemStartPos || !_isTappedBaseItem || !_selectedBaseItem)
        return;
    const auto point = camera.GroundAt(Input::Pointer());
    if (point && (IsDragging() || glm::distance(*point, *_tapItemStartPos) >= MinimumMoveDistanceForItemMove))
        Drag(*point);
}

void BoardTouch::Drag(const glm::vec3& point)
{
    if (!IsDragging())
    {
        if (_selectedBaseItem->IsItemShaded())
            return;
        if (!_selectedBaseItem->isDraggable)
            return ShowTapHint(*_selectedBaseItem);
        _draggingItem = _selectedBaseItem;
        _draggingItem->OnItemDragStart();
    }
    if (_draggingItem->Level)
        _draggingItem->OnItemDrag(point);
    else
        _draggingItem = nullptr;
}

void BoardTouch::PutDown()
{
    const Ref<BaseItemScript> item = std::exchange(_draggingItem, nullptr);
    if (!item)
        return;
    _isTappedBaseItem = false;
    _selectedBaseItem = nullptr;
    item->OnItemDragStop();
}

void BoardTouch::ShowTapHint(const BaseItemScript& item)
{
    if (std::exchange(_didShowTapHint, true) || !item.Find<BaseItemTappableUI>())
        return;
    const auto* consumable = item.Find<Consumable>();
    const char* hint = consumable && consumable->energyToConsume > 0 ? "Tap to clear!"
                       : consumable || item.Find<Storable>()         ? "Tap to collect!"
                                                                     : "Tap to interact!";
    AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(hint));
}

// ---- The ground

void BoardTouch::UpdateWorldTap(const CameraManager& camera) const
{
    if (!Input::PointerWentUp() || _isTappedBaseItem || !camera.GroundAt(Input::Pointer()))
        return;
    // LATER(progression): the daily chest stands on the ground and is tapped like it
    GameLevel::Current->SetSelectedItem(nullptr);
}
