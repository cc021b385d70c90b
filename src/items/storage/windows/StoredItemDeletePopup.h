#pragma once

#include "engine/scene/Component.h"

class BaseItemScript;
class Button;
class Image;
class Label;
class QuestionWindow;
class TextField;

/// Asks how many of a stored kind are to be thrown away.
class StoredItemDeletePopup : public Component
{
public:
    Ref<Button> buttonInc, buttonDec, buttonConfirm, buttonCancel;
    Ref<TextField> numberField;
    Ref<Label> title;
    Ref<Image> icon; // may be missing
    Ref<QuestionWindow> deleteConfirmPopup;

    void Populate(BaseItemScript& itemToDelete);
    /// 0 when the field holds no number.
    int NumberSelected() const;
    void SetNumberSelected(int number);
    void ValidateNumber();
    void AdjustNumber(int amount);
    void Confirm();
    void Cancel();

    DESCRIBE(StoredItemDeletePopup, (Component),
             (buttonInc, buttonDec, buttonConfirm, buttonCancel, numberField, title, icon, deleteConfirmPopup))

private:
    Ref<BaseItemScript> _itemToDelete;
};
