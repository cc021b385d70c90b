/*
 * Exercises what keeps land closed and what opens it: area blockers, locked areas, clouds with a
 * price and the cloud banks at the border. Blockers and areas add shade to cells of the ground,
 * and a cell opens when its last shade is gone. The cloud tests share a strip of five cells, put a
 * cloud over its end, pay for it in various ways and then look at the cloud and at the land. Being
 * cleared and being open are separate states, since an animation can lie between them.
 */
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Button.h"
#include "engine/view/Ground.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/overlays/UIScript.h"
#include "items/Board.h"
#include "items/info/InteractionCostUI.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/AreaBlocker.h"
#include "world/land/CloudMonitor.h"
#include "world/land/TapToClear.h"
#include "world/land/TapToClearSwitch.h"
#include "world/land/UnlockArea.h"

#include <gmock/gmock.h>

using glm::ivec2;

namespace
{
class LandTest : public Board
{
protected:
    // The blocker is created below the level but shades nothing until StartBlocking is called.
    AreaBlocker& AddBlocker(const glm::vec3& position, ivec2 size, float degrees = 0)
    {
        SceneObject& object = SceneObject::Create("Blocker", &level->Object());
        object.SetPosition(position);
        object.SetRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 1, 0)));
        auto& blocker = object.Add<AreaBlocker>();
        blocker.blockingSize = size;
        return blocker;
    }
};
}

TEST_F(LandTest, CloudBanksStandAsFarOutAsTheLandIsClosed)
{
    // One more closed cell moves the banks from 6 to 4 at 1872, and from 2 to 0 at 1901. The 0 at
    // 1885 lies between them, so the distance does not simply shrink as the count grows.
    for (const auto& [closed, distance] : {std::pair(1871, 6.f), {1872, 4.f}, {1885, 0.f}, {1900, 2.f}, {1901, 0.f}})
    {
        auto& monitor = SceneObject::Create("Monitor", &level->Object()).Add<CloudMonitor>();
        monitor.xClouds = &SceneObject::Create("X");
        monitor.zClouds = &SceneObject::Create("Z");
        monitor.shadowContainer = &SceneObject::Create("Shade").Add<::Ground>();
        for (int i = 0; i < closed; ++i)
            monitor.shadowContainer->SetCell({i, 0}, "Shade");
        Pass(0.2f);
        EXPECT_EQ(monitor.xClouds->Position(), glm::vec3(distance, 0, 0)) << closed;
        EXPECT_EQ(monitor.zClouds->Position(), glm::vec3(0, 0, distance)) << closed;
        monitor.MoveXClouds();
        Pass(1.5f);
        // MoveXClouds pushes the bank 2 further out than where it stood, and needs some time to
        // get there.
        EXPECT_EQ(monitor.xClouds->Position(), glm::vec3(distance + 2, 0, 0)) << closed;
    }
}

namespace
{
/// A strip of five cells, the last two of them below a cloud.
class CloudTest : public LandTest
{
protected:
    CloudTest()
    {
        Lay(5, 1);
        level->CloudManager = &level->Object().Add<LevelCloudManager>();
        level->CloudManager->InitializeLevel(level->LevelIdentifier());
    }

    TapToClear& AddCloud(Purchasing::CostType type, int amount)
    {
        SceneObject& object = SceneObject::Create("Cloud", &level->Object());
        // The object stays inactive while it is put together, so that whatever runs on activation
        // finds the costs, the prefab and the blocker in place.
        object.SetActive(false);
        // A width of 2 centred on 3.5 covers the cells 3 and 4.
        AreaBlocker& blocker = AddBlocker({3.5f, 0, 0}, {2, 1});
        blocker.Object().SetParent(&object);
        auto& cloud = object.Add<TapToClear>();
        cloud.costToClear = {type, amount, {}, &Kind("Tomato")};
        cloud.energyUIPrefab = Content::Template("UI/Items/Cost").Find<InteractionCostUI>();
        object.Add<UIScript>();
        object.SetActive(true);
        cloud.Setup();
        blocker.StartBlocking();
        // Shade alone does not renew what can be reached; this call does, after the blocker has
        // started.
        level->UpdateReachability();
        return cloud;
    }
    // Looks at the far end of the strip, which lies below the cloud and can be reached only
    // through its other cell.
    bool IsOpen() const { return Ground().IsPositionInteractable({4, 0}); }
};
}

