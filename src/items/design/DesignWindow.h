#pragma once

#include "engine/core/Sprite.h"
#include "ui/menus/DefaultMenu.h"
#include "world/GridUtil.h"

#include <optional>

class BaseItemScript;
class CraftingItemView;
class DesignModeSlotUI;
class MarketItemView;
class NumberReadoutScript;

namespace Purchasing
{
class MarketCategory;
}

/// Design mode: the player furnishes the decoration ground, cell by cell, with what they own or buy here.
class DesignWindow : public DefaultMenu
{
public:
    /// While the window is seen. The board then answers only where it is tappable in design mode.
    static bool IsDesignMode() { return bool(_shown); }

    Ref<SceneObject> tabView; // the two lists
    Ref<SceneObject> storageItemParent, marketItemParent;
    Ref<SceneObject> emptyStorageNote, emptyMarketNote; // may be missing
    Ref<NumberReadoutScript> goldReadout, gemsReadout;
    Ref<DesignModeSlotUI> slotWorldUITemplate;
    Ref<CraftingItemView> storageItemTemplate;
    Ref<MarketItemView> marketItemTemplate;
    Ref<Purchasing::MarketCategory> decorationCategory;
    std::vector<GroundType> groundTypes;
    std::vector<Sprite> groundTypeIcons; // beside them

    std::optional<glm::ivec2> SelectedSlot;

    void SetMenuToBeVisible(bool visible) override;
    void CloseMenu() override;
    void OnTapSlot(DesignModeSlotUI& marker);
    void PopulateTabs(glm::ivec2 cell);
    /// Puts what stands on the cell away, and a new one of this kind there. The pantry keeps its own.
    void StorageItemClicked(const BaseItemScript* kind, glm::ivec2 cell);

    DESCRIBE(DesignWindow, (DefaultMenu),
             (tabView, storageItemParent, marketItemParent, emptyStorageNote, emptyMarketNote, goldReadout, gemsReadout,
              slotWorldUITemplate, storageItemTemplate, marketItemTemplate, decorationCategory, groundTypes,
              groundTypeIcons))

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

    void CreateMarkers();
    void DestroyMarkers();
    void ListOwned(glm::ivec2 cell);
    void ListOffers(glm::ivec2 cell);

    static inline Ref<DesignWindow> _shown;
    std::vector<Ref<SceneObject>> _slotHudElements;
    Ref<DesignModeSlotUI> _selectedSlotUI;
};
