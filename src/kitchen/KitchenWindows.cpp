// How the kitchen's windows open.

#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowRecipeUnlockWindow()
{
    ::SoundManager::Play(&::SoundManager::BigCelebration);
    AppInterface::RecipeUnlockManager->FreezePendingRecipesForVisual();
    return Open("RecipeUnlockWindow");
}

DefaultMenu* UIManager::ShowOrderListWindow()
{
    return Open("OrderListWindow");
}

DefaultMenu* UIManager::ShowForemanMenu()
{
    // LATER(kitchen): refresh the builder's view model first
    return Open("ForemanWindow", Sound::None);
}
