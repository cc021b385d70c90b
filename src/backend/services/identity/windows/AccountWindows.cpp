#include "backend/services/identity/windows/UserLoginMenu.h"
#include "ui/menus/UIManager.h"

namespace
{
UserLoginMenu* OpenForm(UIManager& ui, bool useSystemMenu, const std::function<void(UserLoginMenu&)>& prepare)
{
    auto* form = ui.CreateAndAddMenuFromResource<UserLoginMenu>("UserLoginMenu", useSystemMenu);
    if (form)
        prepare(*form);
    return form;
}
}

DefaultMenu* UIManager::ShowUserAccountMenu()
{
    return Open("UserAccountMenu", Sound::None);
}

UserLoginMenu* UIManager::ShowLoginMenu(bool useSystemMenu)
{
    return OpenForm(*this, useSystemMenu, [&](UserLoginMenu& form) { form.InitializeLogin(useSystemMenu); });
}

UserLoginMenu* UIManager::ShowResetPasswordMenu(bool useSystemMenu)
{
    return OpenForm(*this, useSystemMenu, [&](UserLoginMenu& form) { form.InitializeResetPassword(useSystemMenu); });
}

UserLoginMenu* UIManager::ShowCreateAccountMenu()
{
    return OpenForm(*this, false, &UserLoginMenu::InitializeCreateAccount);
}

UserLoginMenu* UIManager::ShowChangePasswordMenu(const std::string& email)
{
    return OpenForm(*this, false, [&](UserLoginMenu& form) { form.InitializeChangePassword(email); });
}
