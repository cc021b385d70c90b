/*
 * Fills the pantry's shelves with one cell for each stored kind and opens a delete popup on a
 * clicked cell. While visible it listens to the pantry's events and rebuilds everything on each,
 * so a confirmed deletion comes back here as ItemRemoved and redraws the shelves. Hiding or
 * closing the window ends the listening.
 */
#include "items/storage/windows/PantryWindow.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/info/CraftingItemView.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "items/storage/windows/StoredItemDeletePopup.h"
#include "ui/SoundManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(PantryWindow)

void PantryWindow::SetMenuToBeVisible(bool shouldBeVisible)
{
    ItemTapMenu::SetMenuToBeVisible(shouldBeVisible);
    // Also done before showing, so that a second call to show doesn't register the handlers twice.
    StopListening();
    if (!shouldBeVisible)
        return;
    PopulateUI();
    AppInterface::StoredItemManager->ItemAdded.Add(this, &PantryWindow::PopulateUI);
    AppInterface::StoredItemManager->ItemRemoved.Add(this, &PantryWindow::PopulateUI);
}

void PantryWindow::CloseMenu()
{
    SoundManager::Play(&SoundManager::MenuTap);
    StopListening();
    ItemTapMenu::CloseMenu();
}

void PantryWindow::StopListening()
{
    if (StoredItemManager* pantry = AppInterface::StoredItemManager)
    {
        pantry->ItemAdded.RemoveAll(this);
        pantry->ItemRemoved.RemoveAll(this);
    }
}

void PantryWindow::PopulateUI()
{
    // The popup may hang on one of the cells that are destroyed next, so it goes first.
    ClosePopup();
    for (SceneObject* shelf : categoryParents)
        if (shelf)
            DestroyChildren(*shelf);
    // Every note starts visible; the loop below hides it once its shelf gets a cell.
    for (SceneObject* note : emptyNotes)
        Show(note, true);

    for (const int id : AppInterface::StoredItemManager->GetAllStoredItemIds())
    {
        BaseItemScript& kind = *ItemFactory::GetPrefabBaseItem(id);
        // A category that isn't found gives categories.size(), which the next check turns away.
        // With 4 categories and 3 parents, indexes 3 and 4 are both skipped.
        const auto shelf = std::size_t(std::ranges::find(categories, kind.storageCategory) - categories.begin());
        if (shelf >= std::min(categories.size(), categoryParents.size()) || !categoryParents[shelf])
            continue;
        CraftingItemView& view = Instantiate(*itemViewTemplate, categoryParents[shelf]);
        view.Object().SetName(kind.Name() + "Cell");
        view.Populate(&kind, kind.StoredQuantity(), true, true);
        view.Clicked.Add(this, [this, &kind, &view](BaseItemScript*) { ItemView_Clicked(kind, view); });
        if (shelf < emptyNotes.size())
            Show(emptyNotes[shelf], false);
    }
}

void PantryWindow::ItemView_Clicked(BaseItemScript& item, CraftingItemView& view)
{
    // Another click on the same kind keeps the open popup and the number chosen in it.
    if (&item == _currentDeleteItem && _currentPopup)
        return;
    ClosePopup();
    if (!item.isSafeToDelete)
        return;
    // A popup on the cell itself goes away with the cell at the next rebuild.
    _currentPopup = &Instantiate(*deletePopup, popupParent ? popupParent.Get() : &view.Object());
    _currentDeleteItem = &item;
    _currentPopup->Populate(item);
}

void PantryWindow::ClosePopup()
{
    // The field is emptied before the popup is cancelled, so it no longer points to one on its way
    // out.
    if (const Ref<StoredItemDeletePopup> popup = std::exchange(_currentPopup, nullptr))
        popup->Cancel();
}

void PantryWindow::OnClickTabButton()
{
    SoundManager::Play(&SoundManager::MenuTapSmall);
}
