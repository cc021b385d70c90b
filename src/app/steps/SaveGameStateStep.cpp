/*
 * Asks the persistence manager to save whenever the step queue runs this step for the background;
 * it takes no part in startup or resume.
 */
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
class SaveGameStateStep : public ExecutionStep, public IBackgroundStep
{
public:
    void BackgroundExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::PersistenceManager->DoSave();
    }

    DESCRIBE(SaveGameStateStep, (ExecutionStep), ())
};
REGISTER_TYPE(SaveGameStateStep)
}
