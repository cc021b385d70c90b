/*
 * Checks the arithmetic of prices and rewards without any window. Purses are filled to known sums
 * by actions, then prices are asked whether they can be paid and are charged. Rewards are split
 * into their parts and asked which part stands for the whole.
 */
#include "progression/EconomyGame.h"

#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "store/Reward.h"
#include "store/StoreCost.h"

#include <gmock/gmock.h>

using namespace Purchasing;
using testing::ElementsAre;

namespace
{
StoreCost Price(CostType type, int amount = 0)
{
    StoreCost cost;
    cost.costType = type;
    cost.currencyCost = amount;
    return cost;
}
}

// Each currency is tried at exactly the sum owned and at one more, so a limit that is off by one
// shows up. Prices paid outside the purse count as affordable.
TEST_F(EconomyGame, PricesAreTestedAndCharged)
{
    Do("SetGoldAction", {{"amount", 100}});
    Do("SetGemsAction", {{"amount", 10}});
    const int energy = AppInterface::EnergyManager->CurrentEnergy();
    struct
    {
        StoreCost price;
        bool canAfford;
    } const cases[] = {{Price(CostType::Gold, 100), true},
                       {Price(CostType::Gold, 101), false},
                       {Price(CostType::Gems, 10), true},
                       {Price(CostType::Gems, 11), false},
                       {Price(CostType::Energy, energy), true},
                       {Price(CostType::Energy, energy + 1), false},
                       {Price(CostType::None), true},
                       {Price(CostType::AdVideo), true},
                       {Price(CostType::IAP), true}};
    for (const auto& [price, canAfford] : cases)
        EXPECT_EQ(price.CanAfford(), canAfford) << int(price.costType) << " " << price.currencyCost;

    // Charges 4 of each kind: gold goes from 100 to 96, gems from 10 to 6. None and IAP must pass
    // without touching a purse.
    for (const CostType type : {CostType::Gold, CostType::Gems, CostType::Energy, CostType::None, CostType::IAP})
        Price(type, 4).SubtractCurrency();
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), 96);
    EXPECT_EQ(AppInterface::CurrencyManager->gemsAmount(), 6);
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), energy - 4);
    // A video can be afforded but not charged here, so trying to is an error and not a silent
    // nothing.
    EXPECT_THROW(Price(CostType::AdVideo).SubtractCurrency(), std::invalid_argument);
    EXPECT_THROW(Price(CostType(7)).CanAfford(), std::invalid_argument);
}

TEST_F(EconomyGame, TwoPricesComeOutOfOnePurse)
{
    Do("SetGoldAction", {{"amount", 100}});
    MultiStoreCost price;
    EXPECT_TRUE(price.CanAfford());
    EXPECT_EQ(price.MainCost().costType, CostType::None);
    // Either gold price alone fits into 100, but together they need 120. With the last cut to 40
    // the sum is exactly 100, which is enough.
    price.costs = {Price(CostType::Gold, 60), Price(CostType::Gems, 1), Price(CostType::Gold, 60)};
    EXPECT_FALSE(price.CanAfford());
    price.costs.back().currencyCost = 40;
    EXPECT_TRUE(price.CanAfford());
}

TEST_F(EconomyGame, ARewardIsShownByItsBestPart)
{
    // Gems outrank coins and coins outrank XP, whatever the amounts: 5 gems stand for this reward
    // although there are 100 coins. The parts come in rising rank, with the best last.
    Reward reward{.goldAmount = 100, .gemsAmount = 5, .expAmount = 7};
    EXPECT_EQ(reward.Quantity(), 5);
    EXPECT_EQ(reward.DisplayName(), "Gems");

    std::vector<std::string> parts;
    for (const Reward& part : reward.SingleRewards())
        parts.push_back(fmt::format("{} {}", part.Quantity(), part.DisplayName()));
    EXPECT_THAT(parts, ElementsAre("7 XP", "100 Coins", "5 Gems"));

    EXPECT_EQ(Reward().Quantity(), 0);
    EXPECT_EQ(Reward().DisplayName(), "");
    EXPECT_TRUE(Reward().SingleRewards().empty());
}
