/*
 * Defines what is remembered of a level's clouds and switches, and the manager that gives access
 * to it. Records are handed out as pointers to const, so a caller can't alter them; changes are
 * asked for through the manager's other methods.
 */
#pragma once

#include "backend/services/state/QSLevelPersistedManager.h"
#include "engine/core/OrderedMap.h"

class TapToClear;
class TapToClearSwitch;

struct CloudState
{
    // An entry for a cloud doesn't by itself mean that it is gone; this flag decides.
    bool cleared = false;
    int notificationID = 0; // 0 is none

    DESCRIBE(CloudState, (), (cleared, notificationID))
};

struct CloudSwitchState
{
    bool showingPostUnlock = false;

    DESCRIBE(CloudSwitchState, (), (showingPostUnlock))
};

struct LevelCloudState
{
    OrderedMap<std::string, CloudState> states; // by the cloud's ID
    // By the switch's ID. Being apart from the clouds, a switch and a cloud may share an ID.
    OrderedMap<std::string, CloudSwitchState> switchStates;

    DESCRIBE(LevelCloudState, (), (states, switchStates))
};

/// Knows which clouds of its level are gone.
class LevelCloudManager : public QSLevelPersistedManager<LevelCloudState>
{
public:
    // None when nothing has happened to it yet.
    std::shared_ptr<const CloudState> GetCloudState(const TapToClear& cloud) const;
    std::shared_ptr<const CloudSwitchState> GetCloudSwitchState(const TapToClearSwitch& cloudSwitch) const;

    void ClearCloud(const TapToClear& cloud);
    void ResetCloud(const TapToClear& cloud);
    void ScheduleCloudNotification(const TapToClear& cloud, int notificationID);
    void ClearCloudNotification(const TapToClear& cloud);
    void ShowPostUnlockCloud(const TapToClearSwitch& cloudSwitch);

    DESCRIBE(LevelCloudManager, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "Cloud"; }
};
