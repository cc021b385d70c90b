/*
 * Runs design mode: it marks the cells that can be furnished, lists owned and purchasable items
 * that fit the tapped cell, and swaps what stands there. Control goes from CreateMarkers on first
 * showing, through OnTapSlot, to PopulateTabs. A click on an owned item and a purchase both end in
 * StorageItemClicked, which changes the ground and fills the lists again. The markers hang in the
 * level and not in the window, so closing and destruction both have to clear them.
 */
#include "items/design/DesignWindow.h"

#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "items/design/DesignModeSlotUI.h"
#include "items/info/CraftingItemView.h"
#include "items/kinds/Decoration.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "store/market/MarketItemView.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/NumberReadoutScript.h"
#include "ui/widgets/Show.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(DesignWindow)

namespace
{
GroundManager& Grid()
{
    return *GameLevel::Current->Ground;
}

/// In the place of whatever stands there now.
bool Fits(const BaseItemScript* kind, glm::ivec2 cell)
{
    // The occupant's instanceID goes into the check, or NoItem for an empty cell. A null kind
    // doesn't fit, so both lists can pass in a prefab lookup unchecked.
    const BaseItemScript* current = Grid().GetItemInPosition(cell);
    return kind &&
           Grid().IsPositionPlacable(cell, kind->gridSize, current ? current->instanceID : GroundManager::NoItem, false,
                                     kind->placeableGroundTypes, -1);
}
}

void DesignWindow::OnCreated()
{
    DefaultMenu::OnCreated();
    // The lists stay hidden until a marker is tapped, since what they hold depends on the cell.
    Show(tabView, false);
    goldReadout->SetValueDirectly(AppInterface::DooberManager->Gold->DisplayedValue());
    gemsReadout->SetValueDirectly(AppInterface::DooberManager->Gems->DisplayedValue());
}

void DesignWindow::OnFrame()
{
    goldReadout->value = AppInterface::DooberManager->Gold->DisplayedValue();
    gemsReadout->value = AppInterface::DooberManager->Gems->DisplayedValue();
}

void DesignWindow::SetMenuToBeVisible(bool visible)
{
    DefaultMenu::SetMenuToBeVisible(visible);
    // IsDesignMode reads this, so hiding the window ends design mode even while its markers still
    // exist.
    _shown = visible ? this : nullptr;
    // Hiding leaves the markers in the list, so showing the window again must not make a second
    // set.
    if (visible && _slotHudElements.empty())
        CreateMarkers();
}

void DesignWindow::CloseMenu()
{
    _shown = nullptr;
    DestroyMarkers();
    DefaultMenu::CloseMenu();
}

void DesignWindow::OnDestroyed()
{
    DestroyMarkers(); // the stack may have taken the window away without closing it
    DefaultMenu::OnDestroyed();
}

// ---- The markers

void DesignWindow::CreateMarkers()
{
    // The two lists are matched by index. With three ground types and two icons, the third type
    // gets no markers.
    for (std::size_t i = 0; i < std::min(groundTypes.size(), groundTypeIcons.size()); ++i)
        for (const glm::ivec2 cell : Grid().GetSpacesWithGroundType(groundTypes[i], true))
        {
            // A cell whose item has a Repairable gets no marker and so can't be furnished.
            if (const BaseItemScript* item = Grid().GetItemInPosition(cell); item && item->Find<Repairable>())
                continue;
            // The parent is the level's object, so the marker doesn't go away with the window; the
            // list is what DestroyMarkers finds it by.
            DesignModeSlotUI& marker = Instantiate(*slotWorldUITemplate, &GameLevel::Current->Object());
            marker.Object().SetName(fmt::format("Slot{}_{}", cell.x, cell.y));
            marker.Object().SetPosition(GridUtil::ToCenter(cell));
            Show(marker.selectedImage, false);
            marker.iconImage->sprite = groundTypeIcons[i];
            marker.onTap.Raised.Add(this, [this, &marker] { OnTapSlot(marker); });
            _slotHudElements.emplace_back(&marker.Object());
        }
}

