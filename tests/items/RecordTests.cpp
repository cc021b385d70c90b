/*
 * Checks that items come back from their records with the same identity, place and state, and that
 * odd records are put right without losing anything. Some tests change placed items and call
 * Return(); others write a record straight into the items of the level, or hand it to the ground,
 * to get a situation that play would not give. They then compare the board, the bubble and the
 * record itself.
 */
#include "frame/save/PersistenceManager.h"
#include "items/Board.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

using Record = Board;

TEST_F(Record, ItemsComeBackAsTheyWere)
{
    const std::int64_t nest = Place("Nest", {3, 3}).instanceID;
    Place("Twig", {1, 1});
    // Emptied, turned and moved, the nest differs from a new one in each value checked below, so a
    // fresh nest in its place would be noticed.
    At({3, 3})->Find<Harvestable>()->TryToCollect();
    At({3, 3})->Renderer()->SetModelRotation(90);
    Drop(*At({3, 3}), {6, 6});

    Return();
    ASSERT_TRUE(At({6, 6}));
    EXPECT_EQ(At({6, 6})->instanceID, nest);
    EXPECT_EQ(At({6, 6})->Find<Harvestable>()->ChargesReadyToCollect(), 0);
    EXPECT_EQ(At({6, 6})->Renderer()->ModelRotation(), 90);
    EXPECT_EQ(At({1, 1})->Name(), "Twig");
    EXPECT_EQ(Count("Egg"), 2);
}

TEST_F(Record, AHarvestIsSavedSoThatARestartGivesItNoSecondTime)
{
    PersistenceManager& save = *AppInterface::PersistenceManager;
    save.disableSaving = false;
    BaseItemScript& nest = Place("Nest", {3, 3});
    // Saves the nest while it is still full, so the second save has an older record to replace.
    save.DoSave();
    nest.Find<Harvestable>()->TryToCollect();
    save.DoSave();

    // A second manager has to load what was written, whereas the first could answer from memory.
    auto& restarted = SceneObject::Create("Save").Add<PersistenceManager>();
    restarted.disableLoading = false;
    const auto* record = restarted.ItemsForLevel("Home").Get(nest.instanceID);
    ASSERT_TRUE(record);
    const auto state = std::dynamic_pointer_cast<HarvestableState>(*(*record)->componentData.Get("Harvestable"));
    EXPECT_EQ(state->chargesReadyToCollect, 0);
}

/// A game that is killed meanwhile finds no other cell in its save.
TEST_F(Record, AnItemThatIsHeldBesideTheLandKeepsItsCell)
{
    BaseItemScript& nest = Place("Nest", {3, 3});
    nest.OnItemDragStart();
    nest.OnItemDrag({-4, 0, 3});
    // Time that passes for the nest while it is held must not carry the place of the finger into
    // its record.
    nest.Find<Harvestable>()->SkipTime(TimeSpan::FromSeconds(60));
    EXPECT_EQ(nest.ItemData()->Position(), glm::ivec2(3, 3));
    nest.OnItemDragStop();
    EXPECT_EQ(nest.ItemData()->Position(), nest.GetGridPoint());
}

TEST_F(Record, WhatOnceWasSavedBesideTheLandWaitsInTheBubble)
{
    auto& items = AppInterface::PersistenceManager->ItemsForLevel("Home");
    // The cell lies left of the ground, and the record goes straight into the save because placing
    // would not allow it.
    const auto record = ItemData::Create(Kind("Nest").uniqueId, {-4, 3}, false);
    items[record->instanceID] = record;
    // The second visit shows that the nest is neither put into the bubble twice nor dropped from
    // the save.
    for (int visit = 0; visit < 2; ++visit)
    {
        Return();
        EXPECT_EQ(InBubble(), 1);
    }
    level->overflowBubble->PlaceItems();
    EXPECT_EQ(Count("Nest"), 1);
}

TEST_F(Record, WhatOnceWasSavedOnTopOfAnotherMakesRoom)
{
    Place("Twig", {3, 3});
    // Both records now name the same cell. On return the twig keeps it and the skillet has to move
    // to a free one.
    Place("Skillet", {3, 3});
    Return();
    EXPECT_EQ(At({3, 3})->Name(), "Twig");
    ASSERT_EQ(Count("Skillet"), 1);
    const BaseItemScript& skillet = *Ground().GetItemsWithId(Kind("Skillet").uniqueId, false).front();
    EXPECT_EQ(At(skillet.GetGridPoint()), &skillet);
}

TEST_F(Record, AMissingStateStartsAnewAndLosesNoOther)
{
    const auto record = ItemData::Create(Kind("Nest").uniqueId, {2, 2}, false);
    auto state = std::make_shared<HarvestableState>();
    state->totalChargesCollected = 5;
    record->componentData["Harvestable"] = state;
    // No component of the nest owns this state, and the renderer has none in the record. The first
    // has to be kept as it is, the second to be created, and the given harvest count must stay at
    // 5.
    record->componentData["Forgotten"] = std::make_shared<ItemRendererState>();

    const BaseItemScript& nest = *Ground().AddItem(record, false, false);
    const auto& states = nest.ItemData()->componentData;
    EXPECT_EQ(std::dynamic_pointer_cast<HarvestableState>(*states.Get("Harvestable"))->totalChargesCollected, 5);
    EXPECT_TRUE(states.contains("BaseItemRendererScript"));
    EXPECT_TRUE(states.contains("Forgotten"));
}

TEST_F(Record, AnItemThatStartsAnewDoesSoOnce)
{
    auto& items = AppInterface::PersistenceManager->ItemsForLevel("Home");
    // Unlike the other records here, this one is created with true and starts anew: the chest
    // rolls its contents on the first return.
    const auto record = ItemData::Create(Kind("WoodenChest").uniqueId, {2, 2}, true);
    items[record->instanceID] = record;
    Return();
    const auto contents = [&]
    {
        std::vector<std::string> names;
        for (const BaseItemScript* item : At({2, 2})->Find<Consumable>()->itemsOnConsume)
            names.push_back(item->Name());
        return names;
    };
    const auto rolled = contents();
    EXPECT_FALSE(rolled.empty());
    // If the record still asked for a new start after the first return, the contents would be
    // rolled again. Several returns make it unlikely that an equal roll hides this.
    for (int i = 0; i < 5; ++i)
    {
        Return();
        EXPECT_EQ(contents(), rolled);
    }
}
