/*
 * Joins the settings kept with the step to the keys read at run time and starts the attribution
 * service with both. Without a service in the scene, or with either key empty, it does nothing.
 */
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/config/ServiceKeys.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/attribution/IAttributionService.h"

namespace
{
/// Starts the attribution service, if there are keys for it.
class AttributionSetupStep : public ExecutionStep, public IStartupStep
{
public:
    AttributionConfig attributionConfig;

    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        const ServiceKeys keys = ServiceKeys::Read();
        IAttributionService* service = Scene::FindFirst<IAttributionService>();
        if (!service || keys.attributionAppToken.empty() || keys.attributionAppSecret.empty())
            return;
        // A copy, so that the described field keeps its own values and the keys don't end up in
        // it.
        AttributionConfig config = attributionConfig;
        config.isProduction = AppInterface::Config->IsProduction();
        config.appToken = keys.attributionAppToken;
        config.appSecret = keys.attributionAppSecret;
        service->Start(config);
    }

    DESCRIBE(AttributionSetupStep, (ExecutionStep), (attributionConfig))
};
REGISTER_TYPE(AttributionSetupStep)
}
