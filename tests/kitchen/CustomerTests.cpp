/*
 * Checks what happens between a customer's wish and the moment they leave: what the bubble says,
 * how a delivered item turns into coins and rewards, and whom the spawner sends next. A case sets
 * up the board, puts items in storage and taps the customer with DidTapItemUi. The results then
 * arrive over simulated time, so they are read only after Pass or Wait. Return leaves and
 * re-enters the level in the middle of this, and customers are looked up by cell again afterwards.
 */
#include "Purse.h"
#include "engine/content/Content.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/rewards/FancyItemReward.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/orders/CustomerOrderView.h"
#include "kitchen/customers/orders/CustomerRequestHudButton.h"
#include "kitchen/customers/orders/CustomerThoughtBubble.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class Customer : public Kitchen
{
protected:
    // The customer stands at (7, 7), so a second call needs that cell free again. The wish is set
    // before time passes, so the first 0.1 s already runs with it.
    NPCTrader& Invite(const std::string& wish = "TomatoSoup")
    {
        NPCTrader& customer = *Place("CustomerGranny", {7, 7}).Find<NPCTrader>();
        customer.SetDesiredItem(Kind(wish));
        Pass(0.1f);
        return customer;
    }

    // Lets 0.15 s go by before reading, so that the text can catch up with the last change. Asking
    // therefore also moves the clock.
    static std::string Says(const NPCTrader& customer)
    {
        Pass(0.15f);
        return customer.BaseItem()->UI()->CostUIInstance()->actionText->text;
    }

    /// The truck's spawner, whose customers stand at (3, 4).
    CustomerSpawnerScript& Spawner() const { return *At({4, 4})->Find<CustomerSpawnerScript>(); }
    // Removes whatever stands on the customer cell, gives the truck 0.15 s to fill it and reads
    // the newcomer's wish. Each call uses up one occupant, so two calls in a row tell two
    // successive wishes.
    std::string NextWish()
    {
        if (At({3, 4}))
            At({3, 4})->DestroySelf(true, false);
        Pass(0.15f);
        return At({3, 4}) ? At({3, 4})->Find<NPCTrader>()->desiredItem->Name() : "nobody";
    }

    int trades = 0;
    // Declared after the counter, so it is destroyed before the number its handler increments.
    Subscription counting = NPCTrader::TradeMade.Add([this](NPCTrader&) { ++trades; });
};
}

TEST_F(Customer, TheBubbleFollowsTheDishFromPanToPlate)
{
    ApplianceScript& skillet = Install("Skillet");
    NPCTrader& granny = Invite();
    EXPECT_EQ(Says(granny), "Make");
    Cook(skillet, "TomatoSoup");
    EXPECT_EQ(Says(granny), "Cooking");
    // The order tests find this soup finished after 30 s, so 31 s is enough.
    Wait(31);
    EXPECT_THAT(Says(granny), testing::StartsWith("Ready"));
    skillet.FinishCooking();
    EXPECT_EQ(Says(granny), "Serve");

    // The first customer has to go, since the next one is placed on the same cell.
    granny.BaseItem()->DestroySelf(true, false);
    EXPECT_EQ(Says(Invite("Pizza")), "Unlock");
    At({7, 7})->DestroySelf(true, false);
    // No recipe yields a tomato, so there is no cooking step to name and the bubble offers a plain
    // trade.
    EXPECT_EQ(Says(Invite("Tomato")), "Trade");
}

