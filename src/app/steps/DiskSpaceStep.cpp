/*
 * Compares the free space on the disk of the data folder with a limit. Below it, an analytics
 * event is logged and an alert shown, and the step ends without waiting for an answer.
 */
#include "engine/core/Files.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Warns a player whose disk is nearly full. The game starts all the same.
class DiskSpaceStep : public ExecutionStep, public IStartupStep
{
public:
    // The limit itself is still enough: with 1000, a disk with 1000 megabytes free gives no
    // warning and one with 999 does.
    int MinDiskSpaceInMB = 1000;

    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        const std::int64_t free = Files::FreeMegabytes(Files::DataFolder());
        if (free >= MinDiskSpaceInMB)
            return;
        AnalyticsEventService::LogCustomEvent("low_disk_space_warning", {{"disk_space", free}});
        AppInterface::UIManager->ShowAlertWindow("Not enough Disk Space!",
                                                 "Please make sure you have enough space before continuing", {}, true);
    }

    DESCRIBE(DiskSpaceStep, (ExecutionStep), (MinDiskSpaceInMB))
};
REGISTER_TYPE(DiskSpaceStep)
}
