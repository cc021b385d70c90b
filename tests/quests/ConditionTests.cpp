/*
 * Checks the conditions that decide when a quest step is done. Each is built from a piece of JSON
 * on a small board, then merges, cooking, purchases, windows or stored items change the world
 * around it and the condition is asked again. The first tests go through the kinds of condition in
 * tables. The later ones run whole quests and reopen them, to see that counts survive a restart,
 * or look at progress bars and at where the find button leads.
 */
#include "engine/content/Content.h"
#include "hud/HudWindows.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/kinds/Storable.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/StatUpgradeChain.h"
#include "quests/QuestBoard.h"
#include "quests/conditions/MergeChainCondition.h"
#include "quests/windows/QuestWindows.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class ConditionTest : public QuestBoard
{
protected:
    static void Store(const std::string& kind, int count)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(kind).uniqueId, count);
    }
    // Puts two of a kind side by side and drops a third from column 5 next to them, which makes a
    // row of three. Each call needs a row, and the one below it for what follows, that earlier
    // calls have left free.
    void Merge(const std::string& kind, int row)
    {
        Place(kind, {0, row});
        Place(kind, {1, row});
        Drop(Place(kind, {5, row}), {2, row});
    }
    void Select(const std::string& kind, int x) { level->SetSelectedItem(&Place(kind, {x, 0})); }
    // Spends the difference to the wanted energy. The difference is negative when the target lies
    // above the current value.
    static void SetEnergy(int energy)
    {
        AppInterface::EnergyManager->ConsumeEnergy(AppInterface::EnergyManager->CurrentEnergy() - energy);
    }
    static void LevelUp()
    {
        // Gains exactly the experience that is missing, so each call goes up by one level.
        AppInterface::PlayerLevelManager->GainExp(AppInterface::PlayerLevelManager->ExpToNextLevel());
        AppInterface::PlayerLevelManager->LevelUp();
        Pass(0.2f);
    }
    // Stores the ingredients, starts the dish on a new skillet and returns the skillet while the
    // dish is still cooking.
    ApplianceScript& Cook(const std::string& dish, glm::ivec2 cell)
    {
        for (const char* ingredient : {"Tomato", "Egg", "Flour"})
            Store(ingredient, 2);
        auto& skillet = *Place("Skillet", cell).Find<ApplianceScript>();
        // Gives the new skillet a frame to start up before it is asked for a recipe.
        Frame();
        skillet.TryToCraft(*skillet.GetRecipeInfo(Kind(dish)));
        Pass(4);
        return skillet;
    }
    static std::string Plain(std::string text)
    {
        // Removes each colour tag as often as it occurs, so that descriptions can be compared as
        // plain words.
        for (const std::string tag : {"<color=#74AEDE>", "</color>"})
            while (text.find(tag) != text.npos)
                text.erase(text.find(tag), tag.size());
        return text;
    }
};
}

