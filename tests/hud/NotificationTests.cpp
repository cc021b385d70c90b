/*
 * Schedules notifications and reads which popup windows are open as time goes on. The fixture
 * opens the manager and gives it a window template before each test body. Tests then move time
 * with Wait or single engine steps, because a popup appears in a later step and not in the call
 * that schedules it. A popup that closes leaves its entry in the queue until that is cancelled or
 * cleared.
 */
#include "progression/EconomyGame.h"

#include "engine/content/Content.h"
#include "engine/ui/Label.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/notifications/NotificationRef.h"
#include "hud/notifications/NotificationWindow.h"
#include "ui/menus/Turns.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
class NotificationTest : public EconomyGame
{
protected:
    // Reads the windows in the scene rather than the manager's queue, so an empty list means that
    // nothing is on screen.
    static std::vector<std::string> Popups()
    {
        std::vector<std::string> texts;
        for (const auto* popup : Scene::FindAll<NotificationWindow>())
            texts.push_back(popup->notificationText->text);
        return texts;
    }

    NotificationManager& manager = Open(AppInterface::NotificationManager);

private:
    void SetUp() override
    {
        manager.notificationPrefab = Content::Template("UI/Notification").Find<NotificationWindow>();
    }
};
}

TEST_F(NotificationTest, PopsUpOnceWhenItsTimeHasCome)
{
    int changes = 0;
    manager.StateChanged.Add(&manager, [&] { ++changes; });
    QueuedNotification soup{.text = "Soup!", .requiredTs = now + 10}, pie{.text = "Pie!", .requiredTs = now + 10};
    QueuedNotification later{.text = "Later", .requiredLevel = 2};
    manager.ScheduleNotification(soup);
    manager.ScheduleNotification(pie);
    manager.ScheduleNotification(later);
    // Each of the three calls raises StateChanged once. Soup and Pie then fall due in the same
    // second and add a single change, which makes 4.
    EXPECT_EQ(changes, 3);

    Wait(9);
    EXPECT_THAT(Popups(), IsEmpty());
    Wait(1);
    EXPECT_THAT(Popups(), ElementsAre("Soup!"));
    EXPECT_EQ(changes, 4) << "both are noted together";
    // The first wait uses up the popup's time, the second gives the manager another step to open
    // the next one.
    Wait(5);
    Wait(0);
    EXPECT_THAT(Popups(), ElementsAre("Pie!"));
    Wait(5);
    Wait(0);
    EXPECT_THAT(Popups(), IsEmpty());
    EXPECT_EQ(manager.QueuedNotifications().size(), 3u) << "it stays until its sender takes it back";

    AppInterface::PlayerLevelManager->LevelUp();
    Wait(0);
    EXPECT_THAT(Popups(), ElementsAre("Later"));
    // The entry scheduled last is at index 2. Its window goes within the call, with no Wait in
    // between.
    manager.CancelNotification(manager.QueuedNotifications()[2].id);
    EXPECT_THAT(Popups(), IsEmpty());
}

TEST_F(NotificationTest, WhatIsTrueNoLongerIsSaidNoLonger)
{
    EnergyManager& energy = *AppInterface::EnergyManager;
    // Having exactly the required energy is enough. Using up 1 breaks the condition, and the open
    // popup is withdrawn.
    manager.ScheduleNotification({.text = "The boulder can go!", .requiredEnergy = energy.CurrentEnergy()});
    Wait(0);
    EXPECT_THAT(Popups(), ElementsAre("The boulder can go!"));
    energy.ConsumeEnergy(1);
    Wait(0);
    EXPECT_THAT(Popups(), IsEmpty());
}

TEST_F(NotificationTest, WhatIsSaidOrSeenNeedsNoMessage)
{
    // Guests 1 and 2 send the same text, and one popup serves both: after the word about guest 2
    // there is no second "Soup!". With Pie struck out while it waits, Tea is next.
    for (const auto& [text, guest] : {std::pair("Soup!", 1), {"Soup!", 2}, {"Pie!", 3}, {"Tea!", 4}})
        manager.ScheduleNotification({.text = text, .targetItemInstance = guest});
    Wait(0);
    EXPECT_THAT(Popups(), ElementsAre("Soup!"));
    manager.HasLedTo(3); // while its message waits
    manager.HasLedTo(2);
    Wait(0);
    Wait(0);
    EXPECT_THAT(Popups(), ElementsAre("Tea!"));
    manager.ScheduleNotification({.text = "Cake!", .targetItemInstance = 5});
    manager.HasLedTo(5); // before there is one
    Wait(5);
    Wait(0);
    EXPECT_THAT(Popups(), IsEmpty());
    // Four entries from the loop and the Cake: suppressing a popup removes none of them.
    EXPECT_EQ(manager.QueuedNotifications().size(), 5u);
}

TEST_F(NotificationTest, AHandleHoldsOne)
{
    NotificationRef handle;
    handle.Schedule({.text = "Soup!"});
    handle.Schedule({.text = "Pie!"});
    // However often a handle schedules, it has one entry in the queue.
    ASSERT_EQ(manager.QueuedNotifications().size(), 1u);
    EXPECT_EQ(handle._id, manager.QueuedNotifications()[0].id);
    handle.Renew({.text = "Soup!"});
    EXPECT_EQ(handle._id, 1) << "it says the same";
    Wait(0);
    // New words change the text but keep the hasShownPopup mark, so a reworded message doesn't pop
    // up again.
    handle.Renew({.text = "Suppe!"});
    ASSERT_EQ(manager.QueuedNotifications().size(), 1u);
    EXPECT_EQ(manager.QueuedNotifications()[0].text, "Suppe!");
    EXPECT_TRUE(manager.QueuedNotifications()[0].hasShownPopup) << "nobody is told twice";
    handle.Clear();
    // Clearing an empty handle is allowed and does nothing.
    handle.Clear();
    EXPECT_FALSE(handle.IsValid());
    EXPECT_TRUE(manager.QueuedNotifications().empty());
}

TEST_F(NotificationTest, ItWaitsUntilNobodyTapsSpeaksOrTeaches)
{
    manager.ScheduleNotification({.text = "Soup!"});
    // The finger is down for this step only, yet the popup is still held back a full second later.
    Engine::Step(0.1f, {.isDown = true});
    Engine::Step(1);
    EXPECT_THAT(Popups(), IsEmpty());
    // Any live component can take a turn, so the manager serves here. The turns are globals and
    // must be given back, or they would hold up whatever runs next.
    for (Ref<Component>* turn : {&Turns::speaker, &Turns::teacher})
    {
        *turn = &manager;
        Engine::Step(2);
        EXPECT_THAT(Popups(), IsEmpty());
        *turn = nullptr;
    }
    Engine::Step(0.1f);
    EXPECT_THAT(Popups(), ElementsAre("Soup!"));
}
