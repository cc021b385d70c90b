/*
 * Tries small item behaviours on a bare board. A component is added to a placed item, an instance
 * or a kind, then simulated time passes or pieces are moved, and what lies on the board is
 * counted. Pass drives the delays, so its place between two checks matters. What is set through
 * Kind changes the shared definition and is therefore set before the pieces that rely on it are
 * placed.
 */
#include "engine/content/TemplateReader.h"
#include "engine/view/Picture.h"
#include "frame/save/PersistenceManager.h"
#include "items/Board.h"
#include "items/kinds/ConsumeOnMerge.h"
#include "items/kinds/ItemOutputMachine.h"
#include "items/kinds/ReplaceIfLastItemDiscovered.h"
#include "items/storage/ItemTransportManager.h"
#include "world/GroundManager.h"
#include "world/legacy/BaseItemEnergyBarUIScript.h"

using SmallKindTest = Board;

TEST_F(SmallKindTest, AMachineWaitsForRoomAndGoesWhenItIsEmpty)
{
    // The Door takes one of five cells, so four of the five outputs fit. The purse would be due
    // after 0.6 + 4 * 0.3 = 1.8 s; at 3.5 s only the lack of room holds it back.
    Lay(5, 1);
    auto& machine = Place("Door", {0, 0}).Object().Add<ItemOutputMachine>();
    machine.outputItems = {&Kind("Shrimp"), &Kind("Shrimp"), &Kind("Log"), &Kind("Crab"), &Kind("CoinPurse")};
    machine.initialDelay = 0.6f;
    machine.perItemDelay = 0.3f;
    machine.destroyOnFinish = true;
    Pass(0.5f);
    EXPECT_EQ(Everything(), 1);
    Pass(3);
    EXPECT_EQ(Count("Shrimp"), 2);
    EXPECT_EQ(Count("CoinPurse"), 0);
    At({4, 0})->DestroySelf(true, false);
    Pass(0.5f);
    EXPECT_EQ(Count("CoinPurse"), 1);
    EXPECT_EQ(Count("Door"), 0);
}

TEST_F(SmallKindTest, AnItemGivesWayWhenTheEndOfItsChainIsDiscovered)
{
    Place("Twig", {1, 1}).Object().Add<ReplaceIfLastItemDiscovered>().replaceWith = &Kind("Coin");
    Pass(0.1f);
    Place("Door", {4, 4});
    EXPECT_EQ(At({1, 1})->Name(), "Twig");
    Place("Cabin", {5, 5});
    EXPECT_EQ(At({1, 1})->Name(), "Coin");
}

TEST_F(SmallKindTest, TheEndOfAChainCanBeMergedForItsPayout)
{
    auto& payout = Kind("Cabin").Object().Add<ConsumeOnMerge>();
    payout.goldOnConsume = 30;
    payout.itemsOnConsume = {&Kind("Twig")};
    Fill("Cabin", 3);
    BaseItemScript& fourth = Place("Cabin", {5, 5});
    const int gold = AppInterface::CurrencyManager->goldAmount();
    Drop(fourth, {3, 0});
    // Four cabins less the three that merge leave one, and the payout comes once for the merge,
    // not once per cabin.
    EXPECT_EQ(Count("Cabin"), 1);
    EXPECT_EQ(Count("Twig"), 1);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 30);
}

TEST_F(SmallKindTest, TheBarBehindFollowsFromWhereItWas)
{
    constexpr const char* file = R"({
      "components": [{ "BaseItemEnergyBarUIScript": {
        "ProgressContainer": "@.", "ProgressFiller": "@./Front", "BurnInFiller": "@./Behind", "shouldChangeColor": true } }],
      "children": { "Front": { "components": ["Picture"] }, "Behind": { "components": ["Picture"] } } })";
    auto& bar =
        *Instantiate(TemplateReader::Read("Tests/Bar", "Bar", Json::parse(file)), &Place("Tree", {1, 1}).Object())
             .Find<BaseItemEnergyBarUIScript>();
    bar.SetProgress(0.8f);
    EXPECT_EQ(bar.ProgressFiller->tint, (Color{0, 1, 0}));
    Pass(0.1f);
    bar.SetProgress(0.5f);
    EXPECT_EQ(bar.ProgressFiller->tint, (Color{1, 1, 0}));
    Pass(0.1f);
    // The filler behind still has the full width it began with, although the bar has already
    // dropped twice.
    EXPECT_FLOAT_EQ(bar.BurnInFiller->squash.x, 1);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(bar.BurnInFiller->squash.x, 0.5f);
}

TEST_F(SmallKindTest, WhatWaitsForADiscoveryIsHiddenForTheWholeVisit)
{
    const SceneObject& sign = TemplateReader::Read(
        "Tests/Sign", "Sign",
        Json::parse(
            R"({ "components": [{ "SetInacativeIfNotDiscovered": { "requiredDiscoveredItem": "@Items/Door" } }] })"));
    // Both signs come from one template and differ only in whether the Door was discovered before
    // they appeared.
    const SceneObject& early = Instantiate(sign);
    Pass(0.1f);
    Place("Door", {1, 1});
    const SceneObject& late = Instantiate(sign);
    Pass(0.1f);
    EXPECT_FALSE(early.IsActive());
    EXPECT_TRUE(late.IsActive());
}

TEST_F(SmallKindTest, AssistantsGetOffFirstAndWhatFindsNoCellWaitsInTheBubble)
{
    ItemTransportManager& load = *AppInterface::ItemTransportManager;
    Kind("Hen").isSousGorm = true;
    Lay(2, 1);
    // All three use the same cell, which works because storing a piece takes it off the board.
    for (const char* name : {"Twig", "Hen", "Door"})
        load.StoreItem(Place(name, {0, 0}));
    load.LoadImmediateItems();
    EXPECT_EQ(Count("Hen"), 1);
    EXPECT_EQ(Everything(), 1);
    load.LoadItems();
    EXPECT_EQ(Count("Twig"), 1);
    // Hen and Twig fill both cells, so the Door is left for the bubble.
    EXPECT_EQ(InBubble(), 1);
    EXPECT_TRUE(load.StoredItems().empty());
}

