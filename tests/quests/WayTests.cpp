/*
 * Checks that a quest task's hint leads to the next useful thing, be it a piece, a guest or a
 * window, and that its text and the quest card keep up with the town. Each test starts with Found
 * and arranges the board, the pantry or the quests. Most then take a single condition out of a
 * quest's template with Make, call FindAction or NextStep on it, let the game run for a moment and
 * look at what bears the hand or which window is open. After travelling or reopening, items and
 * quests are looked up afresh.
 */
#include "app/KeptTown.h"
#include "engine/content/Content.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Label.h"
#include "frame/levels/SceneManifest.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Repairable.h"
#include "items/kinds/Storable.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/hints/DragHand.h"
#include "quests/hints/TappyHand.h"
#include "quests/tutorial/TutorialStep.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestView.h"
#include "quests/windows/QuestWindows.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "ui/widgets/UIPointer.h"
#include "world/CameraManager.h"
#include "world/FirstPlaced.h"
#include "world/PlayersView.h"
#include "world/land/TapToClear.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// What the find buttons of the shipped quests do.
class WayToTask : public KeptTown
{
protected:
    // Copies one step's condition out of the quest's template without spawning the quest, so a
    // task can be tried by itself. Both names must exist, as neither lookup is checked. Each call
    // makes another instance.
    static TutorialCondition& Make(const std::string& quest, const std::string& task)
    {
        return Instantiate(*Content::Template("Quests/" + quest).FindChild(task)->Find<TutorialCondition>());
    }
    // The wait lets the change of level finish before the caller touches GameLevel::Current. Items
    // of the level left behind have to be looked up again on return.
    void TravelTo(const std::string& level)
    {
        auto& entry = Content::Asset<SceneManifestEntry>("Levels/" + level);
        AppInterface::SceneTransitionManager->GoToGameLevel(entry, false);
        game->Wait(4);
    }
    /// The map has laid another into the fog.
    static Repairable& PlaceTheOnly(const std::string& kind)
    {
        // Those already there are removed first, so that a hint or a later lookup by kind can't
        // land on another one than the one returned.
        GroundManager& ground = *GameLevel::Current->Ground;
        for (BaseItemScript* inTheFog : ground.GetItemsWithId(Kind(kind).uniqueId))
            ground.RemoveItem(*inTheFog);
        return *ground.AddItem(Kind(kind).uniqueId, glm::ivec2(24, 18))->Find<Repairable>();
    }
    /// What there is to see of it.
    static std::size_t Signs()
    {
        // The sum means something only against one taken earlier: a hint has shown itself if it
        // rises.
        return Scene::FindAll<TappyHand>().size() + Scene::FindAll<UIPointer>().size() +
               Scene::FindAll<ScrollingLabelPanel>().size() + AppInterface::UIManager->AnyNonOverlayWindowOpen();
    }
};
}

TEST_F(WayToTask, IsShownForEachThatShips)
{
    Found();
    // These levels, quests, events and the cat give the tasks below something to lead to.
    for (const char* level : {"Expedition1", "Expedition2"})
        AppInterface::LevelUnlockManager->UnlockLevel(level);
    for (const char* awaited : {"BasketsOfLuck", "TheManorGarden", "TheBandstand"})
        AppInterface::QuestManager->SpawnQuest(awaited);
    AppInterface::TimedEventManager->Unlock();
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), glm::vec3(22, 0, 25));
    game->Wait(3);
    int tasks = 0;
    for (const std::string& path : Content::List("Quests"))
    {
        if (Content::Template(path).Find<Quests::Quest>()->invisible)
            continue;
        for (const SceneObject* step : Content::Template(path).Children())
        {
            const auto* task = step->Find<TutorialCondition>();
            // Only tasks that the player gets to see count; steps of the tutorial and hidden tasks
            // are left out.
            if (!task || step->Find<TutorialStep>() || task->isHidden || task->isHiddenInstantFinish)
                continue;
            SCOPED_TRACE(path + ", " + step->Name());
            ++tasks;
            TutorialCondition& condition = Instantiate(*task);
            // A task that is already fulfilled has nowhere to lead. It has been counted all the
            // same.
            if (condition.CheckConditions())
                continue;
            EXPECT_TRUE(condition.ShouldShowFindButton());
            const glm::vec3 before = Camera::Main()->Object().Position();
            const std::size_t signs = Signs();
            condition.FindAction();
            game->Wait(1);
            // Either is enough: a new sign, or a camera that has moved to the place.
            EXPECT_TRUE(Signs() > signs || Camera::Main()->Object().Position() != before);
            condition.Cleanup();
            // A window left open would be part of the next task's count beforehand and could hide
            // that it shows nothing new.
            Gallery::CloseWindows(*game);
            game->Wait(2);
        }
    }
    // Guards against a loop that passes because it skipped nearly everything.
    EXPECT_GT(tasks, 60);
}

