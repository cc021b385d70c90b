/*
 * Checks the arithmetic of what players earn and spend: the price of skipping a wait, the purse,
 * energy that returns with time, and the rewards of levels. All but the tariff run on the managers
 * that EconomyGame opens, with exact sums, notices and times as the expected results.
 */
#include "progression/EconomyGame.h"

#include "engine/core/Hms.h"
#include "store/Reward.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Each rate applies to the minutes of its own band, and the sum is rounded up. At 30 minutes that
// is 10 * 0.5 + 20 * 0.25 = 10. One second past 10 minutes already costs 6, and past the last band
// its rate goes on: 5 + 110 * 0.25 = 32.5, so 33. The free time ends at exactly 30 seconds.
TEST(ExpediteTariff, ChargesEachMinuteByItsRate)
{
    ExpediteTariff tariff;
    tariff.freeTime = TimeSpan::FromSeconds(30);
    tariff.Add(TimeSpan::FromMinutes(10), 0.5f);
    tariff.Add(TimeSpan::FromMinutes(60), 0.25f);
    struct
    {
        glm::ivec3 time;
        int gems;
    } const cases[] = {{{0, 0, 29}, 0}, {{0, 0, 30}, 1},  {{0, 10, 0}, 5},
                       {{0, 10, 1}, 6}, {{0, 30, 0}, 10}, {{2, 0, 0}, 33}};
    for (const auto& [time, gems] : cases)
        EXPECT_EQ(tariff.CostOf(FromHMS(time)), gems) << time.x << ":" << time.y << ":" << time.z;

    ExpediteTariff single;
    single.Add(TimeSpan::FromMinutes(10), 0.1f);
    // As a double, 0.1f is slightly more than 0.1, so ten minutes would come to just over 1 and be
    // rounded up.
    EXPECT_EQ(single.CostOf(TimeSpan::FromMinutes(10)), 1) << "in double precision it would be 2";
    EXPECT_EQ(ExpediteTariff().CostOf(TimeSpan::FromMinutes(10)), 0);
}

TEST_F(EconomyGame, ThePurseAddsAndSubtracts)
{
    CurrencyManager& purse = *AppInterface::CurrencyManager;
    Do("SetGoldAction", {{"amount", 100}});
    Do("SetGemsAction", {{"amount", 10}});

    std::vector<std::string> notices;
    const auto listening = purse.AddPropertyChanged([&](IObservable&, const PropertyChangedEventArgs& notice)
                                                    { notices.emplace_back(notice.PropertyName); });
    purse.CollectEarnedGold(5);
    // Spending nothing must not send a notice, which is why the list below has a single entry for
    // gold.
    purse.SpendGold(0);
    purse.SpendGems(4);
    EXPECT_EQ(purse.goldAmount(), 105);
    EXPECT_EQ(purse.gemsAmount(), 6);
    EXPECT_THAT(notices, ElementsAre("goldAmount", "gemsAmount"));

    purse.SetTotalCentsSpent(499);
    purse.RefundGems(0, 10);
    EXPECT_EQ(purse.gemsAmount(), 56);

    // 105 plus the largest int would overflow, so the sum has to stop at the maximum.
    purse.DebugAddGold(std::numeric_limits<int>::max());
    EXPECT_EQ(purse.goldAmount(), std::numeric_limits<int>::max());
}

// The listener spends gold while the purse is still reporting the gems. Such a nested change must
// be kept and reported once, not lost or told again by the outer call.
TEST_F(EconomyGame, WhoHearsOfGemsMaySpendGold)
{
    CurrencyManager& purse = *AppInterface::CurrencyManager;
    Do("SetGoldAction", {{"amount", 100}});
    int goldNotices = 0;
    const auto listening = purse.AddPropertyChanged(
        [&](IObservable&, const PropertyChangedEventArgs& notice)
        {
            goldNotices += notice.MatchesProperty("goldAmount");
            if (notice.MatchesProperty("gemsAmount"))
                purse.SpendGold(10);
        });
    purse.CollectEarnedGems(1);
    EXPECT_EQ(purse.goldAmount(), 90);
    EXPECT_EQ(goldNotices, 1);
}

