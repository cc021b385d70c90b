/*
 * Switches between the list of new recipes and the view of a single one, and closes itself once
 * all that were listed are unlocked.
 */
#include "kitchen/recipes/RecipeUnlockWindow.h"

#include "kitchen/customers/orders/CustomerOrderView.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeViewModel.h"

REGISTER_TYPE(RecipeUnlockWindow)

RecipeUnlockManager* RecipeUnlockWindow::Unlocks() const
{
    return AppInterface::RecipeUnlockManager;
}

void RecipeUnlockWindow::SetIsViewingUnlockedRecipe(bool value)
{
    // The exchange stores the value and returns the old one, so only a real change is announced.
    if (std::exchange(_isViewingUnlockedRecipe, value) != value)
        RaisePropertyChanged("IsViewingUnlockedRecipe");
}

void RecipeUnlockWindow::SetActiveRecipe(std::shared_ptr<RecipeViewModel> recipe)
{
    _activeRecipe = std::move(recipe);
    // Null only clears the recipe and leaves the view as it was filled last.
    if (_activeRecipe)
        recipeRewardView->Populate(_activeRecipe->RecipeInfo, [this] { GoOn(); });
    RaisePropertyChanged("ActiveRecipe");
}

void RecipeUnlockWindow::ReturnToRecipes()
{
    SetIsViewingUnlockedRecipe(false);
    SetActiveRecipe(nullptr);
}

void RecipeUnlockWindow::GoOn()
{
    ReturnToRecipes();
    const auto listed = Unlocks()->FrozenVisualRecipeViewModels();
    // An empty list passes too and closes the window.
    if (std::ranges::all_of(listed, [](const auto& recipe) { return recipe->IsUnlocked(); }))
        CloseMenu();
}

void RecipeUnlockWindow::CloseMenu()
{
    DefaultMenu::CloseMenu();
    // GoOn reads the frozen list, so it may be cleared only on closing.
    Unlocks()->ClearFrozenVisualRecipes();
}
