// What needs the whole game: journeys, design mode, bonus bubbles, and where a finger lands.

#include "Logged.h"
#include "app/KeptTown.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "engine/view/Timeline.h"
#include "frame/levels/SceneManifest.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/ItemWindows.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/kinds/Consumable.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/windows/PantryWindow.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "quests/hints/TappyHand.h"
#include "store/Reward.h"
#include "store/market/MarketManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/FadingPopup.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/CameraManager.h"
#include "world/PlayersView.h"
#include "world/land/TapToClear.h"
#include "world/travel/ExpeditionButton.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/SceneTransitionManager.h"
#include "world/travel/TravelWindows.h"

namespace
{
class TownBoard : public KeptTown
{
protected:
    TownBoard() { Found(); }

    static BaseItemScript& Place(const std::string& name, glm::ivec2 cell)
    {
        // The result is dereferenced at once, so a test has to name a cell that can take the item.
        return *GameLevel::Current->Ground->AddItem(Kind(name).uniqueId, cell);
    }
    static const std::string& Here() { return GameLevel::Current->LevelIdentifier(); }
    static CurrencyManager& Purse() { return *AppInterface::CurrencyManager; }
    static const std::vector<Ref<MergeBonusItem>>& Bubbles()
    {
        return GameLevel::Current->MergeBonusManager->MergeBonusItems();
    }

    /// Of a point of the world, as scripts count them.
    static glm::vec2 PixelOf(const glm::vec3& point)
    {
        // The camera counts from the bottom and scripts from the top: on a screen 720 high, a
        // point at 700 becomes 20.
        const glm::vec3 pixel = Camera::Main()->WorldToScreen(point);
        return {pixel.x, Screen::Size().y - pixel.y};
    }
    void LookAndTap(const glm::vec3& point)
    {
        // The camera is sent to the ground below the point. The short wait comes before PixelOf
        // because that projects through the camera as it stands, and a pixel worked out earlier
        // would belong to the old view.
        CameraManager::instance->MoveCameraToLocation({point.x, 0, point.z});
        game->Wait(0.1f);
        game->Tap(PixelOf(point));
        game->Wait(0.5f);
    }
    // Unlocking comes first, since the map is to offer a place to travel to. This returns half a
    // second after the tap on the place, with the journey still ahead, so callers wait for it to
    // end or first answer the question about their finds.
    void SetOutFor(const std::string& place)
    {
        AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
        ShowExpeditionMenu();
        game->Play("wait 0.5\ntap Sea/" + place + "\nwait 0.5");
    }
};
}

TEST_F(TownBoard, FindsComeHomeInABarrelWhenThePlayerSaysSo)
{
    // Listens from here on, so that errors of all the journeys up to the check of its text are
    // caught.
    const Logged errors(LogLevel::Error);
    SetOutFor("CrabCove");
    game->Wait(5);
    ASSERT_EQ(Here(), "Expedition1");
    const int shells = OnBoard("Shell");
    // With fewer finds than this the counts below would prove little, so the test ends here.
    ASSERT_GE(shells, 2);

    SetOutFor("Home");
    // Leaving the finds behind brings no Barrel home. The next visit must then count as many
    // shells as the first did.
    game->Play("tap Leave\nwait 6");
    ASSERT_EQ(Here(), "Home");
    EXPECT_EQ(OnBoard("Barrel"), 0);

    SetOutFor("CrabCove");
    game->Wait(5);
    EXPECT_EQ(OnBoard("Shell"), shells);
    SetOutFor("Home");
    game->Play("tap TakeAll\nwait 6");
    EXPECT_EQ(errors.Text(), "");
    Open();
    for (const BaseItemScript* barrel : GameLevel::Current->Ground->GetItemsWithId(Kind("Barrel").uniqueId))
    {
        EXPECT_LE(glm::distance(barrel->GetPosition(), glm::vec3(20.5f, 0, 20.5f)), 4); // from the truck
        // Emptying each barrel gives back its share, so that the shells on the board at home add
        // up to what the cove held.
        barrel->Find<Consumable>()->Collect();
    }
    EXPECT_EQ(OnBoard("Shell"), shells);

    // The finds were moved and not copied: the cove has none left.
    SetOutFor("CrabCove");
    game->Wait(5);
    EXPECT_EQ(OnBoard("Shell"), 0);
}

