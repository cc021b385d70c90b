/*
 * Tests how quests begin, advance, pay, survive a restart and appear in lists, windows and cards.
 * Most tests write small quests out of switch conditions, flip a switch and let frames pass, since
 * a quest moves on when the engine steps and not at the moment a condition changes. Where saving
 * matters, the quest manager is reopened and the quest is fetched from it again. Several tests end
 * by comparing the log with an empty text, so an unexpected message fails them too.
 */
#include "engine/content/Content.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/levels/SceneManifest.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/kinds/Consumable.h"
#include "items/storage/StoredItemManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "quests/QuestBoard.h"
#include "quests/QuestsPrereqRegistry.h"
#include "quests/tutorial/TutorialManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestStepView.h"
#include "quests/windows/QuestStepViewModel.h"
#include "quests/windows/QuestView.h"
#include "quests/windows/QuestViewModel.h"
#include "quests/windows/QuestWindows.h"
#include "world/GroundManager.h"
#include "world/travel/SceneTransitionManager.h"

// Makes the type known by name to the JSON reader. StepTests.cpp uses the same name without
// registering it again.
REGISTER_TYPE(SwitchCondition)

using QuestTest = QuestBoard;

TEST_F(QuestTest, WhatIsOvertakenIsSkipped)
{
    const std::string firm = R"({ "SwitchCondition": { "isSkippable": false } })";
    const std::string firmMet = R"({ "SwitchCondition": { "isSkippable": false, "isMet": true } })";
    const std::string unseen = R"({ "SwitchCondition": { "isHiddenInstantFinish": true } })";
    // A met step pulls the quest past unmet ones before it. In the first case the quest goes from
    // 0 over the met step 1 to 2 within one frame. A firm step isn't jumped over: in the second
    // case the quest stops at 1 and passes it a frame later, and in the third it never leaves 0.
    // The last case passes two unseen steps in the same frame, but they don't count, so three
    // steps passed give 1.
    const struct
    {
        std::vector<std::string> steps;
        int afterOneFrame, afterTwo, counted;
    } cases[] = {{{unmet, met, firm}, 2, 2, 2},
                 {{unmet, firmMet, firm}, 1, 2, 2},
                 {{firm, met}, 0, 0, 0},
                 {{met, unseen, unseen, firm}, 3, 3, 1}};
    for (int number = 0; const auto& [steps, afterOneFrame, afterTwo, counted] : cases)
    {
        SCOPED_TRACE(++number);
        const Quest& quest = Begin(fmt::format("Skip{}", number), "", steps);
        Frame();
        EXPECT_EQ(quest.CurrentStep(), afterOneFrame);
        Frame();
        EXPECT_EQ(quest.CurrentStep(), afterTwo);
        EXPECT_EQ(quest.CompletedConditions(), counted);
    }
    // The same steps would carry the quest to the end if skipping were allowed; here the unmet
    // first step holds it.
    const Quest& strict = Begin("Strict", R"("canSkipConditionSteps": false)", {unmet, met});
    Frame();
    EXPECT_EQ(strict.CurrentStep(), 0);
}

TEST_F(QuestTest, WhatIsDoneBeforeItsTurnCountsAlsoAfterARestart)
{
    // The second step is fulfilled while the first is still open, and the pancake is gone again
    // before the restart. What counts is therefore the remembered deed and not the stock.
    Begin("Ahead", R"("canSkipConditionSteps": false)", {unmet, R"({ "CookItemCondition": {
        "requiredItem": "@Items/Pancakes", "stopAction": "CollectItem", "includeExisting": true, "countsAhead": true } })"});
    Frame();
    const int pancakes = Kind("Pancakes").uniqueId;
    AppInterface::StoredItemManager->AddItemID(pancakes, 1);
    AppInterface::StoredItemManager->RemoveItemID(pancakes, 1); // somebody was hungry
    ReopenQuests();
    Quest& quest = *Manager().LiveQuest("Ahead");
    Frame();
    EXPECT_EQ(quest.CurrentStep(), 0);
    quest.FindBelow<SwitchCondition>()->isMet = true;
    // Two frames, because the second step gets its turn only after the first has been passed.
    Frame();
    Frame();
    EXPECT_TRUE(quest.IsCompleted());
}

