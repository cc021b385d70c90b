#pragma once

#include "backend/services/state/JsonData.h"
#include "engine/scene/Routine.h"

/// Whoever logs in by address may have played elsewhere. One of two games goes on then, and nothing of either is sent
/// or replaced before that is clear.
class AccountChoice
{
public:
    /// The player is asked only when something would be lost. `models` is what the service knows of the account.
    /// Afterwards the state is here if this device's game goes on.
    static Routine Make(JsonData models);
};
