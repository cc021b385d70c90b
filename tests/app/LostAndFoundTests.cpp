/*
 * Tests that a start gives back what the player has had by the account of quests and compendium
 * but what neither board nor pantry holds. The tests make the two disagree, by telling quests and
 * marking kinds as gained without placing the items, then reopen the game and count its log lines
 * about losses. A further start must find nothing more, since a repair that is repeated would
 * double items.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "items/kinds/Repairable.h"
#include "items/storage/ItemTransportManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"

namespace
{
/// The game state remembers what the board has forgotten.
class LostAndFound : public KeptTown
{
protected:
    void Tell(std::initializer_list<const char*> quests)
    {
        for (const char* quest : quests)
            AppInterface::QuestManager->SpawnQuest(quest);
    }
    // Enters the kind in the compendium without placing an item, which makes the state remember
    // something that the town lacks.
    static void HaveHad(const std::string& kind) { AppInterface::CompendiumManager->GainedItem(Kind(kind).uniqueId); }
    static BaseItemScript* First(const std::string& kind)
    {
        const auto items = GameLevel::Current->Ground->GetItemsWithId(Kind(kind).uniqueId);
        return items.empty() ? nullptr : items.front();
    }
    // Board and pantry together, so a test needn't know to which of them a thing was returned.
    static int InTown(const std::string& kind)
    {
        return GameLevel::Current->Ground->GetCountOfItem(Kind(kind).uniqueId) + InPantry(kind);
    }
    /// How much was found by that.
    int Return()
    {
        // The listener has to exist before the game opens, since the losses are logged during the
        // start.
        const Logged log;
        Open();
        return log.Count("had lost");
    }
};
}

TEST_F(LostAndFound, WhatTheStoryHasRepairedGivenAndPaidIsThereAgainAndNotTwice)
{
    Found();
    Tell({"OffToTheCove", "SmallChange", "ThePieTruck", "NothingIsWaste"});
    Quests::Quest& journey = *AppInterface::QuestManager->LiveQuest("OffToTheCove");
    // StepCount() is one past the last step counted from 0, so nothing is left to do and the quest
    // can be collected.
    journey.SkipToStep(journey.StepCount());
    journey.Collect();
    game->Wait(1);
    EXPECT_EQ(Return(), 0) << "nobody has had anything of it yet";

    // Asks the manager anew at each call: the reputation objects belong to the running game, and a
    // pointer kept across Return() would outlive them.
    const auto cove = [] { return AppInterface::ReputationManager->reputations.front(); };
    const int reputation = cove()->MutableValue();
    EXPECT_GT(reputation, 0);
    cove()->SetMutableValue(0);
    for (const char* kind : {"Well", "PieTruck", "Stockpot", "Skillet"})
        HaveHad(kind);
    // One of the four kinds is really there. The start must leave it alone, or the count below
    // would be 2.
    GameLevel::Current->Ground->AddItem(Kind("PieTruck").uniqueId);
    // The second start finds 0 because what the first gave back was kept. The amounts must be the
    // same after both.
    for (const int found : {5, 0})
    {
        EXPECT_EQ(Return(), found);
        EXPECT_EQ(cove()->MutableValue(), reputation);
        for (const char* kind : {"Well", "PieTruck", "Stockpot", "Skillet"})
            EXPECT_EQ(InTown(kind), 1) << kind;
        for (const char* kind : {"BrokenWell", "BrokenTruck"})
            EXPECT_EQ(InTown(kind), 0) << kind;
    }
}

TEST_F(LostAndFound, APartThatComesOnceIsThereAgainUnlessItWaitsElsewhere)
{
    Found();
    Tell({"ASecondBottle"});
    HaveHad("KeyItemHull");
    EXPECT_EQ(Return(), 1);
    EXPECT_EQ(InPantry("KeyItemHull"), 1);

    const int hull = Kind("KeyItemHull").uniqueId;
    // The order matters, as each move takes the hull from where the one before left it: the first
    // from the pantry, the other two from the board.
    const std::pair<const char*, std::function<void()>> moves[] = {
        {"on the board",
         [&]
         {
             AppInterface::StoredItemManager->RemoveItemID(hull, 1);
             GameLevel::Current->Ground->AddItem(hull);
         }},
        {"on the way home", [&] { AppInterface::ItemTransportManager->StoreItem(*First("KeyItemHull")); }},
        {"being fitted",
         [&]
         {
             // Brings the hull from the board to the pantry, where tapping the keel takes it from.
             // The empty pantry then proves that the fitting is under way.
             First("KeyItemHull")->DestroySelf(true, false);
             AppInterface::StoredItemManager->AddItemID(hull, 1);
             First("BoatKeel")->Find<Repairable>()->DidTapItemUi();
             EXPECT_EQ(InPantry("KeyItemHull"), 0);
         }},
    };
    for (const auto& [where, move] : moves)
    {
        SCOPED_TRACE(where);
        move();
        // Long enough for the move to begin; the game is then closed on it.
        game->Wait(0.1f);
        EXPECT_EQ(Return(), 0);
    }
}

/// Of two, a task that has one repaired would make the other one go.
TEST_F(LostAndFound, WhatATaskHasRepairedStandsOnce)
{
    Found();
    // Goes through the quest files, takes from each tutorial condition the item it points to and
    // keeps those that can be repaired. A file's stem is the name of its quest template, and the
    // path is relative to the working directory.
    for (const auto& file : std::filesystem::directory_iterator("content/Quests"))
        for (const TutorialCondition* task : Managers::QuestManager::FindTemplate(file.path().stem().string())
                                                 ->Object()
                                                 .FindAllBelow<TutorialCondition>())
            if (const BaseItemScript* broken = task->customItemToFocus; broken && broken->Find<Repairable>())
                EXPECT_LE(InTown(broken->Name()), 1) << broken->Name();
}
