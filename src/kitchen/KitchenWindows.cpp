// How the kitchen's windows open.

#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowRecipeUnlockWindow()
{
    ::SoundManager::Play(&::SoundManager::BigCelebration);
    // LATER(kitchen): freeze the pending recipes for display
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
