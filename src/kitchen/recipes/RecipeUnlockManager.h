#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "params/records/RecipeInfo.h"

#include <memory>
#include <set>
#include <vector>

class ApplianceScript;
class RecipeViewModel;

enum class RecipeUnlockState
{
    Locked,
    Pending, // earned, and waits to be collected
    Unlocked
};

/// Recipes are known by their identifiers.
struct RecipeUnlockModel
{
    std::vector<std::string> pendingUnlockRecipeIds;
    std::vector<std::string> frozenVisualRecipeIds;
    std::set<std::string> unlockedRecipeIds;

    DESCRIBE(RecipeUnlockModel, (), (pendingUnlockRecipeIds, frozenVisualRecipeIds, unlockedRecipeIds))
};

/// Which recipes the player knows, and which new ones wait to be collected.
class RecipeUnlockManager : public QSPersistedManager<RecipeUnlockModel>
{
public:
    using Recipe = PryxParameters::RecipeInfo;
    using ViewModels = std::vector<std::shared_ptr<RecipeViewModel>>;

    Event<const Recipe&> RecipeUnlocked;      // the player has collected it
    Event<const Recipe&> RecipePendingUnlock; // it is no longer locked

    RecipeUnlockState GetRecipeState(const Recipe& recipe) const;
    bool IsUnlocked(const Recipe& recipe) const { return GetRecipeState(recipe) == RecipeUnlockState::Unlocked; }
    bool IsPending(const Recipe& recipe) const { return GetRecipeState(recipe) == RecipeUnlockState::Pending; }
    /// Tells the player what a recipe that can't be cooked yet waits for.
    std::string LockText(const Recipe& recipe) const;

    bool HasRecipesToUnlock() const;
    /// The same, but recipes that this version doesn't know don't count.
    bool HasRecipesToShow() const;
    ViewModels PendingUnlockRecipesViewModels() const;

    /// Looks for newly earned recipes in the appliances of this level, and in one that is about to come.
    void RefreshUnlockedRecipes(ApplianceScript* newlyUnlockedAppliance = nullptr);
    bool MeetsUnlockRequirements(const Recipe& recipe, const ApplianceScript* appliance) const;
    /// Those of the player's level.
    std::vector<ApplianceScript*> GetUnlockedAppliances() const;
    /// Whoever calls it pays the recipe's gems.
    void UnlockRecipe(const Recipe& recipe);

    // What was pending when the window opened, so that nothing moves under the player's finger.
    void FreezePendingRecipesForVisual();
    void ClearFrozenVisualRecipes();
    ViewModels FrozenVisualRecipeViewModels() const;

    void DEBUG_UnlockRecipe(const Recipe& recipe);
    void DEBUG_MarkRecipePending(const Recipe& recipe);

    void Initialize() override;

    DESCRIBE(RecipeUnlockManager, (ObservableComponent),
             (HasRecipesToUnlock, PendingUnlockRecipesViewModels, FrozenVisualRecipeViewModels))

private:
    std::string StateModelName() const override { return "RecipeUnlock"; }

    void ItemDiscovered(int itemID);
    void ItemStored(int itemID, int count);
};
