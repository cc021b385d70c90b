// Who clicks twice, or goes on clicking where something has just opened, pays for nothing that they didn't mean.

#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/view/Camera.h"
#include "hud/notifications/NotificationManager.h"
#include "items/ItemWindows.h"
#include "items/rewards/MergeBonusManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/gacha/GachaManager.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "store/MarketTown.h"
#include "world/CameraManager.h"

namespace
{
// Puts things on the ground and moves the view, so that a thing and a button, or two things, share
// one point of the picture. The tests then click there more than once and look at what the later
// clicks have done.
class StrayClicks : public MarketTown
{
protected:
    BaseItemScript& Place(const std::string& name)
    {
        return *GameLevel::Current->Ground->AddItem(Kind(name).uniqueId, glm::ivec2(21, 19));
    }

    /// Moves the view until a thing lies at this point of the picture.
    glm::vec2 Bring(const glm::vec3& thing, glm::vec2 point)
    {
        const Camera& camera = *Camera::Main();
        // Points of the picture count y from the top, but WorldToScreen counts it from the bottom.
        // In a picture 720 high, y = 400 becomes 320.
        const glm::vec2 here = camera.WorldToScreen(thing), way = here - glm::vec2(point.x, 720 - point.y);
        // Pixels that one unit of the world takes here, to the east and to the north. Dividing the
        // way by them turns it into units: 100 pixels at 50 a unit move the camera by 2.
        const float east = camera.WorldToScreen(thing + glm::vec3(1, 0, 0)).x - here.x;
        const float north = camera.WorldToScreen(thing + glm::vec3(0, 0, 1)).y - here.y;
        // The move starts from the ground under the middle of the screen. The result isn't checked
        // before it is used, so there must be ground in the middle.
        const glm::vec3 middle = *CameraManager::instance->GroundAt(glm::vec2(Screen::Size()) / 2.f);
        CameraManager::instance->MoveCameraToLocation(middle + glm::vec3(way.x / east, 0, way.y / north));
        // Gives the camera time to arrive. A click made earlier would still find the old view at
        // this point.
        game->Wait(0.5f);
        return point;
    }

    void Take(const std::string& name, const glm::vec2& point)
    {
        game->Tap(Bring(Place(name).GetPosition() + glm::vec3(0, 0.2f, 0), point));
        game->Wait(0.2f);
    }
};
}

TEST_F(StrayClicks, AreNoneOnOnePlant)
{
    // A Ref turns false when its tree is destroyed, which the last check needs. A plain reference
    // would dangle by then.
    const Ref<BaseItemScript> tree = &Place("Tree");
    const int energy = Energy();
    const glm::vec2 point = Bring(tree->GetPosition() + glm::vec3(0, 0.4f, 0), {640, 400});
    for (int tap = 1; tap <= 10; ++tap)
    {
        // Ten taps follow each other at 0.1 seconds. After the first no energy is gone, after the
        // second 3; what the later ones cost isn't compared, just that the tree is gone in the
        // end.
        game->Tap(point);
        game->Wait(0.1f);
        if (tap <= 2) // the first tells the price
            EXPECT_EQ(energy - Energy(), tap == 1 ? 0 : 3);
    }
    EXPECT_FALSE(tree);
}

