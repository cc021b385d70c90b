#include "engine/core/Random.h"
#include "engine/ui/Label.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/Kitchen.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/compendium/CompendiumManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class Customer : public Kitchen
{
protected:
    NPCTrader& Invite(const std::string& wish = "TomatoSoup")
    {
        NPCTrader& customer = *Place("CustomerGranny", {7, 7}).Find<NPCTrader>();
        customer.SetDesiredItem(Kind(wish));
        Pass(0.1f);
        return customer;
    }

    static std::string Says(const NPCTrader& customer)
    {
        Pass(0.15f);
        return customer.BaseItem()->UI()->CostUIInstance()->actionText->text;
    }

    static int Gold() { return AppInterface::CurrencyManager->goldAmount(); }

    /// The truck's spawner, whose customers stand at (3, 4).
    CustomerSpawnerScript& Spawner() const { return *At({4, 4})->Find<CustomerSpawnerScript>(); }
    std::string NextWish()
    {
        if (At({3, 4}))
            At({3, 4})->DestroySelf(true, false);
        Pass(0.15f);
        return At({3, 4}) ? At({3, 4})->Find<NPCTrader>()->desiredItem->Name() : "nobody";
    }

    int trades = 0;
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
    Wait(31);
    EXPECT_THAT(Says(granny), testing::StartsWith("Ready"));
    skillet.FinishCooking();
    EXPECT_EQ(Says(granny), "Serve");

    granny.BaseItem()->DestroySelf(true, false);
    EXPECT_EQ(Says(Invite("Pizza")), "Unlock");
    At({7, 7})->DestroySelf(true, false);
    EXPECT_EQ(Says(Invite("Tomato")), "Trade");
}

TEST_F(Customer, TakesOneDishPaysOnceAndLeaves)
{
    NPCTrader& granny = Invite();
    const int gold = Gold();
    granny.DidTapItemUi();
    EXPECT_EQ(trades, 0);

    Store("TomatoSoup", 2);
    granny.DidTapItemUi();
    granny.DidTapItemUi();
    Pass(5);
    EXPECT_EQ(Stored("TomatoSoup"), 1);
    EXPECT_EQ(trades, 1);
    EXPECT_THAT(Gold() - gold, testing::AllOf(testing::Ge(20), testing::Le(30)));
    EXPECT_EQ(AppInterface::PlayerStatsManager->GetCustomersFedItem(Kind("TomatoSoup").uniqueId), 1);
    EXPECT_EQ(Count("CustomerGranny"), 0);
    EXPECT_TRUE(NPCTrader::Customers().empty());
}

TEST_F(Customer, AuthoredRewardsFindAPlaceOnAFullBoard)
{
    NPCTrader& granny = Invite();
    Fill("Twig", 62);
    granny.SetRewardItems({&Kind("Spoon"), &Kind("Pebble"), &Kind("FlowerPot")});
    const int gold = Gold();
    Store("TomatoSoup");
    granny.DidTapItemUi();
    EXPECT_FALSE(At({6, 7})->Renderer()->Visible());
    Pass(6);
    EXPECT_TRUE(At({6, 7})->Renderer()->Visible());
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
        Lay(8, 8);
        NPCTrader& granny = Invite();
        Fill("Twig", 63);
        granny.SetRewardItems({&Kind("Spoon")});
        const int gold = Gold();
        Store("TomatoSoup");
        granny.DidTapItemUi();
        Pass(eaten);
        Return();
        Pass(4);
        EXPECT_EQ(Gold() - gold, Kind("TomatoSoup").goldPayout);
        EXPECT_EQ(InBubble(), 1);
        EXPECT_EQ(Count("CustomerGranny"), 0);
    }
    EXPECT_EQ(trades, 3);
}

TEST_F(Customer, ATraderWhoIsServedTwiceInAHurryPaysTwice)
{
    NPCTrader& trader = Invite("Tomato");
    trader.maxTrades = 2;
    trader.moveToDoorExit = false;
    const int gold = Gold();
    Store("Tomato", 3);
    trader.DidTapItemUi();
    Pass(1);
    trader.DidTapItemUi();
    Pass(4);
    EXPECT_EQ(Gold() - gold, 2 * Kind("Tomato").goldPayout);
    EXPECT_EQ(Stored("Tomato"), 1);
}

TEST_F(Customer, AWishThatNoLongerExistsGivesWayToTheTemplates)
{
    const auto record = Invite("Pizza").BaseItem()->ItemData();
    dynamic_cast<NPCTraderState&>(*record->componentData["NPCTrader"]).desiredItemID = 99999;
    Return();
    Return();
    EXPECT_EQ(At({7, 7})->Find<NPCTrader>()->desiredItem->Name(), "TomatoSoup");
    EXPECT_EQ(logged.Count("99999"), 1);
}

// ---- Who comes next

TEST_F(Customer, TheQueueGoesOnAfterAReturnAndWaitsWhileItsCellIsTaken)
{
    Kind("FoodTruck").Find<CustomerSpawnerScript>()->customerQueue = {{.desiredItem = &Kind("Pie"), .recurrences = 2},
                                                                      {.desiredItem = &Kind("Bread")}};
    Place("FoodTruck", {4, 4});
    Place("Twig", {3, 4});
    Pass(0.5f);
    EXPECT_EQ(NextWish(), "Pie");
    EXPECT_EQ(At({3, 4})->Name(), "CustomerGranny");

    const std::int64_t first = At({3, 4})->instanceID;
    Return();
    Pass(0.5f);
    EXPECT_EQ(Spawner().CurrentCustomer->instanceID, first);
    EXPECT_EQ(NextWish(), "Pie");
    EXPECT_EQ(At({3, 4})->Name(), "CustomerBeard");
    EXPECT_EQ(NextWish(), "Bread");
    EXPECT_THAT(NextWish(), testing::AnyOf("Sandwich", "Skewer")) << "only the truck itself cooks here";
}

TEST_F(Customer, WishesAreForWhatThePlayerCanMakeAndNobodyElseWants)
{
    Install("Skillet");
    Place("FoodTruck", {4, 4}).Find<CustomerSpawnerScript>()->SetEnabled(false);
    const auto wishes = [this]
    {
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
    Invite("Pancakes");
    EXPECT_THAT(wishes(), testing::ElementsAre("TomatoSoup"));
    ReachLevel(2);
    EXPECT_THAT(wishes(), testing::ElementsAre("Omelette", "TomatoSoup"));
}

TEST_F(Customer, SomebodyWantsEveryDish)
{
    std::set<std::string> wanted;
    for (const char* place : {"FoodTruck", "PieTruck", "Stall"})
        for (const Recipe& recipe :
             WishChoice::RecipesOfSets(Kind(place).Find<CustomerSpawnerScript>()->randomChoiceRecipeSetIdentifiers))
            wanted.insert(recipe.Identifier());
    for (const Recipe& recipe : AppInterface::ParameterManager->GetParameters<Recipe>())
        EXPECT_TRUE(wanted.contains(recipe.Identifier())) << recipe.Identifier();
}
