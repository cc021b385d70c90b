/*
 * Shows the stock under one limit as text and as a bar, asking the pantry every frame.
 */
#include "items/storage/windows/ItemLimitView.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"

REGISTER_TYPE(ItemLimitView)

void ItemLimitView::OnFrame()
{
    if (!shownLimit)
        return;
    const int count = AppInterface::StoredItemManager->GetItemCountForCategory(*shownLimit);
    const int max = shownLimit->maxStored.IntValue();
    // The widgets are touched only on a change; the start values of -1 let the first real count
    // through.
    if (count == _shownCount && max == _shownMax)
        return;
    _shownCount = count;
    _shownMax = max;
    if (fillLabel)
        fillLabel->SetText(fmt::format("{0}/{1}", count, max));
    // 3 of 12 fills a quarter; a maximum of zero shows a full bar and avoids the division.
    if (fillImage)
        fillImage->fillAmount = max > 0 ? float(count) / float(max) : 1;
}
