#include "backend/services/identity/UserIDServiceHandler.h"

void UserIDServiceHandler::PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()>)
{
    // LATER(frame): start the network diagnostic
    service.RetryInitialization(std::chrono::seconds(5));
}
