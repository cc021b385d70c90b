/*
 * Tests single steps and the conditions, actions, dialogs and pointing hands that belong to them.
 * Steps are written as JSON and run either inside a quest, which polls them as frames pass, or
 * alone, with the test calling CheckConditions() itself. Results are read from the scene: the open
 * panel, the number of hands, the items on the board and the currencies. Much of it is about
 * timing, so the lengths of the waits are chosen to fall just before or after a delay.
 */
#include "engine/content/Content.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/LastPress.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiRect.h"
#include "frame/time/GameTime.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/storage/StoredItemManager.h"
#include "progression/chests/RewardChestManager.h"
#include "quests/QuestBoard.h"
#include "quests/actions/UnlockProjectile.h"
#include "quests/conditions/PersistedTutorialCondition.h"
#include "quests/hints/DragHand.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "quests/tutorial/TutorialStep.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class StepTest : public QuestBoard
{
protected:
    // Null while no panel is open, which tests use to check that a dialog is absent. Page() needs
    // an open one.
    static TutorialPanelScript* Panel() { return AppInterface::UIManager->FindBelow<TutorialPanelScript>(); }
    static std::string Page() { return Panel()->FindBelow<TutorialPage>()->text->text; }
    // Counts drag hands too, since they are hands of a derived type.
    static std::size_t Hands() { return Scene::FindAll<TappyHand>().size(); }
    static void Activate(const std::string& action) { CallByName(MakePart<Component>(action), "Activate"); }
};
}

TEST_F(StepTest, ADialogIsReadPageByPageAndThenEndsItsStep)
{
    const Quest& quest = Begin("Talk", "",
                               {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Dialog", "portraitSprite": "👵",
        "overrideText": ["one", "two", "three"], "canTapAnywhereToContinue": true } }, "CloseDialogCondition")",
                                unmet});
    // The alert is open before the dialog is due. The dialog has to wait until the window closes.
    AppInterface::UIManager->ShowAlertWindow("", "");
    Pass(0.2f);
    EXPECT_FALSE(Panel()) << "not over a window";
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    Pass(1);

    // The button and the tap each turn one page, from one to three, and the accept button appears
    // on the last page. Going back to two hides it again.
    Panel()->nextButton->Click();
    Panel()->TappedAnywhere();
    Frame();
    EXPECT_TRUE(Panel()->acceptButton->IsRunning());
    Panel()->previousButton->Click();
    Frame();
    EXPECT_EQ(Page(), "two");
    EXPECT_FALSE(Panel()->acceptButton->IsRunning());
    EXPECT_EQ(quest.CurrentStep(), 0);

    // The first tap goes from two to three; the second, on the last page, ends the dialog and with
    // it the step.
    Panel()->TappedAnywhere();
    Panel()->TappedAnywhere();
    Frame();
    EXPECT_EQ(quest.CurrentStep(), 1);
    EXPECT_FALSE(Panel());
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(StepTest, WhoSpeaksWaitsUntilTheHandRests)
{
    Begin("Talk", "", {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Dialog", "portraitSprite": "👵",
        "overrideText": ["one"], "initialDelay": 2 } }, "CloseDialogCondition")"});
    // Four taps a second apart take 4 seconds, twice the delay of 2, and still nobody speaks, as
    // each press starts the delay anew. Afterwards 2.1 quiet seconds are enough.
    for (int tap = 0; tap < 4; ++tap)
    {
        Pass(1);
        LastPress::Remember();
        LastPress::End();
        EXPECT_FALSE(Panel());
    }
    Pass(2.1f);
    EXPECT_TRUE(Panel());
}

TEST_F(StepTest, ATapThatADialogForestallsClosesItNotUnread)
{
    const Quest& quest = Begin("Talk", "",
                               {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Dialog", "portraitSprite": "👵",
        "overrideText": ["one"], "canTapAnywhereToContinue": true } }, "CloseDialogCondition")",
                                unmet});
    while (!Panel())
        Frame();
    // A click 0.3 seconds after the panel appears was probably meant for something else and is
    // ignored. Half a second later the same click closes the dialog.
    Pass(0.3f);
    Panel()->tapAnywhereButton->Click();
    Frame();
    EXPECT_EQ(quest.CurrentStep(), 0);
    Pass(0.5f);
    Panel()->tapAnywhereButton->Click();
    Frame();
    EXPECT_EQ(quest.CurrentStep(), 1);
}

