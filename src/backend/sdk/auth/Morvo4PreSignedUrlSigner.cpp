/*
 * Computes a version 4 signature that travels in an address instead of a header. SignRequest adds
 * the signing parameters to a local list and signs them with the rest of the query; the caller
 * then appends the result to the address. The request itself keeps only the changes to its
 * headers.
 */
#include "backend/sdk/auth/Morvo4PreSignedUrlSigner.h"

#include "backend/sdk/auth/CanonicalRequest.h"
#include "backend/sdk/auth/SignedText.h"
#include "backend/sdk/runtime/CorrectClockSkew.h"

namespace Morvo
{
void Morvo4PreSignedUrlSigner::Sign(DefaultRequest&, const ClientConfig&, RequestMetrics&, const std::string&,
                                    const std::string&) const
{
    // The inherited Sign would write an Authorization header, which an address can't carry.
    throw InvalidOperationException(
        "PreSignedUrl signature computation is not supported by this method; use SignRequest instead.");
}

Morvo4SigningResult Morvo4PreSignedUrlSigner::SignRequest(DefaultRequest& request, const ClientConfig& clientConfig,
                                                          RequestMetrics& metrics, const std::string& accessKeyId,
                                                          const std::string& secretAccessKey,
                                                          const std::string& service,
                                                          const std::optional<std::string>& overrideSigningRegion)
{
    const Uri& endpoint = EndpointToSign(request);
    // Every header left after pruning gets signed, and whoever uses the address must send it with
    // the same value. These two would come from an earlier signing.
    request.headers.Remove("Authorization");
    request.headers.Remove(contentHashHeader);
    if (!request.headers.Contains("host"))
        request.headers.Set("host", endpoint.Authority());
    // One instant serves the scope and the date parameter, so they can't fall on different days
    // around midnight.
    const SigningScope scope{CorrectClockSkew::GetCorrectedUtcNowForEndpoint(endpoint.AbsoluteUri()),
                             overrideSigningRegion
                                 ? *overrideSigningRegion
                                 : DetermineSigningRegion(clientConfig, service, request.alternateEndpoint, request),
                             service};
    const SignedHeaderMap headers = SortAndPruneHeaders(request.headers);
    const std::string headerNames = CanonicalizeHeaderNames(headers);

    // Takes in the request's parameters only if useQueryString is set. The expiry must be among
    // them by now, or it stays outside the signature.
    QueryParameters parameters = GetParametersToCanonicalize(request);
    parameters.emplace_back("X-Mrv-Algorithm", Morvo4SigningResult::morvo4AlgorithmTag);
    parameters.emplace_back("X-Mrv-Credential", accessKeyId + "/" + scope.Text());
    parameters.emplace_back(dateHeader, FormatISO8601Basic(scope.signedAt));
    parameters.emplace_back("X-Mrv-SignedHeaders", headerNames);

    // The body isn't read: for "storage" it is declared unsigned, for other services it counts as
    // empty. The signature parameter is missing from the query, since it can't cover itself.
    const std::string canonical =
        CanonicalizeRequest(request, headers, CanonicalizeQueryParameters(parameters),
                            service == "storage" ? unsignedPayload : emptyBodySha256, service);
    RecordSignedText(metrics, Metric::CanonicalRequest, canonical, request);
    return ComputeSignature(accessKeyId, secretAccessKey, scope, headerNames, canonical, &metrics);
}
}
