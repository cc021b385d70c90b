/*
 * Drags items about and checks what merges, where the result and the leftovers stand, and what
 * happens to items without a place. Drop() covers a whole drag in one call, while tests that need
 * something to happen in the middle call OnItemDragStart(), OnItemDrag() and OnItemDragStop() in
 * that order. Cells are given as x and y, but the drag takes a point in the world, with the second
 * cell axis as its z.
 */
#include "items/Board.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/economy/PlayerLevelManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

using Merge = Board;

TEST_F(Merge, EveryThreeBecomeOneAndTheRestStays)
{
    struct
    {
        // Each full three gives one result and the remainder stays: five give one tomato and two
        // sprouts, six give two tomatoes.
        int dropped, results, left;
    } const cases[] = {{2, 0, 2}, {3, 1, 0}, {4, 1, 1}, {5, 1, 2}, {6, 2, 0}};
    for (auto [dropped, results, left] : cases)
    {
        SCOPED_TRACE(dropped);
        Lay(8, 8);
        // All but one are laid out beforehand; the last one is dropped beside them and sets off
        // the merge.
        Fill("TomatoSprout", dropped - 1);
        Drop(Place("TomatoSprout", {4, 4}), {0, 1});
        EXPECT_EQ(Count("Tomato"), results);
        EXPECT_EQ(Count("TomatoSprout"), left);
    }
    // One point for each tomato over all the cases: 0 + 1 + 1 + 1 + 2 = 5.
    EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentExperience(), 5);
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(Merge, TheResultStandsWhereTheItemWasDroppedAndTheLastFoundIsLeftOver)
{
    Place("Twig", {0, 2});
    Place("Twig", {1, 1});
    // Four twigs meet, but three are enough. This one is found last, so the very same object has
    // to stay where it is.
    BaseItemScript& last = Place("Twig", {0, 0});
    Drop(Place("Twig", {5, 5}), {0, 1});
    ASSERT_TRUE(At({0, 1}));
    EXPECT_EQ(At({0, 1})->Name(), "Log");
    EXPECT_EQ(At({0, 0}), &last);
    EXPECT_EQ(Ground().ItemInstances().size(), 2u);
}

TEST_F(Merge, OnlyTheDropCellLooksAroundCorners)
{
    // The two touch the drop cell at its corners.
    Place("Twig", {1, 1});
    Place("Twig", {3, 3});
    Drop(Place("Twig", {7, 7}), {2, 2});
    EXPECT_EQ(Count("Log"), 1);

    // The second one touches only the first one's corner.
    Lay(8, 8);
    Place("Twig", {1, 1});
    Place("Twig", {2, 2});
    // From the drop cell, {1, 1} is reached over a side, but {2, 2} touches {1, 1} just at a
    // corner. The search finds two twigs, one short of a merge.
    Drop(Place("Twig", {7, 7}), {0, 1});
    EXPECT_EQ(Count("Log"), 0);
    EXPECT_EQ(Count("Twig"), 3);
}

TEST_F(Merge, WhatFindsNoPlaceWaitsInTheBubble)
{
    Lay(2, 1);
    BaseItemScript& twig = Place("Twig", {0, 0});
    Place("Pebble", {1, 0});
    // Lifting the twig frees its cell, so the pebble below can take it and the ground is full when
    // the twig is let go.
    twig.OnItemDragStart();
    Place("Pebble", {0, 0}); // takes its place meanwhile
    twig.OnItemDragStop();
    EXPECT_EQ(Count("Twig"), 0);
    EXPECT_EQ(InBubble(), 1);

    level->overflowBubble->PlaceItems();
    EXPECT_EQ(InBubble(), 1);
    At({1, 0})->DestroySelf(true, false);
    level->overflowBubble->PlaceItems();
    EXPECT_EQ(InBubble(), 0);
    EXPECT_EQ(At({1, 0})->Name(), "Twig");
}

TEST_F(Merge, AMergedProducerGivesWhatItHolds)
{
    Kind("Nest").nextMergeItem = &Kind("Cabin"); // no real producer goes further
    for (const int x : {0, 1, 2})
        Place("Nest", {x, 0});
    // The nest lands next to {1, 0} and reaches {0, 0} through it. Three nests with two charges
    // each give the six eggs.
    Drop(*At({2, 0}), {1, 1});
    EXPECT_EQ(Count("Cabin"), 1);
    EXPECT_EQ(Count("Egg"), 6);
}

TEST_F(Merge, AnItemCanEndWhileItIsHeldBesideTheGrid)
{
    const Logged errors(LogLevel::Error);
    BaseItemScript& bolt = Place("Bolt", {0, 0});
    bolt.OnItemDragStart();
    // The item is now off the grid and holds no cell there, and destroying it must cope with that
    // without an error.
    bolt.OnItemDrag({-4, 0, 0});
    bolt.DestroySelf(true, false);
    EXPECT_EQ(Count("Bolt"), 0);
    EXPECT_EQ(errors.Text(), "");
}

TEST_F(Merge, PartnersLeanTowardsTheDraggedItemAndComeBack)
{
    BaseItemScript& partner = Place("Twig", {0, 0});
    Place("Twig", {0, 1});
    BaseItemScript& dragged = Place("Twig", {5, 5});
    const auto lean = [&] { return partner.Renderer()->RenderQuadsContainer->Position().x; };

    dragged.OnItemDragStart();
    // A quarter of a second in small frames gives the partner time to ease to its full lean of
    // 0.25 towards the dragged twig.
    for (int i = 0; i < 5; ++i)
    {
        dragged.OnItemDrag({1, 0, 0});
        Pass(0.05f);
    }
    EXPECT_NEAR(lean(), 0.25f, 0.01f);
    dragged.OnItemDrag({5, 0, 5});
    // No frame has passed since the twig was moved away, so the partner is set back at once and
    // does not ease back.
    EXPECT_EQ(lean(), 0);
    dragged.OnItemDragStop();
    EXPECT_EQ(Count("Twig"), 3);
}

TEST_F(Merge, WhatIsInTheWayStepsAside)
{
    BaseItemScript& other = Place("Pebble", {2, 2});
    BaseItemScript& dragged = Place("Twig", {5, 5});
    Drop(dragged, {2, 2});
    EXPECT_EQ(At({2, 2}), &dragged);
    EXPECT_EQ(At(other.GetGridPoint()), &other);
    // The record has to follow the pebble too, or a save would put it back under the twig.
    EXPECT_EQ(other.ItemData()->Position(), other.GetGridPoint());
}

TEST_F(Merge, AnItemDroppedOutsideComesBackToTheNearestPlace)
{
    BaseItemScript& item = Place("Twig", {2, 2});
    Drop(item, {20, 2});
    EXPECT_EQ(At(item.GetGridPoint()), &item);
    EXPECT_TRUE(Ground().nodeBounds.Contains(item.GetGridPoint()));
}