TEST_F(StrayClicks, CostNothing)
{
    // Before the market opens, which then keeps its list.
    Content::Asset<Purchasing::MarketCategory>("Store/Market/Specials").items.front().canCostGems = false;
    // Each case leads to a point where the first click changes what lies there, and names the
    // price of that first click. If the second click counted too, the difference in the purse or
    // the pantry would be greater.
    const struct
    {
        const char* clicked;
        std::function<glm::vec2()> prepare;
        int gold = 0, gems = 0; // of the first click
    } cases[] = {
        {"a tile that asks no question",
         [&]
         {
             OpenMarket(MarketTab::Energy);
             return DrivenGame::PlaceOf("BuyBatteryPack");
         },
         130},
        {"the corner of a No that lies above a tile",
         [&]
         {
             OpenMarket(MarketTab::Coins);
             Tap("BuySomeCoins");
             // Up and to the left of the place of No, so that the point is still on the button and
             // also on the tile behind it.
             return DrivenGame::PlaceOf("No") - glm::vec2(98, 20);
         }},
        {"a tile without the gold for it, where the coins then lie",
         [&]
         {
             // Replaces the purse that the loop has given. Five gold are too few for the tile,
             // while there are gems enough to be spent by mistake.
             Own(5, 1000);
             OpenMarket(MarketTab::Energy);
             Tap("SpecialsTab");
             return DrivenGame::PlaceOf("BuyWoodenChestPack");
         }},
        {"a shelf, whose next one is dearer",
         [&]
         {
             ShowPantryWindow();
             game->Wait(0.5f);
             return DrivenGame::PlaceOf("One more shelf");
         },
         200},
        {"a skillet, whose Cook lies where it was",
         [&] {
             // The tap on the skillet opens a window with Cook at this very point. A stray Cook
             // would use up tomatoes, which is why the loop puts some into the pantry and counts
             // them.
             return Bring(Place("Skillet").GetPosition() + glm::vec3(0, 0.4f, 0), {515, 542});
         }},
        {"a pedlar",
         [&] {
             return Bring(Place("GrocerPedlar").GetPosition() + glm::vec3(0, 0.5f, 0), {822, 518});
         }},
        {"the end of ten baskets",
         [&]
         {
             // The baskets are bought while preparing, before the loop notes the purse, so their
             // price isn't part of the comparison. What is measured is the double click at the end
             // of the show.
             ShowGachaWindow(ObjectRef(AppInterface::GachaManager->ViewModel.Find("banner_ingredients_gems")));
             Tap("Multi/Card/Shown/Action/Buy");
             Tap("Skip");
             game->Wait(2);
             return glm::vec2(728, 535);
         }},
        {"a bubble with one more of what was merged",
         [&]
         {
             GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Place("Door"));
             const auto& bubble = GameLevel::Current->MergeBonusManager->MergeBonusItems().front();
             return Bring(bubble->Object().Position() + glm::vec3(0.6f, 1.9f, 0), {640, 544});
         }},
        {"a tree that takes more energy than there is",
         [&]
         {
             // With no energy left, the first tap is made here and merely tells the price. The
             // double click that follows is then the one that asks for energy.
             AppInterface::EnergyManager->ConsumeEnergy(Energy());
             const glm::vec2 tree = Bring(Place("Tree").GetPosition() + glm::vec3(0, 0.4f, 0), {640, 570});
             game->Tap(tree);
             return tree;
         }},
    };
    for (const auto& c : cases)
    {
        SCOPED_TRACE(c.clicked);
        Own(10'000, 1000);
        // Two more tomatoes come with each case and nothing takes the old ones away, so the check
        // below compares with the count before the click and not with a fixed number.
        AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
        const glm::vec2 point = c.prepare();
        // Noted after the preparation, which may spend gold or set a new purse. Thus just the
        // double click is measured.
        const int gold = Gold(), gems = Gems(), tomatoes = InPantry("Tomato");
        DoubleClick(point);
        EXPECT_EQ(std::pair(gold - Gold(), gems - Gems()), std::pair(c.gold, c.gems));
        EXPECT_EQ(InPantry("Tomato"), tomatoes);
        // A window left open would cover what the next case wants to click.
        Gallery::CloseWindows(*game);
    }
}

TEST_F(StrayClicks, DontMeanWhatAButtonHasBecomeUnderTheFinger)
{
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    Place("Skillet");
    // The finger goes down on the button while it says Cooking and is lifted after the time has
    // been skipped, when the dish is done and the button says Ready. Letting go mustn't press the
    // new button, so the window is still open until Ready gets a tap of its own.
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 5\n"
               "tap RequestButton/Order\nwait 1\nhold Cooking Cooking\nskip 60\nwait 1\ndrop\nwait 1");
    EXPECT_TRUE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    Tap("Ready");
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
}