TEST_F(StepTest, ADialogLiesAboveTheWindowsAndBelowTheSystemsQuestions)
{
    Begin("Talk", "", {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Dialog" } }, "CloseDialogCondition")"});
    Pass(0.5f);
    const UIManager& windows = *AppInterface::UIManager;
    // Later siblings are drawn over earlier ones, so the panel has to stand between the two
    // stacks.
    EXPECT_GT(Panel()->Object().SiblingIndex(), windows.menuStack->SiblingIndex());
    EXPECT_LT(Panel()->Object().SiblingIndex(), windows.systemMenuStack->SiblingIndex());
}

TEST_F(StepTest, AHintTakesNoPressesFromTheWindowThatHidesIt)
{
    Begin("Talk", "", {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Hint" } }, "SwitchCondition")"});
    // Waits half a second for windows to come or go and then asks what a press in the middle of
    // the hint would hit first. Where a window covers it, the front hit must not belong to the
    // hint.
    const auto isPressed = []
    {
        Pass(0.5f);
        const UiRect::Area hint = Panel()->Object().Rect()->OnScreen();
        const auto hits = Pointer::HitsAt(hint.corner + hint.size / 2.f);
        return !hits.empty() && hits.front()->Object().IsBelow(Panel()->Object());
    };
    EXPECT_TRUE(isPressed());
    AppInterface::UIManager->ShowAlertWindow("", "");
    EXPECT_FALSE(isPressed());
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    EXPECT_TRUE(isPressed());
}

TEST_F(StepTest, WhoComesDuringADialogsDelayGoesFirst)
{
    Begin(
        "Talk", "",
        {R"({ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Dialog", "initialDelay": 1 } }, "CloseDialogCondition")"});
    Pass(0.5f);
    // Opens halfway through the delay of 1 second. The delay would end during the next 2 seconds,
    // but the panel has to stay away until the window is closed.
    AppInterface::UIManager->ShowAlertWindow("", "");
    Pass(2);
    EXPECT_FALSE(Panel());
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    Pass(1.5f);
    EXPECT_TRUE(Panel());
}

TEST_F(StepTest, TimeNeverStaysFrozen)
{
    const std::string pause = R"({ "TutorialStep": { "shouldPauseOnEnter": true, "positionToLookAt": [1, 0, 1],
                                                     "isFallthroughStep": true } }, "SwitchCondition")";
    Quest& hasty = Begin("Hasty", "", {pause, unmet});
    // Just 0.1 seconds pass, so the step is met before its pause has set in. A pause that came
    // afterwards would have no step left to end it.
    Pass(0.1f);
    hasty.FindBelow<SwitchCondition>()->isMet = true;
    Pass(1);
    EXPECT_EQ(Clock::timeScale, 1) << "the step ended before its pause began";

    Quest& overtaken = Begin("Overtaken", "", {pause, unmet});
    Pass(1);
    EXPECT_EQ(Clock::timeScale, 0);
    // The paused step falls through, so the quest already stands at the second one. Meeting that
    // ends the quest while the first step is still open, and the pause has to end with it.
    Meet(overtaken, 1);
    Frame();
    EXPECT_EQ(Clock::timeScale, 1) << "the quest ended before its step";
}

