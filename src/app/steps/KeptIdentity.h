#pragma once

#include "backend/services/state/PersistentDictionary.h"

class UserIDService;

/// What the game state remembers of whose it is.
class KeptIdentity
{
public:
    explicit KeptIdentity(UserIDService& identity);

    /// The whole game state is found by the player's ids, so it keeps them itself, with what the account can be logged
    /// in to by: one small file may get lost.
    void Keep();
    void Restore();
    /// The next start makes a new account.
    void ForgetAccount();

    /// There is an account, and its models have not come here: it was played somewhere else, or the game state is lost.
    bool IsStateElsewhere() const;
    void NoteThatStateIsHere();
    void NoteThatStateIsIncomplete();

    /// Whoever has logged in by address may have played elsewhere, and has to choose the game that goes on.
    void NoteLoginByAddress();
    void ForgetLogin();
    bool IsToBeChosen() const;

    /// Whether the service could give the whole game back. It can't when a part of it was played without one.
    bool IsKnownToService() const;
    void NoteThatServiceKnowsAll();
    void NoteThatServiceMissesSome();
    bool IsKnownOnlyHere() const;

private:
    void Keep(const std::string& key, const std::string& value);

    UserIDService& _identity;
    PersistentDictionary _kept;
};