TEST_F(TownBoard, APriceThatCannotBePaidTakesTheTapAndSaysWhy)
{
    // Gold is spent to the last coin and the pantry loses its Tomatoes further down, so that
    // neither of the two prices can be met.
    Purse().SpendGold(Purse().goldAmount());
    const SceneObject* meadow = GameLevel::Current->Object().FindChild("Clouds/MillMeadow");
    const SceneObject* const things[] = {&Place("BrokenWell", {24, 22}).Object(),
                                         meadow->Find<TapToClear>()->energyUIAttach};
    AppInterface::StoredItemManager->RemoveItemID(Kind("Tomato").uniqueId, InPantry("Tomato"));
    game->Wait(0.2f);
    for (const SceneObject* thing : things)
    {
        SCOPED_TRACE(thing->GetScenePath());
        const auto prices = AppInterface::UIManager->Object().FindAllBelow<InteractionCostUI>();
        // A price label hangs in the interface and not below its thing, so it is found by the
        // point it follows. That point can be null and is asked for first.
        const auto price = std::ranges::find_if(
            prices, [&](const auto* one) { return one->TrackedPoint() && one->TrackedPoint()->IsBelow(*thing); });
        ASSERT_NE(price, prices.end());
        // Multiplying by (1, 0, 1) drops the height, as the camera is sent to a place on the
        // ground.
        CameraManager::instance->MoveCameraToLocation((*price)->TrackedPoint()->Position() * glm::vec3(1, 0, 1));
        game->Wait(4); // what was said before is gone
        ASSERT_TRUE(Scene::FindAll<ScrollingLabelPanel>().empty());
        const UiRect::Area plate = (*price)->Object().FindChild("Price")->Rect()->OnScreen();
        const glm::vec2 middle = plate.corner + plate.size / 2.f;
        // The area on screen counts from the bottom and a tap from the top, hence the turned y.
        game->Tap({middle.x, float(Screen::Size().y) - middle.y});
        game->Wait(0.3f);
        EXPECT_FALSE(Scene::FindAll<ScrollingLabelPanel>().empty());
    }
}

TEST_F(TownBoard, LandThatIsPaidForComesIntoSight)
{
    auto& patch = *GameLevel::Current->Object().FindChild("Clouds/TomatoPatch")->Find<TapToClear>();
    const glm::vec3 land = patch.Object().Position();
    // Looking 4 beyond the price puts the land out of sight. The assertion makes sure of it, or
    // the last check could pass without the camera having moved.
    CameraManager::instance->MoveCameraToLocation(patch.energyUIAttach->Position() + glm::vec3(0, 0, 4));
    game->Wait(0.1f);
    ASSERT_FALSE(IsWellInSight(land));
    patch.SpendToClear();
    game->Wait(1);
    EXPECT_TRUE(IsWellInSight(land));
}

TEST_F(TownBoard, WhatWasInAPresentComesIntoSight)
{
    BaseItemScript& present = Place("PetGift", {24, 23});
    auto& contents = *present.Find<Consumable>();
    // What drops is fixed here, so the test knows which item to look for.
    contents.SetItemsToDrop({&Kind("Shell")});
    CameraManager::instance->MoveCameraToLocation(present.GetPosition() - glm::vec3(12, 0, 0));
    game->Wait(0.1f);
    contents.DidTapItemUi();
    game->Wait(1);
    // The town may hold other Shells, so the last one in the list is taken for the one that has
    // just dropped.
    EXPECT_TRUE(
        IsWellInSight(GameLevel::Current->Ground->GetItemsWithId(Kind("Shell").uniqueId).back()->GetPosition()));
}

TEST_F(TownBoard, WhereAChestsBouquetWentIsSaid)
{
    BaseItemScript& chest = Place("DailyChest", {24, 23});
    chest.Find<Consumable>()->SetItemsToDrop({&Kind("Bouquet")});
    // The tap aims a little above the ground, at the picture of the chest. Its Bouquet goes to the
    // pantry and not onto the board, and the popup has to say so.
    LookAndTap(chest.GetPosition() + glm::vec3(0, 0.3f, 0));
    EXPECT_EQ(InPantry("Bouquet"), 1);
    EXPECT_TRUE(ActiveGameOverlayHudMenu()->storagePopup->IsShown());
}

TEST_F(TownBoard, WhereATappedFlowerPotWentIsSaid)
{
    // Here the tapped item itself goes to the pantry, with the same popup as for the contents of a
    // chest.
    LookAndTap(Place("FlowerPot", {24, 23}).GetPosition() + glm::vec3(0, 0.3f, 0));
    EXPECT_EQ(InPantry("FlowerPot"), 1);
    EXPECT_TRUE(ActiveGameOverlayHudMenu()->storagePopup->IsShown());
}

