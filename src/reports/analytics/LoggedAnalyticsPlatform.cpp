/*
 * Writes the events of the analytics platform to the log, so the connection check and the event
 * logger can run without an outside service.
 */
#include "engine/core/Types.h"
#include "engine/scene/Component.h"
#include "reports/analytics/IAnalyticsPlatform.h"

namespace
{
/// Stands in for an analytics platform: its events are lines in the log.
class LoggedAnalyticsPlatform : public Component, public IAnalyticsPlatform
{
public:
    // The answer is ready at once and is the one status that allows use.
    Task<std::string> CheckAndFixDependencies() override { return Task<std::string>::Done(available); }
    void EnableCollection() override { _isCollecting = true; }
    void SetUserId(const std::string& id) override { Log::Info("Analytics platform: the player is {}", id); }
    void LogEvent(const std::string& name, const Parameters& parameters) override
    {
        // Events that arrive before EnableCollection are dropped, not kept.
        if (!_isCollecting)
            return;
        std::string line = name;
        // The visitor formats whichever type the variant holds, so a level of 3 is added as "
        // level=3".
        for (const Parameter& parameter : parameters)
            std::visit([&](const auto& value) { line += fmt::format(" {}={}", parameter.name, value); },
                       parameter.value);
        Log::Info("Analytics platform: {}", line);
    }

    DESCRIBE(LoggedAnalyticsPlatform, (Component), ())

private:
    bool _isCollecting = false;
};
REGISTER_TYPE(LoggedAnalyticsPlatform)
}
