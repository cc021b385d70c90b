/*
 * Stores when sessions start and whether the user was logged, by sending named actions to the
 * persisted state. Changes to the session's number and start are announced by StartSession itself,
 * those to the logged flag only once the state has changed.
 */
#include "frame/time/SessionManager.h"

#include "engine/core/Types.h"
#include "frame/time/GameTime.h"

REGISTER_TYPE(SessionState)
REGISTER_TYPE(SessionManager)

DateTime SessionManager::SessionStartTime() const
{
    // Without a state there is no time to convert, so the default DateTime stands for "never".
    return HasState() ? GameTime::ToDateTime(InternalState().sessionStartTs) : DateTime();
}

DateTime SessionManager::FirstSessionStartTime() const
{
    return HasState() ? GameTime::ToDateTime(InternalState().firstSessionStartTs) : DateTime();
}

void SessionManager::StartSession()
{
    DoAction("StartSessionAction", {{"sessionStartTs", GameTime::EpochNow()}});
    RaisePropertyChanged("SessionNumber");
    RaisePropertyChanged("SessionStartTime");
}

void SessionManager::LogUser()
{
    DoAction("LogUserAction");
}

void SessionManager::DidUpdateState(const SessionState& old, const SessionState& now)
{
    if (old.hasLoggedUser != now.hasLoggedUser)
        RaisePropertyChanged("HasLoggedUser");
}
