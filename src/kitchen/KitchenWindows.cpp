#include "kitchen/KitchenWindows.h"

#include "frame/AppInterface.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeUnlockWindow.h"
#include "kitchen/workers/builder/Foreman.h"
#include "kitchen/workers/builder/ForemanViewModel.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

DefaultMenu* ShowRecipeUnlockWindow(ApplianceScript* appliance)
{
    SoundManager::Play(&SoundManager::BigCelebration);
    AppInterface::RecipeUnlockManager->FreezePendingRecipesForVisual();
    DefaultMenu* window = AppInterface::UIManager->Open("RecipeUnlockWindow");
    if (auto* recipes = dynamic_cast<RecipeUnlockWindow*>(window))
        recipes->appliance = appliance;
    return window;
}

DefaultMenu* ShowOrderListWindow()
{
    return AppInterface::UIManager->Open("OrderListWindow");
}

DefaultMenu* ShowForemanMenu()
{
    if (const auto viewModel = Foreman::ViewModel())
        viewModel->Refresh();
    return AppInterface::UIManager->Open("ForemanWindow", UIManager::Sound::None);
}
