/*
 * Keeps the player's ids in a small dictionary at the game state's path, with a mark, StateOf,
 * telling whose game lies there. The mark is the bare temporary id for a game that only this
 * device has, or the id with a suffix once the service knows it. A missing mark, or one with
 * another id, means that the state is elsewhere, and so does a login note, whatever the mark says.
 */
#include "app/steps/KeptIdentity.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/QSConfigs.h"

namespace
{
constexpr const char* login = "Login";  // there until the game of that login is clear
constexpr const char* known = "/known"; // behind whose state it is
}

KeptIdentity::KeptIdentity(UserIDService& identity)
    : _identity(identity), _kept(QSConfigs::DBFilePath.Value(), "identity")
{
}

void KeptIdentity::Keep()
{
    Keep("TemporaryID", _identity.TemporaryID());
    Keep("Account", _identity.Identity().ToText());
}

void KeptIdentity::Restore()
{
    const auto id = _kept.Get("TemporaryID");
    if (!id)
        return; // the game state is a new one and knows nobody
    // A missing or unreadable account leaves empty data, and the temporary id alone still finds
    // the game.
    UserIDData kept = UserIDData::FromText(_kept.Get("Account").value_or("")).value_or(UserIDData());
    kept.temporaryID = *id;
    _identity.RestoreIdentity(kept);
}

void KeptIdentity::ForgetAccount()
{
    _kept.Remove("Account");
}

bool KeptIdentity::IsStateElsewhere() const
{
    return QSConfigs::UseServer() && _identity.UserID(false) &&
           (_kept.Get(login) || (!IsKnownToService() && !IsKnownOnlyHere()));
}

/// Each change of the player brings a new temporary id.
void KeptIdentity::NoteThatStateIsHere()
{
    // Without this check a game known to the service would fall back to the bare id.
    if (!IsKnownToService())
        Keep("StateOf", _identity.TemporaryID());
}

void KeptIdentity::NoteLoginByAddress()
{
    Keep(login, "by address");
}

void KeptIdentity::ForgetLogin()
{
    _kept.Remove(login);
}

bool KeptIdentity::IsToBeChosen() const
{
    return IsStateElsewhere() && _kept.Get(login);
}

bool KeptIdentity::IsKnownToService() const
{
    // For id "7" only "7/known" matches; an absent mark equals nothing.
    return QSConfigs::UseServer() && _kept.Get("StateOf") == _identity.TemporaryID() + known;
}

void KeptIdentity::NoteThatServiceKnowsAll()
{
    Keep("StateOf", _identity.TemporaryID() + known);
}

void KeptIdentity::NoteThatServiceMissesSome()
{
    if (IsKnownToService())
        Keep("StateOf", _identity.TemporaryID());
}

bool KeptIdentity::IsKnownOnlyHere() const
{
    return _kept.Get("StateOf") == _identity.TemporaryID();
}

void KeptIdentity::NoteThatStateIsIncomplete()
{
    _kept.Remove("StateOf");
}

void KeptIdentity::Keep(const std::string& key, const std::string& value)
{
    if (_kept.Get(key) != value)
        _kept.Set(key, value);
}
