/*
 * Checks that a level unlocks and is announced once, and that the travel map picks the right
 * bubble when several notifications wait. The fixture opens the notification and unlock managers
 * before each test body. The map test schedules its notifications first and opens the menu
 * afterwards, then reads the bubbles from the level buttons.
 */
#include "frame/levels/SceneManifest.h"
#include "hud/notifications/NotificationManager.h"
#include "items/Board.h"
#include "ui/menus/UIManager.h"
#include "world/travel/ExpeditionButton.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

#include <gmock/gmock.h>

namespace
{
class TravelTest : public Board
{
protected:
    TravelTest()
    {
        Open(AppInterface::NotificationManager);
        Open(AppInterface::LevelUnlockManager);
    }
    ExpeditionMenu& OpenMap()
    {
        ShowExpeditionMenu();
        // The menu is dereferenced right after this, so it must exist once this short time has
        // passed.
        Pass(0.1f);
        return *AppInterface::UIManager->GetMenuOfType<ExpeditionMenu>();
    }
};
}

TEST_F(TravelTest, ALevelIsUnlockedOnce)
{
    LevelUnlockManager& unlocks = *AppInterface::LevelUnlockManager;
    EXPECT_TRUE(unlocks.IsLevelUnlocked("Home"));
    EXPECT_FALSE(unlocks.IsLevelUnlocked("Atlantis"));
    unlocks.UnlockLevel("Atlantis");
    // Unlocking by name needs a manifest entry; without one the call only logs.
    EXPECT_TRUE(logged.Has("Cannot unlock level Atlantis with no corresponding manifest entry!"));

    int unlocked = 0;
    const auto listening = unlocks.LevelUnlocked.Add([&](const std::string&) { ++unlocked; });
    SceneManifestEntry winter;
    winter.SetName("Winter");
    unlocks.UnlockLevel(winter);
    unlocks.UnlockLevel(winter);
    EXPECT_EQ(unlocked, 1);
    EXPECT_TRUE(unlocks.IsLevelUnlocked("Winter"));
    // The manager is opened again and fetched afresh, so the unlock has to outlive the first
    // opening.
    Open(AppInterface::LevelUnlockManager);
    EXPECT_TRUE(AppInterface::LevelUnlockManager->IsLevelUnlocked("Winter"));
}

TEST_F(TravelTest, TheMapShowsTheMostUrgentThingThatWaitsThere)
{
    Place("Twig", {0, 0});
    QueuedNotification discovery;
    discovery.hasShownPopup = true;
    discovery.targetLevel = 1;
    discovery.requiredDiscoveredItemId = Kind("Twig").uniqueId;
    QueuedNotification timer = discovery;
    timer.requiredTs = 1;
    timer.yieldItemId = Kind("TomatoSoup").uniqueId;
    // Differs from the timer in that its popup has not been shown, so level 0 must stay without a
    // dish bubble.
    QueuedNotification untold = timer;
    untold.hasShownPopup = false;
    untold.targetLevel = 0;
    for (const QueuedNotification& waiting : {discovery, timer, untold})
        AppInterface::NotificationManager->ScheduleNotification(waiting);

    const ExpeditionMenu& map = OpenMap();
    EXPECT_FALSE(map.levelButtons[0]->dishBubble->IsActive());
    EXPECT_TRUE(map.levelButtons[1]->dishBubble->IsActive());
    EXPECT_FALSE(map.levelButtons[1]->ribbonBubble->IsActive());
}
