#include "backend/services/identity/windows/UserLoginMenu.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/UserIDUtil.h"
#include "backend/services/identity/windows/AccountWindows.h"
#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "frame/AppInterface.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(UserLoginMenu)

namespace
{
struct FormWords
{
    const char *title, *submit, *successTitle, *success, *failure;
};

FormWords WordsOf(UserLoginMenu::MenuType type)
{
    using enum UserLoginMenu::MenuType;
    switch (type)
    {
    case Login:
        return {"Login", "Login", "Login", "Login success.", "Unable to login to account.  Please try again."};
    case Create:
        return {"Create Account", "Create", "Create Account", "Please check your email to finish account creation.",
                "Unable to link account.  Please try again."};
    case ResetPassword:
        return {"Forgot Password", "Submit", "Password Reset",
                "Please check your email for password resetting instructions.",
                "Unable to reset password.  Please try again."};
    case ChangePassword:
        return {"Change Password", "Change", "Password Change", "Your password was successfully changed.",
                "Unable to change password.  Please try again."};
    }
    throw std::logic_error(fmt::format("Unknown enum value {}", int(type)));
}

/// A label without a text leaves its room to the others.
void Say(Label* label, const std::string& english)
{
    label->SetText(english.empty() ? "" : StringExtensions::GetLocalizedString(english));
    Show(label, !english.empty());
}
}

void UserLoginMenu::Initialize(MenuType type, bool enablePassword1, bool enablePassword2)
{
    _menuType = type;
    Say(titleLabel, WordsOf(type).title);
    Say(submitButtonText, WordsOf(type).submit);
    Say(password1PlaceholderText, type == MenuType::ChangePassword ? "Current Password" : "Password");
    Say(password2PlaceholderText, type == MenuType::ChangePassword ? "New Password" : "Repeat Password");
    for (const Label* label : {messageLabel, errorMessagingLabel, loadingLabel})
        Show(label, false);
    Show(forgotPasswordButton, type == MenuType::Login);
    Show(password1InputField, enablePassword1);
    Show(password2InputField, enablePassword2);
    ToggleEnableInput(true);
}

void UserLoginMenu::InitializeLogin(bool useSystemMenu)
{
    Initialize(MenuType::Login, true, false);
    _useSystemMenu = useSystemMenu;
}

void UserLoginMenu::InitializeCreateAccount()
{
    Initialize(MenuType::Create, true, true);
}

void UserLoginMenu::InitializeResetPassword(bool useSystemMenu)
{
    Initialize(MenuType::ResetPassword, false, false);
    _useSystemMenu = useSystemMenu;
}

void UserLoginMenu::InitializeChangePassword(const std::string& email)
{
    Initialize(MenuType::ChangePassword, true, true);
    emailInputField->SetText(email);
    emailInputField->label->SetStyle("Quiet");
}

void UserLoginMenu::SetMessage(const std::string& text)
{
    Say(messageLabel, text);
}

void UserLoginMenu::SetHideCloseButton(bool hide)
{
    Show(closeButton, !hide);
}

std::string UserLoginMenu::FirstMistake() const
{
    constexpr int shortestPassword = 8;
    if (!UserIDUtil::IsValidEmail(emailInputField->text))
        return "Invalid Email";
    for (const TextField* password : {password1InputField, password2InputField})
        if (password->Object().IsActive() && password->Length() < shortestPassword)
            return "Password must be at least 8 characters.";
    if (_menuType == MenuType::Create && password1InputField->text != password2InputField->text)
        return "Passwords do not match.";
    return {};
}

bool UserLoginMenu::ValidateFields()
{
    const std::string mistake = FirstMistake();
    Say(errorMessagingLabel, mistake);
    return mistake.empty();
}

void UserLoginMenu::ToggleEnableInput(bool enable)
{
    emailInputField->interactable = enable && _menuType != MenuType::ChangePassword;
    password1InputField->interactable = password2InputField->interactable = enable;
    closeButton->interactable = forgotPasswordButton->interactable = submitButton->interactable = enable;
}

Routine UserLoginMenu::Submit()
{
    if (!submitButton->interactable || !ValidateFields())
        co_return;
    ToggleEnableInput(false);
    Show(loadingLabel, true);
    const bool isDone = co_await Send();
    Show(loadingLabel, false);
    if (isDone)
        co_return Succeed();
    Say(errorMessagingLabel, WordsOf(_menuType).failure);
    ToggleEnableInput(true);
}

Task<bool> UserLoginMenu::Send() const
{
    UserIDService& account = *AppInterface::UserIDService.Get();
    const std::string &email = emailInputField->text, &password = password1InputField->text;
    if (_menuType == MenuType::Create)
        return account.LinkEmailAsync(email, password);
    if (_menuType == MenuType::ResetPassword)
        return account.ResetPasswordAsync(email);
    if (_menuType == MenuType::ChangePassword)
        return account.ChangePasswordAsync(email, password, password2InputField->text);
    return account.EmailLoginAsync(email, password);
}

void UserLoginMenu::Succeed()
{
    const FormWords words = WordsOf(_menuType);
    MenuManager()->RemoveMenu(this, true);
    AppInterface::UIManager->ShowAlertWindow(words.successTitle, words.success, {}, _useSystemMenu);
    OnSuccess.Raise();
}

void UserLoginMenu::ForgotPasswordButtonPressed()
{
    ShowResetPasswordMenu(_useSystemMenu);
}

/// While the request is under way its answer is awaited here.
bool UserLoginMenu::HandleAndroidBackNavigation()
{
    return !submitButton->interactable || DefaultMenu::HandleAndroidBackNavigation();
}

void UserLoginMenu::CloseMenu()
{
    if (!MenuManager())
        return;
    DefaultMenu::CloseMenu();
    OnCancel.Raise();
}
