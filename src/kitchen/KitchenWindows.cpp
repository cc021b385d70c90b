// How the kitchen's windows open.

#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/workers/builder/Foreman.h"
#include "kitchen/workers/builder/ForemanViewModel.h"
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
    if (const auto viewModel = Foreman::ViewModel())
        viewModel->Refresh();
    return Open("ForemanWindow", Sound::None);
}
