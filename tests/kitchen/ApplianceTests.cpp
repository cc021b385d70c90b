/*
 * Follows an appliance through its cycle: ingredients are taken, the dish cooks against the clock,
 * becomes ready and is claimed into the pantry, onto the board or into the bubble. The fixture
 * records the started, finished and claimed events as one string, so a test can check their order
 * and number together. Some tests return to the town in the middle of cooking, which shows what
 * has been saved. The last ones cover the level and the bonuses that come from signature dishes
 * and bought upgrades.
 */
#include "hud/celebrations/CelebrationMenu.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/overlays/UIScript.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/ApplianceCookStages.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/StatModifier.h"
#include "progression/stats/StatUpgradeChain.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/EmptyBlockingWindow.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GroundManager.h"

namespace
{
// Listens to the events of the class, not of one appliance, so with several on the board their
// words run together in heard.
class Appliance : public Kitchen
{
protected:
    static const std::vector<QueuedNotification>& Reminders()
    {
        return AppInterface::NotificationManager->QueuedNotifications();
    }
    static bool IsWatching() { return AppInterface::UIManager->GetMenuOfType<EmptyBlockingWindow>(); }
    Subscription Hear(Event<ApplianceScript&, const Recipe&>& event, const char* word)
    {
        return event.Add([this, word](ApplianceScript&, const Recipe&) { heard += word; });
    }

    // Declared before the subscriptions, so that it exists when they are made and outlives them
    // when the fixture is taken down.
    std::string heard;
    Subscription ears[3] = {Hear(ApplianceScript::StartedCooking, "started "),
                            Hear(ApplianceScript::FinishedCooking, "finished "),
                            Hear(ApplianceScript::ClaimedItem, "claimed ")};
};
}

TEST_F(Appliance, CooksNothingThatIsLocked)
{
    ApplianceScript& skillet = Install("Skillet");
    Store("Potato", 2);
    skillet.TryToCraft(RecipeOf("Fries"));
    EXPECT_FALSE(skillet.IsCooking());
    AppInterface::RecipeUnlockManager->UnlockRecipe(RecipeOf("Fries"));
    skillet.TryToCraft(RecipeOf("Fries"));
    EXPECT_TRUE(skillet.IsCooking());
}

TEST_F(Appliance, NothingFallsBehindTheClockOfADish)
{
    ApplianceScript& skillet = Install("Skillet", {2, 2});
    const auto freeNear = [&](glm::ivec2 cell)
    { return *Ground().GetFreePositionForItemNearPosition(cell, glm::ivec2(1), GroundType::Default); };
    const glm::ivec2 behind[] = {{2, 4}, {2, 5}};
    // Checked free before cooking starts; otherwise the later check could pass merely because the
    // cells were occupied all along.
    for (const glm::ivec2 cell : behind)
        EXPECT_EQ(freeNear(cell), cell);
    Cook(skillet, "TomatoSoup");
    for (const glm::ivec2 cell : behind)
        EXPECT_NE(freeNear(cell).x, 2);
}

TEST_F(Appliance, TurnsIngredientsIntoADish)
{
    ApplianceScript& skillet = Install("Skillet");
    Store("Tomato");
    skillet.TryToCraft(RecipeOf("TomatoSoup"));
    EXPECT_FALSE(skillet.IsCooking()) << "one is too few";

    Store("Tomato", 3);
    // Four tomatoes are in stock. The first call takes two and the second is refused because the
    // skillet is busy, so two are left.
    skillet.TryToCraft(RecipeOf("TomatoSoup"));
    skillet.TryToCraft(RecipeOf("TomatoSoup"));
    EXPECT_EQ(Stored("Tomato"), 2) << "one dish at a time";
    ASSERT_EQ(Reminders().size(), 1u);
    EXPECT_EQ(Reminders()[0].requiredTs, now + 30);
    EXPECT_EQ(Reminders()[0].text, "Finished cooking! Check the Skillet.");

    const auto& stages = *skillet.Find<ApplianceCookStages>();
    Wait(29);
    // One second is missing of the thirty, so this changes nothing and no "finished" is heard.
    skillet.FinishCooking();
    EXPECT_EQ(heard, "started ");
    EXPECT_EQ(stages.ActiveStage(), 1);
    EXPECT_TRUE(skillet.cookingVfx->IsActive());
    Wait(1);
    EXPECT_EQ(stages.ActiveStage(), 2);

    // The factor is chosen so that the reward ends on a half, which shows how it is rounded.
    skillet.expEarned = Stats::StatRef::WithConst(1.5f);
    // A single tap on the finished dish both reports it finished and claims it.
    skillet.DidTapItemUi();
    Pass(0.05f);
    EXPECT_EQ(heard, "started finished claimed ");
    EXPECT_EQ(Stored("TomatoSoup"), 1);
    EXPECT_TRUE(Kind("TomatoSoup").IsDiscovered());
    EXPECT_EQ(AppInterface::PlayerLevelManager->CurrentExperience(), 4) << "4.5 goes to the even neighbour";
    EXPECT_TRUE(Reminders().empty());
    EXPECT_EQ(stages.ActiveStage(), -1);
    EXPECT_FALSE(skillet.cookingVfx->IsActive());
    EXPECT_FALSE(skillet.BaseItem()->UI()->ProgressTimerUIInstance());
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(Appliance, IsCelebratedWhenItComesOfAMerge)
{
    // Read before the merge, so that the reward can be told apart from what the player already
    // owned.
    const int gold = AppInterface::CurrencyManager->goldAmount();
    Fill("Knife", 2);
    Drop(Place("Knife", {5, 5}), {1, 0});
    Pass(1);
    ASSERT_TRUE(AppInterface::UIManager->GetMenuOfType<CelebrationMenu>());
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    Pass(1);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + Kind("Skillet").Find<ApplianceScript>()->goldReward);
}

