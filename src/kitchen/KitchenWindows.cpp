/*
 * Opens three kitchen windows by name, after the sound or the preparation that each of them needs.
 */
#include "kitchen/KitchenWindows.h"

#include "frame/AppInterface.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/workers/builder/Foreman.h"
#include "kitchen/workers/builder/ForemanViewModel.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

DefaultMenu* ShowRecipeUnlockWindow()
{
    SoundManager::Play(&SoundManager::BigCelebration);
    AppInterface::RecipeUnlockManager->FreezePendingRecipesForVisual();
    return AppInterface::UIManager->Open("RecipeUnlockWindow");
}

DefaultMenu* ShowOrderListWindow()
{
    return AppInterface::UIManager->Open("OrderListWindow");
}

DefaultMenu* ShowForemanMenu()
{
    // Refreshed before the window opens, so that it does not start with old values; without a view
    // model this is skipped.
    if (const auto viewModel = Foreman::ViewModel())
        viewModel->Refresh();
    return AppInterface::UIManager->Open("ForemanWindow", UIManager::Sound::None);
}