TEST_F(QuestTest, WhatIsDoneBeforeItsTurnCountsAlsoWhenTheQuestBeganOnAnotherLevel)
{
    const auto travel = [&](const char* place)
    {
        // The scene is set before the board is laid, so that the new board already belongs to the
        // level travelled to.
        AppInterface::SceneTransitionManager->CurrentScene = &Content::Asset<SceneManifestEntry>(place);
        Lay(8, 8);
        Frame();
    };
    travel("Levels/Expedition1");
    Quest& quest = Begin("Ahead", R"("canSkipConditionSteps": false)", {unmet, R"({ "ClearConsumablesCondition": {
        "mainConsumeableItem": "@Items/Weeds", "numberRequired": 1, "levelToGoTo": "@Levels/Home",
        "forceToBeInLevel": true, "countsAhead": true } })"});
    Frame();
    travel("Levels/Home");
    // The event is raised directly instead of clearing the weeds through play. At this point the
    // quest still stands at step 0, so the condition has to be listening ahead of its turn,
    // although the quest began on a level where it couldn't be met.
    Consumable::Cleared.Raise(*Place("Weeds", {0, 0}).Find<Consumable>());
    Meet(quest, 0);
    Frame();
    Frame();
    EXPECT_TRUE(quest.IsCompleted());
}

TEST_F(QuestTest, AStepThatFallsThroughRunsBesideTheLaterOnesAlsoAfterARestart)
{
    // The first step falls through: the quest goes on to step 1 while step 0 stays open in the
    // list of fallen-through steps. Both facts must come back after the restart, and meeting step
    // 0 later takes it off that list.
    Begin("Aside", "", {R"({ "TutorialStep": { "isFallthroughStep": true } }, "SwitchCondition")", unmet});
    Frame();
    ReopenQuests();
    Quest& quest = *Manager().LiveQuest("Aside");
    Pass(0.2f);
    EXPECT_EQ(quest.CurrentStep(), 1);
    EXPECT_EQ(quest.FallThroughSteps(), std::vector{0});

    quest.FindBelow<SwitchCondition>()->isMet = true;
    Frame();
    EXPECT_TRUE(quest.FallThroughSteps().empty());
}

TEST_F(QuestTest, ItPaysOnceAndOnlyWhenCompletedAlsoWhenItOpensTheMap)
{
    Quest& quest = Begin("Paid", R"("goldReward": 70, "itemRewards": ["@Items/Egg"], "itemRewardCounts": [2],
                                    "unlockLevelOnComplete": "@Levels/Expedition2")",
                         {unmet});
    const int gold = AppInterface::CurrencyManager->goldAmount();
    // The quest isn't complete yet, so this call must pay nothing.
    quest.Collect();
    Frame();
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold);

    Meet(quest, 0);
    Frame();
    EXPECT_EQ(Manager().CollectableQuests().size(), 1u);
    // Called twice before a frame passes, yet the gold may rise by 70 once and not by 140, and the
    // eggs must be 2 and not 4.
    quest.Collect();
    quest.Collect();
    Pass(0.5f);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 70);
    EXPECT_EQ(Kind("Egg").StoredQuantity(), 2);
    EXPECT_TRUE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Expedition2"));
    EXPECT_TRUE(Manager().WasCollected("Paid"));
    EXPECT_TRUE(Manager().CurrentQuests().empty());
}

