/*
 * Opens the account menu and the forms that go with it. Login, password reset, account creation
 * and password change share one UserLoginMenu resource, and a callback prepares the new form for
 * its purpose before the caller gets it.
 */
#include "backend/services/identity/windows/AccountWindows.h"

#include "backend/services/identity/windows/UserLoginMenu.h"
#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

namespace
{
UserLoginMenu* OpenForm(bool useSystemMenu, const std::function<void(UserLoginMenu&)>& prepare)
{
    auto* form = AppInterface::UIManager->CreateAndAddMenuFromResource<UserLoginMenu>("UserLoginMenu", useSystemMenu);
    // Without a form the preparation is skipped and null goes back to the caller, who must test
    // for it. The callback runs before this function returns, so callers may capture their
    // arguments by reference.
    if (form)
        prepare(*form);
    return form;
}
}

DefaultMenu* ShowUserAccountMenu()
{
    return AppInterface::UIManager->Open("UserAccountMenu", UIManager::Sound::None);
}

UserLoginMenu* ShowLoginMenu(bool useSystemMenu)
{
    return OpenForm(useSystemMenu, [&](UserLoginMenu& form) { form.InitializeLogin(useSystemMenu); });
}

UserLoginMenu* ShowResetPasswordMenu(bool useSystemMenu)
{
    return OpenForm(useSystemMenu, [&](UserLoginMenu& form) { form.InitializeResetPassword(useSystemMenu); });
}

UserLoginMenu* ShowCreateAccountMenu()
{
    return OpenForm(false, &UserLoginMenu::InitializeCreateAccount);
}

UserLoginMenu* ShowChangePasswordMenu(const std::string& email)
{
    return OpenForm(false, [&](UserLoginMenu& form) { form.InitializeChangePassword(email); });
}
