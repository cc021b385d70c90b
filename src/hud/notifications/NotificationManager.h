#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"
#include "hud/notifications/QueuedNotification.h"

#include <cstdint>
#include <deque>
#include <vector>

class NotificationWindow;
struct NotificationState;

/// What the town wants to tell the player. Each message waits in the game state until its time has come, and pops up
/// once, one after the other. Objects that have something to tell hold a NotificationRef instead of calling this.
class NotificationManager : public QSPersistedManager<NotificationState>
{
public:
    Ref<NotificationWindow> notificationPrefab;
    Ref<SceneObject> notificationParent;

    Event<> StateChanged;

    const std::vector<QueuedNotification>& QueuedNotifications() const;
    static bool IsValidID(int notificationID) { return notificationID > 0; }

    /// Gives the id of the queued record.
    int ScheduleNotification(QueuedNotification notification);
    void CancelNotification(int id);
    /// The player has been led to it: what is due there needs no message any more, nor does the same elsewhere.
    void HasLedTo(std::int64_t itemInstance);

    DESCRIBE(NotificationManager, (ObservableComponent), (notificationPrefab, notificationParent))

private:
    std::string StateModelName() const override { return "Notification"; }
    bool ShouldAutoUpdateState() const override { return false; }
    void OnFrame() override;
    void Change(const char* action, const Json& input);
    bool IsBeingSaid(const std::string& text) const;
    void MakePopup(const QueuedNotification& notification);
    void ShowFirstPopup();

    std::deque<Ref<NotificationWindow>> _popups; // the first is shown, the others wait
};
