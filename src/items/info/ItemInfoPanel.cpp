/*
 * Fills the panel with the name, description and buttons of the item selected in the current
 * level. While the panel is enabled, a change of the selection or of the texts leads to
 * ShowOptions. The click handlers ask for the selection anew instead of keeping an item from the
 * last refresh, so each of them copes with there being none.
 */
#include "items/info/ItemInfoPanel.h"

#include "engine/core/Types.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/workers/Gorm.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GameLevel.h"

REGISTER_TYPE(ItemInfoPanel)

namespace
{
BaseItemScript* SelectedItem()
{
    return GameLevel::Current ? GameLevel::Current->SelectedItem.Get() : nullptr;
}
}

void ItemInfoPanel::OnEnabled()
{
    // OnDisabled has to remove these same two pairs. Nothing is refreshed here, so the old
    // contents stay until an event comes or ShowOptions is called.
    GameLevel::SelectedItemChanged.Add(this, &ItemInfoPanel::ShowOptions);
    LocalizationManager::TextsChanged.Add(this, &ItemInfoPanel::ShowOptions);
}

void ItemInfoPanel::OnDisabled()
{
    GameLevel::SelectedItemChanged.Remove(this, &ItemInfoPanel::ShowOptions);
    LocalizationManager::TextsChanged.Remove(this, &ItemInfoPanel::ShowOptions);
}

void ItemInfoPanel::ShowOptions()
{
    const BaseItemScript* item = SelectedItem();
    if (!item)
        return;
    itemInfoName->SetText(StringExtensions::GetLocalizedString(item->displayName));
    itemInfoDescription->SetText(StringExtensions::GetLocalizedString(item->itemDescription));
    // Both buttons are set on each refresh, because they still have the state of the item that was
    // selected before.
    Show(infoButton, !item->isSousGorm && !item->Find<NPCTrader>() && !item->Find<Gorm>());
    Show(removeButton, item->isSafeToDelete);
}

void ItemInfoPanel::OnClickInfoButton()
{
    // The collection gets the template with this uniqueId, not the selected piece itself.
    if (const BaseItemScript* item = SelectedItem())
        ItemHints::ShowInCollection(*ItemFactory::GetPrefabBaseItem(item->uniqueId), false);
}

void ItemInfoPanel::OnClickRemoveButton()
{
    BaseItemScript* item = SelectedItem();
    if (!item)
        return;
    const std::string name = StringExtensions::GetLocalizedString(item->displayName);
    // The answer applies to the item that was selected at the click, even if the player selects
    // another one while the question is open.
    QuestionWindow* question =
        AppInterface::UIManager->ShowQuestionWindow(StringExtensions::GetLocalizedString("Delete {0}", name),
                                                    "Are you sure you want to delete this item? This cannot be undone!",
                                                    [asked = Ref(item)]
                                                    {
                                                        if (asked) // it may have been merged meanwhile
                                                            asked->DestroySelf(true, true);
                                                    },
                                                    {});
    if (question)
        question->WarnOfYes();
}