TEST_F(Customer, TakesOneDishPaysOnceAndLeaves)
{
    NPCTrader& granny = Invite();
    const int gold = Gold();
    // Nothing is stored yet, so this tap must not count as a trade.
    granny.DidTapItemUi();
    EXPECT_EQ(trades, 0);

    // Two soups and two taps with no time between them: the second tap must not take the second
    // soup, which leaves 2 - 1 = 1.
    Store("TomatoSoup", 2);
    granny.DidTapItemUi();
    granny.DidTapItemUi();
    Pass(5);
    EXPECT_EQ(Stored("TomatoSoup"), 1);
    EXPECT_EQ(trades, 1);
    // No reward items are set here, and any sum from 20 to 30 passes. The cases that do set them
    // expect exactly goldPayout.
    EXPECT_THAT(Gold() - gold, testing::AllOf(testing::Ge(20), testing::Le(30)));
    EXPECT_EQ(AppInterface::PlayerStatsManager->GetCustomersFedItem(Kind("TomatoSoup").uniqueId), 1);
    EXPECT_EQ(Count("CustomerGranny"), 0);
    EXPECT_TRUE(NPCTrader::Customers().empty());
}

TEST_F(Customer, AuthoredRewardsFindAPlaceOnAFullBoard)
{
    NPCTrader& granny = Invite();
    // One twig fewer than the 63 that fill an 8 by 8 board together with the customer, so only one
    // reward can find a cell.
    Fill("Twig", 62);
    granny.SetRewardItems({&Kind("Spoon"), &Kind("Pebble"), &Kind("FlowerPot")});
    const int gold = Gold();
    Store("TomatoSoup");
    granny.DidTapItemUi();
    // The neighbouring cell's item is hidden from the tap on and must be visible again once the
    // meal is over.
    EXPECT_FALSE(At({6, 7})->Renderer()->Visible());
    Pass(6);
    EXPECT_TRUE(At({6, 7})->Renderer()->Visible());
    // The three rewards end in three places: the spoon is counted on the board, one item waits in
    // the bubble, and the flower pot goes into storage.
    EXPECT_EQ(Count("Spoon"), 1);
    EXPECT_EQ(InBubble(), 1);
    EXPECT_EQ(Stored("FlowerPot"), 1);
    EXPECT_EQ(Gold() - gold, Kind("TomatoSoup").goldPayout);
}

TEST_F(Customer, AMealThatAJourneyCutsShortIsPaidExactlyOnce)
{
    for (const float eaten : {0.f, 1.9f, 2.5f}) // before the tip, between items and coins, on the way out
    {
        SCOPED_TRACE(eaten);
        // Every round expects exactly one item in the bubble, so each starts from a newly laid
        // board.
        Lay(8, 8);
        NPCTrader& granny = Invite();
        // The customer and 63 twigs take all 64 cells, so the spoon can only go into the bubble,
        // where it is easy to count.
        Fill("Twig", 63);
        granny.SetRewardItems({&Kind("Spoon")});
        const int gold = Gold();
        Store("TomatoSoup");
        granny.DidTapItemUi();
        Pass(eaten);
        // The level is left while the meal is still running. The 4 s afterwards give a second
        // payment time to show up, if there were one.
        Return();
        Pass(4);
        EXPECT_EQ(Gold() - gold, Kind("TomatoSoup").goldPayout);
        EXPECT_EQ(InBubble(), 1);
        EXPECT_EQ(Count("CustomerGranny"), 0);
    }
    // The counter is not reset between rounds, so it shows one trade for each of the three.
    EXPECT_EQ(trades, 3);
}

TEST_F(Customer, AMealThatTheGameDoesNotOutliveIsPaidExactlyOnceAtTheNextStart)
{
    for (const float eaten : {0.f, 1.9f, 2.5f})
    {
        SCOPED_TRACE(eaten);
        Lay(8, 8);
        NPCTrader& granny = Invite();
        Fill("Twig", 63);
        granny.SetRewardItems({&Kind("Spoon")});
        const int gold = Gold();
        Store("TomatoSoup");
        granny.DidTapItemUi();
        Pass(eaten);
        // Without this handler she cannot settle anything as the level closes, so the payment has
        // to come from what was saved earlier.
        level->Exited.RemoveAll(&granny); // she gets no warning
        // The first start pays what is owed. The second shows that the debt was cleared, because a
        // leftover record would pay again and double the difference in gold.
        for (int start = 0; start < 2; ++start)
        {
            Return();
            Pass(1);
        }
        EXPECT_EQ(Gold() - gold, Kind("TomatoSoup").goldPayout);
        EXPECT_EQ(InBubble(), 1);
    }
}

