/*
 * Checks how a reward reaches the player and how items serve as a price. Each test works through
 * the Board fixture, grants or charges something, and reads gold, experience, stored items or the
 * board afterwards.
 */
#include "items/Board.h"

#include "items/storage/StoredItemManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "store/Reward.h"
#include "store/StoreCost.h"

using namespace Purchasing;

TEST_F(Board, ARewardIsCreditedAtOnce)
{
    const int gold = AppInterface::CurrencyManager->goldAmount();
    Reward reward{.goldAmount = 30, .expAmount = 3};
    // Items and amounts go together by index. The null at 1 is passed over along with its amount,
    // so the coin still gets 2, and the gem at 3 finds no amount.
    reward.items = {&Kind("Egg"), nullptr, &Kind("Coin"), &Kind("Gem")};
    reward.itemAmounts = {4, 1, 2};
    reward.GrantContents({3, 0, 3}, false, false);

    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 30);
    EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentExperience(), 3);
    EXPECT_EQ(AppInterface::StoredItemManager->GetCountOfItem(Kind("Egg").uniqueId), 4);
    EXPECT_EQ(Count("Coin"), 2);
    EXPECT_EQ(Count("Gem"), 0) << "it has no amount";
    EXPECT_TRUE(AppInterface::CompendiumManager->IsItemUnlocked(Kind("Egg").uniqueId));
}

TEST_F(Board, WhatFindsNoCellWaitsInTheBubble)
{
    Lay(3, 3);
    Fill("Twig", 8);
    // Eight twigs leave one of nine cells free, so one coin is laid and two wait.
    Reward::SpawnItem(Kind("Coin"), 3, {0, 0, 0}, false, false, true);
    EXPECT_EQ(Count("Coin"), 1);
    EXPECT_EQ(InBubble(), 2);
}

TEST_F(Board, ItemsCanBeAPrice)
{
    BaseItemScript& egg = Kind("Egg");
    StoreCost price;
    price.costType = CostType::Items;
    price.currencyCost = 3;
    price.itemCost = &egg;
    AppInterface::StoredItemManager->AddItemID(egg.uniqueId, 2);
    EXPECT_FALSE(price.CanAfford());
    EXPECT_EQ(price.ToString(), "2/3");
    AppInterface::StoredItemManager->AddItemID(egg.uniqueId, 2);
    EXPECT_TRUE(price.CanAfford());
    price.SubtractCurrency();
    EXPECT_EQ(AppInterface::StoredItemManager->GetCountOfItem(egg.uniqueId), 1);
}
