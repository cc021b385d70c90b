/*
 * Tests the rules by which the ground takes, refuses, shades and finds room for items, and how
 * paths and reachability follow from them. Most tests lay a small board, place items at known
 * cells and then ask the ground directly. Placing or destroying something changes what later calls
 * answer, so the order of the steps within a test matters. Shade and blocked ways both end in
 * items that report themselves as shaded.
 */
#include "items/Board.h"
#include "progression/compendium/CompendiumManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/UnlockArea.h"

#include <gmock/gmock.h>

using glm::ivec2;
using Action = GroundManager::Action;

namespace
{
class GroundTest : public Board
{
protected:
    std::optional<ivec2> FreeNear(ivec2 cell, ivec2 size = ivec2(1)) const
    {
        return Ground().GetFreePositionForItemNearPosition(cell, size, GroundType::Default);
    }
    UnlockArea& Land() const { return *level->Object().FindBelow<UnlockArea>(); }
};
}

TEST_F(GroundTest, RefusesWhatCantBePlaced)
{
    const auto record = Place("Twig", {1, 1}).ItemData();
    // The record is already on the board under its key, so adding it again must fail and leave the
    // count at 1.
    EXPECT_FALSE(Ground().AddItem(record, false, false));
    const auto outside = ItemData::Create(Kind("Twig").uniqueId, {8, 0}, false);
    EXPECT_FALSE(Ground().AddItem(outside, false, false));
    EXPECT_EQ(Count("Twig"), 1);
    EXPECT_TRUE(logged.Has("and name Twig but the key already exists"));
    EXPECT_TRUE(logged.Has("because out of bounds: (8, 0)"));
}

TEST_F(GroundTest, AFullBoardSaysSoAndFindsTheCellThatBecomesFree)
{
    Lay(3, 3);
    Fill("Cabin", 9);
    int announced = 0;
    const auto listening = GroundManager::ItemPlaced.Add([&](int) { ++announced; });
    EXPECT_FALSE(Ground().AddItem(Kind("Twig").uniqueId));
    // The listener is called although nothing could be placed, so hearing ItemPlaced is no proof
    // of success.
    EXPECT_EQ(announced, 1);
    EXPECT_FALSE(FreeNear({2, 2}));
    At({1, 1})->DestroySelf(true, false);
    // The search may start outside the board; from (9, -5) it still reaches the one cell that is
    // free.
    EXPECT_EQ(FreeNear({9, -5}), ivec2(1, 1));
}

TEST_F(GroundTest, NothingFallsBehindATreeWhileThereIsAnotherPlace)
{
    Lay(3, 2);
    Place("Tree", {1, 0});
    // Cell (1, 1) is empty but lies behind the tree at (1, 0), so the search passes it over. Once
    // the other cells are taken it is the last resort and is returned after all.
    EXPECT_EQ(FreeNear({1, 1}), ivec2(0, 0));
    for (const ivec2 cell : {ivec2(0, 0), ivec2(2, 0), ivec2(0, 1), ivec2(2, 1)})
        Place("Twig", cell);
    EXPECT_EQ(FreeNear({1, 1}), ivec2(1, 1));
}

TEST_F(GroundTest, AFootprintLeavesOthersAlone)
{
    BaseItemScript& twig = Place("Twig", {3, 3});
    BaseItemScript& stall = Place("Stall", {5, 5});
    // The stall has to leave its old cells before its grid point changes, because the footprint is
    // worked out from the current point.
    Ground().UpdateBaseItemNodes(stall, Action::REMOVE);
    stall.SetGridPoint({2, 2}, false);

    std::vector<Action> heard;
    const auto listening = GroundManager::StaticItemUpdated.Add([&](BaseItemScript&, Action a) { heard.push_back(a); });
    // The stall would cover (2, 2) to (3, 3), but the twig owns the last cell. ADD takes the other
    // three and returns false; REMOVE likewise leaves the twig's cell alone. Listeners hear both
    // actions despite the false results.
    EXPECT_FALSE(Ground().UpdateBaseItemNodes(stall, Action::ADD));
    EXPECT_EQ(At({3, 3}), &twig);
    for (const ivec2 cell : {ivec2(2, 2), ivec2(3, 2), ivec2(2, 3)})
        EXPECT_EQ(At(cell), &stall);
    EXPECT_FALSE(Ground().UpdateBaseItemNodes(stall, Action::REMOVE));
    EXPECT_EQ(At({3, 3}), &twig);
    EXPECT_EQ(heard, (std::vector{Action::ADD, Action::REMOVE}));
}

