/*
 * Creates the help desk from its template and gives it the player's support code and the client
 * version, at once and again whenever the user's session changes.
 */
#include "reports/feedback/HelpDeskManager.h"

#include "backend/services/identity/UserIDService.h"
#include "frame/AppInterface.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/feedback/IHelpDesk.h"

REGISTER_TYPE(HelpDeskManager)

void HelpDeskManager::Initialize()
{
    // Must precede the routine, which reaches the help desk through this reference.
    helpDeskInstance = Instantiate(*helpDeskTemplate, &Object()).Find<IHelpDesk>();
    Run(AsyncInitialize());
    AppInterface::UserIDService->OnUserIDSessionChanged.Add(this, [this] { Run(AsyncInitialize()); });
}

IHelpDesk& HelpDeskManager::HelpDesk() const
{
    return *helpDeskInstance;
}

Routine HelpDeskManager::AsyncInitialize()
{
    std::optional<std::string> supportCode;
    if (AppInterface::UserIDService->IsValidSession())
    {
        const auto asked = AppInterface::UserIDService->GetSupportCodeAsync();
        supportCode = co_await asked;
    }
    // Without a valid session or a code, empty texts are sent all the same, so an earlier player's
    // code doesn't remain.
    HelpDesk().SetAnonymousIdentity({}, supportCode.value_or(""));
    HelpDesk().SetHiddenFields({{CustomFieldIdSupportId, supportCode.value_or("")},
                                {CustomFieldIdClientVersion, std::to_string(AnalyticsEventService::ClientVersion())}});
}
