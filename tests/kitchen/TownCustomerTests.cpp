/*
 * Runs the town's guests through their visits: they come, wish for a dish, are served, pay and
 * make room for the next one. Around them it checks the HUD and order list, the builder and the
 * assistant, the trucks that travel between levels, and the strollers with their tips and videos.
 * The fixture founds a town for each test and offers steps such as stocking, travelling, clearing
 * the fog and repairing the pie truck. Much of this takes time in the game, so the tests wait
 * between an action and its check. Several open the town again or travel in the middle to show
 * that nothing is paid or handed out twice.
 */
#include "Logged.h"
#include "Purse.h"
#include "app/KeptTown.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/levels/SceneManifest.h"
#include "items/kinds/Repairable.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/idle/IdleCustomerArea.h"
#include "kitchen/customers/idle/IdleCustomerInstance.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"
#include "kitchen/customers/idle/IdleCustomerViewModel.h"
#include "kitchen/customers/orders/CustomerOrderView.h"
#include "kitchen/customers/orders/CustomerRequestHudButton.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/workers/SousGorm.h"
#include "kitchen/workers/trucks/TruckUnlockSequence.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/stats/StatUpgradeChain.h"
#include "store/ads/AdRewardSelectionPopup.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/FirstPlaced.h"
#include "world/land/TapToClear.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/SceneTransitionManager.h"

using namespace IdleCustomers;

namespace
{
// Founds the town in its constructor, so a test body starts with a food truck in place. The
// helpers that change the world also wait for it to settle.
class TownCustomers : public KeptTown
{
protected:
    TownCustomers() { Found(); }

    static void Stock(const std::string& name, int count = 1)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }
    static ApplianceScript& Truck(const std::string& name = "FoodTruck")
    {
        return *FirstPlaced<ApplianceScript>(Kind(name), true);
    }
    // ASSERT_EQ leaves only this helper and not the calling test, which goes on after the failure
    // is recorded. It also needs the function to return void.
    void TravelTo(const std::string& level)
    {
        AppInterface::SceneTransitionManager->GoToGameLevel(Content::Asset<SceneManifestEntry>("Levels/" + level),
                                                            false);
        game->Wait(4);
        ASSERT_EQ(GameLevel::Current->LevelIdentifier(), level);
    }
    void LiftTheFog()
    {
        for (TapToClear* cloud : Scene::FindAll<TapToClear>())
            cloud->DestroySelf();
        game->Wait(3);
    }
    void RepairPieTruck()
    {
        LiftTheFog();
        // Changes the kind itself, so it has to come before the repair, which puts a truck of that
        // kind on the board.
        Kind("PieTruck").Find<ApplianceScript>()->expReward = 0; // no new level comes in between
        Repairable& broken = *FirstPlaced<Repairable>(Kind("BrokenTruck"), false);
        // With a repair time of zero the work is done at once, so three seconds are enough for the
        // truck to appear.
        broken.repairTimeHMS = {};
        broken.BeginRepair();
        game->Wait(3);
    }

    static std::vector<IdleCustomerInstance*> Strollers(bool onlyWithTip = false)
    {
        auto all = Scene::FindAll<IdleCustomerInstance>();
        // Drops strollers that no longer have a view model, so callers may use the model without a
        // check. With onlyWithTip, those with nothing to give go too.
        std::erase_if(all,
                      [&](const IdleCustomerInstance* one)
                      {
                          const auto* model =
                              AppInterface::IdleCustomerManager->GetCustomerViewModel(one->CustomerInstanceID());
                          return !model || (onlyWithTip && !model->HasDropsAvailable());
                      });
        return all;
    }
    /// No twins, and nobody stops where another one stands.
    void ExpectToTellThemApart()
    {
        // The list is gathered once and its pointers are used for the whole minute of 600 steps of
        // 0.1 seconds, so no stroller may leave during that time.
        const auto all = Strollers();
        std::set<int> looks;
        std::map<const IdleCustomerInstance*, glm::vec3> places;
        for (const IdleCustomerInstance* one : all)
            looks.insert(
                AppInterface::IdleCustomerManager->GetCustomerViewModel(one->CustomerInstanceID())->TemplateIndex);
        EXPECT_EQ(looks.size(), all.size());

        for (int i = 0; i < 600; ++i)
        {
            std::vector<glm::vec3> standing;
            // std::exchange stores the new place and hands back the old one, so a stroller counts
            // as standing if it hasn't moved since the last step. In the first step the old place
            // is the zero vector, which leaves out those who have only just been noticed.
            for (const IdleCustomerInstance* one : all)
                if (const glm::vec3 place = one->Object().Position(); std::exchange(places[one], place) == place)
                    standing.push_back(place);
            // Narrow from side to side and deep from front to back: two strollers 0.2 apart in x
            // and 1 in z hide each other, while 0.4 in x is enough to see both.
            const auto hides = [](const glm::vec3& one, const glm::vec3& other)
            { return std::abs(one.x - other.x) < 0.3f && std::abs(one.z - other.z) < 1.2f; };
            for (const glm::vec3& one : standing)
                ASSERT_FALSE(GameLevel::Current->Ground->IsKeptFree(GridUtil::ToGridPoint(one))) << "before the chest";
            // Each one matches itself, so a count of 1 means that nobody else is in the way.
            for (const glm::vec3& one : standing)
                ASSERT_EQ(std::ranges::count_if(standing, [&](auto& any) { return hides(any, one); }), 1);
            game->Wait(0.1f);
        }
    }
};
}