TEST_F(ConditionTest, EachWaitsForItsOwnThing)
{
    // Feeding a customer is counted in this stat, so it must be set before the case that feeds
    // one.
    AppInterface::PlayerStatsManager->customersFedStat =
        &Content::Asset<Stats::MutableValueStat>("Stats/STAT_CustomersFed");
    const auto closeWindows = [] { AppInterface::UIManager->CloseAllNonOverlayWindows(); };
    const auto addShelf = [] { Content::Asset<Stats::StatUpgradeChain>("Economy/PantryUpgrades").DoUpgrade(false); };
    // Calls the tap on the item's script directly, so nothing depends on where the item is on the
    // screen.
    const auto tap = [&](const char* kind, int x) { Place(kind, {x, 7}).Find<BaseItemTappableUI>()->DidTapItemUi(); };
    // Announces the clearing without doing it: the item stays on the board and no energy is spent.
    // The same goes for repairs below.
    const auto clear = [&](const char* kind, int x) {
        Consumable::Cleared.Raise(*Place(kind, {x, 7}).Find<Consumable>());
    };
    const auto repair = [&](const char* kind, int x) {
        Repairable::Repaired.Raise(*Place(kind, {x, 3}).Find<Repairable>());
    };
    // Each case has a near miss and the act that meets the condition. The near miss is another
    // item, a wrong place or one too few, and must leave the condition open. Both acts run on the
    // same condition, so what the first one does still counts: 150 coins given and 60 spent make
    // 90, and the next 10 reach the 100.
    const struct
    {
        std::string condition, text;
        // The energy cases try the edges of the ranges. 30 falls between 10 to 20 and 50 to 60,
        // while 20 still belongs to the first. For 5 to 8, 9 is too much and 5 is enough. The
        // level condition stays open while the level-up window is showing, so closing the windows
        // is what meets it.
        std::function<void()> almost, meet;
    } cases[] = {
        {R"("MergeItemsCondition": { "itemToMerge": "@Items/Twig" })", "Merge 3 Twig to create 1 Log.",
         [&] { Merge("Pebble", 0); }, [&] { Merge("Twig", 4); }},
        {R"("MergeChainCondition": { "lastItemInChain": "@Items/Door" })", "Create Door.", [&] { Fill("Log", 3); },
         [&] { Merge("Log", 4); }},
        {R"("HarvestItemsCondition": { "producerToHarvest": "@Items/Nest", "harvestsNeeded": 1 })",
         "Harvest 1 Egg from Nest.", [&] { tap("Greenhouse", 0), Store("Egg", 1); }, [&] { tap("Nest", 6); }},
        {R"("ClearConsumablesCondition": { "mainConsumeableItem": "@Items/Weeds", "numberRequired": 2,
                                           "alternateValidItems": ["@Items/Tree"] })",
         "Clear out Weeds.", [&] { clear("Weeds", 0), clear("Boulder", 2); }, [&] { clear("Tree", 4); }},
        {R"("CollectStorableItemCondition": { "storableObject": "@Items/Milk" })", "Tap to collect Milkx1.",
         [&] { tap("Egg", 0); }, [&] { tap("Milk", 1); }},
        {R"("RepairRepairableCondition": { "requiredRepairable": "@Items/BrokenStall" })", "Repair Broken stall with",
         [&] { repair("BrokenOven", 0); }, [&] { repair("BrokenStall", 4); }},
        {R"("CookItemCondition": { "requiredItem": "@Items/TomatoSoup" })", "Make Tomato soup x1.",
         [&] {
             // The wrong dish on the fire must not count.
             Cook("Pancakes", {0, 0});
         },
         [&] {
             // Without a stop action it is enough that the dish is cooking; it needn't be
             // collected.
             Cook("TomatoSoup", {4, 4});
         }},
        {R"("CookItemCondition": { "requiredItem": "@Items/Pancakes", "requiredAmount": 2, "stopAction": "CollectItem",
                                   "includeExisting": true })",
         "Make Pancakes x2.",
         [&]
         {
             const ApplianceScript& skillet = Cook("Pancakes", {0, 0});
             // The whole seconds of the cooking time plus one, because the cast drops a fraction
             // and the dish must surely be ready. Collecting it gives the first of the two
             // Pancakes, and the stored one the second.
             now += std::int64_t(skillet.TotalTime().TotalSeconds()) + 1;
             Frame();
             skillet.BaseItem()->Find<BaseItemTappableUI>()->DidTapItemUi();
         },
         [&] { Store("Pancakes", 1); }},
        {R"("EnergyCondition": { "minEnergy": 10, "maxEnergy": 20, "minEnergy2": 50, "maxEnergy2": 60 })",
         "Have at least 10 energy.", [&] { SetEnergy(30); }, [&] { SetEnergy(20); }},
        {R"("ChargeEnergyCondition": { "minEnergy": 5, "maxEnergy": 8 })", "Have at least 5 energy",
         [&] { SetEnergy(9); }, [&] { SetEnergy(5); }},
        {R"("HaveChargeCondition": { "minCharge": 3, "maxCharge": 9 })", "Reach level 3.", LevelUp, LevelUp},
        {R"("LevelUpCondition": { "requiredLevel": 2 })", "Reach level 2.", [&] { LevelUp(), ShowLevelUpMenu(); },
         closeWindows},
        {R"("CollectCurrencyCondition": { "requiredCoins": 100 })", "Collect 100 coins.",
         [] { AppInterface::CurrencyManager->GiveGold(150), AppInterface::CurrencyManager->SpendGold(60); },
         [] { AppInterface::CurrencyManager->GiveGold(10); }},
        {R"("TotalCustomersFedCondition": { "requiredAmount": 1 })", "Feed 1 total customers.", [] {},
         [] { AppInterface::PlayerStatsManager->FedCustomerItem(28101, 31001, false); }},
        {R"("HaveItemCondition": { "itemPrefab": "@Items/Corn", "requiredAmount": 2, "either": true })",
         "Acquire 2 Corn.", [&] { Store("Corn", 1); }, [&] { Fill("Corn", 1); }},
        {R"("HaveItemCondition": { "itemPrefab": "@Items/Crab", "inStorage": true })", "Acquire 1 Crab.",
         [&] { Fill("Crab", 1); }, [&] { Store("Crab", 1); }},
        {R"("HaveOneOfItemsCondition": { "itemIds": [22012, 22013] })", "", [&] { Fill("Twig", 1); },
         [&] {
             Place("Door", {3, 3});
         }},
        {R"("SelectOneOfItemCondition": { "itemIDs": [22012] })", "", [&] { Select("Twig", 0); },
         [&] { Select("Log", 1); }},
        {R"("SelectItemCondition": { "requiredItemID": 22012 })", "", [&] { Select("Twig", 0); },
         [&] { Select("Log", 1); }},
        {R"("UpgradeStatCondition": { "chain": "@Economy/PantryUpgrades", "minLevelZeroBased": 2 })",
         "Improve PantryUpgrades", addShelf, addShelf},
        {R"("CanAffordUpgradeCondition": { "chain": "@Economy/OvenUpgrades" })", "",
         [&] { AppInterface::CurrencyManager->CollectEarnedGold(300), Store("Dough", 1); }, [&] { Store("Dough", 1); }},
        {R"("OpenWindowCondition": { "menuToOpen": "@MenuPrefabs/QuestWindow", "menuName": "quests" })",
         "Open the quests.", [] { AppInterface::UIManager->ShowAlertWindow("", ""); }, [] { ShowQuestWindow(); }},
        {R"("WindowOpenCondition": { "windowPrefab": "@MenuPrefabs/QuestionWindow" })", "", [] { ShowQuestWindow(); },
         [] { AppInterface::UIManager->ShowAlertWindow("", ""); }},
        {R"("ClaimCompendiumItemCondition": {})", "Open the Compendium", [&] { Fill("Hen", 1); },
         [] { AppInterface::CompendiumManager->ClaimUnlockReward(Kind("Hen").uniqueId); }},
        {R"("CollectQuestTutorialCondition": {})", "Collect quest rewards!", [] { Begin("Any", "").Collect(); },
         closeWindows},
        {R"("StorageFullCondition": { "storageCategory": "@Storage/PantryLimit" })", "Fill up your storage.", [] {},
         [&] { Store("Egg", 500); }},
    };
    for (const auto& [json, text, almost, meet] : cases)
    {
        SCOPED_TRACE(json);
        closeWindows();
        // A new board for each case, so that no items of the last one can meet the next condition.
        Lay(8, 8);
        TutorialCondition& condition = MakePart("{" + json + "}");
        condition.Object().SetName(json); // by which its count is saved
        // The text may be just the beginning, as for the repair, whose description goes on with
        // what is needed.
        EXPECT_THAT(Plain(condition.Description()), testing::StartsWith(text));
        EXPECT_FALSE(condition.CheckConditions());
        almost();
        Pass(0.5f);
        EXPECT_FALSE(condition.CheckConditions());
        meet();
        Pass(0.5f);
        EXPECT_TRUE(condition.CheckConditions());
        // Removes the condition at once, so it no longer listens when the next case merges, cooks
        // or taps.
        DestroyNow(&condition.Object());
    }
}

