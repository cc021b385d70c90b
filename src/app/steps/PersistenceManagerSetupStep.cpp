/*
 * Creates the persistence manager, loads or creates its data and opens the levels, in that order,
 * as the work that VitalStep carries out for its subclasses.
 */
#include "app/steps/VitalStep.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"

namespace
{
class PersistenceManagerSetupStep : public VitalStep
{
public:
    DESCRIBE(PersistenceManagerSetupStep, (ExecutionStep), ())

private:
    void Work() override
    {
        AppInterface::PersistenceManager = AppInterface::FindAndInitializeManager<PersistenceManager>();
        AppInterface::PersistenceManager->LoadOrCreateDataIfNecessary();
        AppInterface::PersistenceManager->OpenAllLevels();
    }
};
REGISTER_TYPE(PersistenceManagerSetupStep)
}
