#pragma once

#include "ui/menus/DefaultMenu.h"

class Button;
class Label;
class TextField;

/// The one form for all that a player does with an e-mail address and a password.
class UserLoginMenu : public DefaultMenu
{
public:
    enum class MenuType
    {
        Login,
        Create,
        ResetPassword,
        ChangePassword
    };

    Ref<Label> titleLabel, messageLabel, loadingLabel, errorMessagingLabel;
    Ref<Label> password1PlaceholderText, password2PlaceholderText, submitButtonText;
    Ref<Button> closeButton, forgotPasswordButton, submitButton;
    Ref<TextField> emailInputField, password1InputField, password2InputField;

    Event<> OnSuccess;
    Event<> OnCancel;

    /// `useSystemMenu` says where the windows go that this one opens.
    void InitializeLogin(bool useSystemMenu);
    void InitializeCreateAccount();
    void InitializeResetPassword(bool useSystemMenu);
    void InitializeChangePassword(const std::string& email);
    /// A line above the fields, in English.
    void SetMessage(const std::string& text);
    void SetHideCloseButton(bool hide);

    void SubmitButtonPressed() { Run(Submit()); }
    void ForgotPasswordButtonPressed();
    void CloseMenu() override;
    bool HandleAndroidBackNavigation() override;

    DESCRIBE(UserLoginMenu, (DefaultMenu),
             (titleLabel, messageLabel, loadingLabel, errorMessagingLabel, password1PlaceholderText,
              password2PlaceholderText, submitButtonText, closeButton, forgotPasswordButton, submitButton,
              emailInputField, password1InputField, password2InputField, SubmitButtonPressed,
              ForgotPasswordButtonPressed))

private:
    void Initialize(MenuType type, bool enablePassword1, bool enablePassword2);
    /// Empty when nothing is wrong.
    std::string FirstMistake() const;
    bool ValidateFields();
    void ToggleEnableInput(bool enable);
    Routine Submit();
    Task<bool> Send() const;
    void Succeed();

    bool _useSystemMenu = false;
    MenuType _menuType = MenuType::Login;
};
