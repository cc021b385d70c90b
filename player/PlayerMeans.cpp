// How the player comes by what a task costs, and what they do at the market.
#include "Player.h"
#include "Sight.h"
#include "engine/ui/Image.h"
#include "frame/AppInterface.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "store/market/MarketItemView.h"
#include "ui/menus/UIManager.h"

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
    // SaveUp yields no outcome, so gold and energy keep NoSource and go on to the steps below.
    // Goods that are done or on their way end here without a trip.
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
    // Remembered before leaving, because WorkOn goes on obtaining this at home until it can be
    // afforded, and then drives back.
    _fetching = StoreCost(price);
    return Travel(nullptr);
}

bool Player::OpenMarket(const std::string& tab)
{
    return mouse.Press("Right/Market") && mouse.Press(tab);
}

bool Player::Buy(const std::string& pack)
{
    // A drop in gold is the proof of a purchase, since the press may have led to nothing.
    const auto gold = AppInterface::CurrencyManager->goldAmount();
    if (!mouse.Press("Buy" + pack) || AppInterface::CurrencyManager->goldAmount() >= gold)
        return false;
    Did("market");
    return true;
}

bool Player::BuyEnergy()
{
    // Opening the market is a move in itself, so the answer is true even if the battery isn't
    // bought.
    if (_supplies.IsSavingUp(CostType::Gold) || AppInterface::CurrencyManager->goldAmount() < goldToSpare ||
        !IsTimeFor("battery", 15) || !OpenMarket("EnergyTab"))
        return false;
    Buy("BatteryPack");
    return true;
}

/// For what has no source here, as much as is wanted.
bool Player::Shop()
{
    const auto isNews = [this](const auto& wish)
    { return IsTimeFor(fmt::format("buy {} of {}", wish.second, wish.first->Name()), 20); };
    // Counts rather than stopping at the first, so that every lacking kind is booked for 20
    // minutes by this one visit. The amount is part of the errand's name: wanting 5 after 3 is
    // news at once.
    if (std::ranges::count_if(_supplies.Lacking(), isNews) == 0 || !OpenMarket("GoodsTab"))
        return false;
    std::map<std::string, const BaseItemScript*> offers;
    // Tiles without the coin icon are left out, so nothing here is bought for gems.
    for (const SceneObject* button : Sight::Buttons())
        if (const auto* tile = button->FindAbove<MarketItemView>();
            tile && tile->priceIcon->sprite == AppInterface::UIManager->coinIcon)
            offers[tile->Item()->pack->Name()] = tile->Item()->ItemPrefab();
    // Goods in store and on the board both count: with 5 wanted, 1 stored and 1 lying there, it
    // buys until the sum is 5 or a purchase fails.
    for (const auto& [kind, count] : _supplies.Lacking())
        for (const auto& [pack, goods] : offers)
            while (goods == kind && kind->StoredQuantity() + LevelItems::Count(kind) < count && Buy(pack))
                ;
    return true;
}

/// Each morning, for the gift and the cheap first tomatoes.
bool Player::VisitMarket()
{
    if (!IsTimeFor("market", minutesOfADay) || !OpenMarket("EnergyTab"))
        return false;
    const EnergyManager& energy = *AppInterface::EnergyManager;
    // Energy may grow by itself during the rest. From 40 with a tick of 1, reaching 41 proves
    // nothing, while 42 counts as the gift.
    const int withOneTick = energy.CurrentEnergy() + energy.energyGainPerTick;
    if (mouse.Press("BuyDailyEnergy") && (mouse.Rest(2), energy.CurrentEnergy() > withOneTick))
        Did("daily gift");
    if (mouse.Press("GoodsTab"))
        Buy("Tomatoes");
    return true;
}
