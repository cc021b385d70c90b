#pragma once

#include <string>

class DefaultMenu;
class UserLoginMenu;

// How the forms of an account open.
DefaultMenu* ShowUserAccountMenu();
UserLoginMenu* ShowLoginMenu(bool useSystemMenu);
UserLoginMenu* ShowResetPasswordMenu(bool useSystemMenu);
UserLoginMenu* ShowCreateAccountMenu();
UserLoginMenu* ShowChangePasswordMenu(const std::string& email);
