#pragma once

#include "frame/IManager.h"
#include "reports/notifications/NotificationsManager.h"

/// Calls the player back: when a dish is ready, when energy is full, after a day and after two. It asks first.
class LocalNotificationsManager : public NotificationsManager, public IManager
{
public:
    static constexpr std::string_view GoToAppliancePrefix = "GoToAppliance:";

    int Reminder1Seconds = 86400;
    int Reminder2Seconds = 172800;

    void Initialize() override { Init(); }
    void Init() override;

    // What this device remembers.
    static bool UserAllowedNotificationsViaGameDialog();
    static void SetUserAllowedNotificationsViaGameDialog(bool allowed);
    static DateTime LastAskedPermissionUtc();
    static void SetLastAskedPermissionUtc(DateTime time);
    static bool HitNotificationsTrigger();
    static void SetHitNotificationsTrigger(bool hit);
    static bool HasAskedPermission() { return LastAskedPermissionUtc() != DateTime(); }

    bool ShouldScheduleNotifications() const;
    /// Asks, once in a life, when a wait is long enough to go away for.
    void RequestAuthorizationBasedOnTimer(TimeSpan timerDuration);
    /// Each action may be empty; none runs when the question is closed without an answer.
    void RequestAuthorizationInGame(const Action& yesAction = {}, const Action& noAction = {});
    void RequestDeviceAuthorization(const Action& onFinish) override;

    PendingNotification& ScheduleNotification(const std::string& text, DateTime localTime,
                                              const std::string& title) override;

    /// For developers: the next return goes to an appliance that is in use. Gives its name; empty when there is none.
    static std::string CreateFakeClickForNextForegrounding();

    DESCRIBE(LocalNotificationsManager, (NotificationsManager), (Reminder1Seconds, Reminder2Seconds))

private:
    void OnBackgrounding() override;
    void OnForegrounding() override;

    void CheckForNewNotifications();
    Routine Ask(Action yesAction, Action noAction);
    void TakeAnswer(bool isYes, const Action& then);
    void ScheduleEverything();
    Routine GoToAppliance(std::int64_t instanceId);

    RoutineHandle _asking;
};
