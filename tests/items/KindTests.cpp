/*
 * Plays producers, chests, obstacles, the pantry and the overflow bubble on a small board, and
 * checks what lands on the ground, in the purse and in storage. A test lays the ground, places
 * items by kind name, drives one component, then compares counts of items and the totals of the
 * managers. Ground size is often the real input, since a harvest, a chest or the bubble can put
 * out just what finds a free cell. Several tests go through Return() in the middle, and then look
 * items up by cell again instead of keeping their references.
 */
#include "engine/content/Content.h"
#include "engine/core/Hms.h"
#include "engine/view/Picture.h"
#include "items/Board.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Storable.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

// ---- Producers

using Producer = Board;

TEST_F(Producer, ChargesGrowUpToTheLimitAlsoWhileNobodyPlays)
{
    Harvestable& nest = *Place("Nest", {0, 0}).Find<Harvestable>();
    nest.chargesPerProductionCycle = 2;
    // A new nest already holds charges, so it is emptied first and the growth is measured from
    // zero.
    nest.TryToCollect();
    EXPECT_EQ(nest.ChargesReadyToCollect(), 0);
    // The conversion to int cuts off a fraction of a second, and the extra second makes up for it,
    // so exactly one cycle has ended.
    Wait(int(nest.ProductionTimeSpan().TotalSeconds()) + 1);
    EXPECT_EQ(nest.ChargesReadyToCollect(), 2);
    // Long enough for many cycles at two charges each, so an uncapped count would end far above
    // maxCharges.
    Wait(60'000);
    EXPECT_EQ(nest.ChargesReadyToCollect(), nest.maxCharges);
}

TEST_F(Producer, GivesWhatFitsAndKeepsTheRest)
{
    // Two cells, one of them under the nest, leave room for a single egg. The nest starts with two
    // charges: one becomes the egg, the other has to stay in the nest.
    Lay(2, 1);
    Harvestable& nest = *Place("Nest", {0, 0}).Find<Harvestable>();
    nest.tapGoldProduction = 5;
    const int gold = AppInterface::CurrencyManager->goldAmount();
    EXPECT_TRUE(nest.TryToCollect());
    EXPECT_EQ(Count("Egg"), 1);
    EXPECT_EQ(nest.ChargesReadyToCollect(), 1);
    // The gold for the tap is paid although part of the harvest stayed behind.
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 5);
}

TEST_F(Producer, PaidHasteGivesTheChargeAtOnce)
{
    Harvestable& nest = *Place("Nest", {0, 0}).Find<Harvestable>();
    nest.TryToCollect();
    // The first harvest gave two eggs; finishing the cycle adds the third without another call of
    // TryToCollect().
    nest.CompleteNow();
    EXPECT_EQ(Count("Egg"), 3);
}

TEST_F(Producer, GivesNoEndlessStreamForFree)
{
    // A production time within the free expedite time could be finished at no cost again and
    // again. The comparison is strict, so a time equal to the free one fails too, and the path
    // names the item at fault.
    for (const std::string& path : Content::List("Items"))
        if (const auto* producer = Content::Template(path).Find<Harvestable>())
            EXPECT_GT(FromHMS(producer->productionTimeHMS), AppInterface::CurrencyManager->FreeExpediteTime()) << path;
}

TEST_F(Producer, ALimitedOneLeavesAfterItsLastCharge)
{
    // The second pass leaves and returns between the last charge and the removal, so a removal
    // that is still pending must survive that.
    for (const bool isReloaded : {false, true})
    {
        Lay(8, 8);
        Harvestable& nest = *Place("Nest", {0, 0}).Find<Harvestable>();
        nest.hasLimitedCharges = true;
        // The limit equals the two charges of a new nest, so a single harvest uses it up.
        nest.totalChargesLimit = 2;
        nest.maxChargesFinishedEffectTemplate = &Kind("Egg").Object();
        nest.maxChargesFinishedEffectDelaySeconds = 1;
        nest.TryToCollect();
        // The nest still stands here, because its removal waits for the one second set above.
        EXPECT_EQ(Count("Nest"), 1);
        if (isReloaded)
        {
            // The limits above were set on the placed nest alone. They are set on the kind as
            // well, so that the nest made on return is a limited one too.
            Kind("Nest").Find<Harvestable>()->hasLimitedCharges = true;
            Kind("Nest").Find<Harvestable>()->totalChargesLimit = 2;
            Return();
        }
        Pass(1.2f);
        EXPECT_EQ(Count("Nest"), 0) << isReloaded;
        // These are the two harvested eggs; the egg used as the finishing effect does not count as
        // an item on the board.
        EXPECT_EQ(Count("Egg"), 2);
    }
    EXPECT_EQ(logged.Text(), "");
}

// ---- Chests and obstacles

using Opened = Board;

