#pragma once

#include "engine/core/DateTime.h"
#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

/// Counts how often the game was opened, and since when it is known on this device.
class SessionManager : public ObservableComponent, public IManager
{
public:
    int SessionNumber() const;
    DateTime SessionStartTime() const;
    DateTime FirstSessionStartTime() const;
    /// A new player has been reported.
    bool HasLoggedUser() const;

    void StartSession();
    void LogUser();

    void Initialize() override;

    DESCRIBE(SessionManager, (ObservableComponent),
             (SessionNumber, SessionStartTime, FirstSessionStartTime, HasLoggedUser))
};
