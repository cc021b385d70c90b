/*
 * Experience is given to the player, by flying doobers or directly, and the tests follow it into
 * the level, the gold, the energy and the celebration. Time has to pass between the gift and the
 * look, since the payment comes later than the experience. The last test reads the celebration's
 * own text.
 */
#include "items/Board.h"

#include "engine/ui/Label.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/rewards/DooberManager.h"
#include "progression/LiveTown.h"
#include "ui/menus/UIManager.h"

TEST_F(Board, LevelsRiseAsTheBarFillsAndAllOfThemPay)
{
    const PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    const int gold = AppInterface::CurrencyManager->goldAmount(), energy = AppInterface::EnergyManager->CurrentEnergy();
    AppInterface::UIManager->EnableUI();
    Pass(0.1f);
    EXPECT_FALSE(AppInterface::UIManager->GetMenuOfType<CelebrationMenu>()) << "the first level is no news";

    // The costs are summed so that one gift crosses two thresholds: from level 1 to 3, with the 3
    // extra points left in the new bar.
    const int twoLevels = player.LevelExpCosts()[0] + player.LevelExpCosts()[1];
    AppInterface::DooberManager->SpawnExpDoobers({0, 0, 0}, 0, twoLevels + 3);
    Pass(0.1f);
    EXPECT_EQ(player.CurrentLevel(), 1) << "the experience is still on its way";
    Pass(5);
    EXPECT_EQ(player.CurrentLevel(), 3);
    EXPECT_EQ(player.CurrentExperience(), 3);
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<CelebrationMenu>());
    // Two levels at 50 gold each; paying just the last one reached would give 50.
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 100);
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(),
              energy + player.EnergyFromLevelUp(1) + player.EnergyFromLevelUp(2));
}

TEST_F(Board, ALevelReachedBeforeTheHudIsThereIsPaidToo)
{
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    const int gold = AppInterface::CurrencyManager->goldAmount();
    player.GainExp(player.LevelExpCosts()[0]);
    Pass(0.1f);
    EXPECT_EQ(player.CurrentLevel(), 2);

    // The level is already 2 here, so the 50 gold can't depend on the HUD having seen the bar
    // fill.
    AppInterface::UIManager->EnableUI();
    Pass(1);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 50);
}

TEST_F(LiveTown, ALevelTellsWhatItOpens)
{
    PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    // Gains exactly one level and returns what its celebration says. The text is copied before the
    // windows close, so that the next call finds its own celebration and not this one.
    const auto newsOfNextLevel = [&]
    {
        player.GainExp(player.ExpToNextLevel());
        game->Wait(6);
        const std::string news = AppInterface::UIManager->GetMenuOfType<CelebrationMenu>()->subtitleText->text;
        Gallery::CloseWindows(*game);
        return news;
    };
    EXPECT_THAT(newsOfNextLevel(), testing::HasSubstr("Mill meadow"));
    EXPECT_THAT(newsOfNextLevel(), testing::Not(testing::HasSubstr("Mill meadow")));
}