TEST_F(Appliance, KeepsItsDishesUntilAllOfThemFit)
{
    Invent(
        R"({ identifier: "Both", recipe_set: "Teapot", ingredients: ["Milk:1"], yields: ["Butter:1", "MilkTea:1"] })");
    ApplianceScript& teapot = Install("Teapot");
    Cook(teapot, "Both");
    // Leaves room for one item while the recipe yields two. Neither is handed over then, and the
    // dish stays ready with its reminder until one egg is taken out.
    Store("Egg", PantryRoom() - 1);
    Pass(6);
    teapot.DidTapItemUi();
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<QuestionWindow>());
    EXPECT_TRUE(teapot.IsCookingReady());
    EXPECT_EQ(Stored("Butter") + Stored("MilkTea"), 0);
    EXPECT_EQ(Reminders().size(), 1u);

    Take("Egg");
    teapot.DidTapItemUi();
    EXPECT_EQ(Stored("Butter") + Stored("MilkTea"), 2);
}

TEST_F(Appliance, PutsWhatCannotBeStoredOnTheBoardOrIntoTheBubble)
{
    Invent(R"({ identifier: "Kindling", recipe_set: "Teapot", ingredients: ["Milk:1"], yields: ["Twig:3"] })");
    // Of three cells the teapot takes one, so two twigs fit and the third goes into the bubble.
    Lay(3, 1);
    ApplianceScript& teapot = Install("Teapot");
    Cook(teapot, "Kindling");
    teapot.CompleteNow();
    EXPECT_EQ(Count("Twig"), 2);
    EXPECT_EQ(InBubble(), 1);
}

TEST_F(Appliance, LeavesScrapsThatAreOfUseAsFarAsThereIsRoom)
{
    Invent(
        R"({ identifier: "Messy", recipe_set: "Teapot", ingredients: ["Milk:1"], yields: ["MilkTea:1"], kitchen_scraps: 3 })");
    ApplianceScript& teapot = Install("Teapot");
    teapot.kitchenScrapItem = &Kind("Potato"); // only the skillet cooks with it
    const auto scrapsAfterACook = [&]
    {
        Cook(teapot, "Messy");
        teapot.CompleteNow();
        EXPECT_FALSE(teapot.IsCooking());
        return Stored("Potato");
    };
    // No appliance on the board cooks with potatoes yet, so no scraps are left. They come once the
    // skillet stands there.
    EXPECT_EQ(scrapsAfterACook(), 0);
    Install("Skillet", {1, 0});
    EXPECT_EQ(scrapsAfterACook(), 3);
    // Leaves two places in the pantry. The tea takes one and a single scrap the other, so 3 + 1 =
    // 4 potatoes, and the remaining two scraps are dropped.
    Store("Egg", PantryRoom() - 2);
    EXPECT_EQ(scrapsAfterACook(), 4);
}

TEST_F(Appliance, IsClaimedWhenHurriedForFreeAndOnlyReadyWhenPaidFor)
{
    ApplianceScript& skillet = Install("Skillet");
    // Nothing is cooking, so this must do nothing; the events checked below would show otherwise.
    skillet.CompleteNow();
    Cook(skillet, "Fries");
    skillet.CompleteNow();
    EXPECT_EQ(heard, "started finished ");

    skillet.CompleteNow();
    Cook(skillet, "Fries");
    // Fries take 120 s, so 29 s are left. The tap then finishes and claims them at once, unlike
    // the full time above, after which the dish was only ready.
    skillet.SkipTime(TimeSpan::FromSeconds(91));
    skillet.DidTapItemUi();
    EXPECT_EQ(Stored("Fries"), 2);
}