TEST_F(TownCustomers, GrannyIsServedByATapAndPaysAlthoughThePlayerQuitsWhileSheEats)
{
    game->Wait(2);
    ASSERT_EQ(NPCTrader::Customers().size(), 1u);
    EXPECT_EQ(NPCTrader::Customers()[0]->Name(), "CustomerGranny");
    const int gold = Gold();
    Stock("TomatoSoup", 2);
    // Stops while Granny is still eating: the soup is handed over, but no gold has come yet.
    game->Play("tap CustomerGranny\nwait 0.3");
    EXPECT_EQ(Gold(), gold);

    Open();
    game->Wait(4);
    EXPECT_THAT(Gold() - gold, testing::AllOf(testing::Ge(20), testing::Le(30)));
    // One of two soups is left. Serving was saved along with the town, so the soup was taken once
    // and not again after opening.
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_EQ(OnBoard("CustomerGranny"), 0);
    EXPECT_EQ(OnBoard("CustomerBeard"), 1);

    // The next one pays when the player travels, and not again at the return.
    const int before = Gold();
    NPCTrader::Customers().at(0)->DidTapItemUi();
    TravelTo("Expedition1");
    const int paid = Gold();
    EXPECT_GT(paid, before);
    // Opened again away from home, after the guest has paid. The return must find the payment
    // settled and leave the gold as it was.
    Open();
    TravelTo("Home");
    EXPECT_EQ(Gold(), paid);
}

TEST_F(TownCustomers, NobodyComesWhoIsThereAlready)
{
    game->Wait(2);
    ASSERT_EQ(OnBoard("CustomerGranny"), 1);
    for (const char* called : {"Tea", "Lunch"}) // the story means Granny and Vee
    {
        // Plays the two invitations of the story directly, by making a copy of each step and
        // activating it. Granny is already on the board when she is called.
        const SceneObject* then = Content::Template("Quests/WordGetsRound").FindChild("Invitations/Then");
        CallByName(*Instantiate(*then->FindChild(called)).Find<Component>(), "Activate");
    }
    game->Wait(5);
    for (int served = 0; served < 6; ++served)
    {
        // A guest who came twice would count once in the set, so there must be three different
        // names before each serving.
        std::set<std::string> names;
        for (const NPCTrader* guest : NPCTrader::Customers())
            names.insert(guest->Name());
        EXPECT_EQ(names.size(), 3u) << served;
        Stock("TomatoSoup");
        NPCTrader& atTheTruck = *Truck().Find<CustomerSpawnerScript>()->CurrentCustomer->Find<NPCTrader>();
        // The wish is set to the dish that was just stocked, so the tap serves the guest whatever
        // was wanted before. The truck is then free for the next one.
        atTheTruck.SetDesiredItem(Kind("TomatoSoup"));
        atTheTruck.DidTapItemUi();
        game->Wait(9);
    }
}

