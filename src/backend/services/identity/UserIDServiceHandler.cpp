/*
 * Reacts to failed logins and ended sessions, either by a timed retry or by asking the player. The
 * question offers another try or the login form, and cancelling that form leads back to the
 * question. When the session of a linked account ends, the login form opens directly.
 */
#include "backend/services/identity/UserIDServiceHandler.h"

#include "backend/services/identity/windows/AccountWindows.h"
#include "backend/services/identity/windows/UserLoginMenu.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/diagnostics/NetworkDiagnosticManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

void UserIDServiceHandler::PromptFailedSessionSetupAndRetry(UserIDService& service, std::function<void()>)
{
    NetworkDiagnosticManager::AttemptToDispatchOperations();
    // The callback is left unused because it would try at once; the service is asked for a try in
    // five seconds instead.
    service.RetryInitialization(std::chrono::seconds(5));
}

void UserIDServiceHandler::PromptFailedSessionSetupAndRetryOrRelogin(UserIDService& service,
                                                                     std::function<void()> retry)
{
    NetworkDiagnosticManager::AttemptToDispatchOperations();
    AskWhatToTry(service, retry);
}

void UserIDServiceHandler::AskWhatToTry(UserIDService& service, const std::function<void()>& retry) const
{
    std::string text = StringExtensions::GetLocalizedString(
        "Please check your connection and retry or re-login if you have created an account.");
    // The sentence needs both values, so it is left out before the first login, when there is no
    // id yet, or when no support address is configured.
    if (const auto userID = service.UserID(false); userID && !SupportEmail().empty())
        text += " " + StringExtensions::GetLocalizedString(
                          "If you continue to have issues contact {0} with your user id {1}.", SupportEmail(), *userID);

    // The handler and the service are captured by address and must outlive the windows. The
    // callback is copied, as the reference to it may end with this call.
    const auto logIn = [this, &service, retry]
    {
        if (UserLoginMenu* form = ShowLoginMenu(true))
            form->OnCancel.Add(&service, [this, &service, retry] { AskWhatToTry(service, retry); });
    };
    if (auto* question =
            AppInterface::UIManager->ShowQuestionWindow("Unable to setup account", text, retry, logIn, true))
        question->NameAnswers("Retry", "Email Login");
}

void UserIDServiceHandler::PromptUserEmailRelogin(UserIDService&)
{
    if (UserLoginMenu* form = ShowLoginMenu(true))
    {
        form->SetMessage("Please check your connection and login to your account.");
        // No OnCancel step is added here, unlike in AskWhatToTry, so closing the form would lead
        // nowhere.
        form->SetHideCloseButton(true);
    }
}

std::string UserIDServiceHandler::SupportEmail() const
{
    return AppInterface::Config->SupportEmail;
}
