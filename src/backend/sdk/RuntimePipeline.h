#pragma once

#include "backend/sdk/Failures.h"
#include "backend/sdk/RequestMetrics.h"
#include "backend/sdk/RetryPolicy.h"

#include <nlohmann/json_fwd.hpp>

/// What every answer of a service has.
struct MorvoWebServiceResponse
{
    std::string requestId;
    std::size_t contentLength = 0;
    int httpStatusCode = 0;
};

/// One operation on its way to a service and back, whatever its types are.
struct ServiceCall
{
    std::string_view operation;
    std::string_view path;
    bool isAsync;
    std::stop_token stop;

    MorvoWebServiceResponse& response;
    /// Throws the service's own failure for a refusal.
    std::function<void(const ErrorResponse&)> fail;

    std::string body = {};
    /// Takes the members of the response out of the answer's body.
    std::function<void(const nlohmann::ordered_json&)> read = {};
};

/// The road of every request: each step wraps the next one. Calls may run through it side by side.
class RuntimePipeline
{
public:
    explicit RuntimePipeline(const ClientConfig& config) : config(config), _retryPolicy(config) {}

    void Invoke(ServiceCall& call);

    const ClientConfig config;

private:
    HttpRequest Marshal(const ServiceCall& call) const;
    void SendWithRetries(ServiceCall& call, HttpRequest& request, RequestMetrics& metrics);
    void Attempt(ServiceCall& call, HttpRequest& request, RetryState& state, RequestMetrics& metrics) const;
    void Sign(HttpRequest& request) const;
    HttpResponse Send(HttpRequest request, std::stop_token stop) const;
    [[noreturn]] void Refuse(const ServiceCall& call, HttpResponse answer) const;
    void Unmarshal(ServiceCall& call, HttpResponse& answer) const;

    RetryPolicy _retryPolicy;
};