TEST_F(QuestTest, EachWayBringsAQuestOnce)
{
    for (const char* name : {"OnStep", "AtLevel"})
        Write(name, "", {unmet});
    Quest& first = Write("First", R"("invisible": true, "goldReward": 9, "triggerQuestsOnStepSteps": ["@./A"],
                                     "triggerQuestsOnSteps": ["@Quests/OnStep"])",
                         {met, unmet});
    Quest& second = Write("Second", R"("questPrereq": "@Quests/First")", {unmet});
    // Second is named here as the follower of First and also waits for First through its
    // prerequisite. Two ways lead to it, and it may still appear just once in the list at the end.
    first.questsOnComplete = {&second};
    Content::Asset<QuestsPrereqRegistry>("QuestsPrereqRegistry").questsWithPrereqs = {
        &second, &Write("Found", R"("itemPrereq": "@Items/Hen")", {unmet})};
    ReopenQuests();
    // Set after the reopening, because these lists belong to the manager and would have gone with
    // the old one. The two run in parallel: the quest at index 0 comes at the level at index 0,
    // which is 2.
    Manager().levelUnlockedQuests = {Content::Template("Quests/AtLevel").Find<Quest>()};
    Manager().questsUnlockedAtLevels = {2};
    const int gold = AppInterface::CurrencyManager->goldAmount();

    Quest& live = *Manager().SpawnQuest(first);
    Frame();
    Meet(live, 1);
    Frame();
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold) << "an invisible quest pays nothing";
    AppInterface::CompendiumManager->GainedItem(Kind("Hen").uniqueId);
    AppInterface::PlayerLevelManager->GainExp(AppInterface::PlayerLevelManager->ExpToNextLevel());
    AppInterface::PlayerLevelManager->LevelUp();

    std::vector<std::string> names;
    for (const Quest* quest : Manager().CurrentQuests())
        names.push_back(quest->ID());
    // First is invisible, so it is over without being collected by hand and is missing here. The
    // others stand in the order in which they were brought.
    EXPECT_THAT(names, testing::ElementsAre("OnStep", "Second", "Found", "AtLevel"));
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(QuestTest, SavesOfAnotherVersionCostALineInTheLog)
{
    Write("Next", "", {unmet});
    Write("Good", "", {unmet});
    Write("Shorter", R"("invisible": true, "questsOnComplete": ["@Quests/Next"])", {unmet});
    // The first name has no template, the second leads to a template that is no quest, and just
    // the third can be restored.
    for (const char* name : {"Gone", "../Items/Tomato", "Good"})
        Do("InitializeQuestAction", {{"questID", name}});
    // Good has a single step, so a step 7 can't be restored and its list must come back empty.
    Do("AddQuestFallThroughStepAction", {{"questID", "Good"}, {"fallThroughStepNumber", 7}});
    // The record lies beyond the only step that Shorter has. The quest then counts as finished and
    // brings Next, instead of being stuck at a step that doesn't exist.
    Do("CompleteQuestStepAction", {{"questID", "Shorter"}, {"stepNum", 4}, {"isTutorialCondition", true}});
    ReopenQuests();
    Pass(0.2f);

    EXPECT_TRUE(Manager().LiveQuest("Good")->FallThroughSteps().empty());
    EXPECT_TRUE(Manager().LiveQuest("Next"));
    // The state of a quest without a template is kept in the save and not thrown away.
    EXPECT_TRUE(Model("Quest")["currentQuestStates"]["Gone"]);
    EXPECT_EQ(logged.Count(), 3) << logged.Text();
}

TEST_F(QuestTest, AStepThatTheGameStateDoesNotTakeIsTriedOnceASecond)
{
    // Every object of the scripts has a "constructor" already, so nothing is ever stored under that name.
    const Quest& quest = Begin("constructor", "", {met});
    int actions = 0;
    const auto counting = AppInterface::DataManager->ActionDone.Add([&] { ++actions; });
    // One try at the start and one after each full second make 3 in 2.5 seconds. A try in each
    // frame would make far more.
    Pass(2.5f);
    EXPECT_EQ(quest.CurrentStep(), 0);
    EXPECT_EQ(actions, 3);
}

TEST_F(QuestTest, ACancelledQuestBeginsAnew)
{
    Quest& quest = Begin("Again", R"("canSkipConditionSteps": false)", {unmet, unmet});
    quest.SkipToStep(1);
    // The reference isn't used after this call; the new quest is looked up by name.
    quest.CancelAndReassign();
    Frame();
    ASSERT_EQ(Manager().CurrentQuests().size(), 1u);
    EXPECT_EQ(Manager().LiveQuest("Again")->CurrentStep(), 0);
}

