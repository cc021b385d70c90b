/*
 * Puts the item message on the loading screen, then has the item factory make sure of its prefab
 * map, within one call and with no routine to wait for.
 */
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "items/model/ItemFactory.h"
#include "ui/menus/UIManager.h"

namespace
{
class LoadItemsStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager->UpdateLoadingScreen("Loading items...");
        ItemFactory::EnsurePrefabMapExists(false);
    }

    DESCRIBE(LoadItemsStep, (ExecutionStep), ())
};
REGISTER_TYPE(LoadItemsStep)
}
