/*
 * Sorts the item prefabs into categories and shows those that match the switched-on toggles and
 * the search text. OnStart classifies first, then makes the cells, because a cell is made only for
 * an item that some category lists. Afterwards a change of toggle or text only shows or hides
 * cells through UpdateUI. A click on a cell leaves through ItemClicked.
 */
#include "devtools/picker/DebugMenuItemList.h"

#include "engine/core/NumberText.h"
#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "params/records/RecipeInfo.h"
#include "ui/binding/LocalizationUtils.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(DebugMenuItemList)
REGISTER_TYPE(DebugMenuItemList::ItemType)

namespace
{
// Only the text is lowered here, so a capital in smallLetters would keep it from matching.
bool Mentions(const std::string& text, const std::string& smallLetters)
{
    return LocalizationUtils::ToLowerWithLocale(text).find(smallLetters) != std::string::npos;
}
}

std::array<DebugMenuItemList::ItemType*, 11> DebugMenuItemList::ItemTypes()
{
    return {&ingredients, &food,  &harvestables, &trucks,     &ribbons, &decorations,
            &npcs,        &tools, &repairables,  &clearables, &others};
}

void DebugMenuItemList::OnStart()
{
    allButton->onClick.Raised.Add(this, [this] { SetAllOn(true); });
    noneButton->onClick.Raised.Add(this, [this] { SetAllOn(false); });
    inputField->onChanged.Raised.Add(this, &DebugMenuItemList::UpdateUI);
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
        ClassifyItem(*item);

    std::map<int, CraftingItemView*> cells;
    for (ItemType* type : ItemTypes())
    {
        type->toggle->onChanged.Raised.Add(this, &DebugMenuItemList::UpdateUI);
        for (BaseItemScript* item : type->Items)
        {
            // The reference points into the map, so a new cell is remembered under the item's id.
            // An item in both food and trucks gets its cell at the first and reuses it at the
            // second.
            CraftingItemView*& cell = cells[item->uniqueId];
            if (!cell)
                cell = &MakeCell(*item);
            // Added once for each item, in the same order, because UpdateUI pairs Items[i] with
            // ItemViews[i].
            type->ItemViews.emplace_back(cell);
        }
    }
    SetAllOn(false);
}

// An item is for what the end of its chain is for.
void DebugMenuItemList::ClassifyItem(BaseItemScript& item)
{
    const BaseItemScript& last = item.LastItemInMergeChain();
    const ObtainingAndUsageInfo& usage = *last.ObtainingUsage();
    const bool isRibbon = Mentions(last.Name(), "ribbon") || Mentions(last.Name(), "keyitem");
    const auto* consumable = last.Find<Consumable>();

    bool isListed = false;
    const auto list = [&](ItemType& type, bool fits)
    {
        if (fits)
            type.Items.emplace_back(&item);
        isListed |= fits;
    };
    list(ingredients, !usage.GetCraftableToRecipeInfos().empty());
    // Unlike the other categories, this asks the item itself and not the end of its chain.
    list(food, !item.ObtainingUsage()->GetCraftableFromRecipeInfos().empty());
    list(harvestables, usage.HarvestableTo);
    list(trucks, last.Find<ApplianceScript>());
    list(ribbons, isRibbon);
    list(decorations, !isRibbon && last.Find<Decoration>());
    list(npcs, last.Find<NPCTrader>());
    list(tools, !usage.RepairWithThis.empty());
    list(repairables, usage.RepairableWith);
    list(clearables, consumable && consumable->energyToConsume > 0);
    // Must stay last, since isListed is complete only after all other categories have been tried.
    list(others, !isListed);
}

CraftingItemView& DebugMenuItemList::MakeCell(BaseItemScript& item)
{
    CraftingItemView& cell = Instantiate(*itemViewTemplate, itemViewParent);
    cell.Object().SetName(item.Name() + "Pick");
    cell.Populate(&item, 1, false, false);
    cell.Clicked.Add(this, [this, &item](BaseItemScript*) { ItemClicked.Raise(item); });
    return cell;
}

// The toggles change without notice, so the cells are updated once at the end and not once for
// each toggle.
void DebugMenuItemList::SetAllOn(bool value)
{
    for (ItemType* type : ItemTypes())
        type->toggle->SetWithoutNotice(value);
    UpdateUI();
}

void DebugMenuItemList::UpdateUI()
{
    const std::string search = LocalizationUtils::ToLowerWithLocale(inputField->text);
    // Text that is no number becomes -1, which SearchMatch does not compare with ids. "12" finds
    // the item with id 12 and also names that contain "12".
    const int searchId = ParseNumber<int>(search).value_or(-1);
    // Those that are on have the last word about a cell that they share with others.
    for (const bool isOn : {false, true})
        for (const ItemType* type : ItemTypes())
            for (std::size_t i = 0; type->toggle->isOn == isOn && i < type->Items.size(); ++i)
                Show(type->ItemViews[i], isOn && SearchMatch(search, searchId, *type->Items[i]));
}

bool DebugMenuItemList::SearchMatch(const std::string& search, int searchId, const BaseItemScript& item)
{
    // An empty search is found in every text, so it lets all items through.
    return (searchId >= 0 && searchId == item.uniqueId) || Mentions(item.Name(), search) ||
           Mentions(item.displayName, search);
}
