#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"
#include "store/notifications/QueuedNotification.h"

#include <vector>

struct NotificationState;

/// What the town wants to tell the player, in the game state. Objects that have something to tell hold a
/// NotificationRef instead of calling this.
class NotificationManager : public QSPersistedManager<NotificationState>
{
public:
    Event<> StateChanged;

    const std::vector<QueuedNotification>& QueuedNotifications() const;
    static bool IsValidID(int notificationID) { return notificationID > 0; }

    /// Gives the id of the queued record.
    int ScheduleNotification(QueuedNotification notification);
    void CancelNotification(int id);

    DESCRIBE(NotificationManager, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "Notification"; }
    bool ShouldAutoUpdateState() const override { return false; }
};
