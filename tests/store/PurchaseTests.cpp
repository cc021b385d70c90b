/*
 * Follows purchases from the tap to the goods, and through restarts, kills and journeys in
 * between. Some tests buy in the practice shop's windows; others hand a transaction straight to
 * the purchase manager, or write the shop's file of open transactions and start the town. The rule
 * behind them is that a transaction is granted exactly once: its id is noted with the town's save,
 * and the note goes once the store no longer lists it. Later tests cover value packs, which are
 * timed offers with a button on the HUD, the speed boost and the struck-out price.
 */
#include "engine/core/Preferences.h"
#include "engine/scene/Message.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Label.h"
#include "frame/save/PersistenceManager.h"
#include "hud/HudWindows.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "store/MarketTown.h"
#include "store/packs/SpeedBoostWindow.h"
#include "store/packs/StruckPrice.h"
#include "store/packs/ValuePackHUDButton.h"
#include "store/packs/ValuePackManager.h"
#include "store/packs/ValuePackWindow.h"
#include "store/payment/PaymentWindow.h"
#include "store/purchases/GormIAPManager.h"
#include "store/purchases/GormIAPTransactionHandler.h"
#include "world/land/TapToClear.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

using namespace Purchasing;

namespace
{
class Purchases : public MarketTown
{
protected:
    static int Cents() { return AppInterface::CurrencyManager->totalCentsSpent(); }
    // Stands in for the store delivering a purchase, with no window involved. The transaction id
    // tells deliveries apart: the same id again is the same purchase repeated, a new id is a new
    // one.
    static PurchaseProcessingResult HandOver(const std::string& product, const std::string& transaction)
    {
        return AppInterface::GormIAPManager->ProcessPurchase(
            {.id = "com.tindlevark.gorm." + product, .receipt = "r" + transaction, .transactionID = transaction});
    }
    static ValuePackPresentation& Offer(const std::string& name)
    {
        return Content::Asset<ValuePackPresentation>("Store/Offers/" + name);
    }
    static std::size_t ButtonsOnHud() { return Scene::FindAll<ValuePackHUDButton>().size(); }
};

// Fails whenever a purchase completes, to show that an error in a listener cannot stop the goods
// or change the answer to the store.
struct FailingListener : Component, GormIAPListener
{
    void DidCompleteIAP(const StoreProduct&) override { throw std::runtime_error("deaf"); }
    void DidCancelIAP(const StoreProduct&, PurchaseFailureReason) override {}
};
}

TEST_F(Purchases, ThePracticeShopSellsOnceAndOnlyWhenThePlayerSaysSo)
{
    const Logged log(LogLevel::Info);
    Own(0, 0);
    OpenMarket(MarketTab::Gems);
    Tap("BuySomeGems");
    EXPECT_TRUE(Reads("No money is taken."));
    Tap("Cancel");
    EXPECT_TRUE(Reads("Nothing was bought."));
    EXPECT_EQ(Gems(), 0);
    Tap("OK");

    DoubleClick("BuySomeGems");
    // The market closes while the shop's question is still open. The purchase must not depend on
    // that window, and the double clicks before and after may add up to one sale only.
    Shown<MarketWindow>()->CloseMenu();
    DoubleClick("Yes");
    EXPECT_FALSE(Reads("No money is taken."));
    EXPECT_EQ(Gems(), 220);
    EXPECT_EQ(Cents(), 499);
    EXPECT_EQ(log.Count("Purchase successful"), 1);
    EXPECT_FALSE(log.Has("practice:")) << "the receipt";

    Open();
    EXPECT_EQ(Gems(), 220);
    // The first pass finds the product sold and buys nothing, so 220 gems stay. The skip of 24
    // hours at its end makes it available again, and the second pass buys 220 more.
    for (const int gems : {220, 440}) // today, and tomorrow
    {
        OpenMarket(MarketTab::Gems);
        EXPECT_EQ(Reads("Gone for today"), gems == 220);
        EXPECT_EQ(Reads("Practice $4.99"), gems == 440);
        if (gems == 440)
        {
            Tap("BuySomeGems");
            Tap("Yes");
        }
        EXPECT_EQ(Gems(), gems);
        Gallery::CloseWindows(*game);
        game->Skip(TimeSpan::FromHours(24));
    }
}

