/*
 * Tries tutorial conditions, their Find actions and quest steps in a whole running town, where
 * windows, shop, pantry and camera take part. Components come either from a line of JSON, built by
 * Make, or from a child of a real quest template, instantiated without its quest. A test then
 * brings about the state in question, gives the game time to notice, and looks at the condition,
 * the open windows, the hands and pointers, or the view. The town and its managers are shared by
 * all cases within a test, so what one case leaves behind is there for the next, unless it is put
 * away.
 */
#include "app/KeptTown.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/Screen.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneSearch.h"
#include "frame/save/PersistedHideable.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/ItemWindows.h"
#include "items/design/DesignWindow.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaBannerViewModel.h"
#include "progression/gacha/GachaManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/stats/MutableValueStat.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/hints/UniqueNamedObjectAction.h"
#include "quests/tutorial/TutorialManager.h"
#include "quests/tutorial/TutorialStep.h"
#include "quests/windows/QuestWindows.h"
#include "store/MarketCategory.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/UIPointer.h"
#include "ui/windows/QuestionWindow.h"
#include "world/CameraManager.h"
#include "world/PlayersView.h"
#include "world/land/TapToClear.h"

namespace
{
/// The conditions and actions that need more than a board.
class TownConditions : public KeptTown
{
protected:
    // Takes one JSON member, such as "CloseWindows": {}, wraps it into a template with a single
    // component, and returns that component from a fresh instance. The counter gives each template
    // a path of its own, so two calls with the same text don't share one.
    static Component& Make(const std::string& component)
    {
        static int made = 0;
        const Json file = Json::parse(R"({ "components": [{ )" + component + " }] }");
        return *Instantiate(TemplateReader::Read(fmt::format("Tests/Town{}", ++made), "Made", file)).Components()[0];
    }
    // For actions without settings. The name becomes the key of an empty JSON object, and Activate
    // is called by name because the component's type isn't known here.
    static void Activate(const std::string& action) { CallByName(Make('"' + action + "\": {}"), "Activate"); }

    static void Draw(const std::string& banner)
    {
        // Unlocking comes before the purchase, and the banner has to be known to the view model,
        // since the result of Find is used directly.
        AppInterface::GachaManager->UnlockGachaBanner(banner);
        EXPECT_TRUE(AppInterface::GachaManager->PurchaseGacha(
            *AppInterface::GachaManager->ViewModel.Find(banner)->SinglePurchase));
    }
    // Enters the competition from start to end: a dish, one ingredient for each of three
    // categories, then the cooking.
    static void EnterBroth()
    {
        Managers::CreativeCookingManager& competition = *AppInterface::CreativeCookingManager;
        competition.SelectDish(competition.CurrentCompetitionDishes().front());
        // Ingredients are matched to categories by position: tomato to the first, corn to the
        // second, bread to the third. The dish must be selected before this, because it decides
        // which categories there are.
        for (std::size_t category = 0; const char* ingredient : {"Tomato", "Corn", "Bread"})
        {
            AppInterface::StoredItemManager->AddItemID(Kind(ingredient).uniqueId, 3);
            competition.SelectCategory(competition.SelectedDishIngredientCategories()[category++]);
            competition.SelectIngredient(Kind(ingredient));
        }
        competition.CookDish(*competition.SelectedDish());
    }
    // Only raises the event of a purchase, with an offer that holds nothing but its pack. No
    // window has to be open for it and no price is asked here; the test of the pantry further down
    // buys through the real button.
    static void Buy(const std::string& pack)
    {
        Purchasing::MarketCategoryItem offer;
        offer.pack = &Content::Asset<Purchasing::PurchasablePack>("Store/Packs/" + pack);
        MarketWindow::ItemPurchased.Raise(offer);
    }
    static void SetReputation(int value)
    {
        // The stat is a content asset, not a part of one condition, so the value stays for the
        // cases after it. The title's case therefore begins with the 20 of the case before, which
        // is still below its 30.
        Content::Asset<Stats::MutableValueStat>("Stats/STAT_ReputationCove").SetMutableValue(value);
    }
    static void SelectSlot(glm::ivec2 cell)
    {
        // Needs an open design window, because the menu that is found is used without a check.
        AppInterface::UIManager->GetMenuOfType<DesignWindow>()->SelectedSlot = cell;
    }
};
}

