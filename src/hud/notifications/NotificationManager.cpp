#include "hud/notifications/NotificationManager.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/notifications/NotificationWindow.h"
#include "ui/menus/Turns.h"

struct NotificationState
{
    int nextNotificationID = 1;
    std::vector<QueuedNotification> queuedNotifications;

    DESCRIBE(NotificationState, (), (nextNotificationID, queuedNotifications))
};

REGISTER_TYPE(NotificationState)
REGISTER_TYPE(NotificationManager)

const std::vector<QueuedNotification>& NotificationManager::QueuedNotifications() const
{
    return InternalState().queuedNotifications;
}

void NotificationManager::Change(const char* action, const Json& input)
{
    DoAction(action, input);
    StateChanged.Raise();
}

int NotificationManager::ScheduleNotification(QueuedNotification notification)
{
    notification.id = InternalState().nextNotificationID;
    Change("AddNotificationAction", {{"newNotification", ToJson(notification)}});
    return notification.id;
}

void NotificationManager::CancelNotification(int id)
{
    if (!IsValidID(id))
        return;
    if (const auto popup = _activeNotifications.extract(id); popup && popup.mapped())
        popup.mapped()->Dismiss();
    Change("RemoveNotificationAction", {{"id", id}});
}

void NotificationManager::OnFrame()
{
    constexpr float secondsOfRest = 1.5f; // a message lands on the town, where a busy finger would hit it
    if (!notificationPrefab || !Turns::IsCalm(secondsOfRest))
        return;
    std::vector<int> shown;
    for (const QueuedNotification& notification : QueuedNotifications())
        if (!notification.hasShownPopup && !_activeNotifications.contains(notification.id) &&
            notification.RequirementsMet())
        {
            ShowPopup(notification);
            shown.push_back(notification.id);
        }
    if (!shown.empty())
        Change("ShowNotificationPopupsAction", {{"notificationIds", shown}});
}

void NotificationManager::ShowPopup(const QueuedNotification& notification)
{
    NotificationWindow& popup = Instantiate(*notificationPrefab, notificationParent);
    popup.notification = notification;
    popup.notificationText->SetText(notification.text);
    popup.clickButton->onClick.Raised.Add(&popup, [notification] { notification.ClickAction(); });
    _activeNotifications[notification.id] = &popup;
}
