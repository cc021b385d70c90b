/*
 * Checks what the items know of each other, how placeholders turn into real items, and how many
 * items a drop yields. The first tests read the relations that ItemFactory has worked out between
 * the kinds of the game's content. The placeholder tests build dummies in code and change their
 * fields between calls, so the order of the steps matters. Board supplies the registry, the
 * managers and the level behind all this.
 */
#include "hud/notifications/NotificationManager.h"
#include "items/Board.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/DummyItem.h"
#include "items/model/ItemFactory.h"
#include "items/model/RandomDropData.h"
#include "items/storage/StoredItemManager.h"
#include "params/records/RecipeInfo.h"
#include "world/GameLevel.h"

using Factory = Board;

TEST_F(Factory, KnowsWhereItemsComeFromAndWhereTheyGo)
{
    // Puts a space after every name, so the expected strings end in one and an empty list gives
    // empty text.
    const auto names = [](const ObtainingAndUsageInfo::Items& items)
    {
        std::string all;
        for (const BaseItemScript* item : items)
            all += item->Name() + " ";
        return all;
    };
    const ObtainingAndUsageInfo& tomato = *Kind("Tomato").ObtainingUsage();
    EXPECT_EQ(names(tomato.MergeableFrom), "TomatoSprout ");
    EXPECT_EQ(tomato.MergeableTo->Name(), "TomatoBasket");
    EXPECT_EQ(names(tomato.HarvestableFrom), "Greenhouse ");
    EXPECT_EQ(names(Kind("Tree").ObtainingUsage()->CollectableTo), "Twig ");

    const ObtainingAndUsageInfo& greenhouse = *Kind("Greenhouse").ObtainingUsage();
    EXPECT_EQ(names(greenhouse.BaseMergeItems()), "TomatoSprout ");
    ASSERT_EQ(greenhouse.MergeFromChains().size(), 1u);
    // The chain runs from its first member up to the item itself. TomatoSprout is where it begins
    // and so has no chain leading to it.
    EXPECT_EQ(names(greenhouse.MergeFromChains()[0]), "TomatoSprout Tomato TomatoBasket Greenhouse ");
    EXPECT_TRUE(Kind("TomatoSprout").ObtainingUsage()->MergeFromChains().empty());

    // A second setup must not add the chains again. The reference from before is read once more,
    // so the info object has to survive the setup too.
    ItemFactory::SetupFactory(true);
    EXPECT_EQ(greenhouse.MergeFromChains().size(), 1u);
}

TEST_F(Factory, KnowsWhatIsMissingForAWaitingOrder)
{
    // Board's constructor doesn't open this manager.
    Open(AppInterface::NotificationManager);
    const auto recipes = Kind("Tomato").ObtainingUsage()->GetCraftableToRecipeInfos();
    ASSERT_FALSE(recipes.empty());
    EXPECT_EQ(recipes[0].Identifier(), "TomatoSoup");

    QueuedNotification order;
    order.requiredItemId = Kind("Sandwich").uniqueId; // bread and cheese; bread is dough
    order.requiredItemCount = 1;
    AppInterface::NotificationManager->ScheduleNotification(order);
    // Need spreads down from the ordered sandwich to bread and on to dough.
    EXPECT_TRUE(Kind("Sandwich").IsNeeded());
    EXPECT_TRUE(Kind("Dough").IsNeeded());
    // Dough goes into the bread, not directly into the sandwich.
    EXPECT_FALSE(BaseItemScript::IsItemNeededToMakeItem(Kind("Dough"), Kind("Sandwich"), 1));
    EXPECT_FALSE(Kind("Egg").IsNeeded());
    // One stored bread covers that branch, so the dough beneath it is no longer needed, while the
    // cheese still is.
    AppInterface::StoredItemManager->AddItemID(Kind("Bread").uniqueId, 1);
    EXPECT_FALSE(Kind("Dough").IsNeeded());
    EXPECT_TRUE(Kind("Cheese").IsNeeded());
}

TEST_F(Factory, APlaceholderBecomesARealItem)
{
    SceneObject& object = SceneObject::Create("RandomTreat");
    RandomItemDummy& treat = object.Add<RandomItemDummy>();
    treat.uniqueId = 99001;
    // With a single candidate the draw is certain. The new item takes the egg's id but keeps the
    // placeholder's name.
    treat.possibleItems = {&Kind("Egg")};
    ItemFactory::RegisterNewItem(treat);
    const BaseItemScript* item = ItemFactory::CreateItem(99001, nullptr);
    ASSERT_TRUE(item);
    EXPECT_EQ(item->Name(), "RandomTreat");
    EXPECT_EQ(item->uniqueId, Kind("Egg").uniqueId);

    treat.chanceForAnyItem = 0;
    EXPECT_FALSE(ItemFactory::CreateItem(99001, nullptr));
    treat.chanceForAnyItem = 1;
    // The placeholder can only become itself, which must end in no item rather than in endless
    // recursion.
    treat.possibleItems = {&treat};
    EXPECT_FALSE(ItemFactory::CreateItem(99001, nullptr)); // a circle
}

TEST_F(Factory, OtherPlaceholdersFollowWhatThePlayerHasFound)
{
    auto& key = SceneObject::Create("Key").Add<KeyItemDummy>();
    auto& unlocked = SceneObject::Create("Unlocked").Add<UnlockRequiredItemDummy>();
    EXPECT_FALSE(key.GetRealItem());
    level->keyItems = {&Kind("Spoon"), &Kind("TeaLeaf")};
    unlocked.requiredItemsAndDrops = {&Kind("Skillet")};
    // Drops pair with requirements by position: Egg with Skillet, while Milk at index 1 has no
    // partner and can't be drawn.
    unlocked.dropItems = {&Kind("Egg"), &Kind("Milk")}; // milk has no companion
    EXPECT_EQ(key.GetRealItem(), &Kind("Spoon"));
    EXPECT_FALSE(unlocked.GetRealItem());

    // Placing the Skillet counts as finding it. That unlocks the Egg and moves the key on from
    // Spoon to TeaLeaf.
    Place("Skillet", {0, 0});
    EXPECT_EQ(key.GetRealItem(), &Kind("TeaLeaf"));
    EXPECT_EQ(unlocked.GetRealItem(), &Kind("Egg"));
    // Skips lead further on from TeaLeaf, here as far as Teapot.
    key.itemLevelSkips = 9;
    EXPECT_EQ(key.GetRealItem(), &Kind("Teapot"));
}

TEST_F(Factory, DropsKeepToTheirCounts)
{
    RandomDropData drop;
    drop.item = &Kind("Egg");
    drop.minCount = 2;
    drop.maxCount = 4;
    std::set<std::size_t> counts;
    // Both limits belong to the range. With 2, 3 and 4 about equally likely, 200 draws practically
    // can't leave one out.
    for (int i = 0; i < 200; ++i)
        counts.insert(RandomDropData::GenerateDrops({drop}).size());
    EXPECT_EQ(counts, (std::set<std::size_t>{2, 3, 4}));
    drop.chanceToDrop = Stats::StatRef::Zero();
    // The chance is decided before the count, so a minimum of 2 doesn't force anything out.
    EXPECT_TRUE(RandomDropData::GenerateDrops({drop}).empty());
}
