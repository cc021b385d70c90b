/*
 * Drives the payment windows, rewarded videos and flyers as a player would, and checks that one
 * decision is charged and delivered once. The tests open a window on a timer or a price, tap
 * through it and compare purse, pantry and completions with the state before. Several of them
 * change the timer or close the window while a payment or video is under way, since the amount due
 * and the right to a reward must follow the facts of that moment and not those at opening. Waits
 * after taps give windows and videos time to finish.
 */
#include "engine/scene/Message.h"
#include "engine/ui/Button.h"
#include "frame/time/GameTime.h"
#include "hud/overlays/IProgressSource.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/events/TimedEventManager.h"
#include "store/MarketTown.h"
#include "store/StoreWindows.h"
#include "store/ads/AdBucketsConfig.h"
#include "store/ads/AdRewardSelectionPopup.h"
#include "store/ads/FlyerScript.h"
#include "store/ads/GormRewardedAds.h"
#include "store/payment/PaymentWindow.h"
#include "store/payment/SpecialOfferWindow.h"

using namespace Purchasing;

namespace
{
// A timer that stands still: nothing here counts it down, so left changes when a test sets it or
// CompleteNow clears it. That makes prices and labels repeatable. The completions counter reveals
// a second delivery that left, already zero, would hide.
struct EggTimer : Component, IProgressSource
{
    TimeSpan TotalTime() const override { return {}; }
    TimeSpan TimeRemaining() const override { return left; }
    bool ExpeditingEnabled() const override { return true; }
    bool IsCompleted() const override { return left <= TimeSpan(); }
    int UsesRemaining() const override { return -1; }
    void CompleteNow() override
    {
        left = {};
        ++completions;
    }
    std::string ToText() const override { return "Egg"; }

    TimeSpan left;
    int completions = 0;
};

class Payments : public MarketTown
{
protected:
    // Opens the payment window on a new timer and returns that timer, so a test can alter it while
    // the window is up. The callback holds a reference to it, so it must run only while the
    // timer's object exists.
    EggTimer& AskToFinish(int seconds)
    {
        EggTimer& timer = SceneObject::Create("Timer").Add<EggTimer>();
        timer.left = TimeSpan::FromSeconds(seconds);
        AppInterface::UIManager->CreateAndAddMenuFromResource<PaymentWindow>("PaymentWindow")
            ->PopulateTimer("Now", "Now?", "Test", "Egg", timer, {}, [&timer] { timer.CompleteNow(); });
        game->Wait(0.5f);
        return timer;
    }
};
}

TEST_F(Payments, ATimerIsPaidOnceAtItsPriceOfTheMoment)
{
    Own(0, 25);
    EggTimer& timer = AskToFinish(3600);
    // The window was opened at 3600 seconds, but the charge must be the one for 600.
    timer.left = TimeSpan::FromSeconds(600);
    // Taken before the tap, because completing the timer sets left to zero and the price could no
    // longer be worked out from it.
    const int price = AppInterface::CurrencyManager->GetExpediteCost(timer.left);
    DoubleClick("Pay");
    EXPECT_EQ(Gems(), 25 - price);
    EXPECT_EQ(timer.completions, 1);
    EXPECT_FALSE(Shown<PaymentWindow>());
}

TEST_F(Payments, ADishIsHurriedByGemsOrByTheVideoOnItsTimer)
{
    auto& skillet =
        *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(22, 18))->Find<ApplianceScript>();
    const auto omelette = *skillet.GetRecipeInfo(Kind("Omelette"));
    AppInterface::RecipeUnlockManager->UnlockRecipe(omelette);
    // The first pass spends this one gem, so the second has to finish the dish by video with an
    // empty purse. That is why zero gems is right after both passes.
    Own(0, 1);
    for (const char* way : {"tap Skillet\nwait 0.5\ntap Pay", "tap Video"})
    {
        SCOPED_TRACE(way);
        for (const char* name : {"Egg", "Egg", "Cheese"})
            AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, 1);
        game->Wait(0.5f);
        skillet.TryToCraft(omelette);
        game->Play(fmt::format("wait 6\n{}\nwait 6", way));
        EXPECT_LE(skillet.TimeRemaining(), TimeSpan());
        EXPECT_EQ(Gems(), 0);
        if (skillet.IsCookingReady())
            skillet.FinishCooking();
        Gallery::CloseWindows(*game);
    }
    EXPECT_EQ(InPantry("Omelette"), 2);
}

