/*
 * Settles which GameConfig the game uses, publishes it in AppInterface, and copies its backend
 * values into MorvoConfigs. Steps that read AppInterface::Config need this one to have run before
 * them.
 */
#include "app/Game.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
/// Chooses the build's configuration and tells the backend who calls.
class ConfigStep : public ExecutionStep, public IStartupStep
{
public:
    bool useDevelopmentConfig = true;
    Ref<GameConfig> productionGameConfig;
    Ref<GameConfig> developmentGameConfig;

    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        // Either flag is enough for development: with useDevelopmentConfig off and isForDevelopers
        // on, it is still the development configuration.
        AppInterface::Config =
            useDevelopmentConfig || Game::isForDevelopers ? developmentGameConfig : productionGameConfig;
        const GameConfig& config = *AppInterface::Config;
        Morvo::MorvoConfigs::Change(
            [&](Morvo::MorvoConfigs& backend)
            {
                backend.appId = config.MorvoAppId;
                backend.serverVersion = config.MorvoServerVersion();
                // An empty domain leaves the backend's present one in place.
                if (!config.MorvoBaseDomain.empty())
                    backend.baseDomain = config.MorvoBaseDomain;
            });
    }

    DESCRIBE(ConfigStep, (ExecutionStep), (useDevelopmentConfig, productionGameConfig, developmentGameConfig))
};
REGISTER_TYPE(ConfigStep)
}
