#pragma once

#include "engine/core/Described.h"

#include <cstdint>
#include <string>
#include <vector>

/// What outside services know the game by. It stands in "keys.json" in the data folder, never in the repository, and
/// is never logged.
struct ServiceKeys
{
    std::string crashReportApiKey;
    std::string attributionAppToken;
    std::vector<std::int64_t> attributionAppSecret; // its id and four numbers
    std::string videoAppKey;

    /// All are empty without the file, or when it can't be understood.
    static ServiceKeys Read();

    DESCRIBE(ServiceKeys, (), (crashReportApiKey, attributionAppToken, attributionAppSecret, videoAppKey))
};
