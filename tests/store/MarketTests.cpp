/*
 * The market is tested here from its prices and stock to the places where it leads a player who
 * lacks something. Most tests set gold and gems with Own, tap a tile named after its pack and then
 * compare purse, pantry and board. Where a player is led shows in the open tab and in the button
 * under the pointing hand. Some tests also keep an offer until it is out of date, to check that a
 * purchase goes by the present state and not by what the caller holds.
 */
#include "backend/services/state/DataManager.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/Screen.h"
#include "items/ItemWindows.h"
#include "progression/economy/EnergyReadout.h"
#include "store/MarketTown.h"
#include "store/market/MarketItemView.h"
#include "ui/widgets/UIPointer.h"

using namespace Purchasing;

namespace
{
/// The button under the hand.
std::string PointedAt()
{
    // Empty unless exactly one hand is on show, so a second hand fails a comparison just as a
    // missing one does.
    const auto hands = Scene::FindAll<UIPointer>();
    return hands.size() == 1 ? hands.front()->Object().Parent()->Name() : "";
}

// Gives the offer as it stands now. If it can't be updated, the test is marked as failed but goes
// on with the offer as it was made.
AvailableItemInfo OfferOfToday(const std::string& category, const std::string& pack)
{
    AvailableItemInfo offer{category, pack};
    EXPECT_TRUE(AppInterface::MarketManager->UpdateOffer(offer)) << pack;
    return offer;
}
}

TEST_F(MarketTown, APriceIsFreeThenDiscountedThenInGemsThenAVideo)
{
    // Tomatoes cost 20, the first two of four 10 and 16. A gem is worth 20.
    struct
    {
        // -1 stands for an offer without a limit, whose amount at this price is then -1 too.
        int left;
        bool gems, ad, free;
        // Free goes before gems, and gems before a video: the row with both gems and ad set
        // expects gems.
        CostType type;
        // With 4 left the next one costs 10, half of 20, and with 3 left 16, a fifth less. With 2
        // left the full price holds for both. In gems, 10 gold are half a gem and come to 1, not
        // to 0.
        int amount, percentOff, atThisPrice;
    } const cases[] = {
        {4, false, false, false, CostType::Gold, 10, 50, 1}, {3, false, false, false, CostType::Gold, 16, 20, 1},
        {2, false, false, false, CostType::Gold, 20, 0, 2},  {-1, false, false, false, CostType::Gold, 20, 0, -1},
        {4, true, true, false, CostType::Gems, 1, 50, 1},    {2, false, true, false, CostType::AdVideo, 0, 0, 2},
        {4, true, false, true, CostType::None, 0, 0, 4},
    };
    for (const auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        const auto terms = AvailableItemInfo{"Goods", "Tomatoes", c.left, c.gems, c.ad, c.free}.GetCost();
        EXPECT_EQ(terms.price, StoreCost::Of(c.type, c.amount));
        EXPECT_EQ(terms.percentOff, c.percentOff);
        EXPECT_EQ(terms.amountAtThisPrice, c.atThisPrice);
    }
    // Changes the loaded asset itself, so it comes after the rows that need the price of 20. A
    // percentage of a price of 0 would be a division by zero; 0 is expected instead.
    Content::Asset<PurchasablePack>("Store/Packs/Tomatoes").cost.currencyCost = 0;
    EXPECT_EQ((AvailableItemInfo{"Goods", "Tomatoes", 4}.GetCost().percentOff), 0);
}

TEST_F(MarketTown, ThePlusButtonsTellThatItIsClosedAndThenLeadToTheirTabs)
{
    Tap("Add");
    EXPECT_TRUE(Reads("The market opens a little later."));
    EXPECT_FALSE(Market().Unlocked());
    // Tap throws if it can't reach the button, which these tests use to say that something isn't
    // on offer.
    EXPECT_THROW(Tap("Market"), std::exception);

    Market().Unlock();
    game->Wait(4);
    EXPECT_TRUE(Market().NewItemsAvailable());
    // Two buttons that led to the same tab would leave fewer than three entries.
    std::set<int> tabs;
    for (const char* button : {"Energy/Add", "Gold/Add", "Gems/Add"})
    {
        Tap(button);
        tabs.insert(Tab());
        Gallery::CloseWindows(*game);
    }
    EXPECT_EQ(tabs, (std::set{0, 3, 4}));
    EXPECT_FALSE(Market().NewItemsAvailable());
}

