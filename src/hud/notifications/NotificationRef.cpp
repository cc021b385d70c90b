/*
 * Ties an object to at most one queued message through its id; without a manager nothing happens.
 * Renew clears a message whose text differs and lets Schedule queue the new one. With the same
 * text the id stays valid, so Schedule leaves it alone.
 */
#include "hud/notifications/NotificationRef.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "hud/notifications/NotificationManager.h"

REGISTER_TYPE(NotificationRef)

void NotificationRef::Schedule(const QueuedNotification& notification)
{
    if (!IsValid() && AppInterface::NotificationManager)
        _id = AppInterface::NotificationManager->ScheduleNotification(notification);
}

void NotificationRef::Renew(QueuedNotification notification)
{
    if (IsValid() && AppInterface::NotificationManager)
    {
        const auto& all = AppInterface::NotificationManager->QueuedNotifications();
        const auto held = std::ranges::find(all, _id, &QueuedNotification::id);
        if (held != all.end() && held->text != notification.text)
        {
            // Must be read before Clear, which cancels the record held points to. It keeps a
            // reworded message from counting as new.
            notification.hasShownPopup = held->hasShownPopup;
            Clear();
        }
    }
    Schedule(notification);
}

void NotificationRef::Clear()
{
    if (_id != 0 && AppInterface::NotificationManager)
        AppInterface::NotificationManager->CancelNotification(std::exchange(_id, 0));
}