TEST_F(Payments, TheWindowFollowsItsTimerToTheEnd)
{
    EggTimer& timer = AskToFinish(300);
    struct
    {
        int seconds;
        // 300 and 299 lie on either side of the limit for the video offer; at 29 seconds the word
        // "Free" has taken its place.
        bool offersVideo, isFree;
    } const cases[] = {{300, false, false}, {299, true, false}, {29, false, true}};
    for (const auto [seconds, offersVideo, isFree] : cases)
    {
        timer.left = TimeSpan::FromSeconds(seconds);
        game->Wait(0.1f);
        EXPECT_EQ(Reads("Watch a video"), offersVideo) << seconds;
        EXPECT_EQ(Reads("Free"), isFree) << seconds;
    }
    timer.left = {};
    game->Wait(0.1f);
    EXPECT_FALSE(Shown<PaymentWindow>());

    // The timer can also vanish with its object while the window is open. The window must then
    // close as it does at zero, rather than go on reading a timer that is gone.
    Destroy(&AskToFinish(300).Object());
    game->Wait(0.1f);
    EXPECT_FALSE(Shown<PaymentWindow>());

    Own(0, 5);
    EggTimer& free = AskToFinish(5);
    free.left = TimeSpan::FromSeconds(60); // the next egg
    // Clicked without a wait, so the button still shows the label made for 5 seconds although 60
    // are now left. Neither gems nor completion may follow: 5 gems and 0 completions remain.
    Shown<PaymentWindow>()->yesButton->Click();
    EXPECT_EQ(std::pair(Gems(), free.completions), std::pair(5, 0)) << "the button says that it is free";
    game->Wait(0.1f);
    EXPECT_FALSE(Shown<PaymentWindow>());
}

TEST_F(Payments, OfGoodsTheButtonSaysHowManyItTakes)
{
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 5);
    const StoreCost cost{.costType = CostType::Items, .currencyCost = 3, .itemCost = &Kind("Tomato")};
    // The last two arguments are empty, so nothing passed in here takes the tomatoes: paying by
    // itself must bring 5 down to 2.
    AppInterface::UIManager->CreateAndAddMenuFromResource<PaymentWindow>("PaymentWindow")
        ->PopulateFixedCost("Mill meadow", "Clear it?", "Test", "Fog", cost, {}, {});
    game->Wait(0.5f);
    EXPECT_TRUE(Reads("3"));
    game->Play("tap Pay");
    EXPECT_EQ(InPantry("Tomato"), 2);
}

TEST_F(Payments, TooFewGemsLeadToTheGemsOfTheMarket)
{
    Own(0, 2);
    const EggTimer& timer = AskToFinish(3600);
    Tap("Pay");
    EXPECT_TRUE(Reads(fmt::format("2/{}", AppInterface::CurrencyManager->GetExpediteCost(timer.left))));
    Tap("Get gems");
    EXPECT_EQ(Tab(), int(MarketTab::Gems));
    EXPECT_EQ(timer.completions, 0);
}

TEST_F(Payments, TheEventsPassIsSoldOnce)
{
    AppInterface::TimedEventManager->Unlock();
    Own(0, 1000);
    game->Wait(1);
    // Clears the screen first, so that "Pay" below can belong only to the ticket's window.
    Gallery::CloseWindows(*game);
    SceneObject& button = Instantiate(Content::Template("Store/TicketSeller"));
    TellBelow(button, "Activate");
    // A second press before the game has run a frame. If it opened another window, that one would
    // still be there after the first is paid.
    TellBelow(button, "Activate");
    game->Wait(0.5f);
    Tap("Pay");
    EXPECT_TRUE(AppInterface::TimedEventManager->HasPurchasedVIP());
    EXPECT_FALSE(Shown<PaymentWindow>()) << "the second window";
    TellBelow(button, "Activate");
    EXPECT_FALSE(Shown<PaymentWindow>());
}

TEST_F(Payments, ASpecialOfferIsAnsweredOnce)
{
    int bought = 0, closed = 0;
    const auto offer = [&]
    {
        ShowSpecialOfferMenu()->Setup(
            {[&] { ++bought; }, [&] { ++closed; }, 9999, GameTime::Now() + TimeSpan::FromSeconds(2)});
        game->Wait(0.5f);
    };
    offer();
    DoubleClick("Pay");
    offer();
    game->Wait(2);
    EXPECT_EQ(std::pair(bought, closed), std::pair(1, 1));
    EXPECT_FALSE(Shown<SpecialOfferWindow>());
}