TEST_F(TownBoard, WhoLooksAwayFromAMergeLessonIsLedBackOnce)
{
    const glm::vec3 lesson = Place("Shell", {24, 23}).GetPosition(), elsewhere = lesson - glm::vec3(12, 0, 0);
    // Three Shells in a row give the hand a merge to show. The lesson is the place of the first.
    Place("Shell", {25, 23});
    Place("Shell", {26, 23});
    CameraManager::instance->MoveCameraToLocation(elsewhere);
    game->Wait(0.1f);
    // The kind is set on the new hand before a frame passes, so that it has one when it first
    // looks for its items.
    Instantiate(Content::Template("Story/Hands/Merge")).Find<TappyHand>()->itemIdToAttachTo = Kind("Shell").uniqueId;
    game->Wait(1);
    EXPECT_TRUE(IsWellInSight(lesson)) << "the hand begins out of sight";
    // In both turns the view is still elsewhere after 3 seconds. After 9 it has been led back in
    // the first turn, but in the second it stays where the player put it.
    for (const bool isLedBack : {true, false})
    {
        CameraManager::instance->MoveCameraToLocation(elsewhere);
        game->Wait(3);
        EXPECT_FALSE(IsWellInSight(lesson)) << "there is time for a look";
        game->Wait(6);
        EXPECT_EQ(IsWellInSight(lesson), isLedBack);
    }
}

TEST_F(TownBoard, StovesComeHomeAndWhatIsOnTheFireGoesOn)
{
    SetOutFor("CrabCove");
    game->Wait(5);
    // Two Tomatoes for the one soup that is cooked here.
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    auto& busy = *GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId)->Find<ApplianceScript>();
    // A second Skillet with nothing on it, to show that the fire stays with the stove it belongs
    // to and isn't handed to both or lost.
    GameLevel::Current->Ground->AddItem(Kind("Skillet").uniqueId);
    busy.TryToCraft(*busy.GetRecipeInfo(Kind("TomatoSoup")));
    game->Wait(1);

    SetOutFor("Home");
    game->Play("tap TakeAll\nwait 6");
    Open();
    std::vector<bool> areCooking;
    for (const BaseItemScript* skillet : GameLevel::Current->Ground->GetItemsWithId(Kind("Skillet").uniqueId))
        areCooking.push_back(skillet->Find<ApplianceScript>()->IsCooking());
    // The order in which the two come off the load doesn't matter, only that exactly one of them
    // is still cooking.
    EXPECT_THAT(areCooking, testing::UnorderedElementsAre(true, false));
}

TEST_F(TownBoard, ATruckThatStoodOffTheRoadComesHomeToThere)
{
    const GroundManager& town = *GameLevel::Current->Ground;
    // A free place on Default ground near the gift cell, large enough for the truck. The result is
    // dereferenced, so the town must have such a place.
    const glm::ivec2 yard =
        *town.GetFreePositionForItemNearPosition(town.giftCell, Kind("PieTruck").gridSize, GroundType::Default);
    Place("PieTruck", yard);
    SetOutFor("CrabCove");
    game->Wait(5);
    Open();
    // The truck travels along and stands once on the board of the cove, so its place at home has
    // to be remembered while it is away.
    EXPECT_EQ(OnBoard("PieTruck"), 1);
    SetOutFor("Home");
    game->Play("tap Leave\nwait 6");
    // The cell may be empty, so the pointer is tested before its id is compared with that of the
    // truck.
    const BaseItemScript* truck = GameLevel::Current->Ground->GetItemInPosition(yard);
    EXPECT_TRUE(truck && truck->uniqueId == Kind("PieTruck").uniqueId);
}