TEST_F(LandTest, ABlockerCoversWholeCells)
{
    // The first two cases share a centre: the quarter turn makes 2 x 3 into 3 x 2 and moves the
    // lower corner from (4, 6) to (3, 7). In the last one 3.4 and 5.6 go to the nearest cell, (3,
    // 6).
    struct
    {
        glm::vec3 position;
        ivec2 size;
        float degrees;
        CellRect area;
    } const cases[] = {
        {{4.5f, 0, 7}, {2, 3}, 0, {{4, 6}, {2, 3}}},
        {{4.5f, 0, 7}, {2, 3}, 90, {{3, 7}, {3, 2}}},
        {{3.4f, 0, 5.6f}, {1, 1}, 0, {{3, 6}, {1, 1}}},
    };
    for (const auto& [position, size, degrees, area] : cases)
    {
        const CellRect blocked = AddBlocker(position, size, degrees).BlockedArea();
        EXPECT_EQ(blocked.min, area.min);
        EXPECT_EQ(blocked.size, area.size);
    }
}

TEST_F(LandTest, LandOpensWhenTheLastBlockerStops)
{
    // The first blocker covers x from 1 to 3 and the second from 2 to 4, so (1, 2) belongs to one
    // of them and (2, 2) to both.
    AreaBlocker& first = AddBlocker({2, 0, 2}, {3, 3});
    AreaBlocker& second = AddBlocker({3, 0, 2}, {3, 3});
    int stopped = 0;
    const auto listening = AreaBlocker::StaticStoppedBlocking.Add([&](AreaBlocker&) { ++stopped; });
    first.StartBlocking();
    // Starting twice must add shade once, or the single effective stop would leave (1, 2) shaded.
    // Stopping twice must not take away the second blocker's share of (2, 2), nor be announced
    // again.
    first.StartBlocking();
    second.StartBlocking();
    first.StopBlocking();
    first.StopBlocking();
    EXPECT_EQ(stopped, 1);
    EXPECT_FALSE(Ground().IsAreaShaded({1, 2}));
    EXPECT_TRUE(Ground().IsAreaShaded({2, 2}));
    second.StopBlocking();
    EXPECT_FALSE(Ground().IsAreaShaded({2, 2}));
}

TEST_F(LandTest, WallsStandAroundAnArea)
{
    SceneObject& object = SceneObject::Create("Terrace", &level->Object());
    object.SetActive(false);
    object.SetPosition({2.5f, 0, 3.5f});
    auto& area = object.Add<UnlockArea>();
    area.areaSize = {3, 1};
    area.wallsParent = &SceneObject::Create("Walls", &object);
    // The rect lets the motion show in the wall's scale, which the last loop reads.
    area.wallPrefab = &TemplateReader::Read(
        "Tests/Wall", "Wall",
        Json::parse(
            R"({ "rect": {}, "components": [{ "Animator": { "motions": [{ "name": "DoDie", "motion": "Pop" }] } }] })"));
    object.SetActive(true);
    EXPECT_THAT(area.gridPoints, testing::ElementsAre(ivec2(2, 4), ivec2(3, 4), ivec2(4, 4)));
    // One wall stands on each outer cell edge: 2 * (3 + 1) = 8 for an area of 3 x 1.
    EXPECT_EQ(area.SpawnWalls(0), 8);
    for (const SceneObject* wall : area.wallsParent->Children())
        EXPECT_TRUE(wall->IsActive());

    // DespawnWalls is a routine that has to be run by the area, and its effect needs time to show.
    area.Run(area.DespawnWalls(1));
    Pass(0.2f);
    for (const SceneObject* wall : area.wallsParent->Children())
        EXPECT_NE(wall->LocalScale(), glm::vec3(1)) << "it stands as if nothing had happened";
}