TEST_F(MarketTown, WhoRunsOutOfEnergyIsLedToTheGiftAndThenToTheMostThatTheyCanPay)
{
    AppInterface::EnergyManager->ConsumeEnergy(Energy());
    // Before the market has been open, 14 gold bring just the text and 50 bring the window.
    // Afterwards even an empty purse leads there, because the gift costs nothing.
    Own(14, 0);
    game->Play("tap Weeds\nwait 0.2\ntap Weeds\nwait 0.5");
    EXPECT_TRUE(Reads("Out of energy! It comes back by itself."));
    EXPECT_FALSE(Shown<MarketWindow>());

    Own(50, 0);
    game->Play("tap Weeds\nwait 0.5");
    ASSERT_EQ(Tab(), int(MarketTab::Energy));
    EXPECT_EQ(PointedAt(), "BuyDailyEnergy");
    Gallery::CloseWindows(*game);
    Own(0, 0);
    game->Play("tap Weeds\nwait 0.5");
    EXPECT_EQ(PointedAt(), "BuyDailyEnergy");
    Tap("BuyDailyEnergy");
    EXPECT_EQ(Energy(), 20);
    Gallery::CloseWindows(*game);

    // The gift is taken and its 20 energy are spent again, so the hand moves on to the bolt. That
    // costs 45, which leaves 5 of the 50 gold.
    AppInterface::EnergyManager->ConsumeEnergy(Energy());
    Own(50, 0);
    game->Play("tap Weeds\nwait 0.5");
    EXPECT_EQ(PointedAt(), "BuyBoltPack");
    Tap("BuyBoltPack");
    EXPECT_EQ(Gold(), 5);
    EXPECT_EQ(OnBoard("Bolt"), 1);
}

TEST_F(MarketTown, WhoLacksTheEnergyToPayIsLedToWhatLiesInTownThenToWhatIsInStockOrElseReadsWhy)
{
    Own(1000, 0);
    OpenMarket(MarketTab::Energy);
    // Takes the gift and puts two batteries on the board, which the first try below should lead
    // to.
    for (const char* offer : {"BuyDailyEnergy", "BuyBatteryPack", "BuyBatteryPack"})
        Tap(offer);
    AppInterface::EnergyManager->ConsumeEnergy(Energy());
    // Windows are closed first, since one left from the last try would lie over the garden.
    const auto tryToPay = [&]
    {
        Gallery::CloseWindows(*game);
        game->Play("look HerbGarden\nwait 1\ntap HerbGarden\nwait 0.5\ntap Pay\nwait 1");
    };
    GroundManager& land = *GameLevel::Current->Ground;

    tryToPay();
    const auto batteries = land.GetItemsWithId(Kind("Battery").uniqueId, true);
    // Exactly one battery gets a hand, although two lie there.
    EXPECT_EQ(std::ranges::count_if(batteries, [](const auto* item) { return bool(item->attachedTappyHand); }), 1);
    for (BaseItemScript* battery : batteries)
        battery->DestroySelf(false, false);

    // A battery in the fog can't be reached, so it must not keep the player from being sent to the
    // market.
    land.AddItem(Kind("Battery").uniqueId, glm::ivec2(42, 35));
    ASSERT_EQ(OnBoard("Battery"), 0) << "it lies in the fog";
    tryToPay();
    EXPECT_EQ(PointedAt(), "BuyBoltPack");

    // 14 gold are too few for the bolt, so the videos are next. After three of them the hand goes
    // to the refill, which the 10 gems allow. Without gems nothing is left but the text.
    Own(14, 10);
    tryToPay();
    for (int video = 0; video < 3; ++video)
    {
        EXPECT_EQ(PointedAt(), "BuyVideoEnergy");
        game->Play("tap BuyVideoEnergy\nwait 6\ntap Done\nwait 0.5");
        // The energy from the video is spent at once, so that the next try falls short again.
        AppInterface::EnergyManager->ConsumeEnergy(Energy());
        tryToPay();
    }
    EXPECT_EQ(PointedAt(), "BuyEnergyRefill");

    Own(14, 0);
    tryToPay();
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    EXPECT_TRUE(Reads("Out of energy! It comes back by itself."));
}

TEST_F(MarketTown, SellsUntilTheShelfIsEmptyAndRemembersThat)
{
    Own(100, 0);
    // Declared before the subscription, whose handler writes to it, and so outlives it.
    int sales = 0;
    const Subscription counting = MarketWindow::ItemPurchased.Add([&](const auto&) { ++sales; });
    OpenMarket(MarketTab::Items);
    EXPECT_TRUE(Reads("50% OFF!"));
    for (int i = 0; i < 4; ++i)
        Tap("BuyTomatoes");
    // That leaves 34 gold. Four packs gave eight tomatoes, so there are two in each.
    EXPECT_EQ(Gold(), 100 - 10 - 16 - 20 - 20);
    EXPECT_EQ(InPantry("Tomato"), 8);
    EXPECT_EQ(sales, 4);
    EXPECT_TRUE(Reads("Gone for today"));

    // The pantry ends with two eggs, which is one pack. The second tap buys nothing and leads to
    // the coins instead.
    Tap("BuyEggs");
    Tap("BuyEggs");
    EXPECT_EQ(InPantry("Egg"), 2);
    EXPECT_EQ(Tab(), int(MarketTab::Coins));

    Open();
    EXPECT_EQ(OfferOfToday("Goods", "Tomatoes").amountRemaining, 0);
}

