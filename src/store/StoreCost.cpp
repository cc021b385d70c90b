#include "store/StoreCost.h"

#include "engine/core/Rounding.h"
#include "frame/AppInterface.h"
#include "frame/util/Common.h"
#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "reports/analytics/CustomEvents.h"
#include "store/market/MarketWindow.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

#include <algorithm>
#include <stdexcept>

REGISTER_TYPE(Purchasing::StoreCost)
REGISTER_TYPE(Purchasing::MultiStoreCost)

using namespace Purchasing;
using Reports = AnalyticsEventService::CustomEvents;

namespace
{
[[noreturn]] void FailFor(CostType type)
{
    throw std::invalid_argument(fmt::format("A price of the kind {} can't be used in this way", int(type)));
}

std::string PriceInStore(const std::string& productId)
{
    const GormIAPManager* store = AppInterface::GormIAPManager;
    const StoreProduct* product = store ? store->GetProduct(productId) : nullptr;
    return product ? product->PriceWithNote() : std::string();
}

std::string Amount(int amount, const char* sprite, bool icon)
{
    return icon ? fmt::format("<sprite=\"MiscIconsAtlas\" name=\"{}\">{}", sprite, amount) : std::to_string(amount);
}
}

StoreCost StoreCost::Of(CostType type, int amount)
{
    return {type, amount, {}, {}};
}

bool StoreCost::operator==(const StoreCost& other) const
{
    return costType == other.costType && currencyCost == other.currencyCost && skuCost == other.skuCost &&
           itemCost.Get() == other.itemCost.Get();
}

bool StoreCost::CanAfford() const
{
    switch (costType)
    {
    case CostType::Gold:
        return AppInterface::CurrencyManager->goldAmount() >= currencyCost;
    case CostType::Gems:
        return AppInterface::CurrencyManager->gemsAmount() >= currencyCost;
    case CostType::Energy:
        return AppInterface::EnergyManager->CurrentEnergy() >= currencyCost;
    case CostType::Items:
        return !itemCost || AppInterface::StoredItemManager->GetCountOfItem(itemCost->uniqueId) >= currencyCost;
    case CostType::IAP:
    case CostType::None:
    case CostType::AdVideo:
        return true;
    }
    FailFor(costType);
}

void StoreCost::SubtractCurrency() const
{
    switch (costType)
    {
    case CostType::Gold:
        return AppInterface::CurrencyManager->SpendGold(currencyCost);
    case CostType::Gems:
        return AppInterface::CurrencyManager->SpendGems(currencyCost);
    case CostType::Energy:
        return AppInterface::EnergyManager->ConsumeEnergy(currencyCost);
    case CostType::Items:
        AppInterface::StoredItemManager->RemoveItemID(itemCost->uniqueId, currencyCost);
        return;
    case CostType::IAP:
        return Log::Error("ChargeCurrency does not work for IAP costs.");
    case CostType::None:
        return;
    case CostType::AdVideo:
        break;
    }
    FailFor(costType);
}

void StoreCost::LogSpent(const std::string& source, const std::string& description) const
{
    switch (costType)
    {
    case CostType::Gold:
        return Reports::LogCurrencySpent(source, description, Common::goldCurrency, currencyCost);
    case CostType::Gems:
        return Reports::LogCurrencySpent(source, description, Common::gemCurrency, currencyCost);
    case CostType::Energy:
        return Reports::LogCurrencySpent(source, description, Common::energyCurrency, currencyCost);
    case CostType::Items:
        return Reports::LogItemSpent(source, itemCost, description, currencyCost);
    case CostType::IAP:
    case CostType::None:
        return;
    case CostType::AdVideo:
        break;
    }
    FailFor(costType);
}

Sprite StoreCost::Icon() const
{
    switch (costType)
    {
    case CostType::Gold:
        return AppInterface::UIManager->coinIcon;
    case CostType::Gems:
        return AppInterface::UIManager->gemIcon;
    case CostType::Energy:
        return AppInterface::UIManager->energyIcon;
    case CostType::AdVideo:
        return AppInterface::UIManager->adIcon;
    case CostType::Items:
        return itemCost->Icon();
    case CostType::IAP:
    case CostType::None:
        return {};
    }
    FailFor(costType);
}

std::string StoreCost::ToString(bool icon) const
{
    switch (costType)
    {
    case CostType::Gold:
        return Amount(currencyCost, "Coin", icon);
    case CostType::Gems:
        return Amount(currencyCost, "Gem", icon);
    case CostType::Energy:
        return Amount(currencyCost, "Energy", icon);
    case CostType::Items:
        return fmt::format("{}{}/{}", icon ? itemCost->SpriteTag() : "",
                           AppInterface::StoredItemManager->GetCountOfItem(itemCost->uniqueId), currencyCost);
    case CostType::IAP:
        return PriceInStore(SKUCost());
    case CostType::None:
        return StringExtensions::GetLocalizedString(kLocalizationKey_Free);
    case CostType::AdVideo:
        return StringExtensions::GetLocalizedString(kLocalizationKey_WATCH);
    }
    FailFor(costType);
}

std::string StoreCost::SKUCost() const
{
    return StringUtils::ToAndroidBundleID(skuCost);
}

void StoreCost::DirectToStore() const
{
    switch (costType)
    {
    case CostType::Energy:
        return MarketWindow::OpenAt(MarketTab::Energy);
    case CostType::Items:
        return MarketWindow::OpenAt(MarketTab::Items);
    case CostType::Gold:
        return MarketWindow::OpenAt(MarketTab::Coins);
    case CostType::Gems:
        return MarketWindow::OpenAt(MarketTab::Gems);
    case CostType::IAP:
    case CostType::None:
        return;
    case CostType::AdVideo:
        break;
    }
    FailFor(costType);
}

bool MultiStoreCost::CanAfford() const
{
    // Two prices in gold must fit into one purse.
    const auto canAffordAllLike = [this](const StoreCost& cost)
    {
        double amount = 0;
        for (const StoreCost& other : costs)
            if (other.costType == cost.costType && other.itemCost == cost.itemCost)
                amount += other.currencyCost;
        StoreCost all = cost;
        all.currencyCost = ToWhole(amount);
        return all.CanAfford();
    };
    return std::all_of(costs.begin(), costs.end(), canAffordAllLike);
}

StoreCost MultiStoreCost::MainCost() const
{
    return costs.empty() ? StoreCost::Of(CostType::None) : costs.front();
}

void MultiStoreCost::SubtractCurrency() const
{
    for (const StoreCost& cost : costs)
        cost.SubtractCurrency();
}

void MultiStoreCost::LogSpent(const std::string& source, const std::string& description) const
{
    for (const StoreCost& cost : costs)
        cost.LogSpent(source, description);
}