TEST_F(TownConditions, EachWaitsForItsOwnThing)
{
    Found();
    Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
    DailyLogInManager& daily = *AppInterface::DailyLogInManager;
    const struct
    {
        std::string condition;
        // The first does something close to the goal that must not count, the second does the
        // thing itself. The pairs mark the borders: with a range of 10 to 20 a reputation of 21
        // fails and 20 passes, and the title is refused at 29 and given at 30. Where an ingredient
        // banner is asked for, a draw from the pets' banner doesn't count.
        std::function<void()> almost, meet;
    } cases[] = {
        {R"("ClaimFreeGachaCondition": { "gachaBannerID": "banner_ingredients_gems" })",
         [] { Draw("banner_pets_gold"); }, [] { Draw("banner_ingredients_gems"); }},
        {R"("ClaimEventRewardCondition": {})",
         [&] { Activate("UnlockTimedEvents"), events.AddPoints(290, nullptr, {}, TimedEvent::EventType::Debug); },
         [&] { events.ClaimReward(0, false); }},
        {R"("StartCreativeCookingDishCondition": {})", [] { Activate("UnlockCreativeCooking"); }, EnterBroth},
        {R"("PurchaseItemCondition": { "itemToPurchase": "@Items/Hen", "otherValidItems": ["@Items/Egg"] })",
         [] { Buy("Tomatoes"), Buy("FewCoins"); }, [] { Buy("Eggs"); }},
        {R"("PurchasePackCondition": { "packToPurchase": "@Store/Packs/Eggs", "otherValidPacks": ["@Store/Packs/Tomatoes"] })",
         [] { Buy("FewCoins"); }, [] { Buy("Tomatoes"); }},
        {R"("StatValueCondition": { "stat": "@Stats/STAT_ReputationCove", "minValue": 10, "maxValue": 20 })",
         [] { SetReputation(21); }, [] { SetReputation(20); }},
        {R"("ReputationTitleCondition": { "reputationRequirement": { "reputation": "@Reputations/FriendOfTheCove",
            "reputationTitle": "@Reputations/Titles/KnownInTheCove" } })",
         [] { SetReputation(29); }, [] { SetReputation(30); }},
        {R"("DailyChestCollectedCondition": {})", [] {}, [&] { daily.CollectDayReward(); }},
        {R"("SwitchToShopTabCondition": { "desiredTab": 3 })", [] { MarketWindow::OpenAt(MarketTab::Items); },
         [] { Activate("CloseWindows"), MarketWindow::OpenAt(MarketTab::Coins); }},
        {R"("ClickDesignSlotCondition": { "slotTypes": "DecoFurniture" })",
         [] {
             // The window has to be there before a slot can be selected. It stays open for the
             // second half, which picks a slot that fits.
             ShowDesignWindow(), SelectSlot({20, 19});
         },
         []
         { SelectSlot(GameLevel::Current->Ground->GetSpacesWithGroundType(GroundType::DecoFurniture, true).at(0)); }},
    };
    for (const auto& [json, almost, meet] : cases)
    {
        SCOPED_TRACE(json);
        // The condition is made before either deed, since a purchase is an event that passes and
        // could not be found later. The cast throws when the JSON names something other than a
        // condition.
        auto& condition = dynamic_cast<TutorialCondition&>(Make(json));
        // Catches a condition that holds from the beginning, for which the two checks below would
        // say little.
        EXPECT_FALSE(condition.CheckConditions());
        almost();
        game->Wait(0.5f);
        EXPECT_FALSE(condition.CheckConditions());
        meet();
        game->Wait(0.5f);
        EXPECT_TRUE(condition.CheckConditions());
        // The shop and the design window would otherwise still be open when the next case begins.
        Gallery::CloseWindows(*game);
    }
}