TEST_F(TownBoard, TheLoadIsTakenOffOnceTheTruckStandsFreeOfFog)
{
    auto& cloud = *GameLevel::Current->Object().FindChild("Clouds/HerbGarden")->Find<TapToClear>();
    cloud.isFoodTruck = true; // no level that is shipped has one
    cloud.costToClear = Purchasing::StoreCost::Of(Purchasing::CostType::None, 0);
    cloud.preAnimationDelay = 1;
    cloud.vfxLifetime = 2;
    cloud.postUnlockText = "Here we are!";
    ItemTransportManager& load = *AppInterface::ItemTransportManager;
    const int helpers = OnBoard("PieHelper"), doors = OnBoard("Door");
    // The load is filled between leaving and entering, so that entering finds the fog still there
    // and the two items waiting.
    GameLevel::Current->NotifyExit();
    for (const char* name : {"PieHelper", "Door"})
        load.AddItemData(ItemData::Create(Kind(name).uniqueId, {0, 0}, false));
    GameLevel::Current->NotifyEnter();

    // The waits add up to three moments. At 0.5 the helper is off and the fog still stands. At 1.5
    // the delay of 1 is over and the fog is cleared, but the Door is still on the load. At 3.5 the
    // 2 seconds of the effect have passed too, and the Door is set down.
    game->Wait(0.5f);
    EXPECT_EQ(OnBoard("PieHelper"), helpers + 1) << "who works there gets off at once";
    EXPECT_FALSE(cloud.IsCleared());
    game->Wait(1);
    EXPECT_TRUE(cloud.IsCleared());
    EXPECT_EQ(OnBoard("Door"), doors);
    game->Wait(2);
    EXPECT_EQ(OnBoard("Door"), doors + 1);
    EXPECT_TRUE(load.StoredItems().empty());
    const int tomatoes = InPantry("Tomato");
    // A tap that puts a Tomato into the pantry shows that the board takes input again.
    LookAndTap(Place("Tomato", {24, 23}).GetPosition());
    EXPECT_EQ(InPantry("Tomato"), tomatoes + 1) << "the film is over";
}

TEST_F(TownBoard, AMessageLeadsToWhatItIsAboutOrShowsTheWayThere)
{
    // Enough Tomatoes for the two soups that are cooked below.
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 4);
    const BaseItemScript& skillet = Place("Skillet", {24, 23});
    const auto cookSoup = [&]
    {
        auto& stove = *skillet.Find<ApplianceScript>();
        stove.TryToCraft(*stove.GetRecipeInfo(Kind("TomatoSoup")));
        game->Wait(5); // the cook's film
    };
    const auto tapMessage = [&]
    {
        // An hour is more than the soup needs, so the message that it is ready is there to be
        // tapped.
        game->Skip(TimeSpan::FromHours(1));
        game->Play("wait 0.2\ntap Notification\nwait 1");
    };
    cookSoup();
    // The view starts away from the Skillet, so that ending within 60 pixels of the middle of the
    // screen is the work of the message.
    CameraManager::instance->MoveCameraToLocation({18, 0, 18});
    tapMessage();
    EXPECT_LT(glm::distance(PixelOf(skillet.GetPosition()), glm::vec2(Screen::Size()) / 2.f), 60);

    // The stove has to be free again before the second soup can be started.
    skillet.Find<ApplianceScript>()->FinishCooking();
    cookSoup();
    SetOutFor("CrabCove");
    game->Wait(5);
    tapMessage();
    // From another level the message can't move the camera to the stove. It opens the map instead,
    // and the pointer hangs on the icon of the first button, where it is found by the name of its
    // prefab.
    const auto* map = AppInterface::UIManager->GetMenuOfType<ExpeditionMenu>();
    ASSERT_TRUE(map);
    EXPECT_TRUE(map->levelButtons[0]->icon->Object().FindChild(map->pointerPrefab->Name()));
}

TEST_F(TownBoard, ASkipBelongsToItsOwnFilm)
{
    SceneTransitionManager& travel = *AppInterface::SceneTransitionManager;
    travel.GoToGameLevel(*SceneManifest::Instance().Find("Expedition2"), true);
    // The film is running and the level hasn't changed yet. The skip then brings the new level
    // within 0.8 seconds.
    game->Wait(0.5f);
    EXPECT_EQ(Here(), "Home");
    game->Play("tap Skip\nwait 0.8");
    EXPECT_EQ(Here(), "Expedition2");

    // No film is running any more, so this skip must not be saved up for the next one. The journey
    // home is still under way after 1.5 seconds and has arrived after 4.5.
    travel.SkipFilm(); // too late
    travel.GoToHomeLevel(true);
    game->Wait(1.5f);
    EXPECT_EQ(Here(), "Expedition2");
    game->Wait(3);
    EXPECT_EQ(Here(), "Home");
    const int tomatoes = InPantry("Tomato");
    LookAndTap(Place("Tomato", {24, 23}).GetPosition());
    EXPECT_EQ(InPantry("Tomato"), tomatoes + 1); // the board answers again
}