TEST_F(QuestTest, TheTutorialStaysOverAfterARestart)
{
    const auto open = []
    {
        SceneObject& object = Make(R"({ "components": [{ "TutorialManager": { "invisible": true } }],
                                        "children": { "A": { "components": ["SwitchCondition"] } } })");
        // The object's name is what the quest is remembered by, so it is set before Initialize().
        // The second object gets the same name and thereby finds the finished state.
        object.SetName("TutorialManager");
        object.Find<TutorialManager>()->Initialize();
        return object.Find<TutorialManager>();
    };
    Meet(*open(), 0);
    Frame();
    EXPECT_TRUE(Manager().WasCollected("TutorialManager"));

    ReopenQuests();
    const TutorialManager& tutorial = *open();
    // The switch of this second tutorial was never met. It stands at 1, past its only step,
    // because of the saved state alone.
    EXPECT_EQ(tutorial.CurrentStep(), 1);
    EXPECT_FALSE(tutorial.IsRunning());
}

TEST_F(QuestTest, TheListIsSortedAndKnowsWhatIsUnread)
{
    Begin("A", R"("uiPriority": 5)", {unmet});
    Begin("B", R"("uiPriority": 1, "category": "Event")", {unmet});
    Begin("C", R"("uiPriority": 9)", {R"({ "SwitchCondition": { "isHidden": true } })", unmet});
    Begin("Unseen", R"("invisible": true)", {unmet});
    auto& list = *Manager().ViewModel();
    std::string order;
    for (const auto& listed : list.ActiveQuests())
        order += listed->Quest()->ID();
    // B has the lowest priority but is an event, and events go first. The others follow from high
    // to low, C with 9 before A with 5, and the invisible quest isn't listed.
    EXPECT_EQ(order, "BCA");
    EXPECT_EQ(list.GetQuestWithName("C")->DisplayedStepCount(), 1);
    // C still stands at its hidden first step. That step isn't counted, and the next visible one
    // is shown as the current one.
    EXPECT_TRUE(list.GetQuestWithName("C")->Steps()[1]->IsCurrent());

    for (const char* name : {"A", "B", "C"})
    {
        // Must hold before each of the three windows, so the last unread quest alone is enough.
        // The invisible quest is never opened and must not keep the mark on.
        EXPECT_TRUE(list.HasUnreadQuests());
        ShowQuestWindow(Manager().LiveQuest(name));
        Pass(0.2f);
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        Pass(0.5f);
    }
    EXPECT_FALSE(list.HasUnreadQuests());
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(QuestTest, ClaimingTurnsToTheNextQuestOrClosesTheWindow)
{
    Write("Last", "", {met});
    // The first step is met at once, so the quest arrives at step 1 and its window opens by
    // itself. Claiming it brings Last, to which the window turns; after Last there is nothing more
    // and it closes.
    Begin("Popup", R"("showPopupStep": 1, "questsOnComplete": ["@Quests/Last"])", {met});
    const UIManager& windows = *AppInterface::UIManager;
    auto& list = *Manager().ViewModel();
    Pass(0.2f);
    ASSERT_TRUE(windows.GetMenuWithName("QuestWindow"));

    list.SelectedQuest()->Claim();
    Pass(0.5f);
    EXPECT_EQ(list.SelectedQuestName(), "Last");
    EXPECT_TRUE(windows.GetMenuWithName("QuestWindow"));
    list.SelectedQuest()->Claim();
    Pass(0.5f);
    EXPECT_FALSE(windows.GetMenuWithName("QuestWindow"));
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(QuestTest, ThingsInTheWorldOfferQuests)
{
    Write("Offered", R"("invisible": true)", {met});
    auto& trigger =
        MakePart<Component>(R"({ "TriggerQuest": { "questPrefab": "@Quests/Offered", "autoActivate": true } })");
    Pass(0.2f);
    EXPECT_TRUE(Manager().WasCollected("Offered"));
    // The quest has been collected already, but activating the trigger again begins it a second
    // time.
    CallByName(trigger, "Activate");
    EXPECT_TRUE(Manager().LiveQuest("Offered")) << "a trigger doesn't remember";

    Quest& found = Write("Found", "", {unmet});
    const TypeInfo& type = *TypeInfo::Find("QuestOnEncounter");
    type.Set(*type.FindMember("questToAssign", Member::Kind::Field), &Place("Log", {3, 3}).Object().Add(type), &found);
    // The cell is shaded before a frame has run, so the item isn't encountered while it is being
    // set up. The quest may come only when the shade is lifted.
    Ground().ShadeNode({3, 3}, false);
    Pass(0.2f);
    EXPECT_FALSE(Manager().LiveQuest("Found"));
    Ground().UnShadeNode({3, 3}, false);
    Pass(0.2f);
    EXPECT_TRUE(Manager().LiveQuest("Found"));
}

TEST_F(QuestTest, ACardListsWhatIsLeftFirstAndKeepsNothingOfTheQuestBefore)
{
    const auto task = [](const char* text)
    { return fmt::format(R"({{ "SwitchCondition": {{ "customDescription": "{}" }} }})", text); };
    Quest& quest = Begin("Card", "", {task("a"), task("b"), task("c")});
    QuestView& card =
        *Instantiate(Content::Template("UI/Quests/Card"), &AppInterface::UIManager->Object()).Find<QuestView>();
    card.progressFillImage = &card.Object().Add<Image>();
    // Writes the rows as one string in the order shown, with a plus after each that has its
    // checkmark.
    const auto rows = [&]
    {
        std::string texts;
        for (const QuestStepView* row : card.questStepViewParent->FindAllBelow<QuestStepView>())
            texts += row->text->text + (row->checkmark->IsActive() ? "+" : "");
        return texts;
    };
    quest.SkipToStep(1);
    card.Populate(&quest);
    EXPECT_EQ(rows(), "bca+");
    quest.SkipToStep(2);
    // Open tasks come first and finished ones after them, each group in the order of the steps.
    // Populate() isn't called again here, so the card has to follow the quest by itself.
    EXPECT_EQ(rows(), "ca+b+");
    EXPECT_EQ(card.progressText->text, "2 / 3");

    // The same card now shows a quest whose only step is talk. No row of the earlier quest may
    // remain, and the bar must go back to 0.
    card.Populate(&Begin("AllTalk", "", {R"({ "TutorialStep": {} }, "SwitchCondition")"}));
    EXPECT_EQ(rows(), "");
    EXPECT_EQ(card.progressFillImage->fillAmount, 0);
}

TEST_F(QuestTest, ATaskIsNotDoneWhileSomebodySpeaksOfIt)
{
    // The condition of the second step is met already, but the quest still stands at the talk
    // before it. The card shows that task as 0 / 1, not as done.
    Quest& quest = Begin("Spoken", "", {R"({ "TutorialStep": {} }, "SwitchCondition")", met, unmet});
    QuestView& card =
        *Instantiate(Content::Template("UI/Quests/HudCard"), &AppInterface::UIManager->Object()).Find<QuestView>();
    card.Populate(&quest);
    EXPECT_EQ(card.currentStepView->progressText->text, "0 / 1");
}

TEST_F(QuestTest, AQuestsOwnButtonFollowsAndCollectsIt)
{
    Quest& quest = Begin("Own", "", {unmet});
    // Held through a Ref, which turns false when the object is destroyed; the last line uses that
    // to see that the button removes itself.
    const Ref<SceneObject> button = &Make(R"({ "components": [{ "QuestHudButton": {
        "portraitImage": "@.", "button": "@.", "progressText": "@./Text", "finishedObject": "@./Done" } }, "Image", "Button"],
        "children": { "Text": { "components": ["Label"] }, "Done": {} } })");
    // The component under test is the first in the JSON list, hence index 0. It is called by
    // method name.
    CallByName(*button->Components()[0], "Populate", &quest);
    EXPECT_FALSE(button->FindChild("Done")->IsActive());
    quest.SkipToStep(1);
    EXPECT_TRUE(button->FindChild("Done")->IsActive());
    EXPECT_EQ(button->FindBelow<Label>()->text, "1 / 1");
    button->Find<Button>()->Click();
    Frame();
    EXPECT_TRUE(Manager().WasCollected("Own"));
    EXPECT_FALSE(button);
}
