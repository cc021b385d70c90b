/*
 * Fills an item cell with an icon, an amount and a name, and reports clicks through the Clicked
 * event. Populate settles which item is shown and keeps it in `item`, from which the name and the
 * event's argument are taken. PopulateCurrency uses the same parts for an icon that has no item
 * behind it. Labels are checked before use, since a cell may lack them.
 */
#include "items/info/CraftingItemView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(CraftingItemView)

void CraftingItemView::Populate(BaseItemScript* shown, int amount, bool expandDummies, bool showQtyOne,
                                const std::string& amountPrefix, const std::optional<std::string>& amountText,
                                const Sprite& overrideIcon, bool isRareItem)
{
    item = shown && expandDummies ? ItemFactory::GetRealItem(shown) : shown;
    // An override icon is enough for a picture. Without an item, though, the name stays hidden and
    // the cell still counts as empty.
    const bool hasIcon = item || overrideIcon;
    image->sprite = overrideIcon || !item ? overrideIcon : item->Icon();
    image->SetEnabled(hasIcon);

    if (text)
        text->SetText(amountText.value_or(fmt::format("{}{}", amountPrefix.empty() ? "x" : amountPrefix, amount)));
    // A single item shows no number unless showQtyOne or amountText asks for it: amount 1 is
    // hidden, amount 2 reads "x2".
    Show(text, hasIcon && (amount > 1 || showQtyOne || amountText));
    ShowName(ShownName(), bool(item));
    ShowFilled(bool(item));

    if (!isRareItem)
        return;
    Show(rareText, true);
    if (auto* backdrop = background ? background->Find<Graphic>() : nullptr)
        backdrop->color = rareItemBackgroundColor;
}

void CraftingItemView::PopulateCurrency(const Sprite& icon, int amount)
{
    image->sprite = icon;
    if (text)
        text->SetText(fmt::format("x{}", amount));
    ShowName({}, false);
    ShowFilled(true);
}

void CraftingItemView::SetTextWithAmountNeeded(int amount, int needed, bool color)
{
    if (!text)
        return;
    text->SetText(fmt::format("{}/{}", amount, needed));
    // Having just enough counts as valid: 3/3 takes the valid color, 2/3 the invalid one.
    if (color)
        text->color = amount >= needed ? textValidColor : textInvalidColor;
    Show(text, true);
}

void CraftingItemView::SetNameText(const std::string& key)
{
    for (Label* label : {nameText.Get(), nameTextRich.Get()})
        if (label)
            label->SetText(StringExtensions::GetLocalizedString(key));
}

std::string CraftingItemView::ShownName() const
{
    if (!item)
        return {};
    // Name() is used untranslated, while displayName is a text key. The format, if there is one,
    // then wraps whichever was chosen.
    const std::string name = useTemplateName ? item->Name() : StringExtensions::GetLocalizedString(item->displayName);
    return nameTextFormat.empty() ? name : StringExtensions::GetLocalizedString(nameTextFormat, name);
}

void CraftingItemView::ShowName(const std::string& name, bool shown)
{
    for (Label* label : {nameText.Get(), nameTextRich.Get()})
        if (label)
        {
            label->SetText(name);
            Show(label, shown);
        }
}

void CraftingItemView::ShowFilled(bool isFilled)
{
    Show(emptySlot, !isFilled);
    Show(notEmptySlot, isFilled);
}

void CraftingItemView::SyncBackground()
{
    // OnFrame calls this, so a change to hideBackground shows by the next frame, and showing the
    // background by other means doesn't last.
    Show(background, !hideBackground);
}

void CraftingItemView::ButtonClicked()
{
    Clicked.Raise(item);
}

void CraftingItemView::ClearClicked()
{
    // Rebuilds the event in place, which drops its handlers at once while its address stays the
    // same.
    std::destroy_at(&Clicked);
    std::construct_at(&Clicked);
}