TEST_F(TownConditions, TheStoryFindsItsButtonsBehindWindowsAndBringsThemToEachDevice)
{
    Found();
    // The tutorial and each quest template are searched in the same way, so a button that is newly
    // named in a quest is tested without a change here.
    std::vector<const SceneObject*> quests{&AppInterface::TutorialManager->Object()};
    for (const std::string& path : Content::List("Quests"))
        quests.push_back(&Content::Template(path));
    SceneObject& hud = ActiveGameOverlayHudMenu()->Object();
    // Names of buttons in the overlay, sorted by what a story does with them: those that get the
    // message Unhide, and those that are only pointed at or sent something else. Sets, because
    // several quests may name the same button.
    std::set<std::string> shown, revealed;
    for (const SceneObject* quest : quests)
        for (const auto* action : quest->FindAllBelow<UniqueNamedObjectAction>())
            if (const SceneObject* button = ObjectUniqueName::GetObject(action->objectNameTarget);
                button && button->IsBelow(hud))
                (action->activateMessage == "Unhide" ? revealed : shown).insert(action->objectNameTarget);
    // Guards the loops below, which would pass without checking anything if the search had found
    // no buttons.
    EXPECT_GE(revealed.size(), 5u);
    EXPECT_TRUE(shown.contains("DailyChestButton"));

    // A switched-off overlay stands for one that is covered by a window. Its buttons must still be
    // found by name, or a step would have nothing to act on.
    hud.SetActive(false);
    for (const auto* names : {&shown, &revealed})
        for (const std::string& name : *names)
            EXPECT_TRUE(ObjectUniqueName::GetObject(name)) << name;
    // Looks the button up afresh on each call. The town is opened again in between, so an object
    // kept from before might no longer be the one in use.
    const auto find = [](const std::string& name)
    { return ObjectUniqueName::GetObject(name)->Find<PersistedHideable>(); };
    // Hides the buttons and opens the town again, which is how a device looks that knows the
    // progress but not which buttons were out.
    const auto forget = [&]
    {
        for (const std::string& name : revealed)
            find(name)->Hide();
        Open();
    };
    forget();
    // No quest is collected yet, so the buttons that quests bring must stay hidden. Only the
    // storage button comes back, as it belongs to the tutorial.
    for (const std::string& name : revealed)
        EXPECT_EQ(find(name)->IsHidden(), name != "StorageButton") << name; // the tutorial is past

    // Records each quest as collected without playing it. After the same hiding and opening, the
    // buttons must now all come out by themselves.
    for (const std::string& path : Content::List("Quests"))
        AppInterface::DataManager->DoAction("CollectQuestAction", {{"questID", Content::Template(path).Name()}});
    forget();
    for (const std::string& name : revealed)
        EXPECT_FALSE(find(name)->IsHidden()) << name;
}

TEST_F(TownConditions, AStepsCelebrationPaysWhatItShows)
{
    Found();
    // Compared with the amount after the celebration, so the test doesn't depend on how much a
    // town starts with.
    const auto gold = AppInterface::CurrencyManager->goldAmount();
    CallByName(Make(R"("ShowCelebration": { "text": "Level Up!", "coins": 7, "rewardItems": ["@Items/Cheese"],
                                            "rewardItemCounds": [2] })"),
               "Activate");
    game->Wait(2);
    // The reward is counted only after the window is closed and three more seconds have passed,
    // which leaves time for it to arrive.
    Gallery::CloseWindows(*game);
    game->Wait(3);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 7);
    // The cheese may end up on the board or in the pantry, so the two are added; together they
    // must make the 2 that were shown.
    EXPECT_EQ(OnBoard("Cheese") + InPantry("Cheese"), 2);
}