TEST_F(Purchases, AKillAfterASaleDoesNotOpenThePracticeShopAgain)
{
    Own(0, 0);
    // Reads the file and not the running game, since a kill leaves only what is on disk.
    const auto isClosed = [&]
    { return Files::Read(folder / "preferences.json")->find("PracticeShop.Sold") != std::string::npos; };
    // Counted after each action once gems have arrived: was the sale already on disk or not? One
    // moment with gems but no note would let a kill reopen the shop. That closed is above zero
    // proves that the check ran at all.
    int open = 0, closed = 0;
    const Subscription afterEachAction = AppInterface::DataManager->ActionDone.Add(
        [&]
        {
            if (Gems() > 0)
                ++(isClosed() ? closed : open);
        });
    OpenMarket(MarketTab::Gems);
    Tap("BuySomeGems");
    Tap("Yes");
    EXPECT_GT(closed, 0);
    EXPECT_EQ(open, 0);
}

TEST_F(Purchases, OneThatWasOpenAtAKillIsGrantedWhenTheTownStands)
{
    // The town is shut before the file is written, so that the next start is the one to find the
    // open transaction.
    game.reset();
    const std::string open = R"({"t1": "com.tindlevark.gorm.goldenchest"})";
    // The second start sees the same transaction open again. Chests stay at 3 and cents at 299,
    // yet the file must be emptied again, or the store would go on asking.
    for (int start = 0; start < 2; ++start) // the store has missed the answer
    {
        Files::Write(folder / "PracticeShop.json", open);
        Open();
        game->Wait(2);
        EXPECT_EQ(OnBoard("GoldenChest"), 3);
        EXPECT_EQ(Cents(), 299);
        EXPECT_EQ(Files::Read(folder / "PracticeShop.json"), "{}");
        game.reset();
    }
}

TEST_F(Purchases, AKillAtAnyMomentOfTheDeliveryGrantsItOnce)
{
    auto owned = [] { return std::array{Gems(), OnBoard("Log"), OnBoard("Brick")}; };
    const auto before = owned();
    Files::Write(folder / "PracticeShop.json", R"({"t1": "com.tindlevark.gorm.builder"})");
    // Puts the state before the delivery on disk, so that even the earliest copy is a complete
    // town with the transaction open.
    AppInterface::PersistenceManager->DoSave();

    // A copy of the folder is what a kill would leave.
    std::vector<Files::Path> kills;
    const auto kill = [&]
    {
        kills.push_back(fmt::format("{}-killed-{}", folder.string(), kills.size()));
        std::filesystem::copy(folder, kills.back(), std::filesystem::copy_options::recursive);
    };
    {
        const Subscription afterEachAction = AppInterface::DataManager->ActionDone.Add(kill);
        const Subscription beforeTheSave = AppInterface::PersistenceManager->SavingEverything.Add(kill);
        HandOver("builder", "t1");
    }
    kill();
    // The five moments below must be different copies, as each is used up by its start. With 6
    // copies they are 0, 2, 3, 4 and 5; with fewer, some would coincide.
    ASSERT_GT(kills.size(), 5u);

    // After the receipt, the gems and the last item; before the save and after it.
    for (const std::size_t moment :
         {std::size_t(0), std::size_t(2), kills.size() - 3, kills.size() - 2, kills.size() - 1})
    {
        game.reset();
        // The town now opens in the copy, and the folder used before takes the copy's place in the
        // list. At the end the list therefore holds the first folder and the used copies, but not
        // the one still open, so all of it can be removed.
        std::swap(folder, kills[moment]);
        Open();
        game->Wait(2);
        // Whether the kill came before the goods, among them or after the save, the restart must
        // end at the same totals: 200 gems, 4 logs and 4 bricks more.
        EXPECT_EQ(owned(), (std::array{before[0] + 200, before[1] + 4, before[2] + 4})) << moment;
        EXPECT_EQ(Cents(), 499) << moment;
        EXPECT_EQ(Files::Read(folder / "PracticeShop.json"), "{}");
    }
    for (const Files::Path& copy : kills)
        std::filesystem::remove_all(copy);
}

