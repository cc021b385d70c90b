#include "app/steps/KeptIdentity.h"
#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDServiceHandler.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"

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
        if (AppInterface::Config->UseEmailAccounts)
            identity->InstallEmailHandler(std::make_unique<UserIDServiceHandler>());

        KeptIdentity kept(*identity);
        kept.RestoreTemporaryID();
        kept.KeepTemporaryID();
        identity->OnUserIDSessionChanged.Add(this,
                                             [&identity = *identity]
                                             {
                                                 if (identity.IsValidSession())
                                                     Guarded("The temporary id can't be kept",
                                                             [&] { KeptIdentity(identity).KeepTemporaryID(); });
                                             });
    }
};
REGISTER_TYPE(UserIDInitStep)
