#include "app/steps/KeptIdentity.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/QSConfigs.h"

KeptIdentity::KeptIdentity(UserIDService& identity)
    : _identity(identity), _kept(QSConfigs::DBFilePath.Value(), "identity")
{
}

void KeptIdentity::KeepTemporaryID()
{
    Keep("TemporaryID");
}

void KeptIdentity::RestoreTemporaryID()
{
    if (const auto id = _kept.Get("TemporaryID"))
        _identity.RestoreTemporaryID(*id);
}

bool KeptIdentity::IsStateElsewhere() const
{
    return QSConfigs::UseServer() && _identity.IsAccountLinked() && _kept.Get("StateOf") != _identity.TemporaryID();
}

void KeptIdentity::NoteThatStateIsHere()
{
    Keep("StateOf");
}

/// Each change of the player brings a new temporary id.
void KeptIdentity::Keep(const std::string& key)
{
    if (_kept.Get(key) != _identity.TemporaryID())
        _kept.Set(key, _identity.TemporaryID());
}
