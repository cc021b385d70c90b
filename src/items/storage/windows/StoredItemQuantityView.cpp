/*
 * Fills an item's cell and keeps its amount text and fill bar in step with the pantry: both
 * numbers are read every frame, but drawn only when one has changed.
 */
#include "items/storage/windows/StoredItemQuantityView.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemStorageCategory.h"

REGISTER_TYPE(StoredItemQuantityView)

void StoredItemQuantityView::OnCreated()
{
    if (itemToShow)
        PopulateFromStorage(*itemToShow, true, true);
}

void StoredItemQuantityView::OnFrame()
{
    CraftingItemView::OnFrame();
    UpdateQuantity();
}

void StoredItemQuantityView::PopulateFromStorage(BaseItemScript& shownItem, bool expandDummies, bool showQtyOne)
{
    Populate(&shownItem, shownItem.StoredQuantity(), expandDummies, showQtyOne);
    // Forgetting the last pair makes the update below write its text even if the numbers are the
    // same as before.
    _shown.reset();
    UpdateQuantity();
}

void StoredItemQuantityView::UpdateQuantity()
{
    if (!item || !(shouldOverrideNeededQuantity || (item->storageCategory && item->storageCategory->limit)))
        return;
    const int stored = item->StoredQuantity();
    const int needed = shouldOverrideNeededQuantity ? neededQuantityOverride : item->storageCategory->MaxStored();
    if (std::exchange(_shown, std::pair(stored, needed)) == std::pair(stored, needed))
        return;
    SetTextWithAmountNeeded(stored, needed, false);
    // Nothing needed counts as full, which also avoids a division by zero; 3 of 12 fills 0.25.
    if (quantityFillBar)
        quantityFillBar->fillAmount = needed > 0 ? float(stored) / float(needed) : 1;
}