TEST_F(MarketTown, SellsNothingIntoAFullPantryAndSaysWhy)
{
    Own(100, 0);
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    // Adds one at a time until no more fits, so the test needn't know how much the pantry holds.
    while (pantry.HasRoomFor(Kind("Tomato")))
        pantry.AddItemID(Kind("Tomato").uniqueId, 1);
    OpenMarket(MarketTab::Items);
    Tap("BuyTomatoes");
    EXPECT_EQ(Gold(), 100);
    EXPECT_TRUE(Reads("Your storage is full!"));
}

TEST_F(MarketTown, SellsADecorationOnlyToWhoHasNone)
{
    Market().Unlock();
    Own(100, 0);
    const auto lookAtOffers = [&]
    {
        ShowDesignWindow();
        game->Play("wait 0.5\nlook Slot17_24\nwait 1\ntap Slot17_24\nwait 1\ntap OffersTab\nwait 0.3");
    };
    lookAtOffers();
    Tap("BuyFlowerPotPack");
    // The pot costs 40, and it does so again at the end of the test, where 200 become 160.
    EXPECT_EQ(Gold(), 60);
    Own(200, 0);
    // The tile was drawn while there was no bouquet and still offers one. The purchase itself has
    // to look again and refuse, so the gold stays at 200.
    AppInterface::StoredItemManager->AddItemID(Kind("Bouquet").uniqueId, 1);
    Tap("BuyBouquetPack"); // its tile is older than the gift
    EXPECT_EQ(Gold(), 200);
    EXPECT_EQ(InPantry("Bouquet"), 1);

    // 25 hours lead past the daily refresh, so it is the pot in the pantry that forbids another
    // and not yesterday's sale.
    game->Restart(TimeSpan::FromHours(25));
    game->Wait(2);
    lookAtOffers();
    EXPECT_TRUE(Reads("You have one"));
    EXPECT_THROW(Tap("BuyFlowerPotPack"), std::exception);

    // Moves the only pot from the pantry to the ground. The player still has it, but the tile must
    // now give another reason.
    AppInterface::StoredItemManager->RemoveItemID(Kind("FlowerPot").uniqueId, 1);
    BaseItemScript* pot = GameLevel::Current->Ground->AddItem(Kind("FlowerPot").uniqueId);
    Gallery::CloseWindows(*game);
    lookAtOffers();
    EXPECT_TRUE(Reads("One lies in town"));
    EXPECT_THROW(Tap("BuyFlowerPotPack"), std::exception);
    // The tile has no buy button to name, so its middle is tapped by position. The area counts y
    // from below and Tap from above: on a screen 720 high, a corner at 100 and a height of 60 give
    // 720 - 100 - 30 = 590.
    const UiRect::Area tile = Scene::FindFirst<MarketItemView>()->Object().Rect()->OnScreen();
    game->Tap({tile.corner.x + tile.size.x / 2, Screen::Size().y - tile.corner.y - tile.size.y / 2});
    game->Wait(1);
    EXPECT_TRUE(pot->attachedTappyHand);
    Tap("FlowerPot#2");
    EXPECT_EQ(InPantry("FlowerPot"), 1);

    AppInterface::StoredItemManager->RemoveItemID(Kind("FlowerPot").uniqueId, 1);
    lookAtOffers();
    Tap("BuyFlowerPotPack");
    EXPECT_EQ(Gold(), 160);
}

TEST_F(MarketTown, TheGiftOfTheDayComesOnceADayAlsoWhileTheWindowIsOpen)
{
    OpenMarket(MarketTab::Energy);
    const int energy = Energy();
    // A copy from before the purchase, which still has the gift in stock. Neither it nor the
    // second half of the double click may bring the gift again, so the energy grows by 20 in all.
    AvailableItemInfo stale = OfferOfToday("Energy", "DailyEnergy");
    DoubleClick("BuyDailyEnergy");
    EXPECT_FALSE(Market().PurchaseItem(stale, {}, true));
    EXPECT_EQ(Energy(), energy + 20);

    // Stops one second before the refresh. Half a second later it is still the old day, and the
    // full second after that crosses into the new one with the window open throughout.
    game->Skip(Market().TimeUntilRefresh() - TimeSpan::FromSeconds(1));
    game->Wait(0.5f);
    EXPECT_EQ(OfferOfToday("Energy", "DailyEnergy").amountRemaining, 0);
    game->Wait(1);
    Tap("BuyDailyEnergy");
    EXPECT_EQ(Energy(), energy + 40);
}