TEST_F(Opened, SaysWhyNot)
{
    // The tree takes one of three cells. With two cells free, the four drops come out one space
    // short.
    Lay(3, 1);
    Consumable& tree = *Place("Tree", {2, 0}).Find<Consumable>();
    tree.SetItemsToDrop({&Kind("Twig"), &Kind("Twig"), &Kind("Twig"), &Kind("FlowerPot")});
    std::string reason, text;
    const auto why = [&]
    {
        // Both strings are emptied before each call, so that a text from an earlier refusal cannot
        // pass for the present one.
        reason = text = {};
        return tree.CanConsume(&reason, &text) ? "" : text;
    };
    EXPECT_EQ(why(), "Not enough room! Free up 1 more spaces.");
    // A single twig fits, which removes the first obstacle and lets the next checks speak for
    // themselves.
    tree.SetItemsToDrop({&Kind("Twig")});
    EXPECT_EQ(why(), "");
    tree.SetCountdown(30);
    EXPECT_EQ(why(), "Wait 30.0 more seconds.");
    tree.SetCountdown(0);
    EXPECT_EQ(why(), "");
    // Leaves one unit of energy, less than the tree costs.
    AppInterface::EnergyManager->ConsumeEnergy(AppInterface::EnergyManager->CurrentEnergy() - 1);
    EXPECT_EQ(why(), "Insufficient energy to clear.");
}

TEST_F(Opened, AnObstacleTakesSeveralUsesAndLosesNoDropOnTheWay)
{
    // One free cell beside the tree: each stage drops two things, so one of them always has to
    // wait for a second Collect().
    Lay(2, 1);
    Place("Tree", {1, 0});
    // Finds the tree by its cell on each call, so that no reference is carried over Return().
    const auto tree = [&]() -> Consumable& {
        return *At({1, 0})->Find<Consumable>();
    };
    tree().Collect();
    EXPECT_EQ(tree().UsesSoFar(), 0); // the second twig found no place
    Return();
    // Makes room for the twig that is still owed. The next Collect() puts it out, and with that
    // the first use is complete and counted.
    At({0, 0})->DestroySelf(true, false);
    tree().Collect();
    EXPECT_EQ(tree().UsesSoFar(), 1);
    EXPECT_EQ(Count("Twig"), 1);

    At({0, 0})->DestroySelf(true, false);
    tree().Collect(); // the next stage: a twig and a log
    Return();
    At({0, 0})->DestroySelf(true, false);
    tree().Collect();
    EXPECT_EQ(Count("Tree"), 0);
    EXPECT_EQ(Count("Log"), 1);
}

TEST_F(Opened, WhatIsPaidForIsOpenedAlsoWhenTheGameEndsInTheMiddle)
{
    const auto tree = [&]() -> Consumable& {
        return *At({3, 3})->Find<Consumable>();
    };
    // The animation keeps the use unfinished while the taps and the return below happen.
    Place("Tree", {3, 3}).Find<Consumable>()->useConsumeAnimation = true; // so that it takes its time
    const int energy = AppInterface::EnergyManager->CurrentEnergy(), price = tree().energyToConsume;
    // The first tap asks and the second one pays and starts the use. The third must neither pay
    // again nor start another.
    tree().DidTapItemUi();
    tree().DidTapItemUi();
    tree().DidTapItemUi(); // an impatient one
    Return();
    // The use was paid for but did not finish before the return, so it is not counted yet. The
    // next tap completes it without a new question or payment.
    EXPECT_EQ(tree().UsesSoFar(), 0);
    tree().DidTapItemUi();
    EXPECT_EQ(tree().UsesSoFar(), 1);
    tree().DidTapItemUi(); // asks for the next one
    EXPECT_EQ(tree().UsesSoFar(), 1);
    // One price in all: neither the impatient tap nor the one that finished the use after the
    // return took energy.
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), energy - price);
}

TEST_F(Opened, AChestPaysOnceAlsoWhenItsItemsDoNotFit)
{
    // The chest fills the whole ground, so its twig can never come out and the chest has to stay.
    Lay(1, 1);
    Consumable& chest = *Place("CoinPurse", {0, 0}).Find<Consumable>();
    chest.SetItemsToDrop({&Kind("Twig")});
    const int gold = AppInterface::CurrencyManager->goldAmount();
    chest.Collect();
    chest.Collect();
    // The purse gives its 12 gold on the first Collect(); the second one finds the twig still
    // stuck and must not pay another 12.
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 12);
    EXPECT_EQ(Count("CoinPurse"), 1);
}

TEST_F(Opened, ABarrelShowsWhatItHolds)
{
    Place("Barrel", {0, 0}).Find<Consumable>()->SetItemsToDrop({&Kind("Crab"), &Kind("Crab")});
    // The first round looks at the barrel as it was filled, the second at the one restored by
    // Return().
    for (int visit = 0; visit < 2; ++visit)
    {
        const auto pictures = At({0, 0})->Object().FindAllBelow<Picture>();
        EXPECT_TRUE(std::ranges::any_of(pictures,
                                        [](const Picture* picture) { return picture->sprite == Kind("Crab").Icon(); }));
        Return();
    }
}

// ---- The pantry

