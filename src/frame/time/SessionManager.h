#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/DateTime.h"

struct SessionState
{
    bool hasLoggedUser = false;
    std::int32_t sessionNum = 0;
    std::int64_t sessionStartTs = 0, firstSessionStartTs = 0; // seconds since 1970

    DESCRIBE(SessionState, (), (hasLoggedUser, sessionNum, sessionStartTs, firstSessionStartTs))
};

/// Counts how often the game was opened, and since when it is known on this device.
class SessionManager : public QSPersistedManager<SessionState>
{
public:
    int SessionNumber() const { return InternalState().sessionNum; }
    /// Both are "never" before the first session.
    DateTime SessionStartTime() const;
    DateTime FirstSessionStartTime() const;
    /// This player has been reported as a new one.
    bool HasLoggedUser() const { return InternalState().hasLoggedUser; }

    void StartSession();
    void LogUser();

    DESCRIBE(SessionManager, (ObservableComponent),
             (SessionNumber, SessionStartTime, FirstSessionStartTime, HasLoggedUser))

private:
    std::string StateModelName() const override { return "Session"; }
    void DidUpdateState(const SessionState& old, const SessionState& now) override;
};
