/*
 * Raises the loading priority as soon as the step is created and lowers it when its turn in the
 * queue comes, so its place there decides how long loading goes first.
 */
#include "engine/core/Types.h"
#include "engine/platform/FramePace.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
/// Loading comes before everything else until the start has got here.
class FinalizeStep : public ExecutionStep, public IStartupStep
{
public:
    static void Init() { FramePace::loadingPriority = FramePace::LoadingPriority::High; }

    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        FramePace::loadingPriority = FramePace::LoadingPriority::Normal;
    }

    DESCRIBE(FinalizeStep, (ExecutionStep), ())

private:
    void OnCreated() override { Init(); }
};
REGISTER_TYPE(FinalizeStep)
}
