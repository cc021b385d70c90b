#pragma once

#include "backend/sdk/HttpMessage.h"
#include "engine/core/DateTime.h"

#include <optional>

enum class ResponseLoggingOption
{
    Never,
    OnError,
    Always
};

/// The backend settings of the whole process. Any thread reads them as a copy taken at one moment, so that the user id
/// of one login never goes with the token of another. A client keeps the identity that it was made with.
struct MorvoConfigs
{
    std::optional<std::string> appId;
    std::optional<std::string> serverVersion;
    /// The service's whole address. When it is missing, the server version and the domain make it up.
    std::optional<std::string> serviceURL;
    /// Nobody can own a name under ".invalid": a build that names no domain reaches nobody.
    std::string baseDomain = ".invalid";

    std::string userId;
    std::string authToken;

    /// Sent with every request while it isn't empty, also by clients that exist already.
    std::string labelConfig;

    /// Hears of every failed call of the clients that are made from now on. False swallows the failure.
    std::function<bool(const std::exception&)> onException;

    bool correctForClockSkew = true;
    std::optional<TimeSpan> manualClockCorrection;

    ResponseLoggingOption responseLogging = ResponseLoggingOption::Never;
    int logResponsesSizeLimit = 1024;
    bool logMetrics = false;

    HttpProxy proxy;
    /// What new clients send with; tests put answers of their own here.
    HttpTransport transport = SendOverNetwork;

    /// Whether there is a service to reach at all. Without one the game stays offline.
    bool HasService() const { return !serviceURL.value_or("").empty() || !baseDomain.ends_with(".invalid"); }

    static MorvoConfigs Current();
    static void Change(const std::function<void(MorvoConfigs&)>& change);
};
