/*
 * Checks what a repair costs, when it is paid and how it reaches its end, for single items and for
 * fences mended as a group. Most tests place something broken, let a moment pass so that prices
 * and notifications can appear, and then tap it. Extra taps, a changed clock, a return in the
 * middle or money that has gone meanwhile must not charge twice or leave a paid repair undone.
 * What was broken is replaced by another item, so the result is looked up by cell or kind name.
 */
#include "Purse.h"
#include "engine/ui/Button.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/overlays/UIScript.h"
#include "items/Board.h"
#include "items/kinds/Repairable.h"
#include "items/storage/StoredItemManager.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GroundManager.h"
#include "world/travel/LevelUnlockManager.h"

namespace
{
class RepairTest : public Board
{
protected:
    RepairTest()
    {
        Open(AppInterface::NotificationManager);
        Open(AppInterface::LevelUnlockManager);
    }

    Repairable& Broken(const std::string& name, glm::ivec2 cell) { return *Place(name, cell).Find<Repairable>(); }
    // Valid just while the cell still holds something to repair, since neither lookup is checked
    // for null.
    Repairable& RepairAt(glm::ivec2 cell) const { return *At(cell)->Find<Repairable>(); }
    static void Store(const std::string& name, int count)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }
    static std::size_t Notifications() { return AppInterface::NotificationManager->QueuedNotifications().size(); }

    /// Where prices are shown, by x.
    std::vector<int> Prices() const
    {
        std::vector<int> places;
        for (const BaseItemScript* item : Ground().GetAllItems())
            if (item->UI()->CostUIInstance())
                places.push_back(item->GetGridPoint().x);
        return places;
    }
};
}

TEST_F(RepairTest, GoldIsPaidOnceAndATapAfterTheTimerFinishes)
{
    AppInterface::CurrencyManager->DebugAddGold(2000);
    const int gold = Gold();
    int repairs = 0;
    const auto listening = Repairable::Repaired.Add([&](Repairable&) { ++repairs; });
    Repairable& well = Broken("BrokenWell", {2, 2});
    const int price = well.repairCost.currencyCost;
    Pass(0.2f);
    EXPECT_EQ(Notifications(), 0); // nothing would know when the coins are there
    well.BaseItem()->SetTappyHand(&SceneObject::Create("Hand"));
    // The first tap pays. One in the same frame and one a little later must not pay again.
    well.DidTapItemUi();
    well.DidTapItemUi();
    Pass(0.2f);
    EXPECT_FALSE(well.BaseItem()->attachedTappyHand);
    well.DidTapItemUi();
    EXPECT_EQ(Gold(), gold - price);
    EXPECT_EQ(Count("Well"), 0);

    // Puts the clock behind the start of the repair. Ten seconds must still be enough to end it,
    // and not an hour more.
    Wait(-3600); // the clock was ahead
    Return();
    Wait(10);
    EXPECT_TRUE(Prices().empty());
    EXPECT_EQ(Count("Well"), 0);
    // The time is up, but the item changes with this tap, which costs nothing more.
    RepairAt({2, 2}).DidTapItemUi();
    EXPECT_EQ(At({2, 2})->Name(), "Well");
    EXPECT_EQ(repairs, 1);
    EXPECT_EQ(Gold(), gold - price);
}

TEST_F(RepairTest, ATapOnTheItemTakesWhatIsFreeAndNothingElse)
{
    AppInterface::CurrencyManager->DebugAddGold(2000);
    Repairable& well = Broken("BrokenWell", {2, 2});
    Pass(0.2f);
    well.DidTapItemUi();
    Pass(0.2f);
    // The length is read again at each tap, so changing it here changes what is left. An hour is
    // too long to be finished for free; ten seconds are not.
    well.repairTimeHMS = {1, 0, 0};
    well.DidTapItemUi();
    EXPECT_FALSE(well.IsCompleted());
    well.repairTimeHMS = {0, 0, 10};
    well.DidTapItemUi();
    EXPECT_TRUE(well.IsCompleted());
    // The repair is completed by now, and one more tap puts the finished well in its place.
    well.DidTapItemUi();
    EXPECT_EQ(At({2, 2})->Name(), "Well");
}

