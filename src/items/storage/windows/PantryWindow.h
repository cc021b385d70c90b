#pragma once

#include "items/model/ItemTapMenu.h"

class CraftingItemView;
class ItemStorageCategory;
class StoredItemDeletePopup;

/// What the pantry holds, shelf by shelf.
class PantryWindow : public ItemTapMenu
{
public:
    Ref<CraftingItemView> itemViewTemplate;
    Ref<StoredItemDeletePopup> deletePopup;
    Ref<SceneObject> popupParent; // where no list clips it; none: on the cell
    std::vector<Ref<ItemStorageCategory>> categories;
    std::vector<Ref<SceneObject>> categoryParents; // beside them
    std::vector<Ref<SceneObject>> emptyNotes;      // and what tells that a shelf is empty

    void SetMenuToBeVisible(bool shouldBeVisible) override;
    void CloseMenu() override;
    void PopulateUI();
    void ItemView_Clicked(BaseItemScript& item, CraftingItemView& view);
    void OnClickTabButton();

    DESCRIBE(PantryWindow, (ItemTapMenu),
             (itemViewTemplate, deletePopup, popupParent, categories, categoryParents, emptyNotes, OnClickTabButton))

private:
    void StopListening();
    void ClosePopup();

    Ref<StoredItemDeletePopup> _currentPopup;
    Ref<BaseItemScript> _currentDeleteItem;
};
