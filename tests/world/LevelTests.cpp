/*
 * Runs checks over the levels as they are laid out: where items stand, whether the clouds can be
 * cleared, and what a later visit brings back. EnterAnew starts a level as a first visit, whereas
 * NotifyExit followed by Enter returns to what was left there. The helpers clear clouds and
 * collect the items below a named one, and the tests compare such counts before and after a
 * change.
 */
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Decoration.h"
#include "items/model/ItemFactory.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/ShippedLevel.h"
#include "world/land/AreaBlocker.h"
#include "world/land/TapToClear.h"

#include <gmock/gmock.h>

namespace
{
class LevelTest : public ShippedLevel
{
protected:
    std::size_t ClearAllClouds()
    {
        std::size_t cleared = 0;
        // Clearing one cloud can activate others, so the search repeats until a round clears
        // nothing. The exchange lowers the flag before each round. The loop ends only because a
        // destroyed cloud no longer passes the check for enabled and active.
        for (bool isGoing = true; std::exchange(isGoing, false);)
            for (TapToClear* cloud : level->Object().FindAllBelow<TapToClear>(false))
                if (cloud->IsEnabled() && cloud->Object().IsActive())
                {
                    cloud->DestroySelf();
                    ++cleared;
                    isGoing = true;
                }
        return cleared;
    }

    TapToClear& Cloud(const std::string& name)
    {
        const auto clouds = level->Object().FindAllBelow<TapToClear>();
        // The result of the search is dereferenced unchecked, so the name has to exist in the
        // level.
        return **std::ranges::find(clouds, name, &TapToClear::Name);
    }
    std::vector<BaseItemScript*> ItemsUnder(const std::string& cloud)
    {
        std::vector<BaseItemScript*> items;
        for (const AreaBlocker* blocker : Cloud(cloud).Object().FindAllBelow<AreaBlocker>())
            for (const glm::ivec2 cell : blocker->BlockedArea())
                if (BaseItemScript* item = At(cell); item && item->GetGridPoint() == cell)
                    items.push_back(item);
        return items;
    }
};
}

TEST_F(LevelTest, EveryItemStandsAloneOnLandThatItAccepts)
{
    for (SceneManifestEntry* entry : SceneManifest::Instance().entries)
    {
        EnterAnew(*entry);
        // A level that loaded empty would pass the loops below without a single check.
        EXPECT_GT(GameLevel::ItemCount(), 30);
        for (const auto& [id, item] : Ground().ItemInstances())
            for (const glm::ivec2 cell : item->GetGridRect())
            {
                SCOPED_TRACE(fmt::format("{} at {}, {} in {}", item->Name(), cell.x, cell.y, entry->Name()));
                // Where two footprints overlap, the cell can name only one of the items, so the
                // other one fails here.
                EXPECT_EQ(At(cell), item);
                EXPECT_TRUE(Ground().IsAreaValid(cell));
                EXPECT_TRUE(GroundTypeUtils::Intersects(Ground().GetGroundType(cell), item->placeableGroundTypes));
            }
    }
}

TEST_F(LevelTest, CloudsOpenTheWholeLevel)
{
    for (SceneManifestEntry* entry : SceneManifest::Instance().entries)
    {
        EnterAnew(*entry);
        const int free = Ground().GetNumFreeSpaces();
        // This counts inactive clouds too. If it equals the number cleared, no cloud was left
        // waiting for something that did not happen.
        const std::size_t clouds = level->Object().FindAllBelow<TapToClear>(false).size();
        EXPECT_EQ(ClearAllClouds(), clouds) << entry->Name();
        EXPECT_GT(Ground().GetNumFreeSpaces(), 2 * free);
    }
}

TEST_F(LevelTest, ASecondVisitFindsWhatTheFirstLeft)
{
    SceneManifestEntry& home = SceneManifest::Instance().Home();
    EnterAnew(home);
    EXPECT_TRUE(level->IsFirstVisit);
    const auto places = [this]
    {
        // The position is packed into one number, x * 100 + y, so (12, 7) becomes 1207; this is
        // unambiguous while y stays between 0 and 99.
        std::map<std::int64_t, std::pair<int, std::string>> found;
        for (const auto& [id, item] : Ground().ItemInstances())
            found[id] = {item->GetGridPoint().x * 100 + item->GetGridPoint().y, item->Name()};
        return found;
    };
    const auto left = places();
    level->NotifyExit();
    Enter(home);
    EXPECT_FALSE(level->IsFirstVisit);
    EXPECT_EQ(places(), left);
}

