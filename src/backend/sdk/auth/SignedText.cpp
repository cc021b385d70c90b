/*
 * Helps signers to keep tokens out of the metrics and to refuse a request that has no endpoint.
 */
#include "backend/sdk/auth/SignedText.h"

#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/runtime/WireHeaders.h"

#include <boost/algorithm/string/replace.hpp>

namespace Morvo
{
void RecordSignedText(RequestMetrics& metrics, Metric metric, std::string text, const DefaultRequest& request)
{
    // A token may stand in the signed text as it is, with its spaces compressed, or URL-encoded,
    // so each of these spellings is blanked. An empty one, as for a missing parameter, is passed
    // over.
    for (const std::string& token :
         {request.headers.Get(WireHeaders::securityToken), request.headers.Get(WireHeaders::token),
          request.parameters.Get("SecurityToken").value_or(""),
          request.parameters.Get("X-Mrv-Security-Token").value_or("")})
        for (const std::string& spelling : {token, CompressSpaces(token), UrlEncode(token, false)})
            if (!spelling.empty())
                boost::replace_all(text, spelling, "***");
    metrics.AddProperty(metric, std::move(text));
}

const Uri& EndpointToSign(const DefaultRequest& request)
{
    if (!request.endpoint)
        throw InvalidOperationException("A request can't be signed before it has an endpoint.");
    // The reference points into the request, and holds only as long as its endpoint does.
    return *request.endpoint;
}
}