TEST_F(StrayClicks, DontPayTheNextPriceUnseen)
{
    Own(10'000, 1000);
    ShowPantryWindow();
    game->Wait(1.5f);
    const glm::vec2 shelf = DrivenGame::PlaceOf("One more shelf");
    // Four presses at 0.4 seconds may buy a single shelf: 10,000 - 200 leaves 9,800. Each press
    // after the first would pay a price that has just changed.
    for (int press = 0; press < 4; ++press)
    {
        game->Tap(shelf);
        game->Wait(0.4f);
    }
    EXPECT_EQ(Gold(), 10'000 - 200);
}

TEST_F(StrayClicks, DontReachWhatLiesBehindAWindow)
{
    const BaseItemScript& tomato = Place("Tomato");
    const int stored = InPantry("Tomato");
    ShowPantryWindow();
    game->Wait(0.5f);
    // Brings the tomato right under Close. The first click shuts the window, and the second then
    // falls on the bare ground where the tomato lies.
    const glm::vec2 close = Bring(tomato.GetPosition() + glm::vec3(0, 0.2f, 0), DrivenGame::PlaceOf("Close"));
    DoubleClick(close);
    game->Wait(1);
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
    EXPECT_EQ(InPantry("Tomato"), stored);
    // The same point after a pause takes the tomato. This shows that it could have been taken
    // before, and that the double click didn't simply miss.
    game->Tap(close);
    game->Wait(1);
    EXPECT_EQ(InPantry("Tomato"), stored + 1);
}

TEST_F(StrayClicks, DontReachWhatStoodBehindAThingThatTheFirstHasTaken)
{
    AppInterface::CurrencyManager->GiveGold(1000);
    GroundManager& ground = *GameLevel::Current->Ground;
    const BaseItemScript& well = *ground.AddItem(Kind("BrokenWell").uniqueId, glm::ivec2(23, 19));
    const BaseItemScript& tomato = *ground.AddItem(Kind("Tomato").uniqueId, glm::ivec2(23, 18));
    game->Wait(1);
    const int gold = Gold(), stored = InPantry("Tomato");
    glm::vec2 point = Bring(well.GetPosition(), {640, 400});
    // Goes down the picture pixel by pixel from the well until the tomato in front of it is hit.
    // At this border the well appears as soon as the tomato is gone. The loop has no other end, so
    // the tomato must lie below the starting point.
    while (CameraManager::instance->ItemAt({point.x, 720 - point.y}) != &tomato) // its upper border
        ++point.y;
    DoubleClick(point);
    game->Wait(1);
    EXPECT_EQ(InPantry("Tomato"), stored + 1);
    EXPECT_EQ(Gold(), gold);
    game->Tap(point);
    game->Wait(1);
    EXPECT_LT(Gold(), gold) << "the well doesn't stand there";
}

TEST_F(StrayClicks, LeaveTimeToReadEachLine)
{
    auto& talk = *Instantiate(Content::Template("UI/Story/Dialog"), &AppInterface::UIManager->Object())
                      .Find<TutorialPanelScript>();
    talk.SetupForCharacterDialogs({{.dialogText = "First."}, {.dialogText = "Second."}, {.dialogText = "Third."}});
    talk.SetAllowTapAnywhere(true);
    // A double click moves the talk on by one line. If both clicks counted, the first pass would
    // already show "Third." and the check for "Second." would fail.
    for (const char* next : {"Second.", "Third."})
    {
        DoubleClick(glm::vec2(500, 300));
        EXPECT_TRUE(Reads(next));
    }
}

TEST_F(StrayClicks, OfASlowHandBuyNoShelfWhereKeepWas)
{
    Own(10'000, 0);
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    ShowPantryWindow();
    game->Wait(1);
    Tap("TomatoCell");
    game->Wait(1);
    const glm::vec2 keep = DrivenGame::PlaceOf("Keep");
    game->Tap(keep);
    // Too slow for a double click, but still too soon for the shelf that has taken the place of
    // Keep. One second after this second tap, a third one at the same point does buy.
    game->Wait(0.45f);
    game->Tap(keep);
    game->Wait(0.5f);
    EXPECT_EQ(Gold(), 10'000);
    game->Wait(0.5f);
    game->Tap(keep);
    game->Wait(0.5f);
    EXPECT_LT(Gold(), 10'000) << "the shelf isn't there";
}

TEST_F(StrayClicks, OfASlowHandLeaveWhatTheAnswerTellsUnconfirmed)
{
    UIManager& windows = *AppInterface::UIManager;
    // The answer itself opens the message, so the message appears under the finger that has just
    // pressed Yes.
    windows.ShowQuestionWindow(
        "Begin anew?", "", [&] { windows.ShowAlertWindow("A new town", "The old one is kept."); }, {});
    game->Wait(1);
    // To the left of the middle of Yes, at a point where a later tap also closes the message, as
    // the last check shows.
    const glm::vec2 yes = DrivenGame::PlaceOf("Yes") - glm::vec2(90, 0);
    game->Tap(yes);
    game->Wait(0.45f);
    game->Tap(yes);
    game->Wait(1);
    EXPECT_TRUE(Reads("The old one is kept."));
    game->Tap(yes);
    game->Wait(0.5f);
    EXPECT_FALSE(Reads("The old one is kept."));
}

TEST_F(StrayClicks, HoldUpNoMessage)
{
    AppInterface::UIManager->ShowAlertWindow("Hello", "It has been seen.");
    game->Wait(0.1f);
    const glm::vec2 ok = DrivenGame::PlaceOf("Confirm");
    for (int click = 0; click < 5; ++click)
    {
        // Looked at before each tap. The message must still be there at clicks 0, 1 and 2, so the
        // first two taps don't close it; from click 3 on it may be gone, and after five taps it
        // must be.
        EXPECT_TRUE(Reads("It has been seen.") || click > 2);
        game->Tap(ok);
        game->Wait(0.2f);
    }
    EXPECT_FALSE(Reads("It has been seen."));
}

TEST_F(StrayClicks, OpenAPageAndLeaveItOpen)
{
    // The row is found by its name and used without a check, so the gallery must keep a row of
    // this name.
    const Gallery::Row& contest = *std::ranges::find(Gallery::Rows(), "CompetitionIngredients", &Gallery::Row::name);
    contest.prepare(*game);
    contest.open(*game);
    game->Wait(1);
    DoubleClick("Tried/Show");
    EXPECT_TRUE(AppInterface::CreativeCookingManager->IsViewingPreviousAttempts());
}

TEST_F(StrayClicks, TakeADishAndOpenNothing)
{
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 2);
    Place("Skillet");
    game->Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Cook\nwait 5\nskip 60\nwait 1\n"
               "look Skillet\nwait 1");
    // The first click takes the finished soup into the pantry. The second finds an empty skillet,
    // whose window mustn't open.
    DoubleClick("Skillet");
    EXPECT_EQ(InPantry("TomatoSoup"), 1);
    EXPECT_FALSE(AppInterface::UIManager->AnyNonOverlayWindowOpen());
}

TEST_F(StrayClicks, TakeWhatAMessageHasJustCovered)
{
    const BaseItemScript& tomato = Place("Tomato");
    const int stored = InPantry("Tomato");
    const glm::vec2 point = Bring(tomato.GetPosition() + glm::vec3(0, 0.2f, 0), {640, 130});
    AppInterface::NotificationManager->ScheduleNotification(
        {.text = "Good news!", .targetItemInstance = tomato.instanceID});
    // The message comes in its own time. Up to ten seconds are spent in small steps, so that the
    // tap follows as soon as the message can be read.
    for (int wait = 0; wait < 100 && !Reads("Good news!"); ++wait)
        game->Wait(0.1f);
    ASSERT_TRUE(Reads("Good news!"));
    game->Tap(point);
    game->Wait(1);
    EXPECT_EQ(InPantry("Tomato"), stored + 1);
}

TEST_F(StrayClicks, TakeWhatLiesUnderAWordThatLeadsNowhere)
{
    const struct
    {
        const char* word;
        glm::vec2 point;
        std::function<void()> say;
    } words[] = {
        {"Stored in the pantry", {200, 582}, [&] { Take("Tomato", {640, 450}); }},
        {"It rains", {640, 210}, [] { AppInterface::UIManager->SpawnFadingAlertLabel("It rains"); }},
        {"Land is ready", {640, 130},
         [&]
         {
             // The message leads to the level where the player already is, so there is nowhere to
             // go and the tap belongs to the tomato beneath.
             AppInterface::NotificationManager->ScheduleNotification(
                 {.text = "Land is ready", .targetLevel = GameLevel::Current->UnlockIndex()});
             game->Wait(3);
         }},
    };
    for (const auto& [word, point, say] : words)
    {
        SCOPED_TRACE(word);
        say();
        game->Wait(0.6f);
        // Read after the word has been said, because saying the first one stores a tomato itself.
        const int stored = InPantry("Tomato");
        Take("Tomato", point);
        // The word must still be on the screen after the tap, or the tap would prove nothing about
        // what lies under words.
        EXPECT_TRUE(Reads(word));
        EXPECT_EQ(InPantry("Tomato"), stored + 1);
        game->Wait(5);
    }
}