TEST_F(WayToTask, LeadsToTheStoveFirstAndToTheGuestWithEnoughInTheTruck)
{
    Found();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition2");
    GameLevel::Current->Ground->AddItem(Kind("Oven").uniqueId, glm::ivec2(24, 18));
    game->Wait(1);
    // Sets the pantry to exactly this many loaves, whatever the call before left there, and closes
    // its window so that it can't be mistaken for the new one. Gives an empty name if no window
    // opens.
    const auto windowFor = [&](int loaves)
    {
        Gallery::CloseWindows(*game);
        AppInterface::StoredItemManager->RemoveItemID(Kind("Bread").uniqueId, InPantry("Bread"));
        AppInterface::StoredItemManager->AddItemID(Kind("Bread").uniqueId, loaves);
        TutorialCondition& task = Make("BreadForBirk", "Deliver");
        task.FindAction();
        game->Wait(1);
        const DefaultMenu* window = AppInterface::UIManager->GetMenuOfType<DefaultMenu>();
        return window ? window->Name() : "";
    };
    EXPECT_EQ(windowFor(0), "OvenWindow");
    EXPECT_EQ(windowFor(1), "OvenWindow");
    // One loaf still leads to the oven; only the second makes it worth leaving home.
    EXPECT_EQ(windowFor(2), "ExpeditionWindow");

    TravelTo("Expedition2");
    // Without any bread the way leads back through the map, as the oven stands at home.
    EXPECT_EQ(windowFor(0), "ExpeditionWindow");
    // Here the window's name doesn't matter. One loaf, too few to set out with, is enough for the
    // hand to be on the Herder once the player is there.
    windowFor(1);
    EXPECT_TRUE(FirstPlaced<NPCTrader>(Kind("Herder"), true)->BaseItem()->attachedTappyHand);
}

TEST_F(WayToTask, LeadsToThePieceThatLiesAboutBeforeThePlaceWhereItIsFitted)
{
    Found();
    GroundManager& ground = *GameLevel::Current->Ground;
    BaseItemScript& keel = *ground.AddItem(Kind("BoatKeel").uniqueId, glm::ivec2(24, 18));
    Ref<BaseItemScript> hull = ground.AddItem(Kind("KeyItemHull").uniqueId, glm::ivec2(22, 18));
    game->Wait(1);
    TutorialCondition& task = Make("ASecondBottle", "Keel");
    task.FindAction();
    game->Wait(1);
    // Both pieces are on the board, but the loose hull has to be picked up before the keel can use
    // it.
    EXPECT_TRUE(hull->attachedTappyHand);
    EXPECT_FALSE(keel.attachedTappyHand);

    // The tap puts the hull into the pantry, which the assertion below makes sure of. The same
    // condition must then pass its hand on to the keel.
    hull->Find<Storable>()->DidTapItemUi();
    game->Wait(1);
    ASSERT_EQ(InPantry("KeyItemHull"), 1);
    task.FindAction();
    game->Wait(1);
    EXPECT_TRUE(keel.attachedTappyHand);
}

