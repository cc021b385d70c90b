#pragma once

#include "backend/services/identity/UserIDService.h"

/// After a failed login the game quietly tries again every few seconds.
class UserIDServiceHandler : public IUserIDServiceHandler
{
public:
    void PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()> retry) override;
};