TEST_F(TownConditions, FindingATasksThingPutsAHandOnItUntilTheTaskIsDone)
{
    Found();
    // Each row names a quest, the child of its template that holds the task, the item to be found,
    // and a cell for it.
    const struct
    {
        const char *quest, *task, *thing;
        glm::ivec2 cell;
    } cases[] = {{"OpenTheStall", "Repair", "BrokenStall", {21, 18}},
                 {"OpenTheStall", "ReadOrders", "Stall", {23, 18}},
                 {"NewOnTheMenu", "Flour", "FlourMill", {25, 18}},
                 {"ABarrelComesHome", "Trap", "CrabTrap", {26, 18}},
                 {"OurDailyBread", "Dough", "Dough", {24, 18}}, // the mill stands there, too
                 {"BeachCombing", "Crab", "Crab", {22, 18}},
                 {"ALightInTheFog", "Hive", "Beehive", {20, 18}}}; // before Design, which can't take it
    for (const auto& [quest, task, thing, cell] : cases)
    {
        SCOPED_TRACE(thing);
        // With others of its kind gone, the hand can only be on the item that is put down next,
        // which is the one checked.
        for (BaseItemScript* other : GameLevel::Current->Ground->GetItemsWithId(Kind(thing).uniqueId))
            GameLevel::Current->Ground->RemoveItem(*other);
        // It stays on the ground after its case, so later tasks have to choose among more and more
        // things. That is what makes the dough's case worth having.
        const BaseItemScript& item = *GameLevel::Current->Ground->AddItem(Kind(thing).uniqueId, cell);
        const SceneObject& step = *Content::Template(std::string("Quests/") + quest).FindChild(task);
        // Only the task is instantiated, not its quest, so no earlier step has to be played.
        TutorialCondition& condition = Instantiate(*step.Find<TutorialCondition>());
        EXPECT_TRUE(condition.ShouldShowFindButton());
        // Pressing again and again must not take the hand away or leave the item without one.
        for (int press = 0; press < 3; ++press)
        {
            condition.FindAction();
            game->Wait(0.5f);
            EXPECT_TRUE(item.attachedTappyHand);
        }
        // The hand belongs to the condition, and goes when the condition is cleaned up.
        condition.Cleanup();
        game->Wait(0.1f);
        EXPECT_FALSE(item.attachedTappyHand);
    }

    // With no trap left on the ground there is nothing to put a hand on, and the same task opens
    // the expedition window instead.
    for (BaseItemScript* trap : GameLevel::Current->Ground->GetItemsWithId(Kind("CrabTrap").uniqueId))
        GameLevel::Current->Ground->RemoveItem(*trap);
    Instantiate(*Content::Template("Quests/ABarrelComesHome").FindChild("Trap")->Find<TutorialCondition>())
        .FindAction();
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("ExpeditionWindow")) << "it was left at the cove";
}

TEST_F(TownConditions, NoHandPointsAtWhatIsDoneAlready)
{
    Found();
    // The button is switched on by hand, because the quest is spawned without the story before it.
    ActiveGameOverlayHudMenu()->Object().FindChild("Right/Market")->SetActive(true);
    Quests::Quest& quest = *AppInterface::QuestManager->SpawnQuest("MarketDay");
    // Index of the step whose name ends with the given text, or the number of steps when there is
    // none.
    const auto stepOf = [&](const char* task)
    {
        return int(std::ranges::find_if(quest.Steps(), [&](IQuestStep* step)
                                        { return dynamic_cast<Component*>(step)->Name().ends_with(task); }) -
                   quest.Steps().begin());
    };
    // A pointer is attached below the button it points at, so it is enough to search there.
    const auto isPointedAt = []
    { return !ObjectUniqueName::GetObject("MarketButton")->FindAllBelow<UIPointer>().empty(); };
    // The window has to be open before the step begins, so that its hand is still waiting when the
    // purchase comes.
    ShowQuestWindow(); // behind which the hand waits
    quest.SkipToStep(stepOf("PointAtMarket"));
    game->Wait(1);
    Buy("DailyEnergy");
    game->Wait(0.5f);
    // The purchase must have carried the quest past Gift, not just up to it. Otherwise the absence
    // of a pointer below could simply mean that the step hadn't been reached.
    EXPECT_GT(quest.CurrentStep(), stepOf("Gift"));
    Gallery::CloseWindows(*game);
    // Time for a hand that was held back by the window to appear, if one were still to come.
    game->Wait(3);
    EXPECT_FALSE(isPointedAt());
}

