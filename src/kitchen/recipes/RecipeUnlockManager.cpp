/*
 * Moves recipes from locked to unlocked, most often by way of pending. Discovered appliances,
 * stored items and new player levels start a refresh, which tests the locked recipes of the
 * appliances at hand. Those of signature and auto-unlocked sets become known at once, and the
 * others wait until UnlockRecipe collects them. State is read through InternalState and changed
 * through DoAction, after which events and property changes tell the listeners. The unlock window
 * shows a frozen copy of the pending list, taken before collecting begins.
 */
#include "kitchen/recipes/RecipeUnlockManager.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(RecipeUnlockModel)
REGISTER_TYPE(RecipeUnlockManager)

using PryxParameters::RecipeInfo;

namespace
{
std::optional<RecipeInfo> RecipeCalled(const std::string& identifier)
{
    return AppInterface::ParameterManager->GetParameter<RecipeInfo>(identifier);
}

// Identifiers without a record are skipped, so the result can be shorter than the list. Each call
// makes new view models, so pointers from two calls never match.
RecipeUnlockManager::ViewModels ViewModelsOf(const std::vector<std::string>& identifiers)
{
    RecipeUnlockManager::ViewModels models;
    for (const std::string& identifier : identifiers)
        if (const auto recipe = RecipeCalled(identifier))
            models.push_back(std::make_shared<RecipeViewModel>(*recipe));
    return models;
}

// Gives the appliance on the item's prefab, not one that stands in a level, and null when the item
// is unknown or no appliance.
ApplianceScript* ApplianceOfKind(int itemID)
{
    const BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(itemID);
    return kind ? kind->Find<ApplianceScript>() : nullptr;
}

bool IsPlayerReadyFor(const RecipeInfo& recipe)
{
    const auto required = RecipeInfoExt::RequiredDiscoveredBaseItems(recipe);
    // A required item that can't be found counts as undiscovered and holds the recipe back. With
    // no required items the level alone decides.
    return AppInterface::PlayerLevelManager->CurrentLevel() >= recipe.RequiredLevel() &&
           std::all_of(required.begin(), required.end(), [](const auto& item) { return item && item->IsDiscovered(); });
}
}

void RecipeUnlockManager::Initialize()
{
    QSPersistedManager::Initialize();
    std::vector<std::string> knownToAll;
    for (const Recipe& recipe : AppInterface::ParameterManager->GetParameters<Recipe>())
        if (recipe.IgnoreUnlockRequirements())
            knownToAll.push_back(recipe.Identifier());
    // These recipes skip the pending state, and neither recipe event is raised for them.
    DoAction("AddUnlockedRecipesAction", {{"recipeIds", knownToAll}});

    AppInterface::CompendiumManager->ItemDiscovered.Add(this, &RecipeUnlockManager::ItemDiscovered);
    AppInterface::StoredItemManager->ItemAdded.Add(this, &RecipeUnlockManager::ItemStored);
    AppInterface::PlayerLevelManager->LeveledUp.Add(this, [this] { RefreshUnlockedRecipes(); });
}

// ---- States

RecipeUnlockState RecipeUnlockManager::GetRecipeState(const Recipe& recipe) const
{
    const std::string identifier = recipe.Identifier();
    // Pending is looked up first, so it wins if an identifier is in both lists. One in neither is
    // locked.
    const auto& pending = InternalState().pendingUnlockRecipeIds;
    if (std::find(pending.begin(), pending.end(), identifier) != pending.end())
        return RecipeUnlockState::Pending;
    return InternalState().unlockedRecipeIds.contains(identifier) ? RecipeUnlockState::Unlocked
                                                                  : RecipeUnlockState::Locked;
}

std::string RecipeUnlockManager::LockText(const Recipe& recipe) const
{
    // The level comes before all other reasons: at player level 8, a recipe for level 10 names
    // level 10 even if its appliance needs an upgrade too.
    if (AppInterface::PlayerLevelManager->CurrentLevel() < recipe.RequiredLevel())
        return StringExtensions::GetLocalizedString("Unlocks at Level {0}", recipe.RequiredLevel());
    if (IsPending(recipe))
        return StringExtensions::GetLocalizedString("Pending Unlock");
    // Goes by the recipe's record alone and doesn't look at the level of the appliance the player
    // has.
    return StringExtensions::GetLocalizedString(recipe.RequiredApplianceLevel() >= 2 ? "Upgrade to Unlock"
                                                                                     : "Find Ingredients to Unlock!");
}

bool RecipeUnlockManager::HasRecipesToUnlock() const
{
    return !InternalState().pendingUnlockRecipeIds.empty();
}

bool RecipeUnlockManager::HasRecipesToShow() const
{
    const auto& pending = InternalState().pendingUnlockRecipeIds;
    return std::any_of(pending.begin(), pending.end(), [](const auto& id) { return RecipeCalled(id).has_value(); });
}

RecipeUnlockManager::ViewModels RecipeUnlockManager::PendingUnlockRecipesViewModels() const
{
    return ViewModelsOf(InternalState().pendingUnlockRecipeIds);
}

// ---- Earning a recipe

void RecipeUnlockManager::ItemDiscovered(int itemID)
{
    if (ApplianceScript* appliance = ApplianceOfKind(itemID))
        RefreshUnlockedRecipes(appliance);
}

void RecipeUnlockManager::ItemStored(int itemID, int)
{
    // Any stored item can be the last ingredient a recipe waited for, so this refreshes for all of
    // them. For one that is no appliance the argument is null, and only the appliances in the
    // level are searched.
    RefreshUnlockedRecipes(ApplianceOfKind(itemID));
}

