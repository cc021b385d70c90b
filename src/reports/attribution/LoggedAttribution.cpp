#include "engine/core/Types.h"
#include "engine/scene/Component.h"
#include "reports/attribution/IAttributionService.h"

REGISTER_TYPE(AttributionConfig)

namespace
{
/// Stands in for an attribution service: it says in the log that it was started. A desktop has no advertising id.
class LoggedAttribution : public Component, public IAttributionService
{
public:
    void Start(const AttributionConfig& config) override
    {
        Log::Info("Attribution: started in {} with {}", config.isProduction ? "production" : "a sandbox",
                  ToJson(config).dump());
    }
    void GetAdvertisingId(std::function<void(const std::string&)> answer) override { answer({}); }

    DESCRIBE(LoggedAttribution, (Component), ())
};
REGISTER_TYPE(LoggedAttribution)
}
