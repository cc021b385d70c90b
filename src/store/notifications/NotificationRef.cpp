/*
 * Ties one queued notification to its holder: a second Schedule does nothing while the first is
 * valid.
 */
#include "store/notifications/NotificationRef.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "store/notifications/NotificationManager.h"

REGISTER_TYPE(NotificationRef)

void NotificationRef::Schedule(const QueuedNotification& notification)
{
    if (!IsValid() && AppInterface::NotificationManager)
        _id = AppInterface::NotificationManager->ScheduleNotification(notification);
}

void NotificationRef::Clear()
{
    // The id is zeroed before the cancel runs, so a Clear from a StateChanged listener finds
    // nothing to do.
    if (_id != 0 && AppInterface::NotificationManager)
        AppInterface::NotificationManager->CancelNotification(std::exchange(_id, 0));
}
