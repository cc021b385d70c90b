/*
 * Collects a new recipe: spawns its gems, unlocks it and shows it in the recipe window if there is
 * one. An empty property or a recipe that is already unlocked ends it before any gems appear.
 */
#include "items/rewards/DooberManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeUnlockWindow.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"

namespace
{
/// The button that collects a new recipe and its gems.
class NewRecipeUnlockAction : public Component
{
public:
    PropertyRef recipeProperty;

    void Activate();

    DESCRIBE(NewRecipeUnlockAction, (Component), (recipeProperty, Activate))
};

REGISTER_TYPE(NewRecipeUnlockAction)

void NewRecipeUnlockAction::Activate()
{
    // This shared pointer keeps the view model alive for the window below, even after the list has
    // been rebuilt.
    const auto recipe = recipeProperty.GetValue<std::shared_ptr<RecipeViewModel>>();
    if (!recipe || recipe->IsUnlocked())
        return;
    // Comes before the unlocking, while the button still has a position to start from.
    AppInterface::DooberManager->SpawnGemDoobers(Object().Position(), 0, recipe->UnlockGemsReward(), true);
    AppInterface::RecipeUnlockManager->UnlockRecipe(recipe->RecipeInfo); // the list is made anew, without this button

    if (auto* window = Scene::FindFirst<RecipeUnlockWindow>())
    {
        SoundManager::Play(&SoundManager::NewRecipeCollect);
        window->SetIsViewingUnlockedRecipe(true);
        window->SetActiveRecipe(recipe);
    }
}
}