TEST_F(GroundTest, ADropFallsBackInAFixedOrder)
{
    BaseItemScript& twig = Place("Twig", {0, 0});
    // After the wanted cell come its eight neighbours, sorted by x and then by z, and then the
    // first cell of the next ring. This differs from SpiralGridPoints, which walks around the
    // ring.
    const ivec2 order[] = {{5, 5}, {4, 4}, {4, 5}, {4, 6}, {5, 4}, {5, 6}, {6, 4}, {6, 5}, {6, 6}, {3, 3}};
    for (const ivec2 cell : order)
    {
        EXPECT_EQ(Ground().GetDroppablePointNearPoint({5, 5}, twig), cell);
        // The boulder closes the cell just returned, which forces the next round on to the next
        // candidate.
        Place("Boulder", cell);
    }
}

TEST_F(GroundTest, OnlyWhoPutsSomethingBehindATreeFindsItThere)
{
    BaseItemScript& twig = Place("Twig", {0, 0});
    Place("Boulder", {5, 5});
    Place("Tree", {4, 3});
    // With (5, 5) taken, (4, 4) would be the first fallback, but the tree at (4, 3) hides it, so
    // (4, 5) follows. Asking for (4, 4) itself is a deliberate choice and is granted.
    EXPECT_EQ(Ground().GetDroppablePointNearPoint({5, 5}, twig), ivec2(4, 5));
    EXPECT_EQ(Ground().GetDroppablePointNearPoint({4, 4}, twig), ivec2(4, 4));
}

TEST_F(GroundTest, SmallThingsStepAsideWhileThereIsRoom)
{
    Lay(2, 1);
    Place("Twig", {0, 0});
    const auto fits = [&](bool canDisplace) {
        return Ground().IsPositionPlacable({0, 0}, ivec2(1), -1, canDisplace, GroundType::Default, -1);
    };
    EXPECT_FALSE(fits(false));
    // The twig can be pushed aside only because (1, 0) is still free. The boulder takes that cell,
    // and the same question then fails.
    EXPECT_TRUE(fits(true));
    Place("Boulder", {1, 0});
    EXPECT_FALSE(fits(true));
}

TEST_F(GroundTest, AReservedAreaTakesOneKind)
{
    Land().onlyAllowedItem = &Kind("Twig");
    const auto fits = [&](int id) {
        return Ground().IsPositionPlacable({0, 0}, ivec2(1), -1, false, GroundType::Default, id);
    };
    EXPECT_TRUE(fits(Kind("Twig").uniqueId));
    EXPECT_FALSE(fits(Kind("Pebble").uniqueId));
    // Without a definite kind, given as -1, the reservation does not refuse.
    EXPECT_TRUE(fits(-1));
}

TEST_F(GroundTest, ShadeCountsItsSources)
{
    // Two calls add shade and one takes it away, which leaves one source, so the cell stays shaded
    // and covered. The second UnShadeNode brings the count to zero.
    Ground().ShadeNode({1, 1}, true);
    Ground().ShadeNode({1, 1}, false);
    Ground().UnShadeNode({1, 1}, false);
    EXPECT_TRUE(Ground().IsAreaShaded({1, 1}));
    EXPECT_TRUE(Ground().IsAreaCovered({1, 1}));
    EXPECT_FALSE(Ground().IsPositionInteractable({1, 1}));
    Ground().UnShadeNode({1, 1}, true);
    EXPECT_TRUE(Ground().IsPositionInteractable({1, 1}));
    Ground().ShadeNode({-1, 99}, true); // nobody's cell
    EXPECT_FALSE(Ground().IsAreaShaded({-1, 99}));
}

