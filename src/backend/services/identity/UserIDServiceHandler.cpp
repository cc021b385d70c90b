#include "backend/services/identity/UserIDServiceHandler.h"

#include "frame/diagnostics/NetworkDiagnosticManager.h"

void UserIDServiceHandler::PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()>)
{
    NetworkDiagnosticManager::AttemptToDispatchOperations();
    service.RetryInitialization(std::chrono::seconds(5));
}
