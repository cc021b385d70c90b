#pragma once

#include "engine/core/Described.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct AttributionConfig
{
    std::string logLevel = "Info";
    bool sendInBackground = false;
    bool eventBuffering = false;
    bool launchDeferredDeeplink = true;

    // Filled in at the start, never authored.
    bool isProduction = false; // or else a sandbox
    std::string appToken;
    std::vector<std::int64_t> appSecret;

    DESCRIBE(AttributionConfig, (), (logLevel, sendInBackground, eventBuffering, launchDeferredDeeplink))
};

/// Whoever finds out which advertisement has brought a player.
class IAttributionService
{
public:
    virtual ~IAttributionService() = default;

    virtual void Start(const AttributionConfig& config) = 0;
    /// Answers on the main thread, now or later, started or not. Empty when the device has none.
    virtual void GetAdvertisingId(std::function<void(const std::string&)> answer) = 0;
};
