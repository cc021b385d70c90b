// How the market's windows open.

#include "engine/core/Log.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowShopWindow()
{
    // LATER(store): unlock the market first, and mark it viewed afterwards
    return Open("MarketWindow");
}

DefaultMenu* UIManager::ShowSpecialOfferMenu()
{
    return Open("SpecialOfferWindow", Sound::None);
}

DefaultMenu* UIManager::ShowSpeedBoostWindow()
{
    // LATER(store): fill it
    return Open("SpeedBoostWindow", Sound::None);
}

DefaultMenu* UIManager::ShowNotEnoughGemsWindow(int)
{
    // LATER(store): tell it how many gems are needed
    return Open("NotEnoughGemsPopup", Sound::None);
}

DefaultMenu* UIManager::ShowNotEnoughMoneyWindow()
{
    Log::Error("ShowNotEnoughMoneyWindow not used anymore and not part of the scene");
    return nullptr;
}