TEST_F(Appliance, CooksOnWhileThePlayerIsAway)
{
    Cook(Install("Skillet"), "Fries");
    now += 100;
    Return();
    Pass(0.05f);
    // Of 120 s, 100 passed while the player was away. The appliance is fetched again through
    // ApplianceAt because the return builds the board anew.
    EXPECT_NEAR(ApplianceAt().TimeRemaining().TotalSeconds(), 20, 0.01);
    EXPECT_TRUE(At({0, 0})->UI()->ProgressTimerUIInstance());

    now += 100;
    // Two visits with the dish ready must not report it finished twice, which the string of events
    // below would reveal.
    for (int visit = 0; visit < 2; ++visit)
    {
        Return();
        Pass(0.05f);
    }
    ApplianceAt().DidTapItemUi();
    Return();
    EXPECT_EQ(heard, "started finished claimed ");
    EXPECT_EQ(Stored("Fries"), 1);
    EXPECT_FALSE(ApplianceAt().IsCooking());
    EXPECT_TRUE(Reminders().empty());
}

TEST_F(Appliance, IsFreeAgainWhenItsRecipeIsGoneFromTheTable)
{
    Cook(Install("Skillet"), "Fries");
    // The cast reaches the concrete manager, since the removal is not offered by the interface.
    // The saved appliance now refers to a recipe that can no longer be found.
    static_cast<ParameterManager&>(*AppInterface::ParameterManager.Get()).RemoveParameters<Recipe>();
    for (int visit = 0; visit < 2; ++visit)
    {
        Return();
        Pass(0.05f);
        EXPECT_FALSE(ApplianceAt().IsCooking());
    }
    EXPECT_TRUE(Reminders().empty());
    // Two visits but one message: the first clears the saved cooking, so the second finds nothing
    // to complain about.
    EXPECT_EQ(logged.Count(), 1) << logged.Text();
}

TEST_F(Appliance, ShowsEachIngredientAndAlwaysGivesTheControlsBack)
{
    ApplianceScript& oven = Install("Oven");
    int received = 0;
    const Subscription counting = oven.ReceivedIngredient.Add([&] { ++received; });
    Cook(oven, "Pizza");
    Pass(1);
    EXPECT_TRUE(IsWatching());
    Pass(4);
    EXPECT_EQ(received, 3);
    EXPECT_FALSE(IsWatching());

    // Two at once, and one of them is taken away while its ingredients fly.
    Cook(Install("Skillet", {4, 0}), "Pancakes");
    Cook(Install("Teapot", {5, 0}), "MilkTea");
    Pass(0.5f);
    Ground().RemoveItem(*At({4, 0}));
    Pass(0.5f);
    // The removed skillet gives up only its own hold on the controls; the teapot's ingredients are
    // still on their way. Once they have arrived the controls must come back, though the skillet
    // never finished its show.
    EXPECT_TRUE(IsWatching());
    Pass(4);
    EXPECT_FALSE(IsWatching());
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(Appliance, GrowsWithEachSignatureDishThatHasLeftThePantry)
{
    ApplianceScript& truck = Install("PieTruck");
    Store("CrabFeast");
    Store("FeastPie");
    // Both dishes are still in the pantry, and a dish counts only when it has been there and none
    // is left.
    EXPECT_EQ(truck.ApplianceLevel(), 1);

    Take("FeastPie");
    EXPECT_EQ(truck.ApplianceLevel(), 2);
    // The effects follow the order of the signature dishes, so FeastPie, the second, switches on
    // the one at index 1.
    EXPECT_EQ(truck.discoveredItemEffects[0]->ActiveCount(), 0);
    EXPECT_EQ(truck.discoveredItemEffects[1]->ActiveCount(), 1);

    Store("FeastPie", 2);
    Take("FeastPie");
    // One of the two pies remains in the pantry, so the dish no longer counts and the level falls
    // back.
    EXPECT_EQ(truck.ApplianceLevel(), 1);
    EXPECT_EQ(truck.discoveredItemEffects[1]->ActiveCount(), 1) << "a bonus stays";
}

TEST_F(Appliance, SwitchesOnTheUpgradesThatWereBoughtForIt)
{
    Stats::StatUpgradeChain upgrades;
    const ApplianceScript& truck = *Kind("PieTruck").Find<ApplianceScript>();
    upgrades.backingStat = truck.levelIndex;
    upgrades.costs.resize(2);
    upgrades.upgradedModifiers = {truck.discoveredItemEffects[0]};
    // The stat behind the chain holds the number of upgrades bought, here one of two, so the first
    // modifier is due. It is switched on when the oven is installed, without a purchase during the
    // test.
    truck.levelIndex->SetMutableValue(1);
    Kind("Oven").Find<ApplianceScript>()->levelUpgradeChain = &upgrades;
    Install("Oven");
    EXPECT_EQ(truck.discoveredItemEffects[0]->ActiveCount(), 1);
}
