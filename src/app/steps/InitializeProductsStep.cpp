#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "store/purchases/GormIAPManager.h"

namespace
{
/// Asks the store for its prices. The start doesn't wait for them.
class InitializeProductsStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::GormIAPManager->InitializeZimbrelPurchasing([] { return AppInterface::DataManager.Get().get(); });
    }

    DESCRIBE(InitializeProductsStep, (ExecutionStep), ())
};
REGISTER_TYPE(InitializeProductsStep)
}