TEST_F(EconomyGame, EnergyComesBackUpToTheCap)
{
    EnergyManager& energy = *AppInterface::EnergyManager;
    std::vector<std::pair<int, int>> changes;
    energy.EnergyChanged.Add(&energy, [&](int from, int to) { changes.emplace_back(from, to); });

    // Leaves 77 of 80, so three gains of 300 seconds are missing, which is 15 minutes.
    energy.ConsumeEnergy(energy.CurrentEnergy() - 77);
    EXPECT_EQ(energy.TimeUntilFull(), TimeSpan::FromMinutes(15));
    changes.clear();
    Wait(299);
    EXPECT_EQ(energy.CurrentEnergy(), 77);
    Wait(1);
    EXPECT_EQ(energy.CurrentEnergy(), 78);
    EXPECT_EQ(energy.TimeUntilFull(), TimeSpan::FromMinutes(10));
    // A day would bring 288 energy, but the gain stops at 80 and is reported as one change from 78
    // to 80.
    Wait(86400);
    EXPECT_EQ(energy.CurrentEnergy(), 80);
    EXPECT_THAT(changes, ElementsAre(std::pair(77, 78), std::pair(78, 80)));

    energy.AddEnergy(20);
    Wait(86400);
    EXPECT_EQ(energy.CurrentEnergy(), 100) << "what is above the cap stays";
    EXPECT_EQ(energy.TimeUntilFull(), TimeSpan());
}

// The wait is 300 seconds divided by the speed. A speed of 0 falls back to 300 instead of dividing
// by zero. 300 / 1.2f lies just below 250, so the result has to be rounded, not cut off.
TEST_F(EconomyGame, FasterEnergyWaitsLess)
{
    EnergyManager& energy = *AppInterface::EnergyManager;
    for (const auto& [speed, seconds] : {std::pair(1.f, 300), {2.f, 150}, {1.2f, 250}, {0.f, 300}})
    {
        energy.energyGainSpeed = Stats::StatRef::WithConst(speed);
        EXPECT_EQ(energy.SecondsPerEnergyGain(), seconds) << speed;
    }
}

TEST_F(EconomyGame, TheCountdownToTheNextEnergy)
{
    EnergyManager& energy = *AppInterface::EnergyManager;
    // A gain every two hours makes room for the longest countdown in the table, 3909 seconds.
    energy.energyGainHMS = {2, 0, 0};
    energy.ConsumeEnergy(energy.CurrentEnergy());
    const std::int64_t due = now + energy.SecondsPerEnergyGain();
    for (const auto& [seconds, text] :
         {std::pair(3909, "1:05:09"), {3600, "1:00:00"}, {3599, "59:59"}, {59, "0:59"}, {0, ""}, {-5, ""}})
    {
        // Only the clock moves here, with no frame, so no energy is gained and the same due time
        // serves all rows, even the one 5 seconds late.
        now = due - seconds;
        EXPECT_EQ(energy.GetFormattedTimeRemaining(), text) << seconds;
    }
}

// Rewards belong to the levels that were left, 1, 2 and 3, and pile up until they are taken.
// LevelUp subtracts the cost of the level, which leaves 3 of the experience.
TEST_F(EconomyGame, LevelsRewardTheWayThatWasLeftBehind)
{
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    const int first = player.ExpToNextLevel();
    player.GainExp(first + 3);
    EXPECT_EQ(player.CurrentLevel(), 1) << "nothing rises before the bar on the HUD is full";
    player.LevelUp();
    EXPECT_EQ(player.CurrentExperience(), 3);
    player.LevelUp();
    player.LevelUp();

    const Purchasing::Reward reward = player.TakeLevelUpReward();
    EXPECT_EQ(reward.goldAmount, 50 + 50 + 100);
    EXPECT_EQ(reward.energyAmount,
              player.EnergyFromLevelUp(1) + player.EnergyFromLevelUp(2) + player.EnergyFromLevelUp(3));
    EXPECT_EQ(player.TakeLevelUpReward().goldAmount, 0) << "paid once";

    // Goes beyond the end of the cost table, where its last entry keeps applying.
    while (player.CurrentLevel() < int(player.LevelExpCosts().size()) + 3)
        player.LevelUp();
    EXPECT_EQ(player.ExpToNextLevel(), player.LevelExpCosts().back());
}