TEST_F(ConditionTest, SomeAreMetByWhatWasThereBefore)
{
    // What is here before the conditions are made decides the table. Four stored soups cover the
    // three wanted. The two Tomatoes, one stored and one on the board, stand for two merges of
    // TomatoSprout, but collecting counts only the stored one and so falls short of two.
    Store("TomatoSoup", 4);
    Store("Tomato", 1);
    Fill("Tomato", 1);
    const std::pair<const char*, bool> cases[] = {
        {R"("CookItemCondition": { "requiredItem": "@Items/TomatoSoup", "requiredAmount": 3, "includeExisting": true })",
         true},
        {R"("MergeItemsCondition": { "itemToMerge": "@Items/TomatoSprout", "mergesRequired": 2, "includeExisting": true })",
         true},
        {R"("CollectStorableItemCondition": { "storableObject": "@Items/Tomato", "itemsNeeded": 2, "includeExisting": true })",
         false},
        {R"("ClearConsumablesCondition": { "mainConsumeableItem": "@Items/Weeds", "numberRequired": 3, "skipIfNoItem": true })",
         true},
        {R"("NotHaveItemCondition": { "itemPrefab": "@Items/Tomato" })", false},
        {R"("NotHaveItemCondition": { "itemPrefab": "@Items/Egg" })", true},
        {R"("NotHaveItemCondition": { "itemPrefab": "@Items/Egg", "levelToGoTo": "@Levels/Expedition1", "forceToBeInLevel": true })",
         false},
        {R"("NotHaveAnyItemsCondition": { "itemIds": [21031, 21012] })", false},
        {R"("ClearAreaBlockerCondition": { "requiredUniqueName": "LongGone" })", true},
        {R"("StatValueCondition": { "stat": 3, "minValue": 1, "maxValue": 3 })", true},
        {R"("WindowNotOpenCondition": { "windowPrefab": "@MenuPrefabs/QuestionWindow" })", true},
        {R"("ClickCondition": {})", false},
        {R"("DidResetGameStateCondition": {})", false},
        {R"("AcceptTermsOfServiceCondition": {})", false},
        {R"("MergeSceneEnteredCondition": {})", true},
        {R"("EnteredFarmCondition": {})", true},
        {R"("EnteredExpeditionCondition": {})", false}};
    for (const auto& [json, isMet] : cases)
        EXPECT_EQ(MakePart(fmt::format("{{ {} }}", json)).CheckConditions(), isMet) << json;
}

