// What the town wants to tell the player, each with the conditions under which it does.
export const newGame = () => ({ nextNotificationID: 1, queuedNotifications: [] });

export const AddNotificationAction = (state, { newNotification }) => {
  state.queuedNotifications.push(newNotification);
  state.nextNotificationID = Math.max(state.nextNotificationID, newNotification.id + 1);
};

export const RemoveNotificationAction = (state, { id }) => {
  state.queuedNotifications = state.queuedNotifications.filter(notification => notification.id !== id);
};

// Each one pops up once. It stays in the queue until its sender takes it back.
export const ShowNotificationPopupsAction = ({ queuedNotifications }, { notificationIds }) => {
  for (const notification of queuedNotifications)
    if (notificationIds.includes(notification.id)) notification.hasShownPopup = true;
};
