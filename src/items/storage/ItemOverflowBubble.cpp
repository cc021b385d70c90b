/*
 * Keeps item records in its saved state, shows their number and tries to put them on the ground on
 * request. The display is not told of changes but compares the count on each frame.
 */
#include "items/storage/ItemOverflowBubble.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/WorldLabel.h"
#include "frame/AppInterface.h"
#include "items/storage/ItemTransportManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(ItemOverflowBubbleState)
REGISTER_TYPE(ItemOverflowBubble)

void ItemOverflowBubble::OnFrame()
{
    const std::size_t count = StoredItems().size();
    if (count == _shownCount)
        return;
    _shownCount = count;
    if (amountDisplay)
        amountDisplay->SetText(std::to_string(count));
    if (displayObject)
        displayObject->SetActive(count > 0);
}

void ItemOverflowBubble::AddItem(const std::shared_ptr<ItemData>& data)
{
    InternalState->storedItems.push_back(data);
    NotifyStateChanged();
}

void ItemOverflowBubble::PlaceItems()
{
    const auto before = StoredItems();
    auto left = before;
    ItemTransportManager::SpawnItemList(left, Object().Position(), 0, true);
    // The same size means nothing found a place: the player is told so and the state stays as it
    // was.
    if (left.size() == before.size())
    {
        AppInterface::UIManager->SpawnScrollingLabelInWorld(
            StringExtensions::GetLocalizedString(kLocalizationKey_Label_Text), Object().Position());
        return;
    }
    // Placing items may have brought new ones here. Only what was placed goes.
    const auto isIn = [](const auto& list, const auto& data)
    { return std::find(list.begin(), list.end(), data) != list.end(); };
    // With A, B and C before and only C left, A and B are erased; a D that arrived meanwhile is
    // not in `before` and stays along with C.
    std::erase_if(InternalState->storedItems,
                  [&](const auto& data) { return isIn(before, data) && !isIn(left, data); });
    NotifyStateChanged();
}