TEST_F(TownCustomers, TheBellRingsForWhoComesAndNotForWhoIsThere)
{
    GameLevel::Current->Ground->AddItem(Kind("FogBell").uniqueId, glm::ivec2(24, 18));
    // Opening the town puts Granny back on the board without an arrival, so the bell must stay
    // silent.
    Open();
    const SceneObject& ears = *AppInterface::SoundManager->AudioListener;
    const auto rings = [&]
    {
        return std::ranges::count_if(ears.FindAll<AudioSource>(),
                                     [](auto* sound) { return sound->clip == AudioClip{"Bell"}; });
    };
    ASSERT_EQ(NPCTrader::Customers().size(), 1u);
    EXPECT_EQ(rings(), 0);

    Stock("TomatoSoup");
    game->Play("tap CustomerGranny");
    // A ring is over soon, so the sounds are counted every 0.1 seconds for ten seconds and the
    // highest number is kept. 1 means that the bell rang and that no two rings ran at once.
    int most = 0;
    for (int i = 0; i < 100; ++i, game->Wait(0.1f))
        most = std::max(most, int(rings()));
    EXPECT_EQ(most, 1);
    EXPECT_EQ(OnBoard("CustomerBeard"), 1);
}

TEST_F(TownCustomers, AWishLeadsToTheApplianceFromTheCustomerTheHudAndTheOrders)
{
    const BaseItemScript& skillet =
        *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 23));
    // Follows one way and expects the skillet's window at its end. Closing the windows lets the
    // next way start from the open town.
    const auto leadsToTheSkillet = [&](const char* way)
    {
        game->Play(way);
        game->Wait(1.5f);
        EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("SkilletWindow")) << way;
        Gallery::CloseWindows(*game);
    };
    const char* const orders = "tap Orders\nwait 1\ntap OrderCard/Recipe/Go";
    leadsToTheSkillet(orders); // grey, as nothing is there to cook with
    // With tomatoes in the pantry the soup can be cooked, and all three ways must still lead to
    // the same window.
    Stock("Tomato", 2);
    game->Wait(2);
    for (const char* way : {"look CustomerGranny\nwait 1\ntap CustomerGranny", "tap RequestButton", orders})
        leadsToTheSkillet(way);

    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 5\nskip 60\nwait 1\n"
               "tap RequestButton\nwait 1");
    EXPECT_TRUE(skillet.attachedTappyHand) << "the dish waits there";
    // Collects the soup without a tap on the skillet. The hand must go all the same, or it would
    // point at a dish that is no longer there.
    skillet.Find<ApplianceScript>()->FinishCooking(); // also when nobody has tapped the skillet itself
    game->Wait(0.1f);
    EXPECT_FALSE(skillet.attachedTappyHand);
}

TEST_F(TownCustomers, TheHudShowsThreeWishesAndFirstThoseThatATapFulfils)
{
    int x = 22;
    // Four guests join Granny, which makes five wishes for three buttons.
    for (const char* guest : {"CustomerBeard", "CustomerCowboy", "CustomerElf", "CustomerWizard"})
        GameLevel::Current->Ground->AddItem(Kind(guest).uniqueId, glm::ivec2(x++, 22));
    game->Wait(3);
    ASSERT_EQ(NPCTrader::Customers().size(), 5u);
    const auto shown = []
    {
        std::vector<NPCTrader*> customers;
        for (const auto* button : Scene::FindAll<CustomerRequestHudButton>())
            customers.push_back(button->Customer());
        return customers;
    };
    EXPECT_EQ(shown().size(), 3u);
    NPCTrader& last = *NPCTrader::Customers().back();
    EXPECT_THAT(shown(), testing::Not(testing::Contains(&last)));
    // Once a pizza is in stock, a tap would serve this guest, who then takes a button from someone
    // else. The number of buttons stays at three.
    last.desiredItem = &Kind("Pizza");
    Stock("Pizza");
    game->Wait(0.5f);
    EXPECT_EQ(shown().size(), 3u);
    EXPECT_THAT(shown(), testing::Contains(&last));
}

TEST_F(TownCustomers, NoTwoOrdersAreMadeInTheSameWords)
{
    int x = 18;
    // All five want the same dish, so their orders can differ only in the phrase. Equal phrases
    // would fall together in the set and make it smaller than the list.
    for (const char* guest : {"CustomerBeard", "CustomerElf", "CustomerRobot", "CustomerSinger", "CustomerWizard"})
        GameLevel::Current->Ground->AddItem(Kind(guest).uniqueId, glm::ivec2(x++, 18))
            ->Find<NPCTrader>()
            ->SetDesiredItem(Kind("TomatoSoup"));
    game->Wait(1);
    game->Play("tap Orders\nwait 1");
    const auto orders = Scene::FindAll<CustomerOrderView>();
    std::set<std::string> words;
    for (const CustomerOrderView* order : orders)
        words.insert(order->phraseText->text);
    EXPECT_GE(orders.size(), 5u);
    EXPECT_EQ(words.size(), orders.size());
}