std::vector<ApplianceScript*> RecipeUnlockManager::GetUnlockedAppliances() const
{
    std::vector<ApplianceScript*> appliances;
    // Without a level or its ground the list stays empty, and a refresh then looks only at the
    // appliance handed to it.
    if (GameLevel::Current && GameLevel::Current->Ground)
        for (const auto& [id, item] : GameLevel::Current->Ground->ItemInstances())
            if (auto* appliance = item ? item->Find<ApplianceScript>() : nullptr)
                appliances.push_back(appliance);
    return appliances;
}

bool RecipeUnlockManager::MeetsUnlockRequirements(const Recipe& recipe, const ApplianceScript* appliance) const
{
    // With no appliance given, nothing is checked at all, not even the player's level.
    if (!appliance)
        return true;
    if (appliance->ApplianceLevel() < recipe.RequiredApplianceLevel() || !IsPlayerReadyFor(recipe))
        return false;
    const auto ingredients = RecipeInfoExt::IngredientQuantities(recipe);
    return std::all_of(ingredients.begin(), ingredients.end(),
                       [](const ItemQuantity& entry) {
                           // Counts play no part: an entry for three of an item is met once the
                           // item has been collected. An item that can't be found fails the
                           // recipe.
                           return entry.Item && AppInterface::CompendiumManager->HasCollectedItem(entry.Item->uniqueId);
                       });
}

void RecipeUnlockManager::RefreshUnlockedRecipes(ApplianceScript* newlyUnlockedAppliance)
{
    std::vector<ApplianceScript*> appliances = GetUnlockedAppliances();
    // This dereferences newlyUnlockedAppliance, so it may run only behind the null test in the
    // condition below.
    const auto isOfTheNewKind = [&](const ApplianceScript* appliance)
    { return appliance->BaseItem()->uniqueId == newlyUnlockedAppliance->BaseItem()->uniqueId; };
    if (newlyUnlockedAppliance && std::none_of(appliances.begin(), appliances.end(), isOfTheNewKind))
        appliances.push_back(newlyUnlockedAppliance);

    std::vector<std::string> unlocked, pending;
    std::vector<Recipe> changed;
    for (const ApplianceScript* appliance : appliances)
        for (const Recipe& recipe : appliance->RecipeInfos())
        {
            // Recipes that are pending or unlocked are passed over, which lets a refresh run as
            // often as events ask for it.
            if (GetRecipeState(recipe) != RecipeUnlockState::Locked)
                continue;
            // Throws when the set is unknown. The actions come after the loops, so the state is
            // then still as it was.
            const auto set = RecipeInfoExt::RecipeSetInfo(recipe);
            const bool comesByItself = set.IsSignatureDishSet() || set.AutoUnlocked();
            // Recipes that come by themselves need only the player's level and the required
            // discoveries. The others also need the appliance's level and every ingredient
            // collected.
            if (comesByItself ? !IsPlayerReadyFor(recipe) : !MeetsUnlockRequirements(recipe, appliance))
                continue;
            (comesByItself ? unlocked : pending).push_back(recipe.Identifier());
            changed.push_back(recipe);
        }
    if (changed.empty())
        return;

    // The state changes before anything is raised, so that listeners who ask for a recipe's state
    // get the new one.
    DoAction("AddUnlockedRecipesAction", {{"recipeIds", unlocked}});
    DoAction("AddPendingUnlockRecipesAction", {{"recipeIds", pending}});
    RaisePropertyChanged("HasRecipesToUnlock");
    // Raised for recipes that went straight to unlocked as well; RecipeUnlocked is not raised for
    // those.
    for (const Recipe& recipe : changed)
        RecipePendingUnlock.Raise(recipe);
}

// ---- Collecting it

void RecipeUnlockManager::UnlockRecipe(const Recipe& recipe)
{
    // A repeated call ends here, so the event and the analytics entry aren't sent twice. A locked
    // recipe isn't refused, which DEBUG_UnlockRecipe makes use of.
    if (IsUnlocked(recipe))
        return;
    DoAction("UnlockRecipeAction", {{"recipeId", recipe.Identifier()}});
    RecipeUnlocked.Raise(recipe);
    RaisePropertyChanged("HasRecipesToUnlock");
    RaisePropertyChanged("FrozenVisualRecipeViewModels");
    RaisePropertyChanged("PendingUnlockRecipesViewModels");
    AnalyticsEventService::LogCustomEvent("unlock_recipe", {{"recipe_id", recipe.Identifier()}});
}

void RecipeUnlockManager::FreezePendingRecipesForVisual()
{
    DoAction("SetFrozenVisualRecipesAction", {{"recipeIds", InternalState().pendingUnlockRecipeIds}});
    RaisePropertyChanged("FrozenVisualRecipeViewModels");
}

void RecipeUnlockManager::ClearFrozenVisualRecipes()
{
    DoAction("ClearFrozenVisualRecipesAction");
    RaisePropertyChanged("FrozenVisualRecipeViewModels");
}

RecipeUnlockManager::ViewModels RecipeUnlockManager::FrozenVisualRecipeViewModels() const
{
    return ViewModelsOf(InternalState().frozenVisualRecipeIds);
}

// ---- For developers

void RecipeUnlockManager::DEBUG_UnlockRecipe(const Recipe& recipe)
{
    AppInterface::CurrencyManager->DebugAddGems(recipe.UnlockGemsReward());
    UnlockRecipe(recipe);
}

void RecipeUnlockManager::DEBUG_MarkRecipePending(const Recipe& recipe)
{
    // Only a locked recipe may be marked. An unlocked one put among the pending would read as
    // pending again, since GetRecipeState looks there first.
    if (GetRecipeState(recipe) == RecipeUnlockState::Locked)
        DoAction("DebugMarkPendingUnlockRecipeAction", {{"recipeId", recipe.Identifier()}});
}