TEST_F(LevelTest, ATownThatIsOlderThanALandFindsWhatLiesThereOnce)
{
    SceneManifestEntry& home = SceneManifest::Instance().Home();
    EnterAnew(home);
    const std::size_t onNewLand = ItemsUnder("OldPier").size(), items = Ground().ItemInstances().size();
    EXPECT_GT(onNewLand, 2u);
    Cloud("MarketCorner").DestroySelf();
    // The cloud is already gone here, yet its blockers must still be found to tell which land it
    // covered.
    const std::size_t onOpenLand = ItemsUnder("MarketCorner").size();
    // Taking the items away imitates a town saved before these lands had any. One land is still
    // closed, the other already open.
    for (const char* cloud : {"OldPier", "MarketCorner"})
        for (BaseItemScript* item : ItemsUnder(cloud))
            Ground().RemoveItem(*item);

    // Only the closed land is filled again. With 100 items, 5 below the pier and 4 in the corner,
    // 91 remain and both visits must find 96. The third visit would show more if the pier were
    // filled twice.
    for (int visit = 2; visit <= 3; ++visit)
    {
        level->NotifyExit();
        Enter(home);
        EXPECT_EQ(ItemsUnder("OldPier").size(), onNewLand);
        EXPECT_EQ(Ground().ItemInstances().size(), items - onOpenLand);
    }
}

TEST_F(LevelTest, OnlyDesignModePutsADecorationInItsPlaceAndTakesItAway)
{
    EnterAnew(SceneManifest::Instance().Home());
    ClearAllClouds();
    for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
    {
        if (!kind->Find<Decoration>())
            continue;
        SCOPED_TRACE(kind->Name());
        std::vector<glm::ivec2> places;
        for (const glm::ivec2 cell : Ground().GetSpacesWithGroundType(kind->placeableGroundTypes, true))
            if (Ground().GetGroundType(cell) != GroundType::Default)
                places.push_back(cell);
        ASSERT_GE(places.size(), 2u);
        // Whatever stands there goes first, so that the decoration has its place to itself.
        for (const glm::ivec2 place : places)
            if (BaseItemScript* ruin = At(place))
                Ground().RemoveItem(*ruin);
        BaseItemScript& placed = Place(kind->Name(), places[0]);
        Pass(0.1f);
        EXPECT_FALSE(placed.isDraggable);
        if (!GroundTypeUtils::Intersects(kind->placeableGroundTypes, GroundType::Default))
            continue;

        // With the one in its place there are now three of a kind on the board, enough to tempt a
        // merge when one of them is dropped.
        BaseItemScript* found[] = {placed.PlaceNearby(*kind), placed.PlaceNearby(*kind)};
        Pass(0.1f);
        for (BaseItemScript* item : found)
            EXPECT_EQ(Ground().GetGroundType(item->GetGridPoint()), GroundType::Default);
        const int count = Count(kind->Name());
        // Dropping an item on its own cell must change nothing, so the count stays the same.
        Drop(*found[0], found[0]->GetGridPoint());
        ASSERT_EQ(Count(kind->Name()), count) << "the placed one was merged away";
        // The place is free, but an ordinary drop may not use it: the item has to end on default
        // ground.
        Drop(*found[0], places[1]);
        EXPECT_EQ(Ground().GetGroundType(found[0]->GetGridPoint()), GroundType::Default);
    }
}

TEST_F(LevelTest, WhatWasWrittenOutsideStartsAnewOnce)
{
    auto record = ItemData::Create(Kind("Twig").uniqueId, {3, 3}, true);
    // The record goes into the saved items past the board, so only loading can bring it there. The
    // flag must be down afterwards, or the item would start anew on each load.
    AppInterface::PersistenceManager->ItemsForLevel("Home")[record->instanceID] = record;
    Return();
    ASSERT_TRUE(At({3, 3}));
    EXPECT_FALSE(At({3, 3})->ItemData()->reinitializeOnNextLoad);
}

TEST_F(LevelTest, ALaidOutChestIsFilledByChanceWhateverItsTemplateLists)
{
    // The shared template is changed before the level is entered, so that its chests are created
    // while the template lists a pizza.
    Kind("WoodenChest").Find<Consumable>()->itemsOnConsume = {&Kind("Pizza")};
    EnterAnew(SceneManifest::Instance().Home());
    const auto chests = Ground().GetItemsWithId(Kind("WoodenChest").uniqueId);
    ASSERT_FALSE(chests.empty());
    for (const BaseItemScript* chest : chests)
        EXPECT_NE(chest->Find<Consumable>()->itemsOnConsume.front()->Name(), "Pizza");
}
