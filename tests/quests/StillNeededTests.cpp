/*
 * Checks who gets a dish when a quest step or a repair still has a claim on it. The tests put a
 * quest at a chosen step, stock the pantry with a known count, and let somebody else want the same
 * thing: a guest, the pie truck's cook or an oven upgrade. Whether a question window opens, and
 * how many pieces the pantry holds after No and after Yes, tells if the claim was kept. Most of it
 * runs through scripted taps, so the waits between them are part of the sequence.
 */
#include "app/KeptTown.h"
#include "items/kinds/Repairable.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/workers/SousGorm.h"
#include "kitchen/workers/builder/Foreman.h"
#include "progression/economy/CurrencyManager.h"
#include "quests/IQuestStep.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "store/market/MarketManager.h"
#include "ui/menus/UIManager.h"

/// Tasks and repairs that wait for something, and somebody else who would like it, too.
class StillNeeded : public KeptTown
{
protected:
    // No step's name is meant to end with this. The search in Begin then stops at the end of the
    // list, and its index equals the number of steps: a quest of four steps is skipped to index 4,
    // past its last one.
    static constexpr const char* done = "(nothing is left to do)";

    // Spawns the quest and jumps to the first step whose name ends with the given text. The other
    // running quests are cancelled, so the claims that remain are those of the returned quest, and
    // windows are closed so that the taps that follow reach the town.
    Quests::Quest& Begin(const std::string& name, const std::string& step)
    {
        Quests::Quest& quest = *AppInterface::QuestManager->SpawnQuest(name);
        const auto isIt = [&](IQuestStep* other) { return dynamic_cast<Component*>(other)->Name().ends_with(step); };
        quest.SkipToStep(int(std::ranges::find_if(quest.Steps(), isIt) - quest.Steps().begin()));
        // The loop runs over a copy, so it doesn't depend on the manager's own list while Cancel
        // works on the quests.
        for (const Ref<Quests::Quest>& other : std::vector(AppInterface::QuestManager->CurrentQuests()))
            if (other.Get() != &quest)
                other->Cancel(); // it would talk in between
        game->Wait(1);
        Gallery::CloseWindows(*game);
        return quest;
    }
    /// Somebody new, who is tapped at once.
    void Offer(const std::string& dish, const std::string& guest = "CustomerGranny")
    {
        // Earlier guests of both kinds go first. The script below finds its guest by name, so one
        // left over from an earlier offer could take the tap, with another wish.
        for (const std::string kind : {"CustomerGranny", "Fisher"})
            for (BaseItemScript* other : GameLevel::Current->Ground->GetItemsWithId(Kind(kind).uniqueId))
                GameLevel::Current->Ground->RemoveItem(*other);
        GameLevel::Current->Ground->AddItem(Kind(guest).uniqueId, glm::ivec2(24, 18))
            ->Find<NPCTrader>()
            ->SetDesiredItem(Kind(dish));
        game->Play(fmt::format("look {0}\nwait 1\ntap {0}\nwait 1.5", guest));
    }
    /// The broken stall comes out of the fog, and there is one soup.
    static void OfferSoupToMarn()
    {
        // Stalls that are on the ground already are replaced by one at a known cell, and the
        // foreman then has to choose again, because his choice may have been one of those removed.
        GroundManager& ground = *GameLevel::Current->Ground;
        for (BaseItemScript* inTheFog : ground.GetItemsWithId(Kind("BrokenStall").uniqueId))
            ground.RemoveItem(*inTheFog);
        ground.AddItem(Kind("BrokenStall").uniqueId, glm::ivec2(26, 17));
        Foreman::Instance()->UpdateNextRepairable(false, false);
        AppInterface::StoredItemManager->AddItemID(Kind("TomatoSoup").uniqueId, 1);
    }
    static bool IsAsked() { return AppInterface::UIManager->GetMenuWithName("QuestionWindow") != nullptr; }
};

