#pragma once

#include "backend/services/state/PersistentDictionary.h"

class UserIDService;

/// What the game state remembers of whose it is.
class KeptIdentity
{
public:
    explicit KeptIdentity(UserIDService& identity);

    /// The whole game state is found by the temporary id, so it keeps that itself: one small file may get lost.
    void KeepTemporaryID();
    void RestoreTemporaryID();

    /// The account was played somewhere else, and its models have not come here since it logged in.
    bool IsStateElsewhere() const;
    void NoteThatStateIsHere();

private:
    void Keep(const std::string& key);

    UserIDService& _identity;
    PersistentDictionary _kept;
};