TEST_F(TownCustomers, TheOpenListFollowsWhoComesAndWhoIsServed)
{
    const auto orders = [&]
    {
        // Gives the open window time to follow the board before the entries are counted. The
        // window isn't closed in between, so the list has to change by itself.
        game->Wait(2);
        return Scene::FindAll<CustomerOrderView>().size();
    };
    game->Play("tap Orders\nwait 1");
    const std::size_t before = orders();
    BaseItemScript& elf = *GameLevel::Current->Ground->AddItem(Kind("CustomerElf").uniqueId, glm::ivec2(24, 18));
    EXPECT_EQ(orders(), before + 1);
    GameLevel::Current->Ground->RemoveItem(elf);
    EXPECT_EQ(orders(), before);
}

TEST_F(TownCustomers, TheBuildersWindowLeadsToWhatIsMissingCooksTheMealAndTellsWhenThePanIsBusy)
{
    LiftTheFog();
    const auto& skillet =
        *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 23))->Find<ApplianceScript>();
    const std::string askMarn = "look Foreman\nwait 6\ntap Foreman\nwait 1\n";
    for (const std::string button : {"Cook", "Ingredients/Ingredient"})
    {
        // Closes the windows at the start of a round and not at its end, so the missing-item
        // window of the last round stays open for the question below.
        Gallery::CloseWindows(*game);
        game->Play(askMarn + "tap " + button + "\nwait 1");
        EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("MissingItem")) << button;
    }
    const Ref<BaseItemScript> tomato = GameLevel::Current->Ground->AddItem(Kind("Tomato").uniqueId, glm::ivec2(24, 22));
    game->Play("tap \"Where is it?\"\nwait 1");
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen()); // not the collection: one lies there
    Gallery::CloseWindows(*game);
    // Takes the tomato off the board again, so the meal is cooked from the two in the pantry.
    GameLevel::Current->Ground->RemoveItem(*tomato);

    Stock("Tomato", 2);
    game->Play(askMarn + "tap Cook\nwait 4");
    EXPECT_TRUE(skillet.IsCooking());
    // The skillet is cooking by now, so the builder's window offers InUse in place of Cook, and
    // that opens a question.
    game->Play(askMarn + "tap InUse\nwait 1");
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("Question"));
}

TEST_F(TownCustomers, ABetterFoodTruckEarnsTipsAlsoOnceThePieTruckIsThere)
{
    Content::Asset<Stats::StatUpgradeChain>("Economy/FoodTruckUpgrades").DoUpgrade(false);
    // Asks the manager which appliance makes a sandwich and reads that one's bonus. The upgraded
    // 1.1 must also hold after the repair, when there is a second truck to choose from.
    const auto tips = []
    { return AppInterface::OrderStatusManager->GetApplianceThatMakesItem(Kind("Sandwich"))->goldEarned.Value(); };
    EXPECT_FLOAT_EQ(tips(), 1.1f);
    RepairPieTruck();
    EXPECT_FLOAT_EQ(tips(), 1.1f);
}

