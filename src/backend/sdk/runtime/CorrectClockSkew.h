#pragma once

#include "backend/sdk/util/Time.h"

namespace Morvo
{
/// How far each server's clock is from the device's, learned from requests that were refused for their time.
/// An endpoint is an address; the way in which it is written doesn't matter.
struct CorrectClockSkew
{
    /// The manual correction of MorvoConfigs.
    static std::optional<Duration> GlobalClockCorrection();

    static Duration GetClockCorrectionForEndpoint(const std::string& endpoint);
    static void SetClockCorrectionForEndpoint(const std::string& endpoint, Duration correction);
    static Instant GetCorrectedUtcNowForEndpoint(const std::string& endpoint);
};
}