TEST_F(Purchases, OneThatTheStoreHandsOverAgainAfterAJourneyIsNotGrantedTwice)
{
    HandOver("goldenchest", "t1");
    EXPECT_EQ(OnBoard("GoldenChest"), 3);
    game.reset();
    // Keeps t1 open at the store through the restart. With nothing open there, the note that it
    // was granted would be dropped, as the next test shows.
    Files::Write(folder / "PracticeShop.json", R"({"t1": "what the store hands over later"})");
    Open();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
    ShowExpeditionMenu();
    game->Play("wait 0.5\ntap Sea/CrabCove\nwait 7");
    ASSERT_EQ(GameLevel::Current->LevelIdentifier(), "Expedition1");
    // Another level is current now, while the note was made at home. The store must still get its
    // Complete, but no chests appear here and the cents are not counted again.
    EXPECT_EQ(HandOver("goldenchest", "t1"), PurchaseProcessingResult::Complete);
    EXPECT_EQ(OnBoard("GoldenChest"), 0);
    EXPECT_EQ(Cents(), 299);
}

TEST_F(Purchases, AreForgottenOnceTheStoreHasItsAnswer)
{
    const auto isNoted = []
    {
        // The notes of granted transactions are saved among the objects of the home level, so that
        // is where the id is looked for.
        const auto& saved = AppInterface::PersistenceManager->GetLevelData("Home").persistedObjects;
        return ToJson(saved).dump().find("\"t1\"") != std::string::npos;
    };
    HandOver("goldenchest", "t1");
    EXPECT_TRUE(isNoted());
    Open(); // the store has nothing open
    game->Wait(1);
    EXPECT_FALSE(isNoted());
}

TEST_F(Purchases, WhatIsPaidIsGrantedWhateverShelfAndWindowsSay)
{
    Market().Unlock();
    AppInterface::GormIAPManager->transactionHandler->AddListener(&SceneObject::Create("Deaf").Add<FailingListener>());
    // Three deliveries but two purchases: 2 * 3 chests and 2 * 299 cents.
    for (const char* transaction : {"a", "a", "b"}) // "b" finds them sold out
        EXPECT_EQ(HandOver("goldenchest", transaction), PurchaseProcessingResult::Complete);
    EXPECT_EQ(OnBoard("GoldenChest"), 6);
    EXPECT_EQ(Cents(), 2 * 299);
}

TEST_F(Purchases, AProductThatNothingGrantsStaysOpenAndALaterOneIsCounted)
{
    const Logged errors;
    // Pending leaves the transaction open at the store, so what was paid for is not written off
    // while nothing can grant it. No cents are counted for it either.
    EXPECT_EQ(HandOver("moon", "a"), PurchaseProcessingResult::Pending);
    EXPECT_TRUE(errors.Has("Could not find handler for SKU com.tindlevark.gorm.moon."));
    EXPECT_EQ(Cents(), 0);

    EXPECT_EQ(HandOver("garden", "b"), PurchaseProcessingResult::Complete);
    EXPECT_EQ(AppInterface::GormIAPManager->transactionHandler->GetTimesPurchasedSKU("com.tindlevark.gorm.garden"), 1);
    EXPECT_EQ(Cents(), 199);
}

TEST_F(Purchases, ACloudWithAStorePriceClearsWhenItIsBought)
{
    const auto clouds = Scene::FindAll<TapToClear>();
    const auto found = std::ranges::find(clouds, "Market corner", &TapToClear::displayName);
    ASSERT_NE(found, clouds.end());
    TapToClear& cloud = **found;
    // The cloud carries the product id in its own price, and the handler finds it by that id. An
    // id that no cloud asks for gives null.
    cloud.costToClear = {CostType::IAP, 0, "com.tindlevark.gorm.fog", {}};
    EXPECT_EQ(GormIAPTransactionHandler::TryGetPaidTapToClear("com.tindlevark.gorm.fog"), &cloud);
    EXPECT_EQ(GormIAPTransactionHandler::TryGetPaidTapToClear("com.tindlevark.gorm.gems480"), nullptr);
    cloud.costToClear = {CostType::IAP, 0, "com.tindlevark.gormsl.garden", {}};
    cloud.DidTapItemUi();
    game->Wait(0.5f);
    EXPECT_TRUE(Reads("$1.99"));
    Tap("Pay");
    Tap("Cancel");
    Tap("OK");
    game->Wait(1);
    EXPECT_FALSE(cloud.IsCleared());

    // The window has outlived the cancelled purchase, so the player can try again without tapping
    // the cloud anew.
    Tap("Pay");
    Tap("Yes");
    game->Wait(2);
    EXPECT_FALSE(Shown<PaymentWindow>());
    EXPECT_TRUE(cloud.IsCleared());
    EXPECT_EQ(Cents(), 199);
}