TEST_F(Payments, AVideoPaysOnlyWhatItWasWatchedFor)
{
    const int energy = Energy();
    OpenMarket(MarketTab::Energy);
    // Two videos broken off early. They must pay nothing, leave no claim that a later video could
    // fulfil, and not count towards the limit tested below.
    for (int i = 0; i < 2; ++i)
    {
        Tap("BuyVideoEnergy");
        Tap("BreakOff");
    }
    Gallery::CloseWindows(*game);

    const EggTimer& timer = AskToFinish(200);
    DoubleClick("Watch");
    // The window goes while the video is still running; the timer must nevertheless be completed,
    // once, and no energy be given for it.
    Shown<PaymentWindow>()->CloseMenu();
    game->Wait(6);
    EXPECT_EQ(timer.completions, 1);
    EXPECT_EQ(Energy(), energy);

    OpenMarket(MarketTab::Energy);
    // Three watched videos are paid in full, 3 * 15 = 45 energy, despite the two broken off
    // before. After them the offer is withdrawn, and starting again must not bring it back.
    for (int i = 0; i < 3; ++i)
        game->Play("tap BuyVideoEnergy\nwait 6\ntap Done\nwait 0.5");
    EXPECT_EQ(Energy(), energy + 3 * 15);
    EXPECT_FALSE(Reads("WATCH")) << "enough for an hour";
    Open();
    EXPECT_FALSE(GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementEnergy)) << "a new start";
}

TEST_F(Payments, AFlyerOffersWhatIsCheapEnoughAndLeavesWithItsVideo)
{
    Market().Unlock();
    // At 201 these four packs cost too much to be offered, which leaves a single choice in the
    // popup.
    Content::Asset<PurchasablePack>("Store/Packs/BoltPack").cost.currencyCost = 201;
    Content::Asset<PurchasablePack>("Store/Packs/Twigs").cost.currencyCost = 201;
    Content::Asset<PurchasablePack>("Store/Packs/Sprouts").cost.currencyCost = 201;
    Content::Asset<PurchasablePack>("Store/Packs/WoodenChestPack").cost.currencyCost = 201;
    // A Ref turns false once its object is gone, so the flyer can still be asked about after it
    // has left.
    const Ref<FlyerScript> flyer = Instantiate(Content::Template("Store/VideoFlyer")).Find<FlyerScript>();
    game->Wait(0.1f);
    flyer->DidTapItemUi();
    EXPECT_EQ(Shown<AdRewardSelectionPopup>()->rewardsParent->Children().size(), 1u);

    const int gold = Gold(), gems = Gems();
    game->Wait(0.5f);
    Tap("BuyFewCoins");
    // The flyer leaves as soon as the video is chosen; the coins follow when it has ended.
    EXPECT_FALSE(flyer);
    game->Wait(5);
    EXPECT_TRUE(Reads("60 Coins RECEIVED!"));
    EXPECT_EQ(std::pair(Gold(), Gems()), std::pair(gold + 60, gems));
    EXPECT_FALSE(Shown<AdRewardSelectionPopup>());
}

TEST_F(Payments, AFlyerKeepsWhatFindsNoRoom)
{
    const Ref<FlyerScript> flyer = Instantiate(Content::Template("Store/Flyer")).Find<FlyerScript>();
    flyer->Object().SetPosition({21, 0, 19});
    // More than the board can hold, so that some must remain in the flyer.
    flyer->numToSpawn = 5000;
    const int before = OnBoard("WoodenChest");
    flyer->DidTapItemUi();
    game->Wait(0.1f);
    EXPECT_GT(OnBoard("WoodenChest"), before);
    // What is placed is taken off numToSpawn: if 40 chests fit, 4960 remain. Their sum must stay
    // 5000, so none is lost or made twice.
    EXPECT_EQ(OnBoard("WoodenChest") - before + flyer->numToSpawn, 5000);
    EXPECT_TRUE(Reads("Not enough room to drop item."));
    // Goods that are left do not hold the flyer back once its lifetime is over.
    flyer->lifetime = 1;
    game->Wait(1);
    EXPECT_FALSE(flyer);
}

TEST_F(Payments, TheLastBucketThatFitsNamesThePlacement)
{
    const auto& buckets = Content::Asset<AdBucketsConfig>("Ads/Buckets");
    // Hours since the given moment, cents spent, and the suffix expected. The pairs sit at the
    // limits: 47 hours with 0 cents or 1, then 48 hours. At 200 hours, 500 cents turn "_7" into
    // "_2P", so of several buckets that fit, the later one wins.
    const std::tuple<int, int, std::string> cases[] = {
        {47, 0, ""}, {47, 1, "_P"}, {48, 499, "_2"}, {200, 0, "_7"}, {200, 500, "_2P"}};
    for (const auto& [hours, cents, suffix] : cases)
        EXPECT_EQ(buckets.GetAdPlacementSuffix(GameTime::Now() - TimeSpan::FromHours(hours), cents), suffix);
    AppInterface::CurrencyManager->SetTotalCentsSpent(1);
    EXPECT_EQ(GormRewardedAds::PlacementStringForType(GormRewardedAds::PlacementTimer), "Timer_Expedite_P");
}
