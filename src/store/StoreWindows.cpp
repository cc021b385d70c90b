#include "store/StoreWindows.h"

#include "frame/AppInterface.h"
#include "store/ads/AdRewardReceivedPopup.h"
#include "store/ads/AdRewardSelectionPopup.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "store/packs/SpeedBoostWindow.h"
#include "store/packs/ValuePackWindow.h"
#include "store/payment/NotEnoughGemsWindow.h"
#include "store/payment/SpecialOfferWindow.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

MarketWindow* ShowShopWindow()
{
    AppInterface::MarketManager->Unlock();
    SoundManager::Play(&SoundManager::MenuTap);
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<MarketWindow>("MarketWindow");
    AppInterface::MarketManager->ViewMarket();
    return window;
}

SpecialOfferWindow* ShowSpecialOfferMenu()
{
    return AppInterface::UIManager->CreateAndAddMenuFromResource<SpecialOfferWindow>("SpecialOfferWindow");
}

DefaultMenu* ShowSpeedBoostWindow()
{
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<SpeedBoostWindow>("SpeedBoostWindow");
    if (window)
        window->Populate();
    return window;
}

DefaultMenu* ShowValuePackWindow(Purchasing::ValuePackPresentation& pack, DateTime offerTime)
{
    SoundManager::Play(&SoundManager::MenuTap);
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<ValuePackWindow>("ValuePackWindow");
    if (window)
        window->Populate(pack, offerTime);
    return window;
}

DefaultMenu* ShowAdRewardSelectionPopup(const std::function<void()>& initiatedAction)
{
    auto* window =
        AppInterface::UIManager->CreateAndAddMenuFromResource<AdRewardSelectionPopup>("RewardSelectionPopup");
    if (window)
        window->Populate();
    if (window && initiatedAction)
        window->InitiatedAd.Add(window, initiatedAction);
    return window;
}

DefaultMenu* ShowAdRewardReceivedPopup(const Purchasing::MarketCategoryItem& rewardItem)
{
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<AdRewardReceivedPopup>("ReceivedPopup");
    if (window)
        window->Populate(rewardItem);
    return window;
}

DefaultMenu* ShowNotEnoughGemsWindow(int requiredGems)
{
    auto* window = AppInterface::UIManager->CreateAndAddMenuFromResource<NotEnoughGemsWindow>("NotEnoughGemsPopup");
    if (window)
        window->SetupWithRequiredGems(requiredGems);
    return window;
}

DefaultMenu* ShowNotEnoughMoneyWindow()
{
    Log::Error("ShowNotEnoughMoneyWindow not used anymore and not part of the scene");
    return nullptr;
}