TEST_F(StepTest, ConditionsAndActionsCanBeWrittenByPlace)
{
    // The child's name decides its part: When must hold before the step begins, Unless ends it,
    // While acts as long as it runs, and Then acts at its end. The impossible condition keeps the
    // step from ending any other way.
    auto& step =
        *Make(R"({ "components": [{ "TutorialStep": { "initialDelay": 1 } }, "ImpossibleCondition"], "children": {
        "When": { "components": [{ "HaveItemCondition": { "itemPrefab": "@Items/Twig" } }] },
        "Unless": { "components": [{ "HaveItemCondition": { "itemPrefab": "@Items/Log" } }] },
        "While": { "components": [{ "SpawnTappyHands": { "tappyHandPrefab": "@Story/Hands/Tap", "targetItemClass": "@Items/Twig" } }] },
        "Then": { "components": [{ "GiveCurrency": { "coins": 5 } }] } } })")
             .Find<TutorialStep>();
    const int gold = AppInterface::CurrencyManager->goldAmount();
    const auto pollAfter = [&](float seconds) { return Pass(seconds), step.CheckConditions(); };
    pollAfter(2);
    Fill("Twig", 2);
    // This poll is the first to find twigs, and the delay of 1 second counts from here, not from
    // when they were put down. So the step hasn't begun 0.5 seconds later, but it has after 1.1.
    pollAfter(2);
    pollAfter(0.5f);
    EXPECT_FALSE(step.HasEntered());
    pollAfter(0.6f);
    EXPECT_FALSE(pollAfter(0.2f));
    EXPECT_TRUE(At({0, 0})->attachedTappyHand && At({1, 0})->attachedTappyHand);

    Place("Log", {4, 4});
    EXPECT_TRUE(pollAfter(0.1f));
    // Polled again after the end to show that Then pays its 5 coins once.
    EXPECT_TRUE(pollAfter(0.1f));
    EXPECT_EQ(Hands(), 0u);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 5);
}

TEST_F(StepTest, WhatIsDoneAlreadyIsNotTold)
{
    auto& step = *Make(R"({ "components": [{ "TutorialStep": { "toSpawnPrefab": "@UI/Story/Hint" } }], "children": {
        "Unless": { "components": [{ "SwitchCondition": { "isMet": true } }] },
        "While": { "components": [{ "GiveCurrency": { "coins": 100 } }] },
        "Then": { "components": [{ "GiveCurrency": { "coins": 5 } }] } } })")
                      .Find<TutorialStep>();
    const int gold = AppInterface::CurrencyManager->goldAmount();
    // Unless holds from the start, so the step is over at the first poll. No hint appears and the
    // 100 coins of While aren't paid, but the 5 of Then are, once for both polls.
    EXPECT_TRUE(step.CheckConditions());
    EXPECT_TRUE(step.CheckConditions());
    EXPECT_FALSE(Panel());
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 5);
}

TEST_F(StepTest, HandsGoWhenTheirItemIsTappedAndShowADragThatMerges)
{
    Fill("Twig", 2);
    // Lies apart from the two others, which are neighbours. The merging hand has to pick this one,
    // as dragging it to the pair makes three.
    BaseItemScript& lonely = Place("Twig", {6, 6});
    Activate(R"({ "SpawnTappyHands": { "tappyHandPrefab": "@Story/Hands/Merge", "targetItemClass": "@Items/Twig",
                                       "number": 1, "removeOnTap": true } })");
    Pass(0.2f);
    EXPECT_TRUE(lonely.attachedTappyHand);
    level->SetSelectedItem(&lonely);
    Pass(0.2f);
    EXPECT_EQ(Hands(), 0u);

    // No number is given this time, so each of the three twigs gets a hand.
    Activate(R"({ "SpawnTappyHands": { "tappyHandPrefab": "@Story/Hands/Tap", "targetItemClass": "@Items/Twig" } })");
    Pass(0.2f);
    EXPECT_EQ(Hands(), 3u);
    Activate(R"("RemoveTapTips")");
    Frame();
    EXPECT_EQ(Hands(), 0u);
}

struct MergingHand : StepTest, testing::WithParamInterface<std::vector<glm::ivec2>>
{
};

TEST_P(MergingHand, LeadsToAMergeOnAFullBoardToo)
{
    for (const glm::ivec2 cell : GetParam())
        Place("Twig", cell);
    // Fills the remaining cells, so that the hand can't count on a free one.
    for (const glm::ivec2 cell : Ground().nodeBounds)
        if (!At(cell))
            Place("Pebble", cell);
    Activate(R"({ "SpawnTappyHands": { "tappyHandPrefab": "@Story/Hands/Merge", "targetItemClass": "@Items/Twig",
                                       "number": 1 } })");
    // Does what the hand shows, at most twice: three loose twigs need one drag to form a pair and
    // another to complete it.
    for (int drags = 0; drags < 2 && Count("Log") == 0; ++drags)
    {
        Pass(2.5f);
        ASSERT_EQ(Hands(), 1u);
        const auto& hand = dynamic_cast<DragHand&>(*Scene::FindAll<TappyHand>().front());
        // The hand hangs below the item to be dragged, and its destination is turned into a cell.
        Drop(*hand.FindAbove<BaseItemScript>(), GridUtil::ToGridPoint(hand.Destination()));
    }
    Pass(1);
    EXPECT_EQ(Count("Log"), 1);
}