TEST_F(StillNeeded, WhatSomebodyElseWaitsForIsAskedForFirst)
{
    Found();
    const struct
    {
        const char *quest, *step, *dish;
        // How many pieces the quest still holds back. The pantry gets one more than that. For
        // fries it is 2, so 3 are put in: the first guest takes the spare one and 2 stay. The
        // second guest meets the question; No leaves 2, Yes leaves 1. With 0 the single piece goes
        // at once, and there is no second guest.
        int needed;
    } cases[] = {{"OpenTheStall", "Repair", "TomatoSoup", 1}, // it was asked for, and the stall is in the fog
                 {"ChipsForEbb", "Fries", "Fries", 2},
                 {"TheWayNorth", "Drive", "Bread", 2}, // "for the road", says its task, and Birk's quest comes next
                 {"TheBandstand", "Gate", "CrabFeast", 1},
                 {"TheFeastPie", "Repair", "FeastPie", 1},
                 {"ThePieTruck", "Yard", "Pizza", 0}, // nobody has asked for it yet
                 {"PizzaAndPie", "Pie", "Pizza", 0},
                 {"TheWayNorth", done, "Bread", 2}, // its reward waits, and Birk behind it
                 {"WordGetsRound", done, "MilkTea", 1},
                 {"WordGetsRound", "Guests", "MilkTea", 0}, // it was made for them
                 {"TheFeastPie", "Repair", "Pie", 1},       // it goes into the feast pie
                 {"PizzaAndPie", "Cheese", "Dough", 2},     // for both
                 {"PizzaAndPie", "Pizza", "Tomato", 0}};    // it grows back
    for (const auto& [name, step, dish, needed] : cases)
    {
        SCOPED_TRACE(name);
        Quests::Quest& quest = Begin(name, step);
        AppInterface::StoredItemManager->AddItemID(Kind(dish).uniqueId, needed + 1);
        Offer(dish);
        EXPECT_EQ(InPantry(dish), needed);
        if (needed > 0)
        {
            Offer(dish);
            EXPECT_TRUE(IsAsked());
            // No must leave the guest waiting, so the same guest is tapped again and the question
            // comes back for the Yes below.
            game->Play("tap No\nwait 0.5\ntap CustomerGranny\nwait 1");
            EXPECT_EQ(InPantry(dish), needed);
            game->Play("tap Yes\nwait 0.5");
            EXPECT_EQ(InPantry(dish), needed - 1);
        }
        quest.Cancel();
        // Takes out whatever is left, because the next case counts from an empty shelf of its
        // dish.
        AppInterface::StoredItemManager->RemoveItemID(Kind(dish).uniqueId, InPantry(dish));
        game->Wait(6); // they eat
    }
}

// The other side of the rule: the fisher is the one this step waits for, so the only portion goes
// to him with no Yes tapped.
TEST_F(StillNeeded, WhoWaitsForItGetsItAtOnce)
{
    Found();
    Begin("ChipsForEbb", "Deliver");
    AppInterface::StoredItemManager->AddItemID(Kind("Fries").uniqueId, 1);
    Offer("Fries", "Fisher");
    EXPECT_EQ(InPantry("Fries"), 0);
}

TEST_F(StillNeeded, ThePieTrucksCookAsksBeforeSheServesWhatIsPromised)
{
    Found();
    Begin("TheBandstand", "Gate");
    GroundManager& ground = *GameLevel::Current->Ground;
    auto& poppy = *ground.AddItem(Kind("PieHelper").uniqueId, glm::ivec2(24, 18))->Find<SousGorm>();
    game->Wait(0.5f);
    ground.AddItem(Kind("PieTruck").uniqueId, glm::ivec2(26, 14));
    AppInterface::StoredItemManager->AddItemID(Kind("CrabFeast").uniqueId, 1);
    game->Wait(0.5f);
    // The tap is called directly on the cook, without the pointer, so it doesn't matter where the
    // view is.
    poppy.DidTapItemUi();
    game->Wait(0.5f);
    EXPECT_TRUE(IsAsked());
    game->Play("tap No\nwait 1");
    EXPECT_EQ(InPantry("CrabFeast"), 1);

    // Now there are two, while the step at the gate holds back one. She may serve one of them, and
    // one has to be left.
    AppInterface::StoredItemManager->AddItemID(Kind("CrabFeast").uniqueId, 1);
    poppy.DidTapItemUi();
    game->Play("wait 0.5\ntap Yes\nwait 8"); // Marn eats, and pays nothing
    EXPECT_EQ(InPantry("CrabFeast"), 1);
}