TEST_F(TownCustomers, TrucksTravelWithWhatCooksInThemAndFindTheirCustomersAgain)
{
    const Logged logged;
    RepairPieTruck();
    Gallery::CloseWindows(*game);
    const glm::ivec2 home = Truck().BaseItem()->GetGridPoint();
    // Remembers Granny by her instance, so that the end of the test can tell her from a new guest
    // with the same name.
    const std::int64_t granny = NPCTrader::Customers().at(0)->BaseItem()->instanceID;
    Stock("Tomato");
    Stock("Corn");
    const auto skewer = *Truck().GetRecipeInfo(Kind("Skewer"));
    AppInterface::RecipeUnlockManager->UnlockRecipe(skewer);
    Truck().TryToCraft(skewer);
    game->Wait(5);

    // Declared before the subscription, so it outlives the handler that writes to it. The count
    // shows whether the skewer is finished once or again at a later arrival.
    int finished = 0;
    const Subscription counting = ApplianceScript::FinishedCooking.Add([&](auto&, auto&) { ++finished; });
    for (const char* level : {"Expedition1", "Expedition2"})
    {
        TravelTo(level);
        EXPECT_EQ(OnBoard("FoodTruck") + OnBoard("PieTruck"), 2) << level;
        EXPECT_TRUE(Truck().IsCooking());
        EXPECT_FLOAT_EQ(Truck().BaseItem()->Renderer()->ScaleFactor(), 0.8f);
        EXPECT_TRUE(std::ranges::none_of(NPCTrader::Customers(), [](auto& guest) { return guest->isCustomer; }));
    }
    // Collected away from home, in the second expedition, before the town is opened again. At home
    // the truck must be empty and the skewer already in the pantry.
    game->Play("skip 120\nwait 1");
    Truck().FinishCooking();
    Open();

    // Home, away and home once more: a truck or guest that was doubled or lost on the way would
    // show in the counts below.
    TravelTo("Home");
    TravelTo("Expedition1");
    TravelTo("Home");
    EXPECT_EQ(OnBoard("FoodTruck") + OnBoard("PieTruck"), 2);
    EXPECT_EQ(Truck().BaseItem()->GetGridPoint(), home);
    EXPECT_FALSE(Truck().IsCooking());
    EXPECT_EQ(InPantry("Skewer"), 1);
    EXPECT_EQ(finished, 1);
    // Granny must stand in the cell to the left of the truck as the same instance and not as a
    // newcomer.
    EXPECT_EQ(GameLevel::Current->Ground->GetItemInPosition(home + glm::ivec2(-1, 0))->instanceID, granny);
    EXPECT_EQ(NPCTrader::Customers().size(), 2u);
    EXPECT_EQ(logged.Count(), 0) << logged.Text();
}

TEST_F(TownCustomers, ADishWhoseApplianceStayedAtHomeLeadsToTheMap)
{
    // Stays behind when the player travels, unlike the trucks, so away from home the soup has no
    // appliance within reach.
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId, glm::ivec2(24, 23));
    game->Wait(1);
    TravelTo("Expedition1");
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetOrderStatus(Kind("TomatoSoup"), 1);
    EXPECT_EQ(status.status, OrderStatus::ApplianceInOtherLevel);
    LiftTheFog();
    for (const char* way :
         {"look Fisher\nwait 1\ntap Fisher\nwait 1", "tap Orders\nwait 1\ntap OrderCard/Recipe/Go\nwait 1"})
    {
        game->Play(way);
        EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<ExpeditionMenu>()) << way;
        Gallery::CloseWindows(*game);
    }
}

TEST_F(TownCustomers, TheAssistantOffersADishOnceTheFogLiftsAndNoneThatAGuestHasHad)
{
    Stock("CrabFeast");
    const SousGorm& helper = *FirstPlaced<SousGorm>(Kind("PieHelper"), false);
    // The dish is in the pantry, but nothing is offered while the fog is still there.
    EXPECT_FALSE(helper.ReadyItem());
    LiftTheFog();
    EXPECT_EQ(helper.ReadyItem(), &Kind("CrabFeast"));

    GameLevel::Current->Ground->AddItem(Kind("PieTruck").uniqueId, glm::ivec2(24, 20));
    game->Play("wait 1\nlook PieHelper\nwait 1\ntap PieHelper\nwait 1\ntap Yes\nwait 0.5");
    EXPECT_EQ(InPantry("CrabFeast"), 1) << "the builder is on his way";
    // Takes the dish away while the builder is walking to it. When he gets there, the helper must
    // have nothing ready instead of holding on to a dish that is gone.
    AppInterface::StoredItemManager->RemoveItemID(Kind("CrabFeast").uniqueId, 1); // a guest is faster
    game->Wait(9);
    EXPECT_FALSE(helper.ReadyItem());
}

TEST_F(TownCustomers, OneStrollerOffersAVideoAndLeavesWhenItStarts)
{
    AppInterface::MarketManager->Unlock();
    Scene::FindFirst<IdleCustomerArea>()->adCustomerCheckFrequency = 1;
    AppInterface::CompendiumManager->GainedItem(Kind("Stall").uniqueId);
    game->Wait(4);
    ASSERT_EQ(Scene::FindAll<IdleCustomerInstance>().size(), 1u);
    // A Ref turns false once its object is destroyed, which is how the test sees later whether the
    // newsboy has left.
    const Ref<IdleCustomerInstance> newsboy = Scene::FindFirst<IdleCustomerInstance>();
    ASSERT_TRUE(newsboy->IsAdCustomer());

    newsboy->DidTapItemUi();
    // Leaves the offers with escape, without choosing one. He must still be there for the second
    // tap.
    game->Play("wait 0.5\nkey escape\nwait 0.5");
    ASSERT_TRUE(newsboy) << "a look at the offers costs nothing";
    newsboy->DidTapItemUi();
    game->Wait(0.5f);
    // Clicks the first button among the rewards, which starts the video, and the newsboy leaves at
    // that moment.
    AppInterface::UIManager->GetMenuOfType<AdRewardSelectionPopup>()->rewardsParent->FindBelow<Button>()->Click();
    game->Wait(0.1f);
    EXPECT_FALSE(newsboy);
}