TEST_F(LandTest, ALockedAreaLiftsOnlyItsOwnShadeAndOnlyAfterItsShow)
{
    SceneObject& object = SceneObject::Create("Terrace", &level->Object());
    object.SetActive(false);
    object.SetPosition({2, 0, 4});
    auto& area = object.Add<UnlockArea>();
    area.areaSize = {2, 1};
    // The global Ground is the view that draws the cells, whereas Ground() returns the manager
    // that counts the shade.
    object.SetActive(true);
    ::Ground& shade = SceneObject::Create("Shade").Add<::Ground>();
    Ground().shadowContainer = &shade;
    area.SetupLockedArea();
    // Hiding removes only the drawn cell. ShowShadowQuads draws it again.
    Ground().HideShadedNode({2, 4});
    EXPECT_EQ(shade.CellStyle({2, 4}), "");
    area.ShowShadowQuads();
    EXPECT_NE(shade.CellStyle({2, 4}), "");
    Ground().ShadeNode({3, 4}, false); // somebody else's

    area.UpdateAsContested();
    EXPECT_TRUE(area.IsAreaContested());
    area.UpdateAsCleared();
    Pass(1.5f);
    // The area counts as cleared while its shade is still there, so code that waits for open land
    // must ask the ground and not the area.
    EXPECT_TRUE(area.HasBeenCleared() && Ground().IsAreaShaded({2, 4}));
    Pass(0.5f);
    area.HideShadowQuads();
    EXPECT_FALSE(Ground().IsAreaShaded({2, 4}));
    // The area may lift no more than it added, so the one foreign shade on (3, 4) has to remain.
    EXPECT_EQ(Ground().GetShadeCount({3, 4}), 1);
}

TEST_F(CloudTest, ClearsForItsPriceAndStaysAway)
{
    const int before = AppInterface::EnergyManager->CurrentEnergy();
    BaseItemScript& hidden = Place("Twig", {4, 0});
    TapToClear& cloud = AddCloud(Purchasing::CostType::Energy, 7);
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(hidden.IsItemShaded());
    int items = 0;
    // The cells are the return value and the items come back through the reference: two cells, one
    // twig.
    EXPECT_EQ(cloud.CountSpacesInside(items), 2);
    EXPECT_EQ(items, 1);

    int spent = 0;
    const auto listening = TapToClear::SpentToClear.Add([&](TapToClear&) { ++spent; });
    cloud.SpendToClear();
    EXPECT_EQ(AppInterface::EnergyManager->CurrentEnergy(), before - 7);
    EXPECT_EQ(spent, 1);
    EXPECT_TRUE(IsOpen());
    EXPECT_TRUE(cloud.IsCleared());

    // The first cloud was cleared for good, so another one set up in the same way is switched off
    // right after its setup.
    TapToClear& nextVisit = AddCloud(Purchasing::CostType::Energy, 7);
    EXPECT_FALSE(nextVisit.Object().IsActive());
}

TEST_F(CloudTest, ItemsPayAtOnceAndTheirFlightIsOnlyShow)
{
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 3);
    const NotificationManager& notifications = Open(AppInterface::NotificationManager);
    TapToClear& cloud = AddCloud(Purchasing::CostType::Items, 2);
    Pass(0.1f);
    EXPECT_EQ(notifications.QueuedNotifications().size(), 1);
    cloud.DidTapItemUi();
    // The first tap also takes back the queued notification.
    EXPECT_TRUE(notifications.QueuedNotifications().empty());
    cloud.DidTapItemUi();
    // Three tomatoes minus the price of two leave one; the second tap must not charge again.
    EXPECT_EQ(AppInterface::StoredItemManager->GetCountOfItem(Kind("Tomato").uniqueId), 1);
    EXPECT_TRUE(cloud.IsCleared()); // also when the player leaves now
    // The payment counts at once, but the land opens only when the flight is over.
    EXPECT_FALSE(IsOpen());
    Pass(3);
    EXPECT_TRUE(IsOpen());
}

