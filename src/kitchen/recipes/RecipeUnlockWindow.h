#pragma once

#include "ui/menus/DefaultMenu.h"

#include <memory>

class CustomerOrderView;
class RecipeUnlockManager;
class RecipeViewModel;

/// Where new recipes are collected: a list of them, and after each one a look at what it takes and pays.
class RecipeUnlockWindow : public DefaultMenu
{
public:
    Ref<CustomerOrderView> recipeRewardView;

    /// Its list is bound to this.
    RecipeUnlockManager* Unlocks() const;

    bool IsViewingUnlockedRecipe() const { return _isViewingUnlockedRecipe; }
    void SetIsViewingUnlockedRecipe(bool value);
    /// None while the list is shown.
    std::shared_ptr<RecipeViewModel> ActiveRecipe() const { return _activeRecipe; }
    void SetActiveRecipe(std::shared_ptr<RecipeViewModel> recipe);
    void ReturnToRecipes();

    void CloseMenu() override;

    DESCRIBE(RecipeUnlockWindow, (DefaultMenu),
             (recipeRewardView, Unlocks, IsViewingUnlockedRecipe, SetIsViewingUnlockedRecipe, ActiveRecipe,
              SetActiveRecipe, ReturnToRecipes))

private:
    void GoOn(); // to the others, as long as there are any to learn

    std::shared_ptr<RecipeViewModel> _activeRecipe;
    bool _isViewingUnlockedRecipe = false;
};
