/*
 * Reports itself unfinished until the terms of service are accepted, at startup and on resume
 * alike. Execution only opens the menu; completion is read from the persistence manager, so the
 * step ends once the acceptance is recorded there.
 */
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Nobody plays before having accepted the terms. Whoever hasn't is asked again on every return.
class TermsOfServiceStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return HasAccepted(); }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Ask(); }

    bool ResumeIsAsyncExecution() const override { return true; }
    bool ResumeIsAsyncExecutionCompleted() const override { return HasAccepted(); }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override { Ask(); }

    DESCRIBE(TermsOfServiceStep, (ExecutionStep), ())

private:
    static bool HasAccepted() { return AppInterface::PersistenceManager->HasAcceptedTermsOfService(); }
    static void Ask()
    {
        // Whoever has already accepted sees no menu, and the step counts as complete at once.
        if (!HasAccepted())
            AppInterface::UIManager->ShowTermsOfServiceMenu();
    }
};
REGISTER_TYPE(TermsOfServiceStep)
}
