/*
 * Creates the localization manager, publishes it in AppInterface and routes the translation of
 * table texts through it. The step is complete when the manager calls itself initialized.
 */
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "params/ParameterLocalizationHandler.h"
#include "ui/binding/StringExtensions.h"
#include "ui/binding/ZimbrelLocalizationManager.h"

namespace
{
/// From here on the game speaks the player's language, the tables too.
class LocalizationStep : public ExecutionStep, public IStartupStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return AppInterface::LocalizationManager->Initialized(); }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        const auto manager = ZimbrelLocalizationManager::Create();
        manager->Initialize();
        AppInterface::LocalizationManager = manager;
        // The tables know only this delegate, so they need no tie to the user interface that looks
        // the key up.
        ParameterLocalizationHandler::GlobalTranslateStringDelegate = [](const std::string& key)
        { return StringExtensions::GetLocalizedString(key); };
    }

    DESCRIBE(LocalizationStep, (ExecutionStep), ())
};
REGISTER_TYPE(LocalizationStep)
}
