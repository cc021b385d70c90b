/*
 * Identifies the caller by copying three settings of the client into headers; nothing is computed
 * from the request.
 */
#include "backend/sdk/auth/MorvoSigner.h"

#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/runtime/WireHeaders.h"

namespace Morvo
{
void MorvoSigner::Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics&, const std::string&,
                       const std::string&) const
{
    // Without an appId the header is set to an empty string.
    request.headers.Set(WireHeaders::application, clientConfig.appId.value_or(""));
    request.headers.Set(WireHeaders::userId, clientConfig.userId);
    request.headers.Set(WireHeaders::token, clientConfig.authToken);
}
}