TEST_F(Customer, ARewardThatShowsItselfFirstArrivesOnceAlsoWhenItsGiverLeavesSooner)
{
    // A show of 1 s ends while the customer is still there, one of 4 s outlasts her departure at
    // 3.7 s.
    for (const float lifetime : {1.f, 4.f})
    {
        Lay(8, 8);
        FancyItemReward& show = *Author(R"({ "rect": { "size": [80, 80] },
        "components": ["Image", { "FancyItemReward": { "icon": "@.", "dooberFrom": "@." } }] })")
                                     .Find<FancyItemReward>();
        show.lifetime = lifetime;
        NPCTrader& granny = Invite();
        Fill("Twig", 63);
        granny.fancyRewardUI = &show;
        granny.doorExitPoint = {0, 0}; // she is gone after 3.7 s
        granny.SetRewardItems({&Kind("Spoon")});
        Store("TomatoSoup");
        granny.DidTapItemUi();
        Pass(2.4f);
        // After 2.4 s the spoon has not arrived in either round. At 3.4 s only the short show has
        // delivered it, and at 8.4 s both have, once each.
        EXPECT_EQ(InBubble(), 0);
        Pass(1);
        EXPECT_EQ(InBubble(), lifetime == 1 ? 1 : 0);
        Pass(5);
        EXPECT_EQ(InBubble(), 1) << lifetime;
    }
}

TEST_F(Customer, ATraderDealsOnlyWithThoseWhoHaveTheTitleAndAddsToIt)
{
    auto& cove = Content::Asset<Reputation>("Reputations/FriendOfTheCove");
    AppInterface::ReputationManager = &SceneObject::Create("Manager").Add<ReputationManager>();
    AppInterface::ReputationManager->reputations = {&cove};
    AppInterface::ReputationManager->Initialize();
    // These settings go on the template, before Invite places a customer from it.
    NPCTrader& kind = *Kind("CustomerGranny").Find<NPCTrader>();
    kind.isCustomer = false;
    kind.reputationRequirements = {{&cove, cove.reputationTitles[1]}};
    kind.reputationRewards = {{&cove, 5}};

    NPCTrader& trader = Invite("Tomato");
    // The notice is queued on arrival, although the player does not hold the required title yet.
    EXPECT_EQ(AppInterface::NotificationManager->QueuedNotifications().at(0).text, "Trade available! Talk to Granny.");
    Store("Tomato");
    trader.DidTapItemUi();
    // The tomato is in storage, so only the missing title can hold the trade back.
    EXPECT_EQ(trades, 0);
    // A value of 30 is enough for the title at index 1. The trade then adds its 5, which makes 35,
    // and the notice leaves the queue.
    cove.SetMutableValue(30);
    trader.DidTapItemUi();
    EXPECT_EQ(trades, 1);
    EXPECT_EQ(cove.MutableValue(), 35);
    EXPECT_TRUE(AppInterface::NotificationManager->QueuedNotifications().empty());
}

TEST_F(Customer, ATraderWhoIsServedTwiceInAHurryPaysTwice)
{
    NPCTrader& trader = Invite("Tomato");
    trader.maxTrades = 2;
    trader.moveToDoorExit = false;
    const int gold = Gold();
    Store("Tomato", 3);
    trader.DidTapItemUi();
    // The meals above are still without their coins after 1.9 s, so this second tap falls before
    // the first payment. Both must be paid in full, and 3 - 2 = 1 tomato stays.
    Pass(1);
    trader.DidTapItemUi();
    Pass(4);
    EXPECT_EQ(Gold() - gold, 2 * Kind("Tomato").goldPayout);
    EXPECT_EQ(Stored("Tomato"), 1);
}