TEST_F(MarketTown, WhatChangesWhileTheQuestionIsOpenIsNotSold)
{
    int sales = 0;
    const Subscription counting = MarketWindow::ItemPurchased.Add([&](const auto&) { ++sales; });
    Own(0, 15);
    OpenMarket(MarketTab::Coins);
    // 15 gems are enough to open the question, but 14 are too few when Yes comes, so the purse has
    // to be checked again at that moment.
    Tap("BuySomeCoins");
    Own(0, 14);
    Tap("Yes");
    EXPECT_EQ(sales, 0);
    EXPECT_EQ(Gems(), 14);

    Own(0, 30);
    Tap("BuySomeCoins");
    // 30 gems would pay for the coins twice, so it isn't a lack of gems that keeps the second
    // click from buying.
    DoubleClick("Yes");
    EXPECT_EQ(sales, 1);
    EXPECT_EQ(Gold(), 330);

    // A price that was free yesterday.
    AvailableItemInfo offer{"Goods", "Eggs", 1, false, false, true};
    // The offer says that it is free, but the eggs aren't free now, so the sale is refused instead
    // of being made at either price.
    EXPECT_FALSE(Market().PurchaseItem(offer, {}, true));
    EXPECT_EQ(Gold(), 330);
}

TEST_F(MarketTown, OffersThatThisVersionDoesNotKnowAreLeftOut)
{
    Market().Unlock();
    AppInterface::DataManager->DoAction("MakeItemTemporarilyFreeAction", {{"category", "Goods"}, {"item", "Moon"}});
    // Begins after the action, so it catches what is logged from the opening of the window on. The
    // unknown offer has to be passed over without a word.
    const Logged errors;
    OpenMarket(MarketTab::Items);
    EXPECT_EQ(Shown<MarketWindow>()->itemCategoryParents[1]->Children().size(), 8u);
    EXPECT_TRUE(Market().TryGetMarketItem("com.tindlevark.gorm.gems40"));
    EXPECT_EQ(errors.Text(), "");
}

TEST_F(MarketTown, AStepOfTheStoryOpensItAndMakesAPresent)
{
    const Json step = Json::parse(R"({ "components": [ { "MakeMarketItemFree": { "pack": "@Store/Packs/Eggs" } },
                                                       { "HighlightShopItem": { "itemToHighlight": "@Items/Egg" } } ] })");
    Own(0, 0);
    // Nothing here has opened the market beforehand, so the components must do it. They run in the
    // order of the JSON: the first makes the eggs free, the second points at them. With an empty
    // purse, the purchase proves that the first one worked.
    for (const auto& action : Instantiate(TemplateReader::Read("Tests/Present", "Present", step)).Components())
        CallByName(*action, "Activate");
    game->Wait(1);
    Tap("BuyEggs");
    EXPECT_EQ(InPantry("Egg"), 2);
}

TEST_F(MarketTown, PointsAtAnOfferUntilItIsBought)
{
    const auto& eggs = Content::Asset<PurchasablePack>("Store/Packs/Eggs");
    Own(0, 0);
    Market().MakeItemFree(eggs);
    OpenMarket(MarketTab::Energy);
    // The window stands on the Energy tab, so pointing at the egg has to change the tab as well.
    // The Ref turns false once its object is destroyed, which shows below that the hand left with
    // the purchase.
    const Ref<SceneObject> pointer = Shown<MarketWindow>()->ShowPointerToItem(Kind("Egg"));
    EXPECT_TRUE(pointer);
    EXPECT_EQ(Tab(), int(MarketTab::Items));
    // While a hand already points at this offer, a second request makes no other and returns null.
    EXPECT_EQ(Shown<MarketWindow>()->ShowPointerToItem(eggs), nullptr);
    game->Wait(0.5f);
    Tap("BuyEggs");
    EXPECT_FALSE(pointer);
    EXPECT_EQ(InPantry("Egg"), 2);
    // The present was good for one pack; the next costs gold again.
    EXPECT_EQ(OfferOfToday("Goods", "Eggs").Cost().currencyCost, 20);

    Own(1000, 100);
    AvailableItemInfo last = Market().GetAvailableItems(*Shown<MarketWindow>()->itemCategories[1]).back();
    const int stock = last.amountRemaining;
    // The last tile is out of sight at first, so pointing at it has to bring it into view before
    // the tap can reach it.
    Shown<MarketWindow>()->ShowPointerToItem(*last.Item()->pack);
    Tap("Buy" + last.itemName);
    // last is a copy from before the sale and has to be updated to show the smaller stock.
    Market().UpdateOffer(last);
    EXPECT_EQ(last.amountRemaining, stock - 1) << "it lies below the edge";
}