TEST_F(TownBoard, AFountainBoostsWhileItStandsOnAPlinth)
{
    const int energy = AppInterface::EnergyManager->ActualMaxEnergy();
    AppInterface::StoredItemManager->AddItemID(Kind("Fountain").uniqueId, 1);
    AppInterface::MarketManager->Unlock();
    Purse().DebugAddGold(100);
    // In design mode a tap must leave the Tomato where it is, while on the ordinary board the same
    // tap would put it into the pantry. The Ref would turn false if it were gone.
    const Ref<BaseItemScript> tomato = &Place("Tomato", {24, 23});
    ShowDesignWindow();
    game->Wait(0.5f);
    LookAndTap(tomato->GetPosition());
    EXPECT_TRUE(tomato);

    Place("Well", {17, 23}); // a plinth takes its decoration whoever stands before it
    game->Play("look Slot17_24\nwait 1\ntap Slot17_24\nwait 1\ntap FountainCell\nwait 0.3\ntap FountainCell\nwait 0.3");
    // Standing on the plinth, the Fountain adds 10 to the highest energy.
    EXPECT_EQ(AppInterface::EnergyManager->ActualMaxEnergy(), energy + 10);
    // Outside design mode a drag must not take the decoration off its plinth, so after coming back
    // it still stands in {17, 24}.
    game->Play("tap Done\nwait 0.5\ndrag Fountain Gorm\nwait 0.5\ntap Design\nwait 0.5");
    EXPECT_EQ(OnBoard("Fountain"), 1);
    EXPECT_EQ(GameLevel::Current->Ground->GetItemInPosition({17, 24})->Name(), "Fountain");
    game->Play("look Slot17_24\nwait 1\ntap Slot17_24\nwait 1");
    game->Play("tap OffersTab\nwait 0.3\ntap BuyFlowerPotPack\nwait 0.5");
    // The bought FlowerPot takes over the plinth. The Fountain goes to the pantry and is not lost,
    // and its 10 energy go with it.
    EXPECT_EQ(GameLevel::Current->Ground->GetItemInPosition({17, 24})->Name(), "FlowerPot");
    EXPECT_EQ(AppInterface::EnergyManager->ActualMaxEnergy(), energy);
    EXPECT_EQ(InPantry("Fountain"), 1);

    game->Play("tap Done\nwait 0.5");
    EXPECT_FALSE(DesignWindow::IsDesignMode());
    // The plinths can be tapped only while designing, and leaving that mode takes their slots
    // away.
    EXPECT_FALSE(GameLevel::Current->Object().FindChild("Slot17_24"));
}

TEST_F(TownBoard, AWellThatIsPutBeforeThemMovesNeitherTheFountainNorTheFenceNorASignpost)
{
    // All fog is cleared first, since the things below lie far apart and the Well has to be set
    // down and dragged beside each of them.
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        cloud->DestroySelf();
    game->Wait(3);
    const int energy = AppInterface::EnergyManager->ActualMaxEnergy();
    const std::pair<const char*, glm::ivec2> things[] = {
        {"Fountain", {28, 23}}, {"BrokenFence", {13, 13}}, {"BrokenSignpost", {17, 39}}};
    // Only the Fountain is placed. The fence and the signpost are expected to stand in the town
    // already.
    Place("Fountain", things[0].second);
    Ref<BaseItemScript> well = &Place("Well", {26, 22});
    for (const auto& [name, cell] : things)
    {
        SCOPED_TRACE(name);
        CameraManager::instance->MoveCameraToLocation(GridUtil::ToCenter(cell));
        // The Well starts two columns to the left of the thing and one row before it, and is then
        // dragged to the cell right before it. For the Fountain in {28, 23} that is from {26, 22}
        // to {28, 22}.
        well->SetGridPoint(cell - glm::ivec2(2, 1), true);
        game->Wait(0.5f);
        const glm::ivec2 before = cell - glm::ivec2(0, 1);
        game->Drag(PixelOf(well->GetPosition()), PixelOf(GridUtil::ToCenter(before)));
        game->Wait(0.5f);
        EXPECT_EQ(well->GetGridPoint(), before);
        // The thing is checked once before a restart and once after one, as it could also be
        // pushed aside when the town is built again from the save. It is looked up anew each time,
        // since a restart leaves no item of the old board.
        for (int start = 0; start < 2; ++start)
        {
            const BaseItemScript* thing = GameLevel::Current->Ground->GetItemInPosition(cell);
            EXPECT_TRUE(thing && thing->Name() == name) << "after " << start << " restarts";
            EXPECT_EQ(AppInterface::EnergyManager->ActualMaxEnergy(), energy + 10);
            game->Restart();
            game->Wait(2);
        }
        // The restarts have replaced the Well too, and the next turn needs the one that stands
        // there now.
        well = GameLevel::Current->Ground->GetItemsWithId(Kind("Well").uniqueId).front();
    }
}