TEST_F(Customer, AWishThatNoLongerExistsGivesWayToTheTemplates)
{
    const auto record = Invite("Pizza").BaseItem()->ItemData();
    // Puts an ID that no item has into the saved record, which the next start reads.
    dynamic_cast<NPCTraderState&>(*record->componentData["NPCTrader"]).desiredItemID = 99999;
    Return();
    // The second return shows that the replacement wish was kept: the unknown ID is still logged
    // only once.
    Return();
    EXPECT_EQ(At({7, 7})->Find<NPCTrader>()->desiredItem->Name(), "TomatoSoup");
    EXPECT_EQ(logged.Count("99999"), 1);
}

// ---- What the player is told

TEST_F(Customer, TheHudAndTheOrderCardTellTheNextStep)
{
    NPCTrader& granny = Invite();
    auto& button = *Instantiate(Content::Template("UI/Customers/RequestButton")).Find<CustomerRequestHudButton>();
    button.Populate(granny);
    const auto newCard = [&]() -> CustomerOrderView&
    {
        auto& card = *Instantiate(Content::Template("UI/Customers/OrderCard")).Find<CustomerOrderView>();
        card.Populate(granny);
        return card;
    };
    // Reads the step from the part of the card that is showing. The missing-appliance panel and
    // the recipe view must never be active together, or the player would see two answers.
    const auto step = [](const CustomerOrderView& card)
    {
        const bool lacksAppliance = card.missingApplianceObjects[0]->IsActive();
        EXPECT_NE(card.recipeView->Object().IsActive(), lacksAppliance);
        return (lacksAppliance ? *card.missingApplianceText : *card.recipeView->craftButton->FindBelow<Label>()).text;
    };
    const CustomerOrderView& openCard = newCard();
    // Compares the card that has been open all along with one made just now, so a card that fails
    // to refresh itself is noticed at every step.
    const auto told = [&]
    {
        Pass(0.15f);
        EXPECT_EQ(step(openCard), step(newCard()));
        return button.statusText->text + " / " + step(openCard);
    };
    EXPECT_EQ(told(), "MISSING APPLIANCE / Can't make without:");
    Install("Skillet");
    EXPECT_EQ(told(), "MISSING INGREDIENT / Make");
    Store("Tomato", 2);
    EXPECT_EQ(told(), "READY TO MAKE! / Make");
    // Cook brings its own ingredients, so the only skillet is now busy and the two tomatoes for
    // the soup remain.
    Cook(ApplianceAt(), "Pancakes");
    EXPECT_EQ(told(), "APPLIANCE IN USE / Appliance is in use:");
    ApplianceAt().CompleteNow();

    ApplianceScript& second = Install("Skillet", {3, 0}); // the first stands idle meanwhile
    second.TryToCraft(RecipeOf("TomatoSoup"));
    EXPECT_EQ(told(), "COOKING! / Cooking");
    EXPECT_EQ(second.CookingRecipe()->LocalizedName(), "Tomato soup");
    Wait(31);
    EXPECT_EQ(told(), "DONE COOKING! / Ready");
    second.FinishCooking();
    EXPECT_EQ(told(), "READY TO SERVE! / Serve");

    auto& bubble = *Author(R"({ "components": ["Image", { "CustomerThoughtBubble": { "iconImage": "@." } }] })")
                        .Find<CustomerThoughtBubble>();
    bubble.Show(granny);
    // The thought bubble and the HUD button must show the same picture for the same customer.
    EXPECT_EQ(bubble.iconImage->sprite, button.iconImage->sprite);
}

// ---- Who comes next