TEST_F(WayToTask, LeadsToPiecesThatMergeBeforeWhatGivesMoreOfThem)
{
    Found();
    GroundManager& ground = *GameLevel::Current->Ground;
    const BaseItemScript& cow = *ground.AddItem(Kind("Cow").uniqueId, glm::ivec2(21, 17));
    // Two pieces of butter are too few to merge, so the hand goes to the cow for more. The third
    // one, added below, makes the merge possible, and the hand must leave the cow.
    for (const int x : {20, 22})
        ground.AddItem(Kind("Butter").uniqueId, glm::ivec2(x, 19));
    TutorialCondition& task = Make("PizzaAndPie", "Cheese");
    task.FindAction();
    game->Wait(1);
    EXPECT_TRUE(cow.attachedTappyHand);

    ground.AddItem(Kind("Butter").uniqueId, glm::ivec2(24, 19));
    task.FindAction();
    game->Wait(1);
    EXPECT_FALSE(cow.attachedTappyHand);
    // The hand hangs below the piece it drags, so going up from it finds that piece.
    EXPECT_EQ(Scene::FindFirst<DragHand>()->FindAbove<BaseItemScript>()->Name(), "Butter");
}

TEST_F(WayToTask, ShowsThePiecesThatLieTogether)
{
    Found();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
    TravelTo("Expedition1");
    // The rib at (1, 5) lies alone and is placed first, while the other three touch each other
    // around (9, 8). A hint that simply began with the first rib would point far away from the
    // merge.
    for (const glm::ivec2 cell : {glm::ivec2(1, 5), {9, 8}, {9, 9}, {10, 8}})
        GameLevel::Current->Ground->AddItem(Kind("KeyItemRib").uniqueId, cell);
    Make("ASecondBottle", "Hull").FindAction();
    game->Wait(1);
    const auto* hand = Scene::FindFirst<DragHand>();
    ASSERT_TRUE(hand);
    EXPECT_TRUE(IsWellInSight(hand->FindAbove<BaseItemScript>()->GetPosition()));
}

TEST_F(WayToTask, StaysWhereTheTaskCanBeDone)
{
    Found();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
    // Makes a new condition each time, so no call depends on what an earlier one showed.
    const auto isMapOpen = [&]
    {
        Make("ABarrelComesHome", "Trap").FindAction(); // "at home or at the cove"
        game->Wait(1);
        return AppInterface::UIManager->GetMenuWithName("ExpeditionWindow") != nullptr;
    };
    EXPECT_TRUE(isMapOpen());
    // The map from the first call would otherwise still be found by the next.
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    game->Wait(1);
    // With a trap standing at home the task can be done right here, so the map must stay closed.
    // From the cove, the same trap is a reason to go back.
    GameLevel::Current->Ground->AddItem(Kind("CrabTrap").uniqueId, glm::ivec2(21, 19));
    EXPECT_FALSE(isMapOpen());
    TravelTo("Expedition1");
    EXPECT_TRUE(isMapOpen()) << "another one would take 27 shells";
}

TEST_F(WayToTask, IsClearOfTheFogBeforeItsWindowOpens)
{
    Found();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition2");
    TravelTo("Expedition2");
    // Clears the level of all fog but the cloud over the hill, so that this one alone can stand in
    // the way.
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        if (cloud->Name() != "BellHill")
            cloud->DestroySelf();
    game->Wait(3);
    TravelTo("Home");
    AppInterface::CompendiumManager->GainedItem(Kind("EbbsBoat").uniqueId); // it opens the hill
    AppInterface::QuestManager->SpawnQuest("ABellInTheSnow");
    TravelTo("Expedition2");
    // The quest was spawned at home, and its window must not have opened by the time the journey
    // is over.
    EXPECT_FALSE(AppInterface::UIManager->GetMenuWithName("QuestWindow"));
    TutorialCondition& task = Make("ABellInTheSnow", "Bell");
    task.FindAction();
    game->Wait(1);
    // The lookup may find nothing, so the pointer is tested before its hand is read.
    const BaseItemScript* snowman = LevelItems::First(&Kind("Snowman"));
    EXPECT_TRUE(snowman && snowman->attachedTappyHand);
}

