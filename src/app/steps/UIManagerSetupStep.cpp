/*
 * Finds and initializes the UI manager at startup, then connects both of its menu stacks to the
 * crash breadcrumbs and the normal one to the performance logger.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/analytics/PerformanceLogger.h"
#include "reports/crashes/WindowBreadcrumbs.h"
#include "ui/menus/UIManager.h"

namespace
{
class UIManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager = AppInterface::FindAndInitializeManager<UIManager>();
        UIManager& ui = *AppInterface::UIManager;
        LeaveBreadcrumbsOf(*ui.SystemStack());
        LeaveBreadcrumbsOf(*ui.NormalStack());
        // The logger is optional: it is set only if its own step ran earlier.
        if (AppInterface::PerformanceLogger)
            AppInterface::PerformanceLogger->SetMenuManager(ui.NormalStack());
    }

    DESCRIBE(UIManagerSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(UIManagerSetupStep)
}