TEST_F(Purchases, ALevelsPackWaitsForOtherWindowsAndEndsWhenItIsBought)
{
    ValuePackManager& packs = *AppInterface::ValuePackManager;
    // The third entry repeats level 2 but has no pack at its index. One button is expected after
    // the level-up, not two and not a read past the end.
    packs.packsUnlockedAtLevels = {2, 9, 2}; // longer than the packs beside it
    // Any open window holds the offer's window back, while its button on the HUD comes at once.
    ShowSettingsWidow();
    AppInterface::PlayerLevelManager->LevelUp();
    game->Wait(1);
    EXPECT_FALSE(Shown<ValuePackWindow>());
    EXPECT_EQ(ButtonsOnHud(), 1u);

    for (int i = 0; i < 3; ++i)
        Gallery::CloseWindows(*game);
    EXPECT_FALSE(Shown<ValuePackWindow>()) << "before the player has touched anything";
    // A finished quest whose reward is not yet collected also holds the offer back, even after the
    // player's first tap.
    Quests::Quest& done = *AppInterface::QuestManager->SpawnQuest("GreenFingers");
    done.SkipToStep(done.StepCount());
    Tap("TomatoSprout");
    EXPECT_FALSE(Shown<ValuePackWindow>()) << "before the quest's reward";
    done.Collect();
    // Other windows may come up one after another, so they are closed in turn. The loop stops as
    // soon as the offer shows, or it would close that too; the limit of nine keeps a failure from
    // hanging.
    for (int i = 0; i < 9 && !Shown<ValuePackWindow>(); ++i)
        Gallery::CloseWindows(*game);
    ASSERT_TRUE(Shown<ValuePackWindow>());
    const int gems = Gems();
    Tap("Practice $1.99");
    Tap("Yes");
    EXPECT_EQ(Gems(), gems + 100);
    EXPECT_FALSE(Shown<ValuePackWindow>());
    EXPECT_EQ(ButtonsOnHud(), 0u);
}

TEST_F(Purchases, PacksRunOutAndTheOpenOneAsksBeforeItGoes)
{
    // The starter offer is added twice but gets one button, so two are expected for three calls.
    for (const char* name : {"StarterOffer", "BuilderOffer", "StarterOffer"})
        AppInterface::ValuePackManager->AddValuePack(Offer(name), false);
    game->Wait(0.5f);
    EXPECT_EQ(ButtonsOnHud(), 2u);
    Tap("StarterOffer");
    // 82800 seconds are 23 hours, after which both offers are over. The buttons go, but the open
    // window stays for a last chance and closes only when the player confirms.
    game->Play("skip 82800\nwait 0.1");
    EXPECT_EQ(ButtonsOnHud(), 0u);
    EXPECT_TRUE(Reads("Last chance!"));
    Tap("Close");
    ASSERT_TRUE(Shown<ValuePackWindow>());
    Tap("Yes");
    EXPECT_FALSE(Shown<ValuePackWindow>());
}

TEST_F(Purchases, EscapeClosesWhatLiesOverAnOfferBeforeTheOffer)
{
    AppInterface::ValuePackManager->AddValuePack(Offer("StarterOffer"), false);
    game->Wait(0.5f);
    Tap("StarterOffer");
    // One press must remove one layer: the notice is there before it and gone after it. Escape on
    // the shop's question counts as a refusal, which is why "Nothing was bought." comes next.
    const auto escapes = [&](std::string_view notice)
    {
        EXPECT_TRUE(Reads(notice));
        game->Play("key escape\nwait 0.5");
        EXPECT_FALSE(Reads(notice));
    };
    Tap("More");
    escapes("wait in the balloon");
    ASSERT_TRUE(Shown<ValuePackWindow>());
    Tap("Practice $1.99");
    escapes("No money is taken.");
    escapes("Nothing was bought.");
    ASSERT_TRUE(Shown<ValuePackWindow>());
    game->Play("key escape\nwait 0.5");
    EXPECT_FALSE(Shown<ValuePackWindow>());
}

