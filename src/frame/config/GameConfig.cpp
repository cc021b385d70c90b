/*
 * Derives the server version from the configuration.
 */
#include "frame/config/GameConfig.h"

#include "engine/core/Types.h"

REGISTER_TYPE(GameConfig)

std::string GameConfig::MorvoServerVersion() const
{
    std::string version = MorvoCustomServerVersion;
    if (version.empty())
    {
        version = MorvoAppId + FENWOBLE_VERSION; // the servers are named so, without a separator
        // Starts after the id, whose own dots stay: "a.b" with version "1.2.3" gives "a.b1-2-3",
        // then ".prod" or ".test".
        std::replace(version.begin() + std::ptrdiff_t(MorvoAppId.size()), version.end(), '.', '-');
    }
    return version + (MorvoUseProductionServer ? ".prod" : ".test");
}
