// How the player comes by what a task costs, and what they do at the market.
#include "Player.h"
#include "Sight.h"
#include "frame/AppInterface.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"

using Purchasing::CostType;
using Purchasing::StoreCost;

namespace
{
constexpr int goldToSpare = 400;
constexpr double minutesOfADay = 24 * 60;
}

/// What can't be had here is fetched from home, where the guests are who pay gold and energy.
bool Player::Obtain(const StoreCost& price)
{
    Outcome outcome = Outcome::NoSource;
    if (price.costType == CostType::Items)
        outcome = _supplies.Stock(*price.itemCost, price.currencyCost);
    else
        _supplies.SaveUp(price.costType);
    if (outcome != Outcome::NoSource)
        return outcome == Outcome::Moved;

    if (price.costType == CostType::Energy && (OpenChests() || BuyEnergy()))
        return true;
    if (Sight::IsHome())
        return false;
    _fetching = StoreCost(price);
    return Travel(nullptr);
}

bool Player::OpenMarket(const std::string& tab)
{
    return mouse.Press("Right/Market") && mouse.Press(tab);
}

void Player::Buy(const std::string& pack)
{
    const auto gold = AppInterface::CurrencyManager->goldAmount();
    if (mouse.Press("Buy" + pack) && AppInterface::CurrencyManager->goldAmount() < gold)
        Did("market");
}

bool Player::BuyEnergy()
{
    if (_supplies.IsSavingUp(CostType::Gold) || AppInterface::CurrencyManager->goldAmount() < goldToSpare ||
        !IsTimeFor("battery", 15) || !OpenMarket("EnergyTab"))
        return false;
    Buy("BatteryPack");
    return true;
}

/// For what grows nowhere in town yet.
bool Player::Shop()
{
    if (!IsTimeFor("shop", 20) || !OpenMarket("GoodsTab"))
        return false;
    const std::pair<const char*, const char*> goods[] = {
        {"MilkJugs", "Milk"}, {"Cheeses", "Cheese"}, {"Berries", "Berry"}, {"Strawberries", "Strawberry"}};
    for (const auto& [pack, ingredient] : goods)
        if (Sight::Kind(ingredient).IsNeeded())
            Buy(pack);
    return true;
}

/// Each morning, for the gift and the cheap first tomatoes.
bool Player::VisitMarket()
{
    if (!IsTimeFor("market", minutesOfADay) || !OpenMarket("EnergyTab"))
        return false;
    const EnergyManager& energy = *AppInterface::EnergyManager;
    const int withOneTick = energy.CurrentEnergy() + energy.energyGainPerTick;
    if (mouse.Press("BuyDailyEnergy") && (mouse.Rest(2), energy.CurrentEnergy() > withOneTick))
        Did("daily gift");
    if (mouse.Press("GoodsTab"))
        Buy("Tomatoes");
    return true;
}
