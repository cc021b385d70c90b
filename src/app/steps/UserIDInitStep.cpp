/*
 * Sets up the user ID service at startup and ties it to the identity kept on the device. What was
 * kept is restored and written back first; only then does the step listen for session changes, so
 * restoring doesn't set off Follow.
 */
#include "app/steps/KeptIdentity.h"
#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDServiceHandler.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"

namespace
{
/// Finds out who plays here, from what this device remembers.
class UserIDInitStep : public VitalStep
{
public:
    DESCRIBE(UserIDInitStep, (ExecutionStep), ())

private:
    void Work() override
    {
        const auto identity = std::make_shared<UserIDService>(std::make_unique<UserIDServiceHandler>());
        AppInterface::UserIDService = identity;
        if (AppInterface::Config->UseEmailAccounts && !AppInterface::Config->QSModuleVersion.empty())
            identity->InstallEmailHandler(std::make_unique<UserIDServiceHandler>());

        KeptIdentity kept(*identity);
        kept.Restore();
        kept.Keep();
        // Takes a plain reference: a captured shared_ptr would let the service's own event keep
        // the service alive.
        identity->OnUserIDSessionChanged.Add(this, [&identity = *identity]
                                             { Guarded("The identity can't be kept", [&] { Follow(identity); }); });
    }

    static void Follow(UserIDService& identity)
    {
        KeptIdentity kept(identity);
        // A session without a user ID drops the kept account; one with an ID is kept.
        identity.UserID(false) ? kept.Keep() : kept.ForgetAccount();
        if (identity.IsValidSession() && identity.IsAccountLinked())
            kept.NoteLoginByAddress();
    }
};
REGISTER_TYPE(UserIDInitStep)
}
