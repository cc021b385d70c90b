#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDServiceHandler.h"
#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "frame/AppInterface.h"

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

        // The whole game state is found by the temporary id, so it keeps that itself: one small file may get lost.
        PersistentDictionary kept(QSConfigs::DBFilePath.Value(), "identity");
        const auto id = kept.Get("TemporaryID");
        if (id)
            identity->RestoreTemporaryID(*id);
        if (id != identity->TemporaryID())
            kept.Set("TemporaryID", identity->TemporaryID());
    }
};
REGISTER_TYPE(UserIDInitStep)