INSTANTIATE_TEST_SUITE_P(From, MergingHand,
                         testing::Values(std::vector<glm::ivec2>{{1, 1}, {3, 4}, {6, 2}},             // all alone
                                         std::vector<glm::ivec2>{{1, 1}, {1, 2}, {5, 1}, {5, 2}})); // two by two

TEST_F(StepTest, TheMergingHandKeepsItsWordHoweverFourThingsLie)
{
    // The 16 bits stand for the cells of a 4 by 4 board, with bit 4 * y + x for each, so {2, 1} is
    // bit 6. Of the 65536 patterns, the 1820 with exactly four bits set are played.
    for (unsigned way = 0; way < 1 << 16; ++way)
    {
        if (std::popcount(way) != 4)
            continue;
        SCOPED_TRACE(fmt::format("{:016b}", way));
        Lay(4, 4);
        for (const glm::ivec2 cell : Ground().nodeBounds)
            if (way >> (4 * cell.y + cell.x) & 1)
                Place("Twig", cell);
        for (int drags = 0; Count("Log") == 0; ++drags)
        {
            ASSERT_LT(drags, 2);
            // A new hand for each drag. Its item is set before the frame in which it looks for a
            // place.
            const Ref<DragHand> hand = Instantiate(Content::Template("Story/Hands/Merge")).Find<DragHand>();
            hand->itemIdToAttachTo = Kind("Twig").uniqueId;
            Frame();
            ASSERT_TRUE(hand);
            const glm::ivec2 cell = GridUtil::ToGridPoint(hand->Destination());
            // Read before the drop, which changes the board.
            const bool isOntoOthers = At(cell);
            Drop(*hand->FindAbove<BaseItemScript>(), cell);
            // A drag onto another item promises a merge and must bring one at once. A drag to an
            // empty cell may just prepare it.
            ASSERT_TRUE(Count("Log") == 1 || !isOntoOthers);
        }
    }
}

TEST_F(StepTest, ALessonsHandWaitsForTheThird)
{
    const SceneObject& lesson = Make(R"({ "extends": "@Story/Steps/MergeLesson", "children": {
        "While": { "components": [{ "SpawnTappyHands": { "targetItemClass": "@Items/Twig" } }] } } })");
    // Two twigs can't merge, so the activated hand stays away until the third is laid down.
    Fill("Twig", 2);
    CallByName(*lesson.FindChild("While")->Find<Component>(), "Activate");
    Pass(0.2f);
    EXPECT_EQ(Hands(), 0u);
    Place("Twig", {4, 4});
    Pass(0.2f);
    EXPECT_EQ(Hands(), 1u);
}

TEST_F(StepTest, WhatAStepPutsDownStaysUnlessItIsOnlyForTheStep)
{
    // One sign is permanent and two belong to the step, which makes 3 at first and leaves 1 when
    // the step ends.
    const Quest& quest = Begin("Props", "", {R"({ "TutorialStep": { "permanentsToSpawn": ["@Story/Hands/Sign"],
        "permanentsToSpawnDestructable": ["@Story/Hands/Sign", "@Story/Hands/Sign"] } }, "SwitchCondition")"});
    Pass(0.2f);
    EXPECT_EQ(Hands(), 3u);
    quest.FindBelow<SwitchCondition>()->isMet = true;
    Pass(0.2f);
    EXPECT_EQ(Hands(), 1u);
}

