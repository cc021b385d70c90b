/*
 * Passes the start of the game, its way into the background and its return on to GormRewardedAds,
 * one static call for each, so the step itself holds no state and needs no order beyond that of
 * the queue.
 */
#include "frame/startup/ExecutionStep.h"
#include "store/ads/GormRewardedAds.h"

namespace
{
/// Starts the video service, and tells it when the player leaves and returns.
class AdMediationSetupStep : public ExecutionStep, public IStartupStep, public IBackgroundStep, public IForegroundStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { GormRewardedAds::InitializeAds(); }
    void BackgroundExecution(ExecutionStepQueue&, const StepMetadata&) override { GormRewardedAds::EnterBackground(); }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override { GormRewardedAds::ResumeFromBackground(); }

    DESCRIBE(AdMediationSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(AdMediationSetupStep)
}