TEST_F(TownConditions, FindingAButtonClosesTheWindowsAndPutsOnePointerOnIt)
{
    Found();
    // The events button is what the task looks for, so the events are unlocked first.
    Activate("UnlockTimedEvents");
    game->Wait(1);
    auto& look = Instantiate(*Content::Template("Quests/Stowaway").FindChild("Look")->Find<TutorialCondition>());
    const SceneObject& button = *ObjectUniqueName::GetObject("EventsButton");
    // The second round starts with a pointer already on the button. It has to end with one again,
    // not two.
    for (int press = 0; press < 2; ++press)
    {
        ShowQuestWindow();
        game->Wait(0.5f);
        look.FindAction();
        game->Wait(0.5f);
        EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
        EXPECT_EQ(button.FindAllBelow<UIPointer>().size(), 1u);
    }
    game->Wait(1);
    const SceneObject& settings = *ActiveGameOverlayHudMenu()->settingsButton;
    // The pointer's position must lie outside the settings button, or it would seem to mean that
    // one.
    EXPECT_FALSE(settings.Rect()->OnScreen().Contains(button.FindBelow<UIPointer>()->Object().Position()));
}

TEST_F(TownConditions, WhatIsBoughtCountsAsPutIntoThePantry)
{
    Found();
    // This purchase goes through the shop's own button and has to be paid for.
    AppInterface::CurrencyManager->DebugAddGold(100);
    auto& store = Instantiate(*Content::Template("Quests/GreenFingers").FindChild("Store")->Find<TutorialCondition>());
    EXPECT_FALSE(store.CheckConditions());
    MarketWindow::OpenAt(MarketTab::Items);
    game->Play("wait 0.5\ntap BuyTomatoes\nwait 0.5");
    // The two tomatoes go straight to the pantry without touching the board, and that alone must
    // fulfil the task.
    EXPECT_EQ(InPantry("Tomato"), 2);
    EXPECT_TRUE(store.CheckConditions());
}

