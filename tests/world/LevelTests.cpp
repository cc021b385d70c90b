#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Consumable.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/ShippedLevel.h"
#include "world/land/TapToClear.h"

#include <gmock/gmock.h>

using LevelTest = ShippedLevel;

TEST_F(LevelTest, EveryItemStandsAloneOnLandThatItAccepts)
{
    for (SceneManifestEntry* entry : SceneManifest::Instance().entries)
    {
        EnterAnew(*entry);
        EXPECT_GT(GameLevel::ItemCount(), 30);
        for (const auto& [id, item] : Ground().ItemInstances())
            for (const glm::ivec2 cell : item->GetGridRect())
            {
                SCOPED_TRACE(fmt::format("{} at {}, {} in {}", item->Name(), cell.x, cell.y, entry->Name()));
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
        const auto clouds = level->Object().FindAllBelow<TapToClear>(false);
        std::size_t cleared = 0;
        for (bool isGoing = true; std::exchange(isGoing, false);)
            for (TapToClear* cloud : clouds)
                if (cloud->IsEnabled() && cloud->Object().IsActive())
                {
                    cloud->DestroySelf();
                    ++cleared;
                    isGoing = true;
                }
        EXPECT_EQ(cleared, clouds.size()) << entry->Name();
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

TEST_F(LevelTest, WhatWasWrittenOutsideStartsAnewOnce)
{
    auto record = ItemData::Create(Kind("Twig").uniqueId, {3, 3}, true);
    AppInterface::PersistenceManager->ItemsForLevel("Home")[record->instanceID] = record;
    Return();
    ASSERT_TRUE(At({3, 3}));
    EXPECT_FALSE(At({3, 3})->ItemData()->reinitializeOnNextLoad);
}

TEST_F(LevelTest, ALaidOutChestIsFilledByChanceWhateverItsTemplateLists)
{
    Kind("WoodenChest").Find<Consumable>()->itemsOnConsume = {&Kind("Pizza")};
    EnterAnew(SceneManifest::Instance().Home());
    const auto chests = Ground().GetItemsWithId(Kind("WoodenChest").uniqueId);
    ASSERT_FALSE(chests.empty());
    for (const BaseItemScript* chest : chests)
        EXPECT_NE(chest->Find<Consumable>()->itemsOnConsume.front()->Name(), "Pizza");
}