TEST_F(StillNeeded, ABetterOvenAsksBeforeItTakesTheDoughOfAPizza)
{
    Found();
    Begin("PizzaAndPie", "Pizza");
    AppInterface::MarketManager->Unlock();
    // Gold is given in plenty, so that the dough decides what happens here. No keeps both pieces,
    // and Yes spends both and brings the oven to level 2.
    AppInterface::CurrencyManager->DebugAddGold(1000);
    AppInterface::StoredItemManager->AddItemID(Kind("Dough").uniqueId, 2);
    const auto& oven = *GameLevel::Current->Ground->AddItem(Kind("Oven").uniqueId, glm::ivec2(24, 18));
    game->Play("look Oven\nwait 1\ntap Oven\nwait 1\ntap \"Make it better\"\nwait 1\ntap No\nwait 1");
    EXPECT_EQ(InPantry("Dough"), 2);
    game->Play("tap \"Make it better\"\nwait 1\ntap Yes\nwait 1");
    EXPECT_EQ(InPantry("Dough"), 0);
    EXPECT_EQ(oven.Find<ApplianceScript>()->ApplianceLevel(), 2);
}

TEST_F(StillNeeded, NobodyThrowsAwayTheMedalsOfTheCup)
{
    Found();
    for (const int column : {22, 24, 26})
        GameLevel::Current->Ground->AddItem(Kind("RibbonMedal").uniqueId, glm::ivec2(column, 18));
    Begin("WordGetsRound", "Merge");
    game->Play("look RibbonMedal\nwait 1\ntap RibbonMedal\nwait 0.5");
    // Without a selected medal there would be no Remove button in any case, and the exception
    // below would prove nothing.
    ASSERT_TRUE(GameLevel::Current->SelectedItem);
    EXPECT_THROW(game->Play("tap Remove"), std::exception);
}

TEST_F(StillNeeded, ARepairInSightKeepsItsMealUntilItHasIt)
{
    Found();
    OfferSoupToMarn();
    Offer("TomatoSoup");
    EXPECT_TRUE(IsAsked());

    game->Play("tap No\nwait 0.5");
    // The soup that was refused to the guest is still there, so the repair can use it. Once the
    // stall stands, the claim is gone, and the next soup goes to the same guest without a
    // question.
    Foreman::Instance()->NextItemToRepair()->DidTapItemUi();
    game->Wait(10);
    EXPECT_EQ(OnBoard("Stall"), 1);
    AppInterface::StoredItemManager->AddItemID(Kind("TomatoSoup").uniqueId, 1);
    game->Play("look CustomerGranny\nwait 1\ntap CustomerGranny\nwait 1");
    EXPECT_EQ(InPantry("TomatoSoup"), 0);
}

TEST_F(StillNeeded, GrannysFirstSoupIsHersAlsoWhenTheMarketCornerIsOpen)
{
    // This one begins with Open and taps its own way into the town, because it is about the guest
    // who is there from the start. The soup is claimed by the stall as in the test before, yet she
    // gets it unasked.
    Open();
    game->Play("tap \"Let's cook!\"\nwait 3");
    OfferSoupToMarn();
    game->Wait(1);
    LevelItems::First(&Kind("CustomerGranny"))->Find<NPCTrader>()->DidTapItemUi();
    game->Wait(1);
    EXPECT_FALSE(IsAsked());
    EXPECT_EQ(InPantry("TomatoSoup"), 0);
}