TEST_F(TownCustomers, ARepairedTruckIsCelebratedAfterARestartTooAndTheCameraComesBack)
{
    // The restart comes before the repair, so the celebration has to work in a town that was
    // loaded and not just founded.
    Open();
    const int gold = Gold();
    RepairPieTruck();
    EXPECT_EQ(Gold() - gold, Truck("PieTruck").goldReward);
    // The celebration has a camera of its own. After Hooray! the view must return to the camera
    // that the player can move.
    EXPECT_EQ(CameraManager::instance->CurrentCamera(), GameLevel::Current->truckUnlockSequence->vcam.Get());
    game->Wait(2);
    const auto isTold = [](const char* dish)
    { return std::ranges::any_of(Scene::FindAll<Label>(), [&](const Label* label) { return label->text == dish; }); };
    EXPECT_TRUE(isTold("Crab feast")) << "what no other truck cooks, though its ingredients are still unknown";
    game->Play("tap Hooray!\nwait 1");
    EXPECT_EQ(CameraManager::instance->CurrentCamera(), CameraManager::instance->movableCamera.Get());
}

TEST_F(TownCustomers, StrollersComeWithTheStallTipInTheirTimeAndWalkOut)
{
    game->Wait(8);
    EXPECT_TRUE(Strollers().empty());
    // Cuts the cast to four before the stall becomes known, so no more than four strollers with
    // different looks can be out at once.
    AppInterface::IdleCustomerManager->customerTemplates.resize(4);
    AppInterface::CompendiumManager->GainedItem(Kind("Stall").uniqueId);
    game->Wait(26);
    ASSERT_EQ(Strollers().size(), 4u);
    // Newcomers bring no tip yet. After a day is skipped, three of the four have one.
    EXPECT_TRUE(Strollers(true).empty());
    ExpectToTellThemApart();

    Open();
    game->Play("skip 86400\nwait 1");
    Gallery::CloseWindows(*game);
    EXPECT_EQ(Strollers().size(), 4u);
    ASSERT_EQ(Strollers(true).size(), 3u);

    // Crab isn't known yet and must not be given, so the tip can only be a coin and the count on
    // the board shows it.
    AppInterface::IdleCustomerManager->rewards = {&Kind("Coin"), &Kind("Crab")}; // the second is unknown yet
    const int coins = OnBoard("Coin");
    const Ref<IdleCustomerInstance> tipper = Strollers(true)[0];
    tipper->DidTapItemUi();
    // A second tap on the same stroller must not pay again: the board gains one coin and not two.
    tipper->DidTapItemUi();
    EXPECT_EQ(OnBoard("Coin"), coins + 1);
    const auto items = GameLevel::Current->Ground->GetAllItems();
    // The newest item has the highest instance number, which picks out the tip among everything on
    // the board.
    const BaseItemScript* tip = *std::ranges::max_element(items, {}, &BaseItemScript::instanceID);
    EXPECT_LT(glm::distance(tip->GetPosition(), tipper->Object().Position()), 6) << "out of sight";
    glm::vec3 lastSeen{0};
    // Notes the place every 0.1 seconds, for 20 seconds at most. The Ref is tested before each
    // look, so the position isn't read once the stroller is gone, and lastSeen keeps where it
    // vanished.
    for (int i = 0; tipper && i < 200; ++i, game->Wait(0.1f))
        lastSeen = tipper->Object().Position();
    EXPECT_FALSE(tipper);
    EXPECT_LT(glm::distance(lastSeen, Scene::FindFirst<IdleCustomerArea>()->customerStartPos), 0.5f);
    game->Wait(7);
    // Someone new has taken the empty place, which brings the number back to four.
    EXPECT_EQ(Strollers().size(), 4u);
}
