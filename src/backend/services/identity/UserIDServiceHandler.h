#pragma once

#include "backend/services/identity/UserIDService.h"

/// After a failed login the game quietly tries again every few seconds. Where it is installed for e-mail too, it asks
/// the player instead, who may have an account elsewhere.
class UserIDServiceHandler : public IUserIDServiceHandler, public IUserIDServiceEmailHandler
{
public:
    void PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()> retry) override;

    void PromptFailedSessionSetupAndRetryOrRelogin(UserIDService& service, std::function<void()> retry) override;
    void PromptUserEmailRelogin(UserIDService& service) override;
    std::string SupportEmail() const override;

private:
    void AskWhatToTry(UserIDService& service, const std::function<void()>& retry) const;
};