TEST_F(RepairTest, GemsThatAreGoneByTheAnswerBuyNothing)
{
    CurrencyManager& purse = *AppInterface::CurrencyManager;
    purse.DebugAddGems(5);
    Repairable& well = Broken("BrokenWell", {2, 2});
    // The price is all the gems there are, so spending a single one behind the open question makes
    // it too dear: with five gems and a price of five, four are left.
    well.repairCost = {Purchasing::CostType::Gems, purse.gemsAmount(), {}, {}};
    Pass(0.1f);
    well.DidTapItemUi();
    Pass(0.1f);
    purse.SpendGems(1);
    // Read after that spending, so the comparison below shows what the answer alone has taken.
    const int gems = purse.gemsAmount();
    AppInterface::UIManager->GetMenuOfType<QuestionWindow>()->yesButton->Click();
    EXPECT_FALSE(well.IsRepairing());
    EXPECT_EQ(purse.gemsAmount(), gems);
}

TEST_F(RepairTest, AGroupShowsOnePriceNearItsCentre)
{
    // The place depends on the order of building: laid from left to right, the price stands at x =
    // 1, and from right to left at x = 2.
    for (const auto& [order, price] : {std::pair{std::vector{0, 1, 2}, 1}, {{2, 1, 0}, 2}})
    {
        Lay(8, 8);
        for (const int x : order)
            Broken("BrokenFence", {x, 0});
        Pass(0.1f);
        EXPECT_EQ(Prices(), std::vector{price});
    }
}

TEST_F(RepairTest, OnePaymentMendsAFenceInAWave)
{
    for (int x = 0; x < 4; ++x)
        Broken("BrokenFence", {x, 1});
    // Two empty cells separate this one from the row, so it is a group of its own with its own
    // notification.
    Broken("BrokenFence", {6, 1});
    Pass(0.1f);
    EXPECT_EQ(Notifications(), 2);
    Store("Wheat", 2);
    RepairAt({0, 1}).DidTapItemUi();
    // Two are not enough for the group, and nothing is taken in part.
    EXPECT_EQ(Kind("Wheat").StoredQuantity(), 2);

    Store("Wheat", 7);
    RepairAt({0, 1}).DidTapItemUi();
    RepairAt({3, 1}).DidTapItemUi(); // while the wheat flies
    // Stops at the first mended fence, or after three seconds, to catch the wave while the far end
    // is still broken.
    for (int frame = 0; frame < 60 && Count("Fence") == 0; ++frame)
        Pass(0.05f);
    EXPECT_EQ(Count("Fence"), 1);
    RepairAt({3, 1}).DidTapItemUi(); // before the wave is there
    Pass(1.5f);
    EXPECT_EQ(Count("Fence"), 4);
    EXPECT_EQ(Count("BrokenFence"), 1);
    EXPECT_EQ(Notifications(), 1);
    // Of 2 + 7 = 9 wheat, one price of 3 is gone for all four fences; the taps at the far end took
    // nothing.
    EXPECT_EQ(Kind("Wheat").StoredQuantity(), 6);
}

TEST_F(RepairTest, WhoLeavesInTheMiddleFindsAllOfItMended)
{
    for (const int mended : {0, 1}) // while the wheat flies, and while the wave runs
    {
        Lay(8, 8);
        for (int x = 0; x < 3; ++x)
            Broken("BrokenFence", {x, 1});
        Pass(0.1f);
        // Just enough for one payment, so the fences can be mended after the return without paying
        // again.
        Store("Wheat", 3);
        RepairAt({0, 1}).DidTapItemUi();
        // With 0 the loop does not run at all, and the level is left before anything is mended.
        // With 1 it waits for the first fence.
        for (int frame = 0; frame < 60 && Count("Fence") < mended; ++frame)
            Pass(0.05f);
        Return();
        Pass(2);
        EXPECT_EQ(Count("Fence"), 3);
    }
}

TEST_F(RepairTest, TheSignpostWaitsForTheOvenAndOpensFrostHollow)
{
    AppInterface::CurrencyManager->DebugAddGold(2000);
    Repairable& signpost = Broken("BrokenSignpost", {2, 2});
    Pass(0.1f);
    signpost.DidTapItemUi();
    // There is gold enough, so it is the missing oven that holds the repair back.
    EXPECT_FALSE(signpost.IsRepairing());
    Place("Oven", {5, 5});
    signpost.DidTapItemUi();
    Pass(0.3f);
    EXPECT_TRUE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition2"));
}