TEST_F(StepTest, ANamedObjectHearsItsMessageAndGetsOnePointer)
{
    SceneObject& target = Make(R"({ "components": [{ "ObjectUniqueName": { "uniqueName": "Door" } },
        { "PersistedHideable": { "objectToHide": "@./Face" } }], "children": { "Face": {} } })");
    auto& action = MakePart<Component>(R"({ "UniqueNamedObjectAction": { "objectNameTarget": "Door",
        "activateMessage": "Unhide", "childToCreate": "@UI/Pointer" } })");
    EXPECT_FALSE(target.FindChild("Face")->IsActive());
    CallByName(action, "Activate");
    // The second call must not add another pointer: the target then has two children, its face and
    // one pointer. Switching the action off takes the pointer away again.
    CallByName(action, "Activate");
    EXPECT_TRUE(target.FindChild("Face")->IsActive());
    EXPECT_EQ(target.Children().size(), 2u);
    action.Object().SetActive(false);
    EXPECT_EQ(target.Children().size(), 1u);

    Activate(R"({ "UniqueNamedObjectAction": { "objectNameTarget": "Nothing" } })");
    EXPECT_EQ(logged.Text(), "UniqueNamedObjectAction couldn't find target Nothing.");
}

TEST_F(StepTest, ActionsGiveAndTake)
{
    Fill("Twig", 5);
    // The twigs from Fill() occupy the first cells, {0, 0} among them, so the first log has to
    // move elsewhere. The second position, 6.9, falls in cell 6.
    Activate(
        R"({ "CreateItems": { "itemIDsToCreate": [22012, 22012], "itemLocations": [[0, 0, 0], [6.9, 0, 6.9]] } })");
    Activate(R"({ "CreateItems": { "itemIDsToCreate": [21031], "addToStorage": true } })");
    EXPECT_EQ(Count("Log"), 2);
    EXPECT_TRUE(At({6, 6}));
    EXPECT_EQ(Count("Egg"), 0);
    EXPECT_EQ(Kind("Egg").StoredQuantity(), 1);

    const int energy = AppInterface::EnergyManager->CurrentEnergy();
    // These two aren't activated by hand; they act by themselves once frames pass.
    MakePart<Component>(R"({ "DestroyItems": { "itemIDToDestroy": 22011, "numToDestroy": 2 } })");
    MakePart<Component>(R"({ "GrantCurrency": { "energyToGrant": 7 } })");
    Pass(0.2f);
    EXPECT_EQ(Count("Twig"), 3);
    EXPECT_FALSE(At({0, 0}));
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), energy + 7);

    const int gems = AppInterface::CurrencyManager->gemsAmount();
    AppInterface::CurrencyManager->SetTotalCentsSpent(299);
    Activate(R"({ "ResetGameRewards": { "gems": 5, "gemsPerDollarSpent": 10 } })");
    // 299 cents at 10 gems a dollar would be 29.9 and are paid as 30, on top of the plain 5.
    // Cutting down to whole dollars would give just 20.
    EXPECT_EQ(AppInterface::CurrencyManager->gemsAmount(), gems + 5 + 30);
}

TEST_F(StepTest, AGiftWaitsInTheBubbleWhileTheBoardIsFull)
{
    // The board has two cells and both hold twigs. The gift must be neither lost nor forced onto
    // the board.
    Lay(2, 1);
    Fill("Twig", 2);
    Activate(R"({ "CreateItems": { "itemIDsToCreate": [22012], "itemLocations": [[1, 0, 0]] } })");
    EXPECT_EQ(Count("Log"), 0);
    EXPECT_EQ(InBubble(), 1);
}

TEST_F(StepTest, EffectsHurryAProducerInTheShadeAndOpenChests)
{
    Open(AppInterface::RewardChestManager);
    Harvestable &lit = *Place("Nest", {0, 0}).Find<Harvestable>(), &shaded = *Place("Nest", {5, 5}).Find<Harvestable>();
    Consumable& chest = *Place("GoldenChest", {3, 0}).Find<Consumable>();
    Frame();
    Ground().ShadeNode({5, 5}, false);
    const DateTime due = GameTime::Now() + TimeSpan::FromSeconds(100);
    lit.SetNextCollectionTime(due);
    shaded.SetNextCollectionTime(due);
    chest.SetCountdown(600);
    ASSERT_GT(chest.GetRemainingSeconds(), 0);

    MakePart<Component>(
        fmt::format(R"({{ "AccelerateProductionOfItem": {{ "itemIdToAccelerate": {}, "secondsToAccelerate": 40 }} }})",
                    Kind("Nest").uniqueId));
    MakePart<Component>(R"("UnlockAllChests")");
    Pass(0.2f);
    // The nest in the light keeps its time; the action hurries the shaded one by 40 seconds.
    EXPECT_EQ(lit.NextCollectionTimeUTC(), due);
    EXPECT_EQ(shaded.NextCollectionTimeUTC(), due - TimeSpan::FromSeconds(40));
    EXPECT_LE(chest.GetRemainingSeconds(), 0);
}