TEST_F(WayToTask, IsToldWithTheTimeOfARepairThatIsUnderWayAnywhere)
{
    Found();
    Repairable& well = PlaceTheOnly("BrokenWell");
    // A fresh condition for each reading, so the text must come from the state of the town and not
    // from something an instance remembers.
    const auto text = [] { return Make("SmallChange", "Repair").NextStep(); };
    // Kept from before the repair, to compare with once the finished well has been tapped.
    const std::string wish = text();
    AppInterface::CurrencyManager->DebugAddGold(1000);
    well.DidTapItemUi();
    game->Wait(1);
    EXPECT_THAT(text(), testing::StartsWith("Ready in"));
    Open();
    EXPECT_THAT(text(), testing::StartsWith("Ready in"));
    // The well stays behind at home, yet the text must go on telling its time from here.
    TravelTo("Expedition1");
    EXPECT_THAT(text(), testing::StartsWith("Ready in"));
    // At least five seconds have passed since the tap, one waited and four travelled, and the
    // repair was still under way. Ten more have to see it through.
    game->Wait(10);
    EXPECT_EQ(text(), "It's ready: tap it!");
    TravelTo("Home");
    EXPECT_EQ(text(), "It's ready: tap it!");
    // The level has been left and reopened since, so the well is looked up again instead of using
    // the old reference. Tapping the finished repair brings back the first text.
    FirstPlaced<Repairable>(Kind("BrokenWell"), true)->DidTapItemUi();
    EXPECT_EQ(text(), wish);
}

TEST_F(WayToTask, GoesOnInTheOpenWindow)
{
    Found();
    Repairable& well = PlaceTheOnly("BrokenWell");
    AppInterface::CurrencyManager->DebugAddGold(1000);
    Ref<Quests::Quest> quest = AppInterface::QuestManager->SpawnQuest("SmallChange");
    // Steps count from 0, so this is the second one.
    quest->SkipToStep(1);
    game->Wait(1);
    well.DidTapItemUi();
    game->Wait(1);
    ShowQuestWindow(quest);
    game->Wait(1);
    // Compares only the beginning, because the time that follows it changes. The window must be
    // open, as it is used unchecked.
    const auto reads = [](const char* text)
    {
        return std::ranges::any_of(AppInterface::UIManager->GetMenuWithName("QuestWindow")->Object().FindAllBelow<Label>(),
                                   [&](const Label* label) { return label->text.starts_with(text); });
    };
    EXPECT_TRUE(reads("Ready in"));
    // The window isn't opened again in between, so its label has to change by itself when the
    // repair is finished.
    game->Wait(11);
    EXPECT_FALSE(reads("Ready in"));
    EXPECT_TRUE(reads("It's ready: tap it!"));
}

TEST_F(WayToTask, IsOnTheCardFirstWhileItOnlyWaitsForATap)
{
    Found();
    Repairable& well = PlaceTheOnly("BrokenWell");
    AppInterface::CurrencyManager->DebugAddGold(1000);
    AppInterface::QuestManager->SpawnQuest("SmallChange")->SkipToStep(1);
    AppInterface::QuestManager->SpawnQuest("WordGetsRound");
    Quests::QuestManagerViewModel& list = *AppInterface::QuestManager->ViewModel();
    // The player's own choice is the other quest, which should be on the card whenever nothing
    // waits for a tap.
    list.SetSelectedQuest(list.GetQuestWithName("WordGetsRound"));
    const auto onCard = [] { return ActiveGameOverlayHudMenu()->activeQuestView->Quest()->Name(); };
    well.DidTapItemUi();
    game->Wait(2);
    // A repair that is still running is no reason to push the chosen quest aside.
    EXPECT_EQ(onCard(), "WordGetsRound");
    game->Wait(11);
    // Now the well only waits for its tap, so its quest comes first, and does so after reopening
    // too.
    EXPECT_EQ(onCard(), "SmallChange");
    Open();
    EXPECT_EQ(onCard(), "SmallChange");
    // With the tap done, the card goes back to the quest selected at the start.
    FirstPlaced<Repairable>(Kind("BrokenWell"), true)->DidTapItemUi();
    game->Wait(2);
    EXPECT_EQ(onCard(), "WordGetsRound");
}

