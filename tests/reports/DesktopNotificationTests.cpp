/*
 * Notifications are followed here from the game's own queue over D-Bus to a desktop service, and a
 * click on them back into the game. The desktop tests start a PrivateDesktop, open the game on its
 * address and take the loss of focus as the moment at which queued texts become pending ones.
 * There are two kinds of waiting: game->Wait lets the game run, while Soon sleeps in real time for
 * what happens on the bus. The first two tests need no bus and check when the player is asked for
 * permission.
 */
#include "engine/Engine.h"
#include "engine/view/Camera.h"
#include "frame/time/GameTime.h"
#include "hud/notifications/NotificationManager.h"
#include "reports/PrivateDesktop.h"
#include "reports/notifications/DesktopNotifications.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "store/MarketTown.h"

namespace
{
class CallingBack : public MarketTown
{
protected:
    using Status = NotificationsManager::DeviceAuthorizationStatus;

    static LocalNotificationsManager& Calls() { return *AppInterface::LocalNotificationsManager; }
    // A negative appliance means that the text belongs to no item, so a click on it has nowhere to
    // lead; 0 and above name an item instance to go to.
    static void Queue(const std::string& text, int seconds, std::int64_t appliance = -1)
    {
        AppInterface::NotificationManager->ScheduleNotification(
            {.text = text,
             .requiredTs = GameTime::EpochNow() + seconds,
             .targetItemInstance = appliance,
             .userClickAction = appliance < 0 ? UserClickAction::None : UserClickAction::GoToAppliance});
    }
    /// In real time, without frames.
    static bool Soon(const std::function<bool()>& holds)
    {
        // Gives up after 1000 sleeps of 10 ms, about ten seconds, and then asks once more so that
        // the result is current.
        for (int i = 0; i < 1000 && !holds(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return holds();
    }
    void AllowOn(const std::string& bus)
    {
        // The address is static, so it is changed between the end of the old game and the opening
        // of the next one.
        game.reset();
        DesktopNotifications::busAddress = bus;
        Open();
        LocalNotificationsManager::SetUserAllowedNotificationsViaGameDialog(true);
    }
};
}

TEST_F(CallingBack, AsksOnceAtTheFirstLongWait)
{
    LocalNotificationsManager::SetHitNotificationsTrigger(false);
    // 200 s lie below this limit and bring no question, 600 s lie above it and do. After the No
    // even 1800 s must stay silent.
    Calls().RequestAuthorizationBasedOnTimer(TimeSpan::FromSeconds(298.5));
    Queue("Soup", 200);
    game->Wait(0.5f);
    EXPECT_FALSE(Reads("Shall we let you know?"));

    Queue("Pie", 600);
    game->Wait(0.5f);
    Tap("No");
    EXPECT_TRUE(LocalNotificationsManager::HasAskedPermission());
    Queue("Feast", 1800);
    game->Wait(0.5f);
    EXPECT_FALSE(Reads("Shall we let you know?"));
}

TEST_F(CallingBack, TheSettingsAskAgainAlsoAfterTheBackKey)
{
    Tap("Settings");
    Tap("Ask");
    // Leaving by the back key is no answer, so the question still counts as not asked.
    game->Play("key escape\nwait 0.5");
    EXPECT_FALSE(LocalNotificationsManager::HasAskedPermission());
    Tap("Ask");
    Tap("Yes");
    EXPECT_TRUE(LocalNotificationsManager::UserAllowedNotificationsViaGameDialog());
    EXPECT_TRUE(Reads("Notifications are off")) << "a driven game has no desktop";
}

TEST_F(CallingBack, WithoutABusOrAServiceNothingIsScheduled)
{
    const PrivateDesktop silent(false);
    // Three ways to fail: a bus without a service on it, a socket that doesn't exist and an
    // address that can't be parsed.
    for (const std::string& bus : {silent.address, std::string("unix:path=/nowhere"), std::string("nonsense")})
    {
        AllowOn(bus);
        Engine::SetFocused(false);
        EXPECT_EQ(Calls().GetDeviceAuthorizationStatus(), Status::Denied);
        EXPECT_TRUE(Calls().PendingNotifications.empty());
    }
}

TEST_F(CallingBack, NotMoreOftenThanEveryFiveMinutes)
{
    const PrivateDesktop desktop;
    AllowOn(desktop.address);
    ASSERT_TRUE(Soon([] { return Calls().ShouldScheduleNotifications(); }));
    // In order these are 0, 10, 12, 15 and 20 minutes. 12 is two minutes after 10 and drops out,
    // 15 is exactly five after 10 and stays, and 0 isn't among the pending ones either.
    for (const int minutes : {20, 12, 10, 0, 15})
        Queue(std::to_string(minutes), minutes * 60);
    AppInterface::EnergyManager->ConsumeEnergy(Energy()); // it comes back over hours
    // The second round shows that coming back and leaving again neither doubles nor loses an
    // entry.
    for (int leaving = 0; leaving < 2; ++leaving)
    {
        Engine::SetFocused(false);
        std::vector<std::string> texts;
        for (const auto& pending : Calls().PendingNotifications)
            texts.push_back(pending.Notification.Body.substr(0, 6));
        EXPECT_EQ(texts, (std::vector<std::string>{"10", "15", "20", "Your e", "Your g", "The we"}));
        Engine::SetFocused(true);
    }
}

TEST_F(CallingBack, ComesWhileMinimisedAndLeadsToTheAppliance)
{
    const PrivateDesktop desktop;
    AllowOn(desktop.address);
    ASSERT_TRUE(Soon([] { return Calls().ShouldScheduleNotifications(); }));
    const auto& [instanceId, item] = *GameLevel::Current->Ground->ItemInstances().begin();
    Queue("Fish & chips", 1, instanceId);
    Engine::SetFocused(false);
    // Soon runs no frames, so the text, due in one second, has to arrive while the game stands
    // still.
    Engine::SetPaused(true);
    ASSERT_TRUE(Soon([&] { return !desktop.Shown().empty(); }));
    // The service announces body-markup, so the ampersand must be escaped on its way. Numbers
    // start at 1 on a new desktop.
    EXPECT_EQ(desktop.Shown().at(1), "Fish &amp; chips");

    desktop.Click(1);
    // The click needs real time to cross the bus. The camera is read before the game goes on, so
    // that its move can be told afterwards.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    const glm::vec3 view = Camera::Main()->Object().Position();
    Engine::SetPaused(false);
    Engine::SetFocused(true);
    game->Wait(1);
    EXPECT_NE(Camera::Main()->Object().Position(), view);
    EXPECT_TRUE(Soon([&] { return desktop.Shown().empty(); }));

    // Whoever is back before its time doesn't get it.
    Queue("Tea", 1);
    Engine::SetFocused(false);
    Engine::SetFocused(true);
    std::this_thread::sleep_for(std::chrono::milliseconds(2200));
    EXPECT_TRUE(desktop.Shown().empty());
}