void DesignWindow::DestroyMarkers()
{
    // The list is emptied before the loop, so a second call, from OnDestroyed after CloseMenu,
    // finds nothing left to destroy.
    for (SceneObject* marker : std::exchange(_slotHudElements, {}))
        Destroy(marker);
}

void DesignWindow::OnTapSlot(DesignModeSlotUI& marker)
{
    // The old highlight goes off before the new one comes on, so tapping the same marker twice
    // leaves it lit.
    if (_selectedSlotUI)
        Show(_selectedSlotUI->selectedImage, false);
    _selectedSlotUI = &marker;
    Show(marker.selectedImage, true);
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToLocation(marker.Object().Position(), 0.5f);
    // Reverses the ToCenter with which CreateMarkers placed the marker, so no cell has to be
    // stored on it.
    SelectedSlot = GridUtil::ToGridPoint(marker.Object().Position());
    Show(tabView, true);
    PopulateTabs(*SelectedSlot);
}

// ---- What can stand there

void DesignWindow::PopulateTabs(glm::ivec2 cell)
{
    ListOwned(cell);
    ListOffers(cell);
    // The notes come after both lists, because they depend on whether any entries were made.
    Show(emptyStorageNote, storageItemParent->Children().empty());
    Show(emptyMarketNote, marketItemParent->Children().empty());
}

void DesignWindow::ListOwned(glm::ivec2 cell)
{
    DestroyChildren(*storageItemParent);
    const BaseItemScript* current = Grid().GetItemInPosition(cell);
    for (const int id : AppInterface::StoredItemManager->GetAllStoredItemIds())
    {
        BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(id);
        if (!Fits(kind, cell))
            continue;
        CraftingItemView& view = Instantiate(*storageItemTemplate, storageItemParent);
        view.Object().SetName(kind->Name() + "Cell");
        view.Populate(kind, 1, true, false);
        // Passes on `kind` and ignores the event's item: Populate is told to expand dummies, so
        // the cell may show a different item from the stored one.
        view.Clicked.Add(this, [this, kind, cell](BaseItemScript*) { StorageItemClicked(kind, cell); });
        // Compares uniqueId, which names the kind, not the single piece. The kind that already
        // stands on the cell is listed but can't be placed again.
        const bool isPlaced = current && current->uniqueId == id;
        view.button->interactable = !isPlaced;
        view.buttonText->SetText(StringExtensions::GetLocalizedString(isPlaced ? "Placed" : "Place"));
    }
}

void DesignWindow::ListOffers(glm::ivec2 cell)
{
    DestroyChildren(*marketItemParent);
    for (const AvailableItemInfo& offer : AppInterface::MarketManager->GetAvailableItems(*decorationCategory))
    {
        const BaseItemScript* kind = offer.Item()->ItemPrefab();
        if (!Fits(kind, cell))
            continue;
        MarketItemView& tile = Instantiate(*marketItemTemplate, marketItemParent);
        tile.Populate(offer, {}, {});
        // A purchase takes the same path as a click on an owned item, so what is bought goes
        // straight onto the cell.
        tile.ItemPurchased.Add(this, [this, kind, cell](const auto&) { StorageItemClicked(kind, cell); });
    }
}

void DesignWindow::StorageItemClicked(const BaseItemScript* kind, glm::ivec2 cell)
{
    if (BaseItemScript* current = Grid().GetItemInPosition(cell))
    {
        if (auto* decoration = current->Find<Decoration>())
            decoration->SetEffectActive(false);
        // Storage records that a kind is owned. An entry is added only if there is none, and
        // placing takes none out here, so swapping back and forth doesn't pile up copies.
        if (!current->HasAnyStored())
            AppInterface::StoredItemManager->AddItemID(current->uniqueId, 1);
        current->DestroySelf(false, true);
    }
    // The old item has been removed by now, which frees the cell for the new one. A null kind just
    // clears the cell.
    if (const BaseItemScript* placed = kind ? Grid().AddItem(kind->uniqueId, cell) : nullptr)
    {
        placed->Renderer()->AnimateBounce();
        SoundManager::Play(&SoundManager::DropItem);
    }
    // Filled again because the occupant has changed, and with it which entry reads "Placed".
    PopulateTabs(cell);
}