TEST_F(TownBoard, ABoughtBubbleWaitsAndIsPoppedOnce)
{
    Purse().DebugAddGems(10);
    const int gems = Purse().gemsAmount();
    GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Place("Door", {23, 22}));
    game->Wait(0.1f);
    // From the place of a bubble up to where its picture can be touched. The same offset at both
    // ends of the drag moves the bubble by the full way.
    const glm::vec3 above(0.6f, 1.8f, 0);
    game->Drag(PixelOf(Bubbles()[0]->Object().Position() + above), PixelOf(glm::vec3(24, 0, 22) + above));
    EXPECT_NEAR(Bubbles()[0]->Object().Position().x, 24, 0.2);
    // The drag must not count as a tap as well, which would have opened the offer.
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    Bubbles()[0]->Purchase();
    // The second call finds the bubble already bought, so 2 gems are taken and not 4.
    Bubbles()[0]->Purchase();
    EXPECT_EQ(Purse().gemsAmount(), gems - 2);

    // An offer nobody has paid for is over after 3 minutes. This one is paid for and must still be
    // there after 10.
    game->Skip(TimeSpan::FromMinutes(10));
    Open();
    ASSERT_EQ(Bubbles().size(), 1);
    LookAndTap(Bubbles()[0]->Object().Position() + above);
    EXPECT_EQ(OnBoard("Door"), 2);
    // Opening once more shows that the popped bubble doesn't come back from the save and give a
    // third Door.
    Open();
    EXPECT_TRUE(Bubbles().empty());
    EXPECT_EQ(OnBoard("Door"), 2);
}

TEST_F(TownBoard, ABoughtBubbleWaitsInTheOtherOneWhileTheBoardIsFull)
{
    GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Place("Door", {23, 22}));
    const auto buy = [this]
    {
        LookAndTap(Bubbles()[0]->Object().Position() + glm::vec3(0.6f, 1.8f, 0));
        game->Play("tap Pay\nwait 0.5");
    };
    const int price = Kind("Door").mergeBonusGemsUnlockCost;
    // Adds just the difference that leaves the purse one gem short of the price, whatever it held
    // before. The single gem added later makes it exact, so the purchase ends at 0.
    Purse().DebugAddGems(price - 1 - Purse().gemsAmount());
    buy();
    EXPECT_TRUE(AppInterface::UIManager->GetMenuWithName("NotEnoughGemsPopup"));
    Gallery::CloseWindows(*game);
    Purse().DebugAddGems(1);
    buy();
    EXPECT_EQ(Purse().gemsAmount(), 0);

    // AddItem gives null when it finds no more room, so the loop ends on a full board.
    while (GameLevel::Current->Ground->AddItem(Kind("Twig").uniqueId))
        ;
    // The tap pops the bubble, but the Door has no cell to go to. It must then wait in the
    // overflow bubble, so that what was paid for isn't lost.
    LookAndTap(Bubbles()[0]->Object().Position() + glm::vec3(0.6f, 1.8f, 0));
    Open();
    const auto& waiting = GameLevel::Current->overflowBubble->StoredItems();
    ASSERT_EQ(waiting.size(), 1u);
    EXPECT_EQ(waiting[0]->templateID, Kind("Door").uniqueId);
}

TEST_F(TownBoard, AnOfferThatIsOverTakesNoGems)
{
    Purse().DebugAddGems(10);
    const int gems = Purse().gemsAmount();
    GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Place("Door", {23, 22}));
    // After 3 minutes the offer has run out, but its bubble is still in the list for a moment. A
    // purchase in that moment must cost nothing, and a few seconds later the bubble is gone.
    game->Skip(TimeSpan::FromMinutes(3));
    game->Wait(0.1f);
    Bubbles()[0]->Purchase();
    game->Wait(4.5f);
    EXPECT_EQ(Purse().gemsAmount(), gems);
    EXPECT_TRUE(Bubbles().empty());
}