TEST_F(ConditionTest, ALevelIsTickedOffBeforeItsTurn)
{
    auto& task = Instantiate(*Content::Template("Quests/RoadToTheCove").FindChild("Level")->Find<TutorialCondition>());
    // Asks at levels 1, 2 and 3, going up after each. Only the third step up, to level 4, ticks
    // the task off.
    for (int reached = 1; reached < 4; ++reached)
    {
        EXPECT_FALSE(task.IsMetForGood());
        LevelUp();
    }
    EXPECT_TRUE(task.IsMetForGood());
}

TEST_F(ConditionTest, CountsAreKeptUnderQuestPlaceAndClass)
{
    const std::string merges = R"({ "MergeItemsCondition": { "itemToMerge": "@Items/Twig", "mergesRequired": 2 } })";
    // The first and the last step have the same condition, so a count kept by class alone would
    // mix them up.
    Begin("Q1", "", {merges, unmet, merges});
    Frame();
    Merge("Twig", 0);
    const JsonData states = Model("TutorialCondition")["states"];
    // The key is made of the quest, the step's name and a number, with the class below it. One
    // merge counts for both steps, also for the last, whose turn hasn't come.
    EXPECT_EQ(states["Q1_0 - A_-1"]["MergeItemsCondition"]["amount"].ToValue<int>(), 1);
    EXPECT_EQ(states["Q1_2 - C_1"]["MergeItemsCondition"]["amount"].ToValue<int>(), 1);

    ReopenQuests();
    Frame();
    // Had the counts been lost on reopening, this would be the first merge again. Kept, it is the
    // second, and the quest is completed though the test does nothing for the middle step.
    Merge("Twig", 4);
    Frame();
    EXPECT_TRUE(Manager().LiveQuest("Q1")->IsCompleted());
}