TEST_F(CloudTest, GemsAreTakenOnlyFromWhoSaysYesAndStillHasThem)
{
    CurrencyManager& purse = *AppInterface::CurrencyManager;
    // Adding the difference gives exactly 5 gems whatever the purse held before.
    purse.DebugAddGems(5 - purse.gemsAmount());
    TapToClear& cloud = AddCloud(Purchasing::CostType::Gems, 5);
    Pass(0.1f);
    const auto ask = [&]
    {
        cloud.DidTapItemUi();
        // The result is null when the tap opened no question, which the last call with too few
        // gems relies on.
        return AppInterface::UIManager->GetMenuOfType<QuestionWindow>();
    };
    ask()->noButton->Click();
    EXPECT_EQ(purse.gemsAmount(), 5);
    QuestionWindow* question = ask();
    // One gem goes while the question is open. Yes must therefore check the purse again: 4 gems do
    // not pay for 5, and none may be taken.
    purse.SpendGems(1);
    question->yesButton->Click();
    Pass(0.1f);
    EXPECT_EQ(purse.gemsAmount(), 4);
    EXPECT_FALSE(cloud.IsCleared());
    EXPECT_FALSE(ask()) << "there is nothing to ask";
    purse.DebugAddGems(1);
    ask()->yesButton->Click();
    Pass(1);
    EXPECT_EQ(purse.gemsAmount(), 0);
    EXPECT_TRUE(IsOpen());
}

TEST_F(CloudTest, WhatIsPaidElsewhereDoesNotOpenOnATap)
{
    for (const auto type : {Purchasing::CostType::IAP, Purchasing::CostType::AdVideo})
    {
        // The amount is 0, so a cloud that looked only at the number would open for nothing.
        TapToClear& cloud = AddCloud(type, 0);
        Pass(0.1f);
        cloud.DidTapItemUi();
        Pass(1);
        EXPECT_FALSE(cloud.IsCleared());
        // The cloud has to go before the next round puts another one over the same cells.
        DestroyNow(&cloud.Object());
    }
}

TEST_F(CloudTest, AFreeOneClearsByItselfWhenNoWindowIsOpen)
{
    Instantiate(Content::Template("World/LevelCamera"));
    TapToClear& cloud = AddCloud(Purchasing::CostType::None, 0);
    // The open window holds the cloud back for a full second, although it costs nothing; closing
    // the window is all that changes before it clears.
    QuestionWindow* window = AppInterface::UIManager->ShowAlertWindow("Look", "A window");
    Pass(1);
    EXPECT_FALSE(cloud.IsCleared());
    window->CloseMenu();
    Pass(1);
    EXPECT_TRUE(cloud.IsCleared());
    EXPECT_TRUE(IsOpen());
}

TEST_F(CloudTest, OneCloudTakesThePlaceOfAnotherForGood)
{
    TapToClear& before = AddCloud(Purchasing::CostType::Gold, 10);
    TapToClear& after = AddCloud(Purchasing::CostType::Gold, 20);
    before.Object().SetName("Before");
    // The first cloud asks for level 2 and so stays in place. Lowering this to 1 meets the
    // condition, and the switch notices it while time passes.
    before.requiredLevel = 2;
    SceneObject& object = SceneObject::Create("Switch", &level->Object());
    auto& both = object.Add<TapToClearSwitch>();
    both.preUnlock = &before;
    both.postUnlock = &after;
    both.Setup();
    Pass(0.1f);
    EXPECT_TRUE(before.Object().IsActive());
    EXPECT_FALSE(after.Object().IsActive());

    before.requiredLevel = 1;
    Pass(0.1f);
    EXPECT_FALSE(before.Object().IsActive());
    EXPECT_TRUE(after.Object().IsActive());
    EXPECT_TRUE(both.ShowingPostUnlock());
    // The second cloud covers the same cells, so the exchange must not open the land even for its
    // own sake.
    EXPECT_FALSE(IsOpen());
}
