#pragma once

class UserIDService;

/// What developers can do with the account.
class UserIDServiceExtensions
{
public:
    /// Forgets the account and ends the game. The next start makes a new one.
    static void GormDeleteLocalIdentifiers(UserIDService& service);

    /// Ends the session; the next start logs in to the same account again.
    static void Logout(UserIDService& service);
};
