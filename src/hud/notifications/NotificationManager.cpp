/*
 * Keeps a queue of notifications in the state and shows their popups one at a time.
 * ScheduleNotification adds to the queue; OnFrame makes a hidden popup for each new message whose
 * requirements are met, marks it as shown, and reveals the front one. Changes to the state go
 * through Change, so listeners hear of them, while `_popups` holds only windows and is not part of
 * the state.
 */
#include "hud/notifications/NotificationManager.h"

#include "engine/scene/SceneObject.h"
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

// Applies the action first, so listeners of StateChanged see the new state.
void NotificationManager::Change(const char* action, const Json& input)
{
    DoAction(action, input);
    StateChanged.Raise();
}

int NotificationManager::ScheduleNotification(QueuedNotification notification)
{
    // The id must be set before the notification is turned into JSON, so that the stored one and
    // the returned number agree.
    notification.id = InternalState().nextNotificationID;
    Change("AddNotificationAction", {{"newNotification", ToJson(notification)}});
    return notification.id;
}

void NotificationManager::CancelNotification(int id)
{
    if (!IsValidID(id))
        return;
    for (const auto& popup : _popups)
        if (popup && popup->notification.id == id)
            popup->Dismiss();
    Change("RemoveNotificationAction", {{"id", id}});
}

// Once one message has brought the player to its item, others with the same text have nothing to
// add: their popups are dismissed, and those that are due are marked as shown without ever
// appearing.
void NotificationManager::HasLedTo(std::int64_t itemInstance)
{
    const auto& all = QueuedNotifications();
    const auto seen = std::ranges::find(all, itemInstance, &QueuedNotification::targetItemInstance);
    if (seen == all.end())
        return;
    // Copied, because `seen` points into the queue.
    const std::string text = seen->text;
    for (const auto& popup : _popups)
        if (popup && popup->notification.text == text)
            popup->Dismiss();
    std::vector<int> due;
    for (const QueuedNotification& notification : all)
        if (notification.text == text && !notification.hasShownPopup && notification.RequirementsMet())
            due.push_back(notification.id);
    if (!due.empty())
        Change("ShowNotificationPopupsAction", {{"notificationIds", due}});
}

void NotificationManager::OnFrame()
{
    constexpr float secondsOfRest = 1.5f; // a message lands on the town, where a busy finger would hit it
    if (!notificationPrefab || !Turns::IsCalm(secondsOfRest))
        return;
    // The ids are gathered first and changed in one go, so the queue is not altered while the loop
    // walks it.
    std::vector<int> shown;
    for (const QueuedNotification& notification : QueuedNotifications())
        if (!notification.hasShownPopup && notification.RequirementsMet())
        {
            if (!IsBeingSaid(notification.text)) // one dish may be for several guests
                MakePopup(notification);
            // Marked even when no popup was made, else a repeated text would pop up later on.
            shown.push_back(notification.id);
        }
    if (!shown.empty())
        Change("ShowNotificationPopupsAction", {{"notificationIds", shown}});
    ShowFirstPopup();
}

bool NotificationManager::IsBeingSaid(const std::string& text) const
{
    return std::ranges::any_of(_popups, [&](const auto& popup) { return popup && popup->notification.text == text; });
}

void NotificationManager::MakePopup(const QueuedNotification& notification)
{
    NotificationWindow& popup = Instantiate(*notificationPrefab, notificationParent);
    popup.notification = notification;
    popup.notificationText->SetText(notification.text);
    // The click holds its own copy, so it does not depend on the queue entry.
    popup.clickButton->onClick.Raised.Add(&popup, [notification] { notification.ClickAction(); });
    popup.Object().SetActive(false);
    _popups.emplace_back(&popup);
}

void NotificationManager::ShowFirstPopup()
{
    // The front popup stays in the list while it is shown, so the next one waits until its window
    // is gone. Popups that no longer exist or no longer apply are dropped on the way, and several
    // can go in one frame.
    for (; !_popups.empty(); _popups.pop_front())
        if (NotificationWindow* popup = _popups.front())
        {
            if (popup->notification.RequirementsMet())
                return popup->Object().SetActive(true);
            popup->Dismiss();
        }
}
