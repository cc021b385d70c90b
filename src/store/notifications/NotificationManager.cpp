/*
 * Queues and cancels notifications in the persisted state through named actions, raising
 * StateChanged by hand after each.
 */
#include "store/notifications/NotificationManager.h"

struct NotificationState
{
    // Starts at 1 because IsValidID() takes 0 and below for no notification.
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

int NotificationManager::ScheduleNotification(QueuedNotification notification)
{
    // Read before the action, which may move the counter on. The parameter is a copy, so the
    // caller's record keeps its own id.
    notification.id = InternalState().nextNotificationID;
    DoAction("AddNotificationAction", {{"newNotification", ToJson(notification)}});
    StateChanged.Raise();
    return notification.id;
}

void NotificationManager::CancelNotification(int id)
{
    if (!IsValidID(id))
        return;
    DoAction("RemoveNotificationAction", {{"id", id}});
    StateChanged.Raise();
}

// LATER(ui): a popup for each record whose requirements are met for the first time
