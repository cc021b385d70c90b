/*
 * Covers three independent rules about chests: how the log-in timer words its remaining seconds,
 * how the chests on the board lower the size of the next one, and how weights steer the random
 * items. The board tests let a little time pass after each change before asking the manager.
 */
#include "items/Board.h"
#include "progression/chests/DailyLogInProgressUI.h"
#include "progression/chests/RewardChest.h"
#include "progression/chests/RewardChestManager.h"

using Chests = Board;

TEST_F(Chests, TheTimerTellsOnlyItsLargestUnits)
{
    // Seconds vanish once there is a whole minute, so 90 reads "1m", and at 0 the invitation
    // replaces the time.
    const std::pair<int, const char*> cases[] = {
        {3660, "1h 1m"}, {3600, "1h m"}, {90, "1m"}, {30, "30s"}, {0, "Collect!"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(DailyLogInProgressUI::TimerText(seconds), text);
}

TEST_F(Chests, WhoHoardsThemGetsSmallerOnes)
{
    const RewardChestManager& chests = Open(AppInterface::RewardChestManager);
    BaseItemScript& large = Place("GoldenChest", {0, 0});
    Place("GiftChest", {2, 0});
    Place("GiftChest", {4, 0});
    Pass(0.1f);
    EXPECT_EQ(chests.GetAvailableChestSize(), RewardChestSize::MEDIUM);
    Place("GiftChest", {6, 0});
    Pass(0.1f);
    EXPECT_EQ(chests.GetAvailableChestSize(), RewardChestSize::SMALL);
    large.DestroySelf(true, false);
    Pass(0.1f);
    // The count alone does not decide: three chests with the golden one among them gave MEDIUM,
    // three gift chests give LARGE.
    EXPECT_EQ(chests.GetAvailableChestSize(), RewardChestSize::LARGE);
    EXPECT_EQ(chests.GetChests().size(), 3u);
}

TEST_F(Chests, WhatHasNoWeightIsNeverDrawn)
{
    RewardChest chest;
    chest.numRandomItems = 20;
    chest.possibleRandomItems = {&Kind("Coin"), &Kind("Gem")};
    chest.randomItemWeights = {0, 3};
    // With weights 0 and 3 all twenty picks must be the Gem. Without weights nothing can be
    // picked, so the list is empty.
    EXPECT_EQ(chest.PickRandomItemIds(), std::vector<int>(20, Kind("Gem").uniqueId));
    chest.randomItemWeights = {};
    EXPECT_TRUE(chest.PickRandomItemIds().empty());
}