TEST_F(Purchases, AnOfferDoesNotOutlastAClockThatWasAhead)
{
    AppInterface::ValuePackManager->AddValuePack(Offer("StarterOffer"), false);
    game->Wait(0.5f);
    EXPECT_EQ(ButtonsOnHud(), 1u);
    // The offer began under a clock that then goes back 24 * 365 = 8760 hours, so its start lies
    // in the future. It must end now, not run for another year.
    game->Skip(TimeSpan::FromHours(-24 * 365));
    game->Wait(0.5f);
    EXPECT_EQ(ButtonsOnHud(), 0u);
}

TEST_F(Purchases, TheOfferOfADayComesAtOneStartOnly)
{
    // Moves the clock, starts the scene anew and tells whether the pantry offer has a start time;
    // a default DateTime means that it has none.
    const auto restartAfter = [&](int hours)
    {
        game->Play(fmt::format("skip {}\nscene PersistentScene\nwait 3", hours * 3600));
        return AppInterface::ValuePackManager->GetValuePackOfferStart(Offer("PantryOffer")) != DateTime();
    };
    // The hours add up: nothing at 35, the offer at 37, and none at 50 or 51, so the later starts
    // neither keep it nor bring it back.
    EXPECT_FALSE(restartAfter(35));
    EXPECT_TRUE(restartAfter(2));
    EXPECT_EQ(ButtonsOnHud(), 1u);
    EXPECT_FALSE(restartAfter(13));
    EXPECT_FALSE(restartAfter(1));
}

TEST_F(Purchases, TheSpeedBoostIsShownByTheStoryAndThenCountsDown)
{
    EXPECT_FALSE(Reads("2x Speed!!"));
    TellBelow(*ObjectUniqueName::GetObject("SpeedBoostButton"), "Unhide");
    game->Wait(0.5f);
    EXPECT_TRUE(Reads("2x Speed!!"));
    // The struck-out price is twice the real one: 2 * 4.99.
    EXPECT_TRUE(Reads("9.98"));
    Tap("Practice $4.99");
    Tap("Yes");
    EXPECT_TRUE(AppInterface::PlayerStatsManager->SpeedBoostActive());
    EXPECT_FALSE(Shown<SpeedBoostWindow>());
    EXPECT_TRUE(Reads("23h 59m"));
    Tap("Boost");
    EXPECT_TRUE(Reads("The pans are flying!"));
    game->Play("skip 3600\nwait 0.1");
    EXPECT_EQ(Shown<SpeedBoostWindow>()->timeRemainingText->text, "22h 59m");
    // 3600 and 82800 seconds make 24 hours together, so the boost has run out and its price is
    // shown again.
    game->Play("skip 82800\nwait 1");
    EXPECT_FALSE(Reads("The pans are flying!"));
    EXPECT_TRUE(Reads("Practice $4.99"));
}

TEST(StruckPrice, IsCutToWholeCents)
{
    // The price comes in millionths: 4.99 / 0.67 is 7.4477..., cut to 7.44 where rounding would
    // give 7.45. A discount of 100 has no price before it, as that would divide by zero, so the
    // text is empty.
    EXPECT_EQ(StruckPrice::PriceBeforeDiscount(4'990'000, 33), "7.44");
    EXPECT_EQ(StruckPrice::PriceBeforeDiscount(5'000'000, 50), "10");
    EXPECT_EQ(StruckPrice::PriceBeforeDiscount(4'350'000, 0), "4.35");
    EXPECT_EQ(StruckPrice::PriceBeforeDiscount(4'990'000, 100), "");
    // The sign's place and the decimal mark are copied from the store's own price text, so "4,99
    // €" turns 7.44 into "7,44 €".
    EXPECT_EQ(StruckPrice::WithSignOf("$4.99", "7.44"), "$7.44");
    EXPECT_EQ(StruckPrice::WithSignOf("4.99 €", "7.44"), "7.44 €");
    EXPECT_EQ(StruckPrice::WithSignOf("4,99 €", "7.44"), "7,44 €");
}