TEST_F(TownBoard, WhatFoundNoRoomComesOutOfItsBubbleAtATap)
{
    const int logs = OnBoard("Log");
    GameLevel::Current->AddItemToOverflow(ItemData::Create(Kind("Log").uniqueId, {0, 0}, false));
    // A restart alone must not let the Log out, even if there is room by now.
    game->Restart();
    game->Wait(3);
    EXPECT_EQ(OnBoard("Log"), logs);
    LookAndTap(GameLevel::Current->overflowBubble->Object().Position() + glm::vec3(0, 0.9f, 0));
    // The second restart shows that the Log was saved on the board and no longer in the bubble, so
    // it is there exactly once.
    game->Restart();
    game->Wait(3);
    EXPECT_EQ(OnBoard("Log"), logs + 1);
    EXPECT_TRUE(GameLevel::Current->overflowBubble->StoredItems().empty());
}

TEST_F(TownBoard, OnlyATapThatMeansItPaysForFog)
{
    Purse().DebugAddGold(100);
    const int gold = Purse().goldAmount(), energy = AppInterface::EnergyManager->CurrentEnergy();
    LookAndTap({21, 0, 32}); // far from the herb garden's price
    // A tap on fog away from the price may open a window, but must not spend anything. The window
    // is closed so that the next taps reach the board.
    Gallery::CloseWindows(*game);
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), energy);
    BaseItemScript& cabin = Place("Cabin", {27, 22});
    LookAndTap(cabin.GetPosition() + glm::vec3(0, 0.8f, 0)); // its roof rises into the market corner
    // Where a picture overlaps the fog, the tap belongs to the item that is seen there.
    EXPECT_EQ(GameLevel::Current->SelectedItem, &cabin);
    ASSERT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    LookAndTap(GameLevel::Current->overflowBubble->Object().Position() + glm::vec3(0, 0.9f, 0));
    EXPECT_FALSE(CameraManager::instance->NotificationAt(Input::Pointer())); // it is empty

    LookAndTap({33, 0, 20});
    // Tapping the price only asks. The 40 gold leave the purse with Pay, and then the land can be
    // used.
    EXPECT_EQ(Purse().goldAmount(), gold);
    game->Play("tap Pay\nwait 0.5");
    EXPECT_EQ(Purse().goldAmount(), gold - 40);
    EXPECT_TRUE(GameLevel::Current->Ground->IsPositionInteractable({28, 20}));
}

TEST_F(TownBoard, WhoKeepsClickingOnAnEmptyGreenhousePaysNoGem)
{
    const int gems = Purse().gemsAmount();
    Place("Greenhouse", {23, 22});
    game->Wait(1);
    // Clicks until a window comes up, five times at most, so that the test can't hang if none
    // does.
    for (int clicks = 0; clicks < 5 && !AppInterface::UIManager->AnyNonOverlayWindowOpen(); ++clicks)
        game->Play("tap Greenhouse\nwait 0.15");
    const glm::vec2 pay = DrivenGame::PlaceOf("Pay");
    // Five taps within three quarters of a second, the first as soon as the button is there. None
    // of them may buy, as the player was still clicking on the Greenhouse.
    for (int clicks = 0; clicks < 5; ++clicks) // the button has come up under the pointer
    {
        game->Tap(pay);
        game->Wait(0.15f);
    }
    EXPECT_EQ(Purse().gemsAmount(), gems);

    // After a rest of half a second the same button does take gems, so the taps before were held
    // off and the button wasn't simply dead.
    game->Play("wait 0.5\ntap Pay\nwait 0.5");
    EXPECT_LT(Purse().gemsAmount(), gems);
}

TEST_F(TownBoard, ABonusIsOfferedOnceItIsUnlockedAndWhileThereAreFew)
{
    // A rate above 1 takes chance out of the test: whenever an offer is allowed, it is made.
    Kind("Door").mergeBonusSpawnRate = 1.1f;
    const auto merge = [] { BaseItemScript::CreateMergeResult(Kind("Door"), {23, 0, 23}, 0); };
    merge();
    EXPECT_EQ(Bubbles().size(), 0);
    // The Door now unlocks its own bonus. One has been made by the first merge, so the second may
    // bring an offer.
    Kind("Door").mergeBonusUnlockItem = &Kind("Door");
    merge();
    EXPECT_EQ(Bubbles().size(), 1);
    // With one bubble already waiting, another merge adds none.
    merge();
    EXPECT_EQ(Bubbles().size(), 1);
}

TEST_F(TownBoard, AFullPantryLeadsToItsWindow)
{
    // 60 Eggs leave no room for the Tomato. The tap then brings a question, and Yes leads on to
    // the window of the pantry.
    AppInterface::StoredItemManager->AddItemID(Kind("Egg").uniqueId, 60);
    LookAndTap(Place("Tomato", {24, 23}).GetPosition());
    game->Play("tap Yes\nwait 0.6");
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<PantryWindow>());
}