TEST_F(ConditionTest, CoinsCountFromTheQuestsBeginningAlsoAfterARestart)
{
    Begin("Till", "", {R"({ "CollectCurrencyCondition": { "requiredCoins": 100 } })"});
    Frame();
    // 60 coins before the restart and 40 after it make the 100. A start noted anew on reopening
    // would leave only the 40.
    AppInterface::CurrencyManager->GiveGold(60);
    ReopenQuests();
    Frame();
    EXPECT_FALSE(Manager().LiveQuest("Till")->IsCompleted());
    AppInterface::CurrencyManager->GiveGold(40);
    Frame();
    EXPECT_TRUE(Manager().LiveQuest("Till")->IsCompleted());
}

TEST_F(ConditionTest, WhatIsBoughtMeanwhileIsForgivenWhereOnlyEarningsCount)
{
    CurrencyManager& purse = *AppInterface::CurrencyManager;
    purse.GiveGold(5000);
    // Lets a frame go by before it looks, since the quest moves on in a frame and not at the
    // moment the coins arrive.
    const auto isEarned = [] { return Frame(), Manager().LiveQuest("Till")->IsCompleted(); };
    Begin("Till", "", {R"({ "CollectCurrencyCondition": { "requiredCoins": 100 } })"});
    Frame();
    purse.SpendGold(4000); // an older version noted the start and kept the debt

    // Rewrites the quest under the same name, so the state saved with the old rule is read by the
    // new one.
    Write("Till", "", {R"({ "CollectCurrencyCondition": { "requiredCoins": 100, "ignoresSpending": true } })"});
    ReopenQuests();
    Frame();
    // From here only what is earned counts: 60, then 39 make 99, and the last coin completes the
    // 100. Neither the 4000 spent before nor the 900 spent now, nor the reopening between them,
    // may change that.
    purse.GiveGold(60);
    purse.SpendGold(900);
    ReopenQuests();
    EXPECT_FALSE(isEarned());
    purse.GiveGold(39);
    EXPECT_FALSE(isEarned());
    purse.GiveGold(1);
    EXPECT_TRUE(isEarned());
}

TEST_F(ConditionTest, AChainCountsWhatCouldBeMerged)
{
    const auto doors = [](int heldBack)
    { return MergeChainCondition::GetMergeableCount(Kind("Door"), true, true, heldBack); };
    // Holding back more than there is gives -1, not 0.
    EXPECT_EQ(doors(5), -1);
    // Three Twigs would make one Log. With the one placed here that is two Logs, one short of a
    // Door; the third Log makes it 1. The items needn't lie side by side to be counted.
    Fill("Twig", 3);
    Place("Log", {0, 4});
    EXPECT_EQ(doors(0), 0);
    Place("Log", {4, 4});
    EXPECT_EQ(doors(0), 1);
}

