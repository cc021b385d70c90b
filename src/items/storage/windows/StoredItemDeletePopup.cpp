/*
 * Lets the player choose how many of a stored kind to throw away, then asks once more before
 * removing them. Populate ties the buttons and the field to the methods here, and ValidateNumber
 * keeps the number between 1 and the stock. The text field itself holds the number; there is no
 * second copy.
 */
#include "items/storage/windows/StoredItemDeletePopup.h"

#include "engine/core/NumberText.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

REGISTER_TYPE(StoredItemDeletePopup)

void StoredItemDeletePopup::Populate(BaseItemScript& itemToDelete)
{
    _itemToDelete = &itemToDelete;
    title->SetText(StringExtensions::GetLocalizedString(itemToDelete.displayName));
    if (icon)
        icon->sprite = itemToDelete.Icon();
    // Handlers are added without removing earlier ones, so Populate is to be called once for each
    // new popup.
    buttonInc->onClick.Raised.Add(this, [this] { AdjustNumber(1); });
    buttonDec->onClick.Raised.Add(this, [this] { AdjustNumber(-1); });
    buttonConfirm->onClick.Raised.Add(this, &StoredItemDeletePopup::Confirm);
    buttonCancel->onClick.Raised.Add(this, &StoredItemDeletePopup::Cancel);
    numberField->onSubmit.Raised.Add(this, &StoredItemDeletePopup::ValidateNumber);
    ValidateNumber();
}

int StoredItemDeletePopup::NumberSelected() const
{
    return ParseNumber<int>(numberField->text).value_or(0);
}

void StoredItemDeletePopup::SetNumberSelected(int number)
{
    numberField->SetText(std::to_string(number));
}

void StoredItemDeletePopup::ValidateNumber()
{
    const int stored = _itemToDelete->StoredQuantity();
    // With 5 stored, 9 becomes 5, and text that is no number counts as 0 and becomes 1. The lower
    // bound is applied last and wins even over an empty stock.
    const int number = std::max(1, std::min(NumberSelected(), stored));
    SetNumberSelected(number);
    buttonDec->interactable = number > 1;
    buttonInc->interactable = number < stored;
}

void StoredItemDeletePopup::AdjustNumber(int amount)
{
    // A step too far is cut back by the check that follows: 5 of 5 plus 1 gives 6 and then 5
    // again. The sum is made as a double so that it can't overflow an int.
    SetNumberSelected(ToWhole(double(NumberSelected()) + amount));
    ValidateNumber();
}

void StoredItemDeletePopup::Confirm()
{
    // The text is read as it stands, perhaps typed but never submitted. Zero or less asks nothing,
    // and RemoveItemID refuses more than is stored.
    const int count = NumberSelected();
    if (QuestionWindow* question = count > 0 ? AppInterface::UIManager->CreateAndAddMenu(*deleteConfirmPopup) : nullptr)
    {
        question->ShowItem(_itemToDelete->Icon(), count);
        // Id and count are captured by value, because this popup is already cancelled when the
        // player answers.
        question->Populate(
            [id = _itemToDelete->uniqueId, count] { AppInterface::StoredItemManager->RemoveItemID(id, count); }, {});
        question->WarnOfYes();
    }
    Cancel();
}

void StoredItemDeletePopup::Cancel()
{
    Destroy(&Object());
    Button::LookAgain(); // it lay on the one that buys a shelf
}
