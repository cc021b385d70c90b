#pragma once

#include "engine/core/DateTime.h"

#include <functional>

class DefaultMenu;
class MarketWindow;
class SpecialOfferWindow;

namespace Purchasing
{
class ValuePackPresentation;
struct MarketCategoryItem;
}

// How the market's windows open.
MarketWindow* ShowShopWindow();
SpecialOfferWindow* ShowSpecialOfferMenu();
DefaultMenu* ShowSpeedBoostWindow();
DefaultMenu* ShowValuePackWindow(Purchasing::ValuePackPresentation& pack, DateTime offerTime);
DefaultMenu* ShowAdRewardSelectionPopup(const std::function<void()>& initiatedAction); // runs when a video begins
DefaultMenu* ShowAdRewardReceivedPopup(const Purchasing::MarketCategoryItem& rewardItem);
DefaultMenu* ShowNotEnoughGemsWindow(int requiredGems);
/// Retired: opens nothing and says so in the log.
DefaultMenu* ShowNotEnoughMoneyWindow();
