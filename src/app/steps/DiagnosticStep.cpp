#include "engine/content/Content.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
/// Whoever tests the game sees what goes wrong in it.
class DiagnosticStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        if (!AppInterface::Config->IsProduction())
            Instantiate(Content::Template("UI/Diagnostic"), &Object()); // it stays when the player travels
    }

    DESCRIBE(DiagnosticStep, (ExecutionStep), ())
};
REGISTER_TYPE(DiagnosticStep)
}
