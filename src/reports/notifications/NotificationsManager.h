#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "reports/notifications/INotificationCenter.h"

#include <list>

struct PendingNotification
{
    GameNotification Notification;
    bool Reschedule = false; // it stays pending when the player returns before its time
};

/// Gathers messages, hands them to the notification centre on the same object when the player leaves, not too many in
/// a row, and takes them back on the return.
class NotificationsManager : public Component
{
public:
    enum class DeviceAuthorizationStatus
    {
        NotDetermined,
        Denied,
        Authorized
    };
    using Action = std::function<void()>;

    NotificationStyle AndroidStyle = NotificationStyle::Default;
    std::string DefaultAndroidChannelID = "channelIDGeneral";
    std::string DefaultAndroidChannelName = "General";
    std::string DefaultAndroidChannelDescription = "General notifications";
    // At most so many within so many seconds. A negative number is no rule.
    int MaxNotificationsRule1 = 1, SecondsForRule1 = 300;
    int MaxNotificationsRule2 = -1, SecondsForRule2 = 1440;
    bool DismissAllDisplayedNotificationsOnForegrounding = true;

    Event<> Backgrounding, Backgrounded, Foregrounding, Foregrounded;

    std::list<PendingNotification> PendingNotifications;

    virtual void Init();
    bool Initialized() const { return bool(_platform); }

    virtual PendingNotification& ScheduleNotification(const std::string& text, DateTime localTime,
                                                      const std::string& title);
    void AddRateLimitationRule(int maxNotifications, int seconds);
    void ClearRateLimitationRules() { _rateLimitRules.clear(); }

    DeviceAuthorizationStatus GetDeviceAuthorizationStatus() const;
    /// A desktop has nothing to ask: `onFinish` runs at once.
    virtual void RequestDeviceAuthorization(const Action& onFinish);

    static DateTime LocalNow();

    DESCRIBE(NotificationsManager, (Component),
             (AndroidStyle, DefaultAndroidChannelID, DefaultAndroidChannelName, DefaultAndroidChannelDescription,
              MaxNotificationsRule1, SecondsForRule1, MaxNotificationsRule2, SecondsForRule2,
              DismissAllDisplayedNotificationsOnForegrounding))

protected:
    void OnApplicationFocus(bool hasFocus) override;
    virtual void OnBackgrounding() { Backgrounding.Raise(); }
    virtual void OnBackgrounded();
    virtual void OnForegrounding();
    virtual void OnForegrounded() { Foregrounded.Raise(); }

    std::optional<GameNotification> _lastNotification; // the one that has brought the player back

private:
    struct RateLimitRule
    {
        int MaxNotifications, Seconds;
    };

    void Leave();
    void Return();
    void DropWhatIsDue();
    void DropWhatComesTooOften();

    Ref<INotificationCenter> _platform;
    std::vector<RateLimitRule> _rateLimitRules;
    bool _inForeground = false;
    int _lastId = 0;
};
