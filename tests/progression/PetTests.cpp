/*
 * A pet is fed, gives gifts, is saved and loaded, and walks about, with the manager doing the work
 * and the view model showing the result. Most tests share one cat on a small board: food goes in
 * through the manager, gifts come out onto free cells, and the clock decides when the next one is
 * due. The walk needs a whole town and so has a fixture of its own.
 */
#include "app/KeptTown.h"
#include "engine/scene/SceneSearch.h"
#include "frame/save/PersistenceManager.h"
#include "items/Board.h"
#include "items/kinds/Consumable.h"
#include "items/storage/StoredItemManager.h"
#include "progression/pets/PetArea.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

/// A cat has moved in. It grows at 10 and 40 points; milk counts 2. Its first gifts take 45 minutes.
class Pets : public Board
{
protected:
    // The gift prefab and an empty state are in place before the cat is added, so each test starts
    // with one pet and no food eaten.
    Pets()
    {
        Open(AppInterface::PetManager).petGiftPrefab = Kind("PetGift").Find<Consumable>();
        Manager().LoadState();
        Manager().AddPet(*Kind("Cat").Find<PetParams>());
    }

    static Managers::PetManager& Manager() { return *AppInterface::PetManager; }
    static PetViewModel& Cat() { return *Manager().Pets().at(0); }
    static bool Collect() { return Manager().CollectPetDrops(Cat().InstanceID(), {}); }
    static int Stored(const std::string& name) { return Kind(name).StoredQuantity(); }
};

TEST_F(Pets, FoodBuysOneLevelAfterTheOther)
{
    // 25 points pay the 10 of the first level and leave 15, too few for the 40 of the next. With
    // 100 more there are 115; 40 are paid and 75 remain at the top level.
    Manager().FeedPetAmount(Cat().InstanceID(), 25);
    EXPECT_EQ(Cat().LevelIndex(), 1);
    EXPECT_EQ(Cat().Food(), 15);
    Manager().FeedPetAmount(Cat().InstanceID(), 100);
    EXPECT_TRUE(Cat().IsMaxLevel());
    EXPECT_EQ(Cat().Food(), 75);
}

TEST_F(Pets, TakeFromThePantryOnlyWhatDoesThemGood)
{
    // Of the three foods, one milk is eaten for 2 points. The tomato does the cat no good and
    // stays, and there is no shrimp to take.
    AppInterface::StoredItemManager->AddItemID(Kind("Milk").uniqueId, 2);
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 1);
    for (const char* food : {"Milk", "Tomato", "Shrimp"})
        Manager().FeedPetItem(Cat().InstanceID(), Kind(food));
    EXPECT_EQ(Cat().Food(), 2);
    EXPECT_EQ(Stored("Tomato"), 1);

    // At the top level food has no more use, so the second milk must stay in store.
    Manager().DEBUG_LevelPets(9);
    Manager().FeedPetItem(Cat().InstanceID(), Kind("Milk"));
    EXPECT_EQ(Stored("Milk"), 1);
}

TEST_F(Pets, TheNextGiftCountsFromWhenTheLastWasTaken)
{
    // A whole day yields one gift, not one for each 45 minutes. The pause then starts at the
    // taking: after exactly 45 minutes it is too early, one second later it is due.
    Wait(24 * 3600);
    EXPECT_TRUE(Collect());
    Wait(45 * 60);
    EXPECT_FALSE(Collect());
    Wait(1);
    EXPECT_TRUE(Collect());
    ASSERT_EQ(Count("PetGift"), 2);

    At({0, 0})->Find<Consumable>()->DropRewards();
    EXPECT_GE(Count("Coin"), 2);
}

TEST_F(Pets, AGiftWaitsForRoom)
{
    // The trees leave no free cell. A refused collection must not use up the gift, or it would be
    // lost.
    Fill("Tree", 64);
    EXPECT_FALSE(Collect());
    EXPECT_TRUE(Cat().HasDropsAvailable());
}

TEST_F(Pets, ATakenGiftStaysTakenAndAnUnknownPetStaysInTheSave)
{
    // Keeps a deep copy of the state at its last change, so the edits below don't touch the
    // manager's live state.
    std::shared_ptr<StateRecord> saved;
    const Subscription saving = Manager().StateChanged.Add([&](IPersistedObject& pets)
                                                           { saved = SerializedDataUtil::DeepClone(pets.State()); });
    Collect();
    ASSERT_TRUE(saved);
    // Pet 777 points to a tomato, which has no pet to show. Loading logs it once and leaves it out
    // of the view models, but its record stays in the state, so saving again doesn't erase it.
    PetData& dropped = static_cast<PetManagerState&>(*saved).pets[777];
    dropped.instanceID = 777;
    dropped.prefabID = Kind("Tomato").uniqueId;

    Manager().LoadState(saved);
    Wait(1);
    ASSERT_EQ(Manager().Pets().size(), 1u);
    EXPECT_FALSE(Cat().HasDropsAvailable());
    EXPECT_EQ(logged.Count("is no pet"), 1);
    EXPECT_EQ(static_cast<PetManagerState&>(*Manager().State()).pets.size(), 2u);
}

TEST_F(Pets, MoveInFromAMergeAndTakeNoCell)
{
    BaseItemScript::CreateMergeResult(Kind("Owl"), {}, 0);
    EXPECT_EQ(Manager().Pets().size(), 2u);
    EXPECT_EQ(Everything(), 0);
    EXPECT_TRUE(Kind("Owl").IsDiscovered());
}

class PetsInTown : public KeptTown
{
};

TEST_F(PetsInTown, WalkAroundThePonds)
{
    Found();
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        cloud->DestroySelf();
    game->Wait(3);
    const PetArea& area = *GameLevel::Current->FindBelow<PetArea>();
    const GroundManager& ground = *GameLevel::Current->Ground;
    glm::vec3 place = area.GetRandomDestination();
    // The differing x values prove that the pet really moves; a destination that stayed the same
    // would pass the ground check as well.
    std::set<float> places;
    for (int walk = 0; walk < 100; ++walk)
    {
        const glm::vec3 next = area.GetRandomDestinationFrom(place);
        // Checks some 50 points along the straight line, because two valid ends don't rule out
        // water between them.
        for (float part = 0; part <= 1; part += 0.02f)
            EXPECT_TRUE(ground.IsAreaValid(GridUtil::ToGridPoint(glm::mix(place, next, part))));
        places.insert(next.x);
        place = next;
    }
    EXPECT_GT(places.size(), 3u);
}