using Pantry = Board;

TEST_F(Pantry, TakesWhatIsTappedOnceAndOnlyWhileThereIsRoom)
{
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    BaseItemScript& tomato = Place("Tomato", {0, 0});
    Storable& storable = *tomato.Find<Storable>();
    storable.DidTapItemUi();
    // No time passes between the two taps, so the second reaches an item that is already stored
    // and must not store it twice.
    storable.DidTapItemUi();
    EXPECT_EQ(pantry.GetCountOfItem(tomato.uniqueId), 1);
    EXPECT_EQ(Count("Tomato"), 0);

    const ItemStorageCategoryLimit& limit = *tomato.storageCategory->limit;
    // Pancakes count against the same limit as tomatoes. Adding exactly the space that is left
    // brings it to zero, while a flower pot falls under another limit and still fits.
    pantry.AddItemID(Kind("Pancakes").uniqueId, pantry.GetEmptySpaceForCategory(limit)); // shares the limit
    EXPECT_EQ(pantry.GetEmptySpaceForCategory(limit), 0);
    EXPECT_FALSE(pantry.HasRoomFor(tomato));
    EXPECT_TRUE(pantry.HasRoomFor(Kind("FlowerPot")));
    Place("Tomato", {1, 0}).Find<Storable>()->DidTapItemUi();
    EXPECT_EQ(Count("Tomato"), 1);
}

TEST_F(Pantry, GivesOnlyWhatItHas)
{
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    std::vector<std::pair<int, int>> removed;
    // Notes each removal that is announced, so the test sees both a refused request that reports
    // something and a real one that stays silent.
    pantry.ItemRemoved.Add(&pantry, [&](int id, int count) { removed.emplace_back(id, count); });
    const int egg = Kind("Egg").uniqueId;
    pantry.AddItemID(egg, 2);
    // Two eggs against a request for three: it is refused as a whole, and the two stay.
    EXPECT_FALSE(pantry.RemoveItemID(egg, 3));
    EXPECT_FALSE(pantry.RemoveItemID(Kind("Milk").uniqueId, 1));
    EXPECT_TRUE(removed.empty());
    EXPECT_TRUE(pantry.RemoveItemID(egg, 1));
    pantry.Clear();
    // One egg went by request and the last one by Clear(), which announces what it takes as well.
    EXPECT_EQ(removed, (std::vector<std::pair<int, int>>{{egg, 1}, {egg, 1}}));
    EXPECT_EQ(pantry.TotalItemsStored(), 0);
}

// ---- The overflow bubble

using Bubble = Board;

TEST_F(Bubble, PutsOutWhatFitsAndPacksEqualThingsTogether)
{
    struct
    {
        // Things come out newest first: the nest, then the twigs, then the log. Three twigs share
        // one barrel, so with two free cells the bubble goes from five things to 5 - 1 - 3 = 1,
        // the log.
        int freeCells, left;
        std::vector<std::string> placed;
    } const cases[] = {{0, 5, {}}, {1, 4, {"Nest"}}, {2, 1, {"Nest", "Barrel"}}, {4, 0, {"Nest", "Barrel", "Log"}}};
    for (const auto& [freeCells, left, placed] : cases)
    {
        SCOPED_TRACE(freeCells);
        // One cell more than needed, covered by the boulder, so that the case without free cells
        // still has a ground.
        Lay(freeCells + 1, 1);
        Place("Boulder", {freeCells, 0});
        for (const char* name : {"Twig", "Log", "Twig", "Twig"})
            level->AddItemToOverflow(ItemData::Create(Kind(name).uniqueId, {0, 0}, false));
        const auto nest = ItemData::Create(Kind("Nest").uniqueId, {0, 0}, false);
        // States that are present but null must not keep the nest from being placed.
        nest->componentData["BaseItemRendererScript"] = nest->componentData["Harvestable"] = nullptr;
        level->AddItemToOverflow(nest);

        level->overflowBubble->PlaceItems();
        EXPECT_EQ(InBubble(), left);
        for (const std::string& name : placed)
            EXPECT_EQ(Count(name), 1) << name;
    }
}

TEST_F(Bubble, AHalfEmptiedChestKeepsItsContents)
{
    BaseItemScript& chest = Place("WoodenChest", {0, 0});
    // Replaces whatever the chest holds by a single gem, so that newly rolled contents would be
    // noticed.
    chest.Find<Consumable>()->SetItemsToDrop({&Kind("Gem")});
    // The bubble gets the record before the chest is destroyed, and the chest that comes back must
    // be built from it.
    level->AddItemToOverflow(chest.ItemData());
    chest.DestroySelf(false, false);
    level->overflowBubble->PlaceItems();
    const BaseItemScript* back = Ground().GetItemsWithId(Kind("WoodenChest").uniqueId).at(0);
    ASSERT_EQ(back->Find<Consumable>()->itemsOnConsume.size(), 1u);
    EXPECT_EQ(back->Find<Consumable>()->itemsOnConsume[0]->Name(), "Gem");
}
