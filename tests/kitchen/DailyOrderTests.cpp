/*
 * Checks the stall's daily orders: when a new set arrives, how an order is paid, and how the gift
 * for a full set is handed over. The cards exist only while the stall's window is open, so a case
 * taps the stall before it asks for them. The stall itself is looked up at its cell on each use,
 * which keeps working after a return.
 */
#include "engine/scene/SceneSearch.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/Kitchen.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/daily/DailyOrderRecipe.h"
#include "ui/menus/UIManager.h"
#include "world/GroundManager.h"

namespace
{
class DailyOrders : public Kitchen
{
protected:
    DailyOrders()
    {
        Place("Stall", {0, 0});
        Pass(0.1f);
    }

    DailyOrderScript& Stall() const { return *At({0, 0})->Find<DailyOrderScript>(); }
    static std::vector<DailyOrderRecipe*> Cards() { return Scene::FindAll<DailyOrderRecipe>(); }
};
}

TEST_F(DailyOrders, ANewSetComesEveryDayOnTheFullMinute)
{
    // The clock stands 20 s past a full minute, so the reset is due a day less 20 s from now.
    // Waiting 86400 - 21 stops one second short of it.
    ASSERT_EQ(now % 60, 20);
    EXPECT_EQ(Stall().NextResetUTC().ToEpoch(), now + 86400 - 20);
    Stall().CompleteOrder(0);
    Return();
    Wait(86400 - 21);
    EXPECT_EQ(Stall().CompletedOrderCount(), 1);

    Wait(1);
    EXPECT_EQ(Stall().CompletedOrderCount(), 0);
    std::vector<bool> isDish;
    for (const DailyOrder& order : Stall().CurrentOrders())
        isDish.push_back(order.itemUniqueId > 31000);
    EXPECT_THAT(isDish, testing::ElementsAre(true, true, true, true, false, false));
}

TEST_F(DailyOrders, AnOrderIsPaidOnceAndOnlyInFull)
{
    const int gold = AppInterface::CurrencyManager->goldAmount();
    Stall().DidTapItemUi();
    DailyOrderRecipe& twoTomatoes = *Cards().at(2);
    Store("Tomato");
    // One tomato is too few, so it must stay. With three more there are 4, and two calls take 2
    // only once.
    twoTomatoes.TryCompleteOrder();
    EXPECT_EQ(Stored("Tomato"), 1);

    Store("Tomato", 3);
    twoTomatoes.TryCompleteOrder();
    twoTomatoes.TryCompleteOrder();
    EXPECT_EQ(Stored("Tomato"), 2);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount() - gold, 2 * Kind("Tomato").dailyOrderGoldReward);
    EXPECT_EQ(Stall().CompletedOrderCount(), 1);
}

TEST_F(DailyOrders, TheBonusSurvivesAClosedWindowAndAFullBoard)
{
    // Fills the board until nothing more fits, so the gift has to go into the bubble.
    while (Ground().AddItem(Kind("Twig").uniqueId))
        continue;
    for (const DailyOrder& order : Stall().CurrentOrders())
        AppInterface::StoredItemManager->AddItemID(order.itemUniqueId, order.requiredQuantity);
    Stall().DidTapItemUi();
    for (DailyOrderRecipe* card : Cards())
        card->TryCompleteOrder();
    EXPECT_EQ(LastAlert(), "All delivered! Your gift waits outside.");
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    Pass(3);
    EXPECT_EQ(InBubble(), 1);
    // Asking again must not bring a second gift.
    EXPECT_EQ(Stall().SpawnReward(), nullptr);
    EXPECT_EQ(InBubble(), 1);
}

TEST_F(DailyOrders, AnOrderForWhatNoLongerExistsBringsANewSet)
{
    // One unknown item among the orders replaces the whole set of six.
    dynamic_cast<DailyOrderState&>(*Stall().State()).currentOrders[1].itemUniqueId = 99999;
    Return();
    Pass(0.2f);
    EXPECT_EQ(Stall().CurrentOrders().size(), 6u);
    EXPECT_EQ(logged.Count("99999"), 1);
}
