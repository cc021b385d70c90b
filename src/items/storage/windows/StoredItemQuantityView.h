#pragma once

#include "items/info/CraftingItemView.h"

/// An item's cell that follows the pantry: how many there are, of how many that are needed or fit.
class StoredItemQuantityView : public CraftingItemView
{
public:
    Ref<BaseItemScript> itemToShow;
    Ref<Image> quantityFillBar; // may be missing
    bool shouldOverrideNeededQuantity = false;
    int neededQuantityOverride = 0;

    void PopulateFromStorage(BaseItemScript& shownItem, bool expandDummies, bool showQtyOne);
    void UpdateQuantity();

    DESCRIBE(StoredItemQuantityView, (CraftingItemView),
             (itemToShow, quantityFillBar, shouldOverrideNeededQuantity, neededQuantityOverride))

private:
    void OnCreated() override;
    void OnFrame() override;

    std::optional<std::pair<int, int>> _shown; // stored, needed
};