TEST_F(Customer, TheQueueGoesOnAfterAReturnAndWaitsWhileItsCellIsTaken)
{
    // The queue is written on the template before the truck is placed. It holds two customers for
    // pie and then one for bread.
    Kind("FoodTruck").Find<CustomerSpawnerScript>()->customerQueue = {{.desiredItem = &Kind("Pie"), .recurrences = 2},
                                                                      {.desiredItem = &Kind("Bread")}};
    Place("FoodTruck", {4, 4});
    // The twig blocks the customer cell. NextWish clears it, and the first pie must still be
    // waiting then, not skipped.
    Place("Twig", {3, 4});
    Pass(0.5f);
    EXPECT_EQ(NextWish(), "Pie");
    EXPECT_EQ(At({3, 4})->Name(), "CustomerGranny");

    // Only the ID is kept, because the object itself does not last through the return.
    const std::int64_t first = At({3, 4})->instanceID;
    Return();
    Pass(0.5f);
    EXPECT_EQ(Spawner().CurrentCustomer->instanceID, first);
    EXPECT_EQ(NextWish(), "Pie");
    EXPECT_EQ(At({3, 4})->Name(), "CustomerBeard");
    EXPECT_EQ(NextWish(), "Bread");
    // Three customers have used up the queue, so from here on the wish is drawn at random.
    EXPECT_THAT(NextWish(), testing::AnyOf("Sandwich", "Skewer")) << "only the truck itself cooks here";
}

TEST_F(Customer, AnExtraOneWalksInAndOnlyThenTellsTheWish)
{
    Author(R"({ "components": [
        { "SpawnExtraCustomer": { "customerTemplate": "@Items/CustomerBeard", "targetLocation": [2, 2], "moveTime": 2,
                                  "desiredItem": "@Items/Pie", "rewardItemsOverride": ["@Items/Spoon"] } },
        { "Button": { "onClick": ["@. Activate"] } }] })")
        .Find<Button>()
        ->Click();
    // The walk takes 2 s: at 1.5 s the pie is not wanted yet, at 2.5 s it is.
    Pass(1.5f);
    EXPECT_FALSE(NPCTrader::IsWanted(Kind("Pie")));
    Pass(1);
    EXPECT_TRUE(NPCTrader::IsWanted(Kind("Pie")));
    Return();
    EXPECT_EQ(At({2, 2})->Find<NPCTrader>()->RewardItems().at(0)->Name(), "Spoon");
}

TEST_F(Customer, WishesAreForWhatThePlayerCanMakeAndNobodyElseWants)
{
    Install("Skillet");
    // The truck is switched off so that no customer of its own takes a wish out of the choice. Its
    // draws are asked for directly instead.
    Place("FoodTruck", {4, 4}).Find<CustomerSpawnerScript>()->SetEnabled(false);
    const auto wishes = [this]
    {
        // Sixty draws collect in a sorted set, so the expected names below stand in alphabetical
        // order.
        std::set<std::string> seen;
        for (int i = 0; i < 60; ++i)
            seen.insert(Spawner().GetRandomCustomerInfo()->desiredItem->Name());
        return seen;
    };
    const auto discover = [](const char* name) { AppInterface::CompendiumManager->GainedItem(Kind(name).uniqueId); };
    Random::Seed(3);

    discover("TomatoSprout");
    EXPECT_THAT(wishes(), testing::ElementsAre("TomatoSoup"));
    for (const char* name : {"Egg", "Wheat", "Milk"})
        discover(name);
    EXPECT_THAT(wishes(), testing::ElementsAre("Pancakes", "TomatoSoup"));
    // Now somebody on the board wants pancakes, so they drop out of the choice. They stay out at
    // level 2, where the omelette joins.
    Invite("Pancakes");
    EXPECT_THAT(wishes(), testing::ElementsAre("TomatoSoup"));
    ReachLevel(2);
    EXPECT_THAT(wishes(), testing::ElementsAre("Omelette", "TomatoSoup"));
}

TEST_F(Customer, SomebodyWantsEveryDish)
{
    // Gathers the recipes that the three places can draw from. A new recipe whose set none of them
    // lists fails here by name.
    std::set<std::string> wanted;
    for (const char* place : {"FoodTruck", "PieTruck", "Stall"})
        for (const Recipe& recipe :
             WishChoice::RecipesOfSets(Kind(place).Find<CustomerSpawnerScript>()->randomChoiceRecipeSetIdentifiers))
            wanted.insert(recipe.Identifier());
    for (const Recipe& recipe : AppInterface::ParameterManager->GetParameters<Recipe>())
        EXPECT_TRUE(wanted.contains(recipe.Identifier())) << recipe.Identifier();
}
