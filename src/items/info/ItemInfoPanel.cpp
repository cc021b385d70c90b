#include "items/info/ItemInfoPanel.h"

#include "engine/core/Types.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/BaseItemScript.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

REGISTER_TYPE(ItemInfoPanel)

namespace
{
BaseItemScript* SelectedItem()
{
    return GameLevel::Current ? GameLevel::Current->SelectedItem.Get() : nullptr;
}
}

void ItemInfoPanel::ShowOptions()
{
    const BaseItemScript* item = SelectedItem();
    if (!item)
        return;
    itemInfoName->SetText(item->displayName);
    itemInfoDescription->SetText(item->itemDescription);
    if (infoButton)
        infoButton->SetActive(!item->isSousGorm); // LATER(kitchen): nor for customers and cooks
    if (removeButton)
        removeButton->SetActive(item->isSafeToDelete);
}

// LATER(progression): OnClickInfoButton opens the collection and scrolls it to the item's kind

void ItemInfoPanel::OnClickRemoveButton()
{
    BaseItemScript* item = SelectedItem();
    if (!item)
        return;
    AppInterface::UIManager->ShowQuestionWindow("Delete " + item->displayName,
                                                "Are you sure you want to delete this item? This cannot be undone!",
                                                [asked = Ref(item)]
                                                {
                                                    if (asked) // it may have been merged meanwhile
                                                        asked->DestroySelf(true, true);
                                                },
                                                {});
}
