/*
 * Two tests go through the quest MarketDay, from the free battery to the kite that drops a chest
 * when it is caught, and a third opens the value pack from the gacha window. They act through taps
 * as a player would, but jump to the quest's last step with SkipToStep. Chests are counted against
 * the number before the catch, so those already in town don't matter.
 */
#include "Mouse.h"
#include "progression/ProgressionWindows.h"
#include "progression/gacha/GachaManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "store/MarketTown.h"
#include "store/ads/FlyerScript.h"
#include "store/packs/ValuePackWindow.h"
#include "ui/widgets/UIPointer.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

namespace
{
class Traders : public MarketTown
{
protected:
    // Always five taps on the same spot, with pauses for the pages to change. A story with more
    // pages than that needs a higher number.
    void ReadOn()
    {
        for (int page = 0; page < 5; ++page)
            game->Play("wait 1\ntap 640 330\nwait 0.3");
    }
    /// With FENWOBLE_GALLERY set, to look at it.
    void Shot(const char* name)
    {
        // Without the variable nothing is played, so the tests run the same without pictures.
        if (const char* folder = std::getenv("FENWOBLE_GALLERY"))
            game->Play(fmt::format("size 1280 720\nwait 0.1\nshot \"{}/{}.png\"", folder, name));
    }
    bool IsBatteryFree()
    {
        // The offer is filled in by UpdateOffer, so nextOneIsFree means something only after it.
        // If the update fails, the battery counts as not free.
        AvailableItemInfo offer{"Energy", "BatteryPack"};
        return Market().UpdateOffer(offer) && offer.nextOneIsFree;
    }
};
}

TEST_F(Traders, GiveOneBatteryAndLoseAKite)
{
    // With neither gold nor gems, the battery below can only be had for nothing.
    Own(0, 0);
    Quests::Quest& quest = *AppInterface::QuestManager->SpawnQuest("MarketDay");
    ReadOn();
    Tap("Show");
    game->Wait(1);
    EXPECT_TRUE(IsBatteryFree());
    EXPECT_EQ(Shown<MarketWindow>()->Object().FindAllBelow<UIPointer>().size(), 1u);
    Tap("BuyBatteryPack");
    EXPECT_EQ(OnBoard("Battery"), 1);
    EXPECT_FALSE(IsBatteryFree());
    Gallery::CloseWindows(*game);

    // Steps count from 0, so this is the last one.
    quest.SkipToStep(quest.StepCount() - 1);
    const int chests = OnBoard("WoodenChest");
    ReadOn();
    // Searched anew at each call, because the kite disappears when it is caught and a kept list
    // would still name it.
    const auto kites = [] { return Scene::FindAll<FlyerScript>(); };
    ASSERT_EQ(kites().size(), 1u);
    Shot("Kite");
    EXPECT_TRUE(Mouse(*game).Tap(*kites().front(), kites().front()->Object().Position() + glm::vec3(0, 2, 0)));
    game->Wait(1);
    EXPECT_TRUE(kites().empty());
    EXPECT_EQ(OnBoard("WoodenChest"), chests + 1);
    // The last in the list is taken for the chest that has just dropped.
    const auto chest = GameLevel::Current->Ground->GetItemsWithId(Kind("WoodenChest").uniqueId, true).back();
    EXPECT_TRUE(IsWellInSight(chest->GetPosition()));
}

TEST_F(Traders, LoseAKiteThatIsThereUntilItIsCaught)
{
    Quests::Quest& quest = *AppInterface::QuestManager->SpawnQuest("MarketDay");
    quest.SkipToStep(quest.StepCount() - 1);
    const int chests = OnBoard("WoodenChest");
    game->Wait(1);
    Gallery::CloseWindows(*game);
    ReadOn();
    const auto kites = [] { return Scene::FindAll<FlyerScript>(); };
    // One second longer than the kite's own lifetime; it must still be there after that.
    game->Wait(kites().at(0)->lifetime + 1);
    EXPECT_EQ(kites().size(), 1u) << "it has flown off";
    // The first restart has to bring the uncaught kite back. The second, after the catch, must
    // bring neither a kite nor another chest.
    game->Restart();
    game->Wait(3);
    ASSERT_EQ(kites().size(), 1u) << "it was forgotten";
    Shot("KiteAfterRestart");
    EXPECT_TRUE(Mouse(*game).Tap(*kites().front(), kites().front()->Object().Position() + glm::vec3(0, 2, 0)));
    game->Wait(1);
    EXPECT_EQ(OnBoard("WoodenChest"), chests + 1);
    game->Restart();
    game->Wait(3);
    EXPECT_TRUE(kites().empty());
    EXPECT_EQ(OnBoard("WoodenChest"), chests + 1);
}

TEST_F(Traders, ShowWhatElseTheyHaveAsOftenAsAsked)
{
    // The second round fails if the way to the pack works only once or if closing the windows
    // leaves something in its way.
    for (int time = 0; time < 2; ++time)
    {
        ShowGachaWindow(ObjectRef(AppInterface::GachaManager->ViewModel.Find("banner_ingredients_gems")));
        game->Wait(0.5f);
        Tap("What else have you got?");
        game->Wait(1);
        ASSERT_TRUE(Shown<ValuePackWindow>()) << time;
        Shot("Cart");
        Gallery::CloseWindows(*game);
    }
}
