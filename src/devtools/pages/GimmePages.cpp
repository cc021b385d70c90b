/*
 * Builds the pages that give or take money, energy, gems, packs, recipes, items and reputation.
 * GimmeDebugItems() gathers the lists of the other builders under one page. Amounts of money,
 * energy and gems go through the menu script's commands, while the other buttons call the game's
 * managers or BoardCheats. What a list contains is settled when it is built, but balances are read
 * at the tap.
 */
#include "devtools/BoardCheats.h"
#include "devtools/DebugMenuScript.h"
#include "devtools/pages/DebugPages.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/IParameterManager.h"
#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "store/packs/ValuePackManager.h"
#include "ui/menus/UIManager.h"

namespace
{
/// "+ 10", "- 10"
std::string Signed(int amount)
{
    // The sign is written apart from the number, hence the absolute value: -10 gives "- 10", and 0
    // gives "+ 0".
    return fmt::format("{} {}", amount < 0 ? '-' : '+', std::abs(amount));
}

/// "All", and then a button for each.
DebugPages::Entries ForEachRecipe(void (RecipeUnlockManager::*change)(const PryxParameters::RecipeInfo&))
{
    // Each button copies its recipe and the member pointer, so it needs neither the set nor the
    // list it was made from. The manager is looked up at the tap.
    DebugPages::Entries entries;
    for (const auto& set : AppInterface::ParameterManager->GetParameters<PryxParameters::RecipeSetInfo>())
        for (const auto& recipe : RecipeSetInfoExt::RecipesInfos(set))
            entries.push_back({recipe.LocalizedName(), [=] { (*AppInterface::RecipeUnlockManager.*change)(recipe); }});

    // Copies the list before "All" is put in front of it, so pressing "All" runs the recipes'
    // buttons and not itself. Without recipes it does nothing.
    const auto pressAll = [entries]
    {
        for (const DebugPages::Entry& entry : entries)
            entry.ButtonAction();
    };
    entries.insert(entries.begin(), {"All", pressAll});
    return entries;
}
}

DebugPages::Entries DebugPages::GimmeDebugItems() const
{
    // Turns a function that takes an item into a button's action: the tap hands the function to
    // the item picker instead of running it.
    const auto pick = [&menu = _menu](std::function<void(BaseItemScript&)> picked)
    { return [&menu, picked] { menu.ToggleItemPicker(picked); }; };
    // Reads the customer template when the function runs, not when the page is built.
    const auto createCustomer = [&menu = _menu](BaseItemScript& wish)
    { BoardCheats::CreateCustomer(*menu.customerTemplate, wish); };
    return {
        Page("Money", MoneyDebugItems()),
        Page("Energy", EnergyDebugItems()),
        Page("Gems", GemsDebugItems()),
        Page("Value Pack", ValuePackDebugItems()),
        Page("Recipes", RecipeDebugItems()),
        {"Items", pick(BoardCheats::_CreateItem)},
        {"Clear Storage", [] { AppInterface::StoredItemManager->Clear(); }},
        {"Customer That Wants Item", pick(createCustomer)},
        {"Merge Bonus +1", pick(BoardCheats::CreateWithMergeBonus)},
        Page("Reputation", ReputationDebugItems()),
    };
}

DebugPages::Entries DebugPages::MoneyDebugItems() const
{
    return {
        Command("+ 1000", &DebugMenuScript::AddRemoveCurrency, 1000),
        Command("- 1000", &DebugMenuScript::AddRemoveCurrency, -1000),
    };
}

DebugPages::Entries DebugPages::EnergyDebugItems() const
{
    Entries entries;
    for (const int amount : {1, 10, 100, 1000, -1, -10, -100})
        entries.push_back(Command(Signed(amount), &DebugMenuScript::AddRemoveEnergy, amount));
    // The balance is read at the tap, because it may have changed since the page was built. With
    // 37 left the command gets -37.
    entries.push_back(
        {"Zero Out", [&menu = _menu] { menu.AddRemoveEnergy(-AppInterface::EnergyManager->CurrentEnergy()); }});
    return entries;
}

DebugPages::Entries DebugPages::GemsDebugItems() const
{
    return {
        Command("+ 1", &DebugMenuScript::AddRemoveGems, 1),
        Command("+ 100", &DebugMenuScript::AddRemoveGems, 100),
        Command("+10000", &DebugMenuScript::AddRemoveGems, 10000),
        {"Zero Out", [&menu = _menu] { menu.AddRemoveGems(-AppInterface::CurrencyManager->gemsAmount()); }},
    };
}

DebugPages::Entries DebugPages::ValuePackDebugItems() const
{
    Entries entries;
    // Without a registry the page stays empty, and empty slots in its list are passed over.
    if (const auto* registry = Purchasing::ValuePackRegistry::Instance())
        for (Purchasing::ValuePackPresentation* pack : registry->allValuePacks)
            if (pack)
                entries.push_back(
                    {pack->Name(), [pack] { AppInterface::ValuePackManager->AddValuePack(*pack, true); }});
    return entries;
}

DebugPages::Entries DebugPages::RecipeDebugItems() const
{
    // Refers to the script's own flag, so the choice holds when the page is left or built again.
    // The label tells the new state, as it is made after the flip.
    const auto toggleGuarantee = [&isGuaranteed = _menu.GuaranteeRareCustomerReward]
    {
        isGuaranteed = !isGuaranteed;
        AppInterface::UIManager->SpawnFadingAlertLabel(
            fmt::format("Rare reward is {}guaranteed", isGuaranteed ? "" : "not "));
    };
    return {
        Page("Pending", ForEachRecipe(&RecipeUnlockManager::DEBUG_MarkRecipePending)),
        Page("Unlock", ForEachRecipe(&RecipeUnlockManager::DEBUG_UnlockRecipe)),
        {"Toggle Rare Reward Guarantee", toggleGuarantee},
    };
}

DebugPages::Entries DebugPages::ReputationDebugItems() const
{
    Entries entries;
    // Makes six buttons for each track, its name followed by "+ 10", "- 10" and so on. They copy
    // the pointer to the track, not the track, and read its value at the tap, so that repeated
    // taps build on one another.
    for (Reputation* track : AppInterface::ReputationManager->reputations)
        for (const int amount : {10, -10, 100, -100, 1000, -1000})
            entries.push_back({track->Name() + " " + Signed(amount),
                               [=] { track->SetMutableValue(track->MutableValue() + amount); }});
    return entries;
}