TEST_F(GroundTest, WhereTheShadeLiftsThereIsRoomAgain)
{
    Lay(2, 1);
    Place("Twig", {0, 0});
    // The choice is random, but this board offers one candidate at most, so the result is certain.
    const auto room = [&] { return Ground().GetRandomFreeGridPointForItem(ivec2(1), GroundType::Default, -1); };
    Ground().ShadeNode({1, 0}, true);
    EXPECT_EQ(room(), std::nullopt);
    Ground().UnShadeNode({1, 0}, true);
    EXPECT_EQ(room(), ivec2(1, 0));
}

TEST_F(GroundTest, ABuildingClosesTheWayUntilItGoes)
{
    Lay(5, 3);
    for (const int z : {0, 1, 2})
        Place("Boulder", {2, z});
    BaseItemScript& twig = Place("Log", {4, 1});
    // The boulders form a wall at x = 2. A blocked cell next to open land counts as reachable
    // itself, but nothing behind it does; that is why a path may end on a boulder yet not cross
    // it.
    EXPECT_TRUE(Ground().ReachableNodes().Contains({2, 1}));
    EXPECT_FALSE(Ground().ReachableNodes().Contains({3, 1}));
    EXPECT_TRUE(twig.IsItemShaded());
    EXPECT_THAT(Ground().FindPath({0, 0}, {2, 0}), testing::ElementsAre(ivec2(0, 0), ivec2(1, 0), ivec2(2, 0)));
    EXPECT_THAT(Ground().FindPath({0, 0}, {4, 0}), testing::IsEmpty());
    // A path contains both its ends, so going nowhere gives one cell, and going from x = 0 to 4
    // gives five.
    EXPECT_THAT(Ground().FindPath({1, 1}, {1, 1}), testing::ElementsAre(ivec2(1, 1)));

    At({2, 1})->DestroySelf(true, false);
    EXPECT_FALSE(twig.IsItemShaded());
    EXPECT_THAT(Ground().FindPath({0, 1}, {4, 1}), testing::SizeIs(5));
}

TEST_F(GroundTest, WhoHearsOfADiscoveryMayChangeTheBoard)
{
    Lay(5, 1);
    Place("Boulder", {2, 0});
    auto hidden = ItemData::Create(Kind("Cabin").uniqueId, {4, 0}, false);
    Ground().AddItem(hidden, false, true);
    CompendiumManager& compendium = *AppInterface::CompendiumManager;
    EXPECT_FALSE(compendium.IsItemUnlocked(Kind("Cabin").uniqueId));

    const auto listening = compendium.ItemDiscovered.Add(
        [&](int id)
        {
            // The listener changes the board while the ground is still handling the boulder's
            // removal. The check on the id keeps other discoveries from placing more trees.
            if (id == Kind("Cabin").uniqueId)
                Place("Tree", {3, 0}); // closes the way again
        });
    At({2, 0})->DestroySelf(true, false);
    EXPECT_TRUE(compendium.IsItemUnlocked(Kind("Cabin").uniqueId));
    // The final state must reflect the tree: the cabin is shaded again, yet its discovery is kept.
    EXPECT_FALSE(Ground().ReachableNodes().Contains({4, 0}));
    EXPECT_TRUE(At({4, 0})->IsItemShaded());
}

TEST_F(GroundTest, TheHintShowsThreeOfAKindThatCanBeReached)
{
    Lay(6, 2);
    Fill("Cabin", 3); // the end of its chain
    for (const int x : {3, 4, 5})
        Place("Twig", {x, 1});
    EXPECT_THAT(Ground().FindMergeableItems(true), testing::SizeIs(3));
    Ground().ShadeNode({4, 1}, false);
    // One twig in the shade leaves two, too few for a hint. The empty result also shows that the
    // three cabins are not offered in their place.
    EXPECT_THAT(Ground().FindMergeableItems(true), testing::IsEmpty());
    EXPECT_THAT(Ground().FindMergeableItems(false), testing::SizeIs(3));
}
