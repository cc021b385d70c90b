#pragma once

#include "engine/core/DateTime.h"

#include <optional>
#include <string>

class MorvoServiceException;

/// How far each server's clock is from the device's, learned from requests that were refused for their time.
class CorrectClockSkew
{
public:
    static TimeSpan GetClockCorrectionForEndpoint(const std::string& endpoint);
    static DateTime GetCorrectedUtcNowForEndpoint(const std::string& endpoint);

    /// Whether a request failed only because the clocks differ. Then the difference is known from now on.
    static bool Learn(const std::string& endpoint, const MorvoServiceException& failure, const std::string& dateHeader);
};