TEST_F(WayToTask, IsNotLeftForALessonThatComesMeanwhile)
{
    Found();
    GroundManager& ground = *GameLevel::Current->Ground;
    ground.AddItem(Kind("Barrel").uniqueId, glm::ivec2(24, 18));
    const BaseItemScript& trap = *ground.AddItem(Kind("CrabTrap").uniqueId, glm::ivec2(21, 19));
    Quests::Quest* quest = AppInterface::QuestManager->SpawnQuest("ABarrelComesHome");
    quest->SkipToStep(2); // the truck is unloaded, and the barrels' turn comes then
    Gallery::CloseWindows(*game);
    // The six seconds after Find give the lesson about barrels time to cut in, which it must not
    // do while the hand is on the trap.
    game->Play("wait 2\ntap Quest/Step/Find\nwait 6");
    EXPECT_TRUE(trap.attachedTappyHand);
    EXPECT_FALSE(Turns::teacher);

    game->Play("tap CrabTrap\nwait 2");
    EXPECT_EQ(quest->CountedCondition(quest->GetNextCondition())->Progress(), 1);
    // The lesson was only put off: it begins once the tap has counted for the task.
    EXPECT_TRUE(Turns::teacher);
}

TEST_F(WayToTask, IsNoLongerPointedAtOnceTheDailyChestIsTaken)
{
    Found();
    // Looks the button up on each call, since it is asked for again after reopening.
    const auto hands = [] { return ObjectUniqueName::GetObject("DailyChestButton")->FindAllBelow<UIPointer>().size(); };
    AppInterface::DailyLogInManager->Fill();
    AppInterface::QuestManager->SpawnQuest("SmallChange")->SkipToStep(4);
    Gallery::CloseWindows(*game);
    EXPECT_EQ(hands(), 1u);
    AppInterface::DailyLogInManager->CollectDayReward();
    // A tenth of a second is all the pointer gets to disappear after the reward is taken.
    game->Wait(0.1f);
    EXPECT_EQ(hands(), 0u);
    Open();
    EXPECT_EQ(hands(), 0u);
}

TEST_F(WayToTask, IsToldAlsoWhereOneOfSeveralThingsIsBuilt)
{
    Found();
    Repairable& plot = PlaceTheOnly("MarnsPlot");
    // The plan has to be in store for the tap to start the building, after which the text turns
    // from the request to the time left.
    AppInterface::StoredItemManager->AddItemID(Kind("HousePlan").uniqueId, 1);
    const auto text = [] { return Make("TheLastFog", "Plan").NextStep(); };
    EXPECT_THAT(text(), testing::HasSubstr("give her the plan"));
    plot.DidTapItemUi();
    game->Wait(1);
    EXPECT_THAT(text(), testing::StartsWith("Ready in"));
    game->Wait(30);
    EXPECT_EQ(text(), "It's ready: tap it!");
}

