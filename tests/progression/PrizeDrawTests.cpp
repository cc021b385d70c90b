/*
 * Prizes are drawn from a banner's weighted buckets, paid with free pulls or gems, and put into
 * storage. The first tests ask the banner and the manager directly about odds, guarantee, pauses
 * and refusals. The later ones go through the pedlar's window with played taps and waits, where
 * the camera leaves the town for the show and must return. The fixture holds one banner with its
 * single and its tenfold purchase, and tests may change their prices.
 */
#include "LiveTown.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/storage/ItemStorageCategory.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "progression/gacha/GachaBucketViewModel.h"
#include "progression/gacha/GachaManager.h"
#include "world/CameraManager.h"

namespace
{
class PrizeDraws : public LiveTown
{
protected:
    static Managers::GachaManager& Draws() { return *AppInterface::GachaManager; }
    static int Stored() { return AppInterface::StoredItemManager->TotalItemsStored(); }
    static bool LooksAtTheTown() { return CameraView::Shown() == CameraManager::instance->movableCamera; }

    // Opens the draw window as a player would, by a tap on the pedlar standing in the town. At
    // least one must be placed, as the first one found is used unchecked.
    void VisitPedlar()
    {
        GameLevel::Current->Ground->GetItemsWithId(Kind("GrocerPedlar").uniqueId, false)
            .front()
            ->Find<BaseItemTappableUI>()
            ->DidTapItemUi();
        game->Wait(0.4f);
    }

    // Declared before the two references, since members are initialised in this order and both are
    // taken from it. Holding the banner also keeps them valid when a test erases it from the view
    // model.
    std::shared_ptr<Gacha::GachaBannerViewModel> banner = Draws().ViewModel.Find("banner_ingredients_gems");
    Gacha::GachaBannerPurchaseOptionViewModel &one = *banner->SinglePurchase, &ten = *banner->MultiPurchase;
};
}

TEST_F(PrizeDraws, TheShownOddsAreTheTrueOnes)
{
    for (const auto& [name, shipped] : Draws().ViewModel.Banners)
    {
        SCOPED_TRACE(name);
        // Every possible roll is made once, so the counts are exact and no chance is involved: a
        // bucket hit by 30 of 100 rolls must show 30 percent.
        std::vector<int> rolls(shipped->Buckets.size());
        for (int roll = 0; roll < shipped->TotalBucketWeight; ++roll)
            ++rolls[shipped->BucketOfRoll(roll)];
        ASSERT_EQ(int(rolls.size()), shipped->Info.BucketsLength());
        for (std::size_t i = 0; i < rolls.size(); ++i)
        {
            const Gacha::GachaBucketViewModel& bucket = *shipped->Buckets[i];
            EXPECT_FLOAT_EQ(bucket.DropChancePercent(), 100.f * float(rolls[i]) / float(shipped->TotalBucketWeight));
            EXPECT_FALSE(bucket.DiscoveredOnly());
        }
    }
    EXPECT_EQ(banner->MultiPurchaseDiscount(), 11);
}

TEST_F(PrizeDraws, OnlySeveralPullsHaveAGuarantee)
{
    // Tells whether a prize comes from the second bucket, the one that a tenfold draw guarantees.
    const auto isFine = [&](const ItemQuantity& prize)
    {
        return std::ranges::any_of(banner->Buckets[1]->AllItems,
                                   [&](const auto& fine) { return fine.Item.Get() == prize.Item; });
    };
    int fineSingles = 0;
    for (int i = 0; i < 200; ++i)
    {
        const auto prizes = banner->Draw(10);
        ASSERT_EQ(prizes.size(), 10u);
        // The guaranteed prize lies in front, so looking at the first of the ten is enough.
        ASSERT_TRUE(isFine(prizes.front()));
        fineSingles += isFine(banner->Draw(1).at(0));
    }
    // A single pull has about 30 percent, which makes 60 of 200. The margin is nearly four
    // standard deviations wide, yet far from the 200 that a guarantee on single pulls would give.
    EXPECT_NEAR(fineSingles, 60, 25);
}

