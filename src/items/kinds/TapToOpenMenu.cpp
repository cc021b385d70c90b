/*
 * Answers a tap on an item by making a window from a template and telling it what to show.
 * DidTapItemUi opens an ItemTapMenu with the item, while OpenAbout serves the Persisted variant
 * and returns the window for it to keep.
 */
#include "items/kinds/TapToOpenMenu.h"

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemTapMenu.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(TapToOpenMenu)

void TapToOpenMenu::DidTapItemUi()
{
    SoundManager::Play(&SoundManager::MenuTap);
    _createdMenu = AppInterface::UIManager->CreateAndAddMenu(*menuTemplate);
    if (_createdMenu)
        _createdMenu->OpenWithItem(*BaseItem());
}

Ref<DefaultMenu> TapToOpenMenu::OpenAbout(ItemComponent& subject, const DefaultMenu& menuTemplate)
{
    DefaultMenu* window = AppInterface::UIManager->CreateAndAddMenu(menuTemplate);
    if (!window)
        return {};
    // The bound view is asked first, so an ItemTapMenu that has one gets the component and its
    // OpenWithItem is not called.
    if (auto* view = window->Find<GenericViewBase>())
        view->SetManualTarget(&subject);
    else if (auto* itemWindow = dynamic_cast<ItemTapMenu*>(window))
        itemWindow->OpenWithItem(*subject.BaseItem());
    return window;
}