TEST_F(WayToTask, IsNotAskedForAgainOnceItHasBeenDoneAhead)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("Stall").uniqueId, glm::ivec2(24, 18));
    // Gives the index of the first step whose name ends this way, counted from 0 as SkipToStep
    // wants it. If none does, the result is the number of steps. Each step must be a Component, as
    // the cast isn't checked.
    const auto stepOf = [](const Quests::Quest& quest, const std::string& name)
    {
        const auto isIt = [&](IQuestStep* step) { return dynamic_cast<Component*>(step)->Name().ends_with(name); };
        return int(std::ranges::find_if(quest.Steps(), isIt) - quest.Steps().begin());
    };
    Quests::Quest* quest = AppInterface::QuestManager->SpawnQuest("OpenTheStall");
    quest->SkipToStep(stepOf(*quest, "Proud")); // Marn is about to speak
    game->Wait(0.5f);
    Gallery::CloseWindows(*game);
    // Opens the orders while the quest is still at an earlier step, which is the deed done ahead.
    game->Play("look Stall\nwait 0.5\ntap Stall\nwait 0.5");
    ASSERT_TRUE(AppInterface::UIManager->GetMenuWithName("DailyOrderWindow"));

    Open();
    // Reopening calls for the live quest instead of the old pointer. It must not be complete yet,
    // or the check at the end would prove nothing.
    quest = AppInterface::QuestManager->LiveQuest("OpenTheStall");
    EXPECT_FALSE(quest->IsCompleted());
    quest->SkipToStep(stepOf(*quest, "ReadOrders"));
    game->Wait(0.1f);
    // Reaching the step finishes it at once, because the orders were opened before the restart.
    EXPECT_TRUE(quest->IsCompleted());
}

TEST_F(WayToTask, IsShownAlsoForWhatIsChosen)
{
    Found();
    BaseItemScript& tomato = *GameLevel::Current->Ground->AddItem(Kind("Tomato").uniqueId, glm::ivec2(24, 18));
    game->Wait(0.5f);
    GameLevel::Current->SetSelectedItem(&tomato);
    const Ref<SceneObject> hand = TappyHand::PutOn(tomato);
    // Half a second in which the hand could be taken off again because the tomato is selected.
    game->Wait(0.5f);
    EXPECT_TRUE(hand);
}

TEST_F(WayToTask, TakesTheHandOffPiecesWhenItsWorkIsDone)
{
    Found();
    GroundManager& ground = *GameLevel::Current->Ground;
    ground.AddItem(Kind("Cow").uniqueId, glm::ivec2(21, 17));
    // Six carrots are enough for two merges of three, so after the player's own merge there are
    // still some left that a hint could wrongly point to.
    for (const glm::ivec2 cell : {glm::ivec2(18, 19), {20, 19}, {21, 19}, {23, 21}, {24, 21}, {25, 21}})
        ground.AddItem(Kind("Carrot").uniqueId, cell);
    // Runs the action, gives the hint two seconds to appear or go, and tells whether a drag hand
    // is anywhere in the scene.
    const auto isMergeShownAfter = [&](auto&& find)
    {
        find();
        game->Wait(2);
        return Scene::FindFirst<DragHand>() != nullptr;
    };
    const auto askForPotato = [] { WayToItem::Show(Kind("Potato")); };
    TutorialCondition& cheese = Make("PizzaAndPie", "Cheese");
    EXPECT_TRUE(isMergeShownAfter(askForPotato));
    EXPECT_TRUE(isMergeShownAfter([&] { cheese.FindAction(); }));
    EXPECT_FALSE(isMergeShownAfter([] { Make("RoomForOneMore", "Carrots").FindAction(); })) << "it wants them fresh";

    // Puts the hand back on the carrots, so that the merge below has one to take away.
    EXPECT_TRUE(isMergeShownAfter(askForPotato));
    EXPECT_FALSE(isMergeShownAfter([&] { game->Play("drag Carrot Carrot#2\nwait 1"); })) << "others were merged";
    const BaseItemScript* potato = LevelItems::First(&Kind("Potato"));
    ASSERT_TRUE(potato);
    // Now that a potato lies on the board, asking for one must point to it and no longer to a
    // merge. The second round shows that this still holds after the other task has led elsewhere.
    for (int times : {1, 2})
    {
        EXPECT_FALSE(isMergeShownAfter(askForPotato));
        EXPECT_TRUE(potato->attachedTappyHand) << times;
        cheese.FindAction();
        game->Wait(1);
    }
}