TEST_F(PrizeDraws, FreePullsWaitForTheirPauseAndTheirDay)
{
    const int gems = Gems();
    // The first of two free pulls. One is left for the day, but it can't be used until the pause
    // of four hours is over.
    ASSERT_TRUE(Draws().PurchaseGacha(one));
    EXPECT_FALSE(one.HasFreePulls());
    EXPECT_EQ(one.FreeRemaining(), 1);

    int notices = 0;
    const Subscription listening = one.AddPropertyChanged([&](auto&, const PropertyChangedEventArgs& changed)
                                                          { notices += changed.MatchesProperty("HasFreePulls"); });
    Pass(TimeSpan::FromHours(4));
    EXPECT_EQ(notices, 1);
    EXPECT_FALSE(ten.HasFreePulls());
    ASSERT_TRUE(Draws().PurchaseGacha(one));
    EXPECT_EQ(Gems(), gems);

    // The pause is over again, but both free pulls are used, so this one costs 5 gems.
    Pass(TimeSpan::FromHours(4));
    ASSERT_TRUE(Draws().PurchaseGacha(one));
    EXPECT_EQ(Gems(), gems - 5);
    // 4, 4 and 17 hours make 25, so a new day has begun and both free pulls are back.
    Pass(TimeSpan::FromHours(17));
    EXPECT_EQ(one.FreeRemaining(), 2);

    // The edges, to the second: with a pull left, times equal to now are enough. With none left,
    // the third value must already lie in the past, here by one second.
    const std::int64_t now = GameTime::Now().ToEpoch();
    EXPECT_TRUE(Draws().IsFreePullAvailable(GachaBannerState{true, 1, now, now}));
    EXPECT_FALSE(Draws().IsFreePullAvailable(GachaBannerState{true, 0, now, now}));
    EXPECT_TRUE(Draws().IsFreePullAvailable(GachaBannerState{true, 0, now - 1, now}));
}

TEST_F(PrizeDraws, WhatCannotBeHadCostsNothing)
{
    const int gems = Gems();
    EXPECT_FALSE(Draws().PurchaseGacha(ten)) << "too dear";
    // A price of zero is refused, not taken as a gift.
    ten.Cost.currencyCost = 0;
    EXPECT_FALSE(Draws().PurchaseGacha(ten)) << "a price that the table got wrong";

    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    // Fills the category to its last place, so that even a free pull has nowhere to put its prize.
    // The pantry is cleared afterwards, or the next refusal could still be for lack of room.
    pantry.AddItemID(Kind("Tomato").uniqueId, pantry.GetEmptySpaceForCategory(*Draws().storageLimit));
    EXPECT_FALSE(Draws().PurchaseGacha(one)) << "no room";
    pantry.Clear();

    for (const auto& bucket : banner->Buckets)
        bucket->AllItems.clear();
    EXPECT_FALSE(Draws().PurchaseGacha(one)) << "nothing in it";
    EXPECT_EQ(Gems(), gems);
    EXPECT_EQ(one.FreeRemaining(), 2);
}

TEST_F(PrizeDraws, ABasketOpensOnItsStageAndTheViewComesBack)
{
    const Logged errors(LogLevel::Error);
    VisitPedlar();
    game->Play("tap Action/Free\nwait 0.3");
    EXPECT_FALSE(LooksAtTheTown());
    EXPECT_GT(Stored(), 0) << "the prize doesn't wait for the show";
    game->Play("wait 3.5\ntap Lovely!\nwait 0.3");
    EXPECT_TRUE(LooksAtTheTown());

    game->Play("tap Multi/Card/Shown/Action/Buy\nwait 0.3");
    EXPECT_TRUE(IsOpen("MarketWindow")) << "gems are lacking";
    Gallery::CloseWindows(*game);

    // At one gem the tenfold draw can be paid, and there is enough for the second one further
    // down.
    ten.Cost.currencyCost = 1;
    VisitPedlar();
    game->Play("tap Multi/Card/Shown/Action/Buy");
    // Each of the ten prizes has its own show, which must run for a while before Next can be
    // tapped. The list of all prizes follows.
    for (int basket = 0; basket < 10; ++basket)
        game->Play("wait 3.2\ntap Next");
    game->Play("wait 0.5\ntap All/Frame/Done\nwait 0.3");
    // Escape comes after the first Next, while the second prize is still moving. The camera must
    // come back from there too.
    game->Play("tap Multi/Card/Shown/Action/Buy\nwait 3.5\ntap Next\nwait 1.9\nkey escape\nwait 2");
    EXPECT_TRUE(LooksAtTheTown()) << "closed while the second prize flew";
    EXPECT_EQ(errors.Text(), "");
}

TEST_F(PrizeDraws, ABannerThatTheTablesDroppedCostsALogLine)
{
    const Logged errors(LogLevel::Error);
    // The day's change, the tap on the pedlar and the question for free pulls all miss the banner,
    // but together they may log just one error.
    Draws().ViewModel.Banners.erase("banner_ingredients_gems");
    Pass(TimeSpan::FromHours(48));
    BaseItemScript& pedlar = *GameLevel::Current->Ground->AddItem(Kind("GrocerPedlar").uniqueId);
    game->Wait(0.1f);
    pedlar.Find<BaseItemTappableUI>()->DidTapItemUi();
    EXPECT_FALSE(IsOpen("Gacha"));
    EXPECT_EQ(Draws().GetFreePullsRemaining("banner_ingredients_gems"), 0);
    EXPECT_EQ(errors.Count("The tables have no banner"), 1);
}
