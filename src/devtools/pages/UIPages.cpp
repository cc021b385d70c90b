/*
 * Builds the debug menu's pages for windows, local notifications and the unlocking of buttons.
 * UIDebugItems is the root and builds the other two pages at once, while their actions run at a
 * press. The notification actions work on the one manager that Notifications returns, or on its
 * static settings, and several confirm the result through Alert. ShowNotificationStatus reads back
 * what ResetAsk changes, together with the device's own answer.
 */
#include "devtools/DebugMenuScript.h"
#include "devtools/TrueOrFalse.h"
#include "devtools/pages/DebugPages.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "hud/HudWindows.h"
#include "kitchen/workers/trucks/TruckUnlockSequence.h"
#include "params/IParameterManager.h"
#include "params/records/LocalNotificationParameters.h"
#include "progression/events/TimedEventManager.h"
#include "reports/feedback/RateOurAppManager.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "store/market/MarketManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

namespace
{
void PlayTruckUnlock()
{
    // Nothing plays when no level is loaded or when the level has no such sequence.
    if (GameLevel::Current && GameLevel::Current->truckUnlockSequence)
        GameLevel::Current->truckUnlockSequence->Play();
}

// ---- Notifications

LocalNotificationsManager& Notifications()
{
    return *AppInterface::LocalNotificationsManager;
}

void Alert(const std::string& text)
{
    AppInterface::UIManager->ShowAlertWindow("", text);
}

// Clears only the game's own record of having asked. The device's answer, which the status window
// shows separately, is not set here.
void ResetAsk()
{
    LocalNotificationsManager::SetLastAskedPermissionUtc({});
    LocalNotificationsManager::SetUserAllowedNotificationsViaGameDialog(false);
    LocalNotificationsManager::SetHitNotificationsTrigger(false);
    Alert("The in-game permission has been reset");
}

DebugPages::Entry SampleNotification(int seconds, const char* text)
{
    // The wait is fixed when the page is built, but the clock is read at the press: pressed at
    // 12:00:00, the 10s sample is due at 12:00:10. Authorization is requested before the
    // notification is scheduled. The text is kept as a bare pointer, so callers must pass one that
    // lasts, such as a literal.
    const auto schedule = [text, wait = TimeSpan::FromSeconds(seconds)]
    {
        Notifications().RequestAuthorizationBasedOnTimer(wait);
        Notifications().ScheduleNotification(text, NotificationsManager::LocalNow() + wait, "");
    };
    return {fmt::format("Test {}s", seconds), schedule};
}

void FakeClick()
{
    const std::string about = LocalNotificationsManager::CreateFakeClickForNextForegrounding();
    // An empty text means that there was no notification to fake a click on.
    if (about.empty())
        return Alert("Please start cooking first.");
    Alert("Restart or foreground app to simulate user click on notification about '" + about + "'.");
}

// Changes the delay on the manager and schedules nothing itself.
void HurryFirstReminder()
{
    Notifications().Reminder1Seconds = 30;
    Alert("The one-day reminder is now 30s");
}

void HurrySecondReminder()
{
    Notifications().Reminder2Seconds = 60;
    Alert("The two-day reminder is now 60s");
}

void ClearRules()
{
    Notifications().ClearRateLimitationRules();
    Alert("All rate limitation rules have been removed");
}

const char* WhatTheDeviceAllows()
{
    using enum NotificationsManager::DeviceAuthorizationStatus;
    // There is no default case: a status other than these three leaves the switch and is reported
    // as "Unknown".
    switch (Notifications().GetDeviceAuthorizationStatus())
    {
    case NotDetermined:
        return "Undecided";
    case Denied:
        return "No";
    case Authorized:
        return "Yes";
    }
    return "Unknown";
}

void ShowNotificationStatus()
{
    const LocalNotificationsManager& status = Notifications();
    std::string asked = "User was not asked.";
    if (status.HasAskedPermission())
    {
        // Local time minus UTC is the device's present offset. With a clock two hours ahead, a
        // question asked at 10:00 UTC is shown as 12:00.
        const DateTime local = status.LastAskedPermissionUtc() + (status.LocalNow() - DateTime::UtcNow());
        asked = fmt::format("User was asked on {:.19}.", local.ToText()); // without the zone
    }
    AppInterface::UIManager->ShowAlertWindow(
        "Status", fmt::format("Hit trigger? {}. Asked in-game? {}. User said yes in-game? {}. {} O.S. allows? {}. "
                              "# pending notifications: {}.",
                              TrueOrFalse(status.HitNotificationsTrigger()), TrueOrFalse(status.HasAskedPermission()),
                              TrueOrFalse(status.UserAllowedNotificationsViaGameDialog()), asked, WhatTheDeviceAllows(),
                              status.PendingNotifications.size()));
}
}

DebugPages::Entries DebugPages::UIDebugItems() const
{
    return {
        Page("Local Notif", LocalNotificationsDebugItems()),
        {"Level Up", [] { ShowLevelUpMenu(); }},
        {"Truck Unlock", PlayTruckUnlock},
        Page("Unlock", UnlockDebugItems()),
        {"Trigger Rate Our App", [] { AppInterface::RateOurAppManager->RateOurApp(); }},
        {"Trigger Rate Our App If Needed", [] { AppInterface::RateOurAppManager->RateOurAppIfNeeded(); }},
    };
}

DebugPages::Entries DebugPages::LocalNotificationsDebugItems() const
{
    // Read when the page is built, so a minimum of 90 gives a button "Test 90s" that keeps this
    // wait until the page is built again.
    const auto settings = AppInterface::ParameterManager->Settings<PryxParameters::LocalNotificationParameters>();
    return {
        {"Reset Ask", ResetAsk},
        SampleNotification(10, "Sample notification #1! This game cooks!"),
        SampleNotification(settings.MinTimerSecondsBeforeAskingUser(), "Sample notification #2! Yum!"),
        {"Fake Click", FakeClick},
        {"24 Hr => 30s", HurryFirstReminder},
        {"48 Hr => 60s", HurrySecondReminder},
        {"Clear Rules", ClearRules},
        {"Status", ShowNotificationStatus},
    };
}

DebugPages::Entries DebugPages::UnlockDebugItems() const
{
    // Makes one action for each node name. The inner lambda refers to the menu itself and not to
    // this local helper, so it stays valid after the function returns, as long as the menu lives.
    const auto unhide = [&menu = _menu](const char* node) { return [&menu, node] { menu.UnlockFeatureNode(node); }; };
    return {
        {"Storage", unhide("StorageButton")},
        {"Compendium", unhide("CompendiumButton")},
        {"Store", [] { AppInterface::MarketManager->Unlock(); }},
        {"Design", unhide("DesignButton")},
        {"Orders", unhide("OrdersButton")},
        {"Speed Boost", unhide("SpeedBoostButton")},
        {"Timed Events", [] { AppInterface::TimedEventManager->Unlock(); }},
    };
}