// Follows one request through its stages: nothing cooked, soup ready on the skillet, soup in the
// pantry. After that two guests compete for the attention of a condition that accepts any
// customer.
TEST_F(TownConditions, FindingTheFirstGuestsSoupOpensTheSkillet)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(22, 18));
    game->Wait(2);
    auto& serve =
        dynamic_cast<TutorialCondition&>(Make(R"("TradeWithNPCCondition": { "requiredItem": "@Items/TomatoSoup" })"));
    // There is no soup yet, so finding the guest's wish leads to the place where it can be cooked.
    serve.FindAction();
    game->Wait(1);
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("SkilletWindow"));

    Gallery::CloseWindows(*game);
    auto* skillet = LevelItems::First(&Kind("Skillet"))->Find<ApplianceScript>();
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    skillet->TryToCraft(*skillet->GetRecipeInfo(Kind("TomatoSoup")));
    // An hour is skipped at once, and the wait lets the skillet notice that it is done, which the
    // assertion below depends on.
    skillet->SkipTime(TimeSpan::FromHours(1));
    game->Wait(6);
    ASSERT_TRUE(skillet->IsCookingReady());
    // The list names a cat and the skillet, and it is the skillet that gets opened. Its finished
    // soup is moved to the pantry on the way, so the count there goes to 1.
    CallByName(Make(R"("CloseWindowsAndFindItemAction": { "itemsToFind": ["@Items/Cat", "@Items/Skillet"] })"),
               "Activate");
    game->Wait(1);
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("SkilletWindow"));
    EXPECT_EQ(InPantry("TomatoSoup"), 1);

    // Now that the soup is in the pantry, the same condition turns from the skillet to the guest
    // who wants it.
    EXPECT_EQ(serve.ItemToFocus()->uniqueId, Kind("CustomerGranny").uniqueId);

    BaseItemScript& quill = *GameLevel::Current->Ground->AddItem(Kind("CustomerWizard").uniqueId, glm::ivec2(24, 18));
    quill.Find<NPCTrader>()->SetDesiredItem(Kind("Pancakes"));
    game->Wait(1);
    auto& anybody = dynamic_cast<TutorialCondition&>(Make(R"("TradeWithNPCCondition": { "onlyCustomers": true })"));
    // Swaps the one dish in the pantry. The first round takes the soup out and puts a soup back,
    // so Granny is the one to serve; the second replaces it with pancakes, and the focus must move
    // to the other guest.
    for (const char* dish : {"TomatoSoup", "Pancakes"})
    {
        AppInterface::StoredItemManager->RemoveItemID(Kind("TomatoSoup").uniqueId, 1);
        AppInterface::StoredItemManager->AddItemID(Kind(dish).uniqueId, 1);
        EXPECT_EQ(anybody.ItemToFocus()->uniqueId == quill.uniqueId, dish == std::string("Pancakes"));
    }
    AppInterface::StoredItemManager->RemoveItemID(Kind("Pancakes").uniqueId, 1);
    EXPECT_NE(anybody.ItemToFocus()->uniqueId, quill.uniqueId);
    // No dish is finished now, but egg and flour are enough for the pancakes, and that puts their
    // guest first.
    for (const char* ingredient : {"Egg", "Flour"})
        AppInterface::StoredItemManager->AddItemID(Kind(ingredient).uniqueId, 1);
    EXPECT_EQ(anybody.ItemToFocus()->uniqueId, quill.uniqueId); // whose dish can be made

    // Granny gets another wish, so that the soup plays no part in the last check.
    LevelItems::First(&Kind("CustomerGranny"))->Find<NPCTrader>()->SetDesiredItem(Kind("Skewer"));
    // Moves the same two ingredients from the pantry to the ground, with no cell given. They must
    // count there as well.
    for (const char* ingredient : {"Egg", "Flour"})
    {
        AppInterface::StoredItemManager->RemoveItemID(Kind(ingredient).uniqueId, 1);
        GameLevel::Current->Ground->AddItem(Kind(ingredient).uniqueId, std::nullopt);
    }
    EXPECT_EQ(anybody.ItemToFocus()->uniqueId, quill.uniqueId) << "what it takes lies about";
}

TEST_F(TownConditions, AStoveWhoseDishFindsNoRoomAsksOnceAndAFreeOneOpensInItsPlace)
{
    Found();
    const BaseItemScript* item = GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(22, 18));
    game->Wait(2);
    auto* skillet = item->Find<ApplianceScript>();
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    skillet->TryToCraft(*skillet->GetRecipeInfo(Kind("TomatoSoup")));
    skillet->SkipTime(TimeSpan::FromHours(1));
    game->Wait(6);
    // Fills the pantry, so the finished soup can't be put away. That is done after the cooking,
    // which needs its two tomatoes from the same pantry.
    AppInterface::StoredItemManager->AddItemID(Kind("Egg").uniqueId, 500);
    const auto show = [&]
    {
        CallByName(Make(R"("CloseWindowsAndFindItemAction": { "itemsToFind": ["@Items/Skillet"] })"), "Activate");
        game->Wait(1);
    };
    // Asks the manager each time, since the window may have been closed since the last look.
    const auto question = [] { return AppInterface::UIManager->GetMenuOfType<QuestionWindow>(); };

    show();
    ASSERT_TRUE(question());
    // Closing the question is an answer, too. It must not come back by itself while the dish is
    // still stuck.
    question()->CloseMenu();
    game->Wait(1);
    EXPECT_FALSE(question());

    // A second skillet with nothing on it. The same search must now prefer it and open its window,
    // and not ask about the full one again.
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 18));
    show();
    EXPECT_FALSE(question());
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("SkilletWindow"));
}

