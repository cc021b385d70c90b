#pragma once

#include "frame/save/ItemData.h"
#include "frame/save/PersistedComponent.h"
#include "items/model/BaseItemTappableUI.h"

class WorldLabel;

class ItemOverflowBubbleState : public StateRecord
{
public:
    std::vector<std::shared_ptr<ItemData>> storedItems; // the oldest first

    DESCRIBE(ItemOverflowBubbleState, (StateRecord), (storedItems))
};

/// Keeps what found no cell on the board. A tap puts out as much as fits.
class ItemOverflowBubble : public PersistedComponent<ItemOverflowBubbleState>, public BaseItemTappableUI
{
public:
    static constexpr const char* kLocalizationKey_Label_Text = "No more room!";

    Ref<WorldLabel> amountDisplay;
    Ref<SceneObject> displayObject; // the bubble as it is seen

    void AddItem(const std::shared_ptr<ItemData>& data);
    void PlaceItems();
    const std::vector<std::shared_ptr<ItemData>>& StoredItems() const { return InternalState->storedItems; }

    void DidTapItemUi() override { PlaceItems(); }

    DESCRIBE(ItemOverflowBubble, (ObservableComponent), (amountDisplay, displayObject))

private:
    void OnFrame() override;

    std::size_t _shownCount = std::size_t(-1);
};
