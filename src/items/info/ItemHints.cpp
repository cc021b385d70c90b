/*
 * Turns a kind of item, or a price that can't be paid, into a hint on the screen. TellMissing
 * chooses by the type of cost: energy has its own message, an item goes on to PointTo, and a
 * currency gets a label with the shortfall. A tap on PointTo's label tries WayToItem first and
 * falls back to ShowInCollection.
 */
#include "items/info/ItemHints.h"

#include "frame/AppInterface.h"
#include "items/info/WayToItem.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyReadout.h"
#include "store/StoreCost.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

void ItemHints::ShowInCollection(BaseItemScript& kind, bool backCloses)
{
    // A collection that is already open is reused as it is; backCloses counts only for one that is
    // opened here.
    auto* open = AppInterface::UIManager->GetMenuOfType<CompendiumMenu>();
    if (CompendiumMenu* collection = open ? open : CompendiumMenu::Open(backCloses))
        collection->ScrollToItem(kind);
}

void ItemHints::PointTo(BaseItemScript& kind, const std::string& text)
{
    const auto words = [&]
    {
        return fmt::format("{} {}", StringExtensions::GetLocalizedString(text),
                           StringExtensions::GetLocalizedString(kind.displayName));
    };
    // The callback keeps a reference to `kind` until the tap, so the item must outlive the label.
    AppInterface::UIManager->SpawnFadingAlertLabel(text.empty() ? "" : words(), kind.Icon(),
                                                   [&kind]
                                                   {
                                                       if (!WayToItem::Show(kind))
                                                           ShowInCollection(kind, true);
                                                   });
}

void ItemHints::TellMissing(const Purchasing::StoreCost& price)
{
    using enum Purchasing::CostType;
    constexpr const char* stillNeeded = "You still need:";
    if (price.costType == Energy)
        return EnergyReadout::TellOutOfEnergy();
    if (price.costType == Items && price.itemCost)
        return PointTo(*price.itemCost, stillNeeded);
    const CurrencyManager& purse = *AppInterface::CurrencyManager;
    // Whatever isn't Gems is counted against the gold: a price of 50 with 30 gold in the purse
    // tells 20.
    const int missing = price.currencyCost - (price.costType == Gems ? purse.gemsAmount() : purse.goldAmount());
    AppInterface::UIManager->SpawnFadingAlertLabel(
        fmt::format("{} {}", StringExtensions::GetLocalizedString(stillNeeded), missing), price.Icon());
}
