/*
 * Shows the player's id and linked address, with the buttons that fit the state of the account.
 * Each time the menu comes to the top it either sets up the view at once or first asks the
 * service, in a coroutine, whether the account has been linked meanwhile. The answer is kept by
 * UserIDService, from which SetupView reads it. The buttons open the forms of AccountWindows.
 */
#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/windows/AccountWindows.h"
#include "engine/core/Types.h"
#include "engine/draw/Artist.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "ui/windows/QuestionWindow.h"

namespace
{
/// Tells who plays here and to which address the account is tied, and leads to the forms that change it.
class UserAccountMenu : public DefaultMenu
{
public:
    Ref<Label> userIDLabel, linkedAccountLabel;
    Ref<Button> linkEmailButton, changePasswordButton, forgotPasswordButton, loadGameButton;

    void MenuDidBecomeTopMenu() override;

    void CreateAccountPressed() { ShowCreateAccountMenu(); }
    void ChangePasswordPressed();
    void ForgotPasswordPressed() { ShowResetPasswordMenu(false); }
    void LoadGamePressed();

    DESCRIBE(UserAccountMenu, (DefaultMenu),
             (userIDLabel, linkedAccountLabel, linkEmailButton, changePasswordButton, forgotPasswordButton,
              loadGameButton, CreateAccountPressed, ChangePasswordPressed, ForgotPasswordPressed, LoadGamePressed))

private:
    // There is no test for null, so the service must exist for as long as this menu is in use.
    static UserIDService& Account() { return *AppInterface::UserIDService.Get(); }
    Routine CheckLoginType();
    void SetupView();
    void Tell(const std::string& text);
    void HideButtons();

    // The latest check, empty until the first one. It outlives the coroutine's run so that
    // MenuDidBecomeTopMenu can see how the check stands.
    std::optional<Task<bool>> _checkLoginTypeTask;
};
REGISTER_TYPE(UserAccountMenu)

void UserAccountMenu::MenuDidBecomeTopMenu()
{
    userIDLabel->SetText(Account().UserID(true).value_or(""));
    // Goes on when there was no check yet or the last one succeeded. A second check during a
    // running one would replace the task that the coroutine still awaits. IsDone comes first, so
    // the result is read only from an ended task.
    if (_checkLoginTypeTask && !(_checkLoginTypeTask->IsDone() && _checkLoginTypeTask->Result()))
        return;
    if (!Account().EmailLinkingEnabled() || Account().IsAccountLinked())
        SetupView();
    else
        Run(CheckLoginType()); // the player may have confirmed the mail by now
}

Routine UserAccountMenu::CheckLoginType()
{
    // Until the answer is there it is unclear whether linking or changing the password applies, so
    // no button is offered.
    HideButtons();
    Tell(StringExtensions::GetLocalizedString("Loading..."));
    // The task is stored before the wait, so that the menu coming to the top again meanwhile finds
    // it running.
    _checkLoginTypeTask = Account().CheckLoginTypeAsync();
    const bool isKnown = co_await *_checkLoginTypeTask;
    // True leads to SetupView for linked and unlinked accounts alike; which of them it is,
    // SetupView asks the service.
    if (isKnown)
        SetupView();
    else
        Tell(StringExtensions::GetLocalizedString("Error connecting to server."));
}

void UserAccountMenu::SetupView()
{
    Tell("");
    // Starting with all buttons hidden clears what an earlier state left behind. With the e-mail
    // side off it stays that way.
    HideButtons();
    if (!Account().EmailLinkingEnabled())
        return;
    // Without a linked account the text comes from an empty string instead of an id.
    Tell(Artist::Plain(Account().LinkedAccountLoginId().value_or("")));
    // A linked account can change its password, an unlinked one can get an address; the two
    // buttons are never shown together here.
    Show(Account().IsAccountLinked() ? changePasswordButton : linkEmailButton, true);
    Show(forgotPasswordButton, true);
    Show(loadGameButton, true);
}

void UserAccountMenu::Tell(const std::string& text)
{
    linkedAccountLabel->SetText(text);
    Show(linkedAccountLabel, !text.empty());
}

void UserAccountMenu::HideButtons()
{
    for (const Button* button : {linkEmailButton, changePasswordButton, forgotPasswordButton, loadGameButton})
        Show(button, false);
}

void UserAccountMenu::ChangePasswordPressed()
{
    // SetupView shows this button for linked accounts, so the empty text is just the fallback for
    // none.
    ShowChangePasswordMenu(Account().LinkedAccountLoginId().value_or(""));
}

void UserAccountMenu::LoadGamePressed()
{
    const auto logIn = [] { ShowLoginMenu(false); };
    // A linked account can be reached again through its address, so no warning is needed before
    // another one takes its place.
    if (Account().IsAccountLinked())
        return logIn();
    QuestionWindow* question = AppInterface::UIManager->ShowQuestionWindow(
        "Warning",
        "Current game is not linked to email account, all progress will be lost if you log into another account.",
        logIn, {});
    // The answers can be named only on a window that was opened.
    if (!question)
        return;
    question->NameAnswers("Login", "Cancel");
    question->WarnOfYes();
}
}