TEST_F(TownConditions, TheFeastStaysAndGivesItsChestAndThicketOnceAlsoWhereItWasOverBefore)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("FeastTable").uniqueId, glm::ivec2(22, 18));
    Quests::Quest& feast = *AppInterface::QuestManager->SpawnQuest("TheFeast");
    // The quest is brought to an early step and given two seconds there before it is skipped to
    // its former end.
    feast.SkipToStep(2);
    game->Wait(2);
    constexpr int stepsOfTheFirstVersion = 6;
    // Puts the quest where a save stands that had finished the feast when it had six steps.
    feast.SkipToStep(stepsOfTheFirstVersion);

    const auto gifts = [] { return std::pair(OnBoard("GoldenChest"), OnBoard("Thicket")); };
    // Taken after the skipping and before the town is opened again, so only what the visits give
    // is counted.
    const auto before = gifts();
    // Both visits expect the same total, one chest and one thicket more than before. The first has
    // to give them and the second must add nothing.
    for (int visit = 1; visit <= 2; ++visit)
    {
        Open();
        game->Wait(6);
        for (int page = 0; page < 3; ++page)
        {
            // Taps through up to three pages of talk that may have opened with the town.
            game->Tap({640, 600});
            game->Wait(1);
        }
        EXPECT_EQ(gifts(), std::pair(before.first + 1, before.second + 1)) << "visit " << visit;
        if (visit == 1)
        {
            // Collected between the visits, so the second one opens a town where the quest is over
            // for good. The feast must still be on the table.
            AppInterface::QuestManager->LiveQuest("TheFeast")->Collect();
            game->Wait(1);
            EXPECT_TRUE(ObjectUniqueName::GetObject("FeastTable")->FindChild("Feast"));
        }
    }
}

TEST_F(TownConditions, ALessonMovesTheViewOnlyToWhatIsOutOfSight)
{
    Found();
    game->Play("scroll -2\nwait 1");
    const SceneObject& view = CameraManager::instance->movableCamera->Object();
    // Two cells for a door: one that is in sight already, where the view has to stay exactly as it
    // is, and one far away that it must move to.
    for (const auto& [cell, isInSight] : {std::pair(glm::ivec2(23, 22), true), {glm::ivec2(30, 8), false}})
    {
        BaseItemScript& door = *GameLevel::Current->Ground->AddItem(Kind("Door").uniqueId, cell);
        // Read after the door is there, so only the step's own move can make a difference.
        const glm::vec3 before = view.Position();
        dynamic_cast<TutorialStep&>(Make(R"("TutorialStep": { "itemPrefabToLookAt": "@Items/Door" })"))
            .CheckConditions();
        game->Wait(0.5f);
        EXPECT_EQ(view.Position() == before, isInSight);
        // The view may slide over the land, but its height has to stay the same.
        EXPECT_FLOAT_EQ(view.Position().y, before.y);
        EXPECT_TRUE(IsWellInSight(door.GetPosition()));
        // The step finds its door by kind, so the first one must be gone before the second is put
        // down.
        GameLevel::Current->Ground->RemoveItem(door);
    }
}

TEST_F(TownConditions, TheCatStaysInSightWhenHerPresentFliesAway)
{
    Found();
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        cloud->DestroySelf();
    game->Wait(3);
    // The cat is added directly with the settings from her item, so no draw or earlier quest is
    // needed.
    AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>(), {});
    AppInterface::StoredItemManager->AddItemID(Kind("Shrimp").uniqueId, 2);
    AppInterface::QuestManager->SpawnQuest(*Managers::QuestManager::FindTemplate("Stowaway"));
    game->Play("wait 3\ntap Anywhere\nwait 3\nkey escape\nwait 3");
    const SceneObject& cat = *ObjectUniqueName::GetObject("Cat");
    EXPECT_TRUE(IsWellInSight(cat.Position()));
    // Aims a little above her position. The camera counts height from the bottom and the tap from
    // the top, so y is turned round in the next line.
    const glm::vec2 pixel = Camera::Main()->WorldToScreen(cat.Position() + glm::vec3(0, 0.3f, 0));
    game->Tap({pixel.x, Screen::Size().y - pixel.y});
    game->Wait(2);
    EXPECT_EQ(OnBoard("PetGift"), 1);
    // Checked again after the tap, because the present that comes out must not draw the view away
    // from her.
    EXPECT_TRUE(IsWellInSight(cat.Position()));
}
