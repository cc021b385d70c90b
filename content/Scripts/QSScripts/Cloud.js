// The fog of one level: which clouds are gone, and the notification that each has scheduled (0 for none).
export const newLevel = () => ({ states: {}, switchStates: {} });

const cloudOf = ({ states }, cloudID) => (states[cloudID] ??= { cleared: false, notificationID: 0 });

export const ClearCloudAction = (level, { cloudID }) => {
  cloudOf(level, cloudID).cleared = true;
};

export const ResetCloudAction = (level, { cloudID }) => {
  cloudOf(level, cloudID).cleared = false;
};

export const ScheduleCloudNotificationAction = (level, { cloudID, notificationID }) => {
  cloudOf(level, cloudID).notificationID = notificationID;
};

export const ClearCloudNotificationAction = (level, { cloudID }) => {
  cloudOf(level, cloudID).notificationID = 0;
};

// What stood behind the cloud stays in sight.
export const ShowPostUnlockCloudAction = ({ switchStates }, { cloudSwitchID }) => {
  switchStates[cloudSwitchID] = { showingPostUnlock: true };
};
