// How the market's windows open.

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

MarketWindow* UIManager::ShowShopWindow()
{
    AppInterface::MarketManager->Unlock();
    ::SoundManager::Play(&::SoundManager::MenuTap);
    auto* window = CreateAndAddMenuFromResource<MarketWindow>("MarketWindow");
    AppInterface::MarketManager->ViewMarket();
    return window;
}

SpecialOfferWindow* UIManager::ShowSpecialOfferMenu()
{
    return CreateAndAddMenuFromResource<SpecialOfferWindow>("SpecialOfferWindow");
}

DefaultMenu* UIManager::ShowSpeedBoostWindow()
{
    auto* window = CreateAndAddMenuFromResource<SpeedBoostWindow>("SpeedBoostWindow");
    if (window)
        window->Populate();
    return window;
}

DefaultMenu* UIManager::ShowValuePackWindow(Purchasing::ValuePackPresentation& pack, DateTime offerTime)
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    auto* window = CreateAndAddMenuFromResource<ValuePackWindow>("ValuePackWindow");
    if (window)
        window->Populate(pack, offerTime);
    return window;
}

DefaultMenu* UIManager::ShowAdRewardSelectionPopup(const Action& initiatedAction)
{
    auto* window = CreateAndAddMenuFromResource<AdRewardSelectionPopup>("RewardSelectionPopup");
    if (window)
        window->Populate();
    if (window && initiatedAction)
        window->InitiatedAd.Add(window, initiatedAction);
    return window;
}

DefaultMenu* UIManager::ShowAdRewardReceivedPopup(const Purchasing::MarketCategoryItem& rewardItem)
{
    auto* window = CreateAndAddMenuFromResource<AdRewardReceivedPopup>("ReceivedPopup");
    if (window)
        window->Populate(rewardItem);
    return window;
}

DefaultMenu* UIManager::ShowNotEnoughGemsWindow(int requiredGems)
{
    auto* window = CreateAndAddMenuFromResource<NotEnoughGemsWindow>("NotEnoughGemsPopup");
    if (window)
        window->SetupWithRequiredGems(requiredGems);
    return window;
}

DefaultMenu* UIManager::ShowNotEnoughMoneyWindow()
{
    Log::Error("ShowNotEnoughMoneyWindow not used anymore and not part of the scene");
    return nullptr;
}