TEST_F(ConditionTest, WhatWasMergedAndUsedCountsOnlyAhead)
{
    // The Door has been on the board but is gone before the condition is made. Only a condition
    // that counts ahead accepts it.
    Place("Door", {0, 0}).DestroySelf(true, false);
    for (const bool countsAhead : {false, true})
        EXPECT_EQ(MakePart(fmt::format(R"({{ "MergeChainCondition": {{ "lastItemInChain": "@Items/Door",
                                                                       "countsAhead": {} }} }})",
                                       countsAhead))
                      .CheckConditions(),
                  countsAhead);
}

TEST_F(ConditionTest, ADishOnTheFireFillsTheBarUntilItsLevelIsLeft)
{
    TutorialCondition& cook =
        MakePart(R"({ "CookItemCondition": { "stopAction": "CollectItem", "requiredAmount": 2 } })");
    cook.CheckConditions();
    const ApplianceScript& skillet = Cook("TomatoSoup", {0, 0});
    // Half of the cooking time for one of two dishes fills a quarter of the bar. The tolerance
    // covers the seconds spent in Cook and the fraction lost in the division.
    now += std::int64_t(skillet.TotalTime().TotalSeconds()) / 2;
    EXPECT_NEAR(cook.ProgressBar(), 0.25f, 0.03f);
    // The skillet goes with the old board, so a dish on its fire may no longer fill the bar.
    Lay(8, 8);
    Frame();
    EXPECT_EQ(cook.ProgressBar(), 0);
}

TEST_F(ConditionTest, WhileOneOfSeveralCooksFindingOpensAFreeStoveForTheNext)
{
    // With one dish wanted, the soup on the fire is enough and finding must leave the free skillet
    // alone. With two, a second one has to be started, so finding opens the free skillet's menu.
    for (const int wanted : {1, 2})
    {
        Lay(8, 8);
        ApplianceScript& busy = Cook("TomatoSoup", {0, 0});
        ApplianceScript& free = *Place("Skillet", {4, 4}).Find<ApplianceScript>();
        // Tomatoes for another soup, so the free skillet could cook it in both rounds.
        Store("Tomato", 2);
        TutorialCondition& cook = MakePart(fmt::format(
            R"({{ "CookItemCondition": {{ "requiredItem": "@Items/TomatoSoup", "stopAction": "CollectItem",
                                          "requiredAmount": {} }} }})",
            wanted));
        cook.CheckConditions();
        cook.FindAction();
        Pass(3);
        EXPECT_TRUE(busy.IsCooking());
        EXPECT_EQ(free.CreatedMenu() != nullptr, wanted == 2) << wanted;
        // Closes the menu that finding may have opened, so it doesn't reach into the next round or
        // test.
        AppInterface::UIManager->CloseAllNonOverlayWindows();
    }
}

TEST_F(ConditionTest, WaitingCountsEachFrameOnce)
{
    const Quest& quest = Begin("Wait", "", {R"({ "WaitSecondsCondition": { "secondsToWait": 2 } })", unmet});
    // Were the time of a frame added twice, 1.8 seconds would count as 3.6 and the step would be
    // over already. At 2.2 seconds it has to be.
    Pass(1.8f);
    EXPECT_EQ(quest.CurrentStep(), 0);
    Pass(0.4f);
    EXPECT_EQ(quest.CurrentStep(), 1);
}

TEST_F(ConditionTest, FindingLeadsToTheMapWhenAnotherLevelIsMeantAndOpen)
{
    TutorialCondition& away =
        MakePart(R"({ "HaveItemCondition": { "itemPrefab": "@Items/Berry", "levelToGoTo": "@Levels/Expedition2" } })");
    // The Berry is meant to be found in another level, and as long as that one is locked there is
    // nowhere to lead the player, so no button is shown.
    EXPECT_FALSE(away.ShouldShowFindButton());
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition2");
    EXPECT_TRUE(away.ShouldShowFindButton());
    away.FindAction();
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("ExpeditionWindow"));
}