TEST_F(StepTest, AProjectileFliesInAnArcAndIsGone)
{
    const Ref<UnlockProjectile> shot =
        &MakePart<UnlockProjectile>(R"({ "UnlockProjectile": { "travelTime": 1, "maxHeight": 2 } })");
    shot->Initialize({4, 0, 0});
    // 25 frames of 0.02 seconds are half the travel time of 1 second. The shot is then halfway, at
    // 2 of 4, and at the top of its arc, 2 high. Another 0.7 seconds take it past the end, where
    // it destroys itself.
    for (int frame = 0; frame < 25; ++frame)
        Frame();
    EXPECT_NEAR(shot->Object().Position().x, 2, 0.1f);
    EXPECT_NEAR(shot->Object().Position().y, 2, 0.1f);
    Pass(0.7f);
    EXPECT_FALSE(shot);
}

TEST_F(StepTest, WithoutATrailADragIsShownOnceAlsoWhileTimeStandsStill)
{
    Place("Twig", {1, 1});
    const auto& hand = MakePart<TappyHand>(R"({ "DragHand": { "itemIdToAttachTo": 22011, "panTime": 1,
        "shouldHighlightGridPoint": true, "gridPointToHighlight": [5, 1] } })");
    // The hand has to move in real time, because steps can pause the game clock. From x 1 to 5 in
    // 1 second it is near 3 after 0.55 seconds; after 2 more it must rest at 5 and not start over.
    Clock::timeScale = 0;
    Pass(0.55f);
    EXPECT_NEAR(hand.Object().Position().x, 3, 0.4f);
    Pass(2);
    EXPECT_EQ(hand.Object().Position().x, 5);
    // The scale is static and would otherwise stay at 0 for the tests that follow. The checks
    // above are EXPECTs, so this line is reached even when they fail.
    Clock::timeScale = 1;
}

TEST_F(StepTest, APanelWithoutSpeakersTurnsItsOwnPages)
{
    auto& panel = *Instantiate(Content::Template("UI/Story/Dialog"), &AppInterface::UIManager->Object())
                       .Find<TutorialPanelScript>();
    const TutorialPage &first = panel.AddPage("one"), &second = panel.AddPage("two");
    // Two calls bring up the second page. Going back once shows the first, which has none before
    // it, so its back button is off. Without a portrait the panel uses its other title.
    panel.NextPanel();
    panel.NextPanel();
    Frame();
    EXPECT_TRUE(second.IsRunning() && !first.IsRunning());
    EXPECT_TRUE(panel.titleNoPortrait->IsRunning() && !panel.title->IsRunning());
    panel.PreviousPanel();
    Frame();
    EXPECT_TRUE(first.IsRunning() && !panel.previousButton->IsRunning());
}

namespace StepTests
{
// Met at once, since the test is about its record. JSON names the type without its namespace.
class Remembering : public PersistedTutorialCondition<StateRecord>
{
public:
    bool CheckConditions() override { return true; }

    DESCRIBE(Remembering, (TutorialCondition), ())
};
}
REGISTER_TYPE(StepTests::Remembering)

TEST_F(StepTest, AConditionWithARecordGetsOneFromItsStep)
{
    // The step names the condition by the path of its child, and that must be enough to give it a
    // record. The ID joins the child's name to a number, which is -1 for this step outside a
    // quest.
    const auto& condition = *Make(R"({ "components": [{ "TutorialStep": { "exitConditions": ["@./Wait"] } }],
        "children": { "Wait": { "components": ["Remembering"] } } })")
                                 .FindBelow<StepTests::Remembering>();
    EXPECT_TRUE(condition.State());
    EXPECT_EQ(condition.ID(), "Wait_-1");
}
