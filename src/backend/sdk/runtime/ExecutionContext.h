#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/InvokeOptions.h"
#include "backend/sdk/runtime/MorvoWebServiceResponse.h"
#include "backend/sdk/runtime/RequestMetrics.h"
#include "backend/sdk/runtime/WebResponseData.h"
#include "backend/sdk/runtime/retry/CapacityManager.h"

namespace Morvo
{
/// All that belongs to one call. The handlers keep nothing of it themselves.
struct ExecutionContext
{
    const MorvoServiceClient& client;
    const ClientConfig& clientConfig;
    const MorvoWebServiceRequest& originalRequest;
    const InvokeOptions& options;
    const std::stop_token cancellationToken;
    const bool isAsync;
    const bool csmEnabled;
    RequestMetrics metrics;

    /// From the marshaller on.
    std::optional<DefaultRequest> request = {};
    std::optional<ImmutableCredentials> immutableCredentials = {};
    bool isSigned = false;

    int retries = 0;
    /// What the call last took from the shared budget, given back when it succeeds.
    CapacityType lastCapacityType = CapacityType::Increment;
    bool isLastExceptionRetryable = false;
    int endpointDiscoveryRetries = 0;
    /// The request's own, while a discovered one stands in its place.
    std::optional<Uri> regularEndpoint = {};

    /// Of the latest attempt, also when it is a refusal; none when no answer came.
    std::shared_ptr<WebResponseData> httpResponse = nullptr;
    std::shared_ptr<MorvoWebServiceResponse> response = nullptr;
};
}