TEST_F(TownBoard, SignpostsFollowTheLanguage)
{
    const auto stands = [](const char* name)
    {
        const auto labels = AppInterface::UIManager->screenSpaceItemUIParent->FindAllBelow<Label>();
        return std::ranges::any_of(labels, [name](const Label* label) { return label->text == name; });
    };
    // Checked before the change too, so that the test doesn't pass on a signpost that was never
    // there.
    ASSERT_TRUE(stands("Herb garden"));
    for (const auto& locale : AppInterface::LocalizationManager->GetSupportedLocales())
        if (locale->Code() == "de")
            AppInterface::LocalizationManager->SetActiveLocale(locale);
    game->Wait(0.1f);
    EXPECT_TRUE(stands("Kräutergarten"));
}

TEST_F(TownBoard, SomeFindsSetOutForHomeByThemselves)
{
    // A Twig that pulls in a Door as soon as it starts, built as a template so that each call of
    // find gets a fresh one.
    const SceneObject& magnet = TemplateReader::Read("Tests/Magnet", "Magnet", Json::parse(R"({
      "extends": "@Items/Twig", "components": [{ "SuckInItemOnStart": { "itemToSuckIn": "@Items/Door" } }] })"));
    Kind("Hen").instantTransport = true;
    const auto find = [&]
    {
        const BaseItemScript& cook = *GameLevel::Current->Ground->GetItemsWithId(Kind("Gorm").uniqueId).front();
        Purchasing::Reward{.items = {&Kind("Door"), &Kind("Hen")}, .itemAmounts = {2, 1}}.GrantContents(
            cook.GetPosition(), false, false);
        // The level is set before the first frame, because the component does its work on start
        // and has to know by then where it is.
        Instantiate(magnet).Find<BaseItemScript>()->Level = GameLevel::Current;
        game->Wait(0.2f);
        return AppInterface::ItemTransportManager->StoredItems().size();
    };
    // At home nothing needs to be sent, so the load stays empty although the same things are
    // dropped.
    EXPECT_EQ(find(), 0);
    SetOutFor("CrabCove");
    game->Wait(5);
    // Of two Doors and a Hen, the Hen goes by itself because of instantTransport and one Door is
    // pulled in by the magnet. That makes 2 on the load and leaves one Door on the board.
    EXPECT_EQ(find(), 2);
    EXPECT_EQ(OnBoard("Door"), 1);
    EXPECT_EQ(OnBoard("Hen"), 0);
}

TEST_F(TownBoard, TheFilmOfArrivingPlaysOnlyAfterAJourney)
{
    for (const auto& [name, isJourney] : {std::pair{"Expedition1", true}, {"Expedition2", false}})
    {
        GameLevel& plan = *Content::Template(std::string("Scenes/") + name).FindAllBelow<GameLevel>().front();
        // The film is added to the template of the scene before the journey, so that the level
        // loaded from it has one. Lasting 60 seconds, it is sure to be still running when it is
        // checked after 5.
        plan.introTimeline = &plan.Object().Add<Timeline>();
        plan.introTimeline->duration = 60;
        AppInterface::SceneTransitionManager->GoToGameLevel(*SceneManifest::Instance().Find(name), isJourney);
        game->Wait(5);
        ASSERT_EQ(Here(), name);
        EXPECT_EQ(GameLevel::Current->introTimeline->IsPlaying(), isJourney);
    }
}

TEST_F(TownBoard, TheWheelZoomsOverAWishToo)
{
    game->Play("look FoodTruck\nwait 1");
    const auto* wish = AppInterface::UIManager->screenSpaceItemUIParent->FindBelow<InteractionCostUI>();
    ASSERT_TRUE(wish);
    const UiRect::Area area = wish->FindBelow<Button>()->Object().Rect()->OnScreen();
    const glm::vec2 middle = area.corner + area.size / 2.f;
    game->MoveTo({middle.x, Screen::Size().y - middle.y});
    // Makes sure that the pointer really is over the button of the wish. Otherwise the wheel would
    // turn over the open board and prove nothing.
    ASSERT_TRUE(Pointer::IsOverInterface(Input::Pointer()));
    const float height = CameraManager::instance->movableCamera->Object().Position().y;
    game->Play("scroll 1\nwait 0.2");
    // Zooming in brings the camera down, so a smaller height means that the wheel got through.
    EXPECT_LT(CameraManager::instance->movableCamera->Object().Position().y, height);
}
