/*
 * Signs requests with version 4: headers are prepared, the body is hashed, the canonical text is
 * built, and a key derived from the secret signs its hash. The order matters, because headers
 * changed after the canonical copy is taken aren't covered. Signing starts by undoing what an
 * earlier signing left, so a retry can pass the same request again. The static helpers also serve
 * the signer for addresses, which shares the region lookup and the final computation.
 */
#include "backend/sdk/auth/Morvo4Signer.h"

#include "backend/sdk/auth/CanonicalRequest.h"
#include "backend/sdk/auth/SignedText.h"
#include "backend/sdk/credentials/regions/RegionFinder.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/CorrectClockSkew.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/streams/ChunkedUploadWrapperStream.h"

#include <openssl/crypto.h>

namespace Morvo
{
namespace
{
void AnnounceChunks(HttpHeaders& headers)
{
    if (headers.Contains(WireHeaders::contentLength))
    {
        const auto length = TryParseNumber<std::int64_t>(headers.Get(WireHeaders::contentLength));
        if (!length)
            throw FormatException("The request's Content-Length is no number.");
        // Keeps the plain length before Content-Length grows by the framing of the chunks.
        // CleanHeaders puts it back on the next signing; otherwise the framing would be added a
        // second time.
        headers.Set(Morvo4Signer::decodedLengthHeader, std::to_string(*length));
        headers.Set(WireHeaders::contentLength,
                    std::to_string(ChunkedUploadWrapperStream::ComputeChunkedContentLength(*length)));
    }
    // Such a request travels without its length, which therefore can't be signed.
    if (EqualsIgnoringCase(headers.Get(WireHeaders::transferEncoding), "chunked"))
        headers.Remove(WireHeaders::contentLength);
    // Extends an encoding that is already there, so "gzip" becomes "gzip, " plus the chunk mark.
    // The search keeps a second signing from adding the mark again, and a request without this
    // header gets none.
    if (const std::string encoding = headers.Get(WireHeaders::contentEncoding);
        headers.Contains(WireHeaders::contentEncoding) &&
        encoding.find(Morvo4Signer::morvoChunkedEncoding) == encoding.npos)
        headers.Set(WireHeaders::contentEncoding, encoding + ", " + Morvo4Signer::morvoChunkedEncoding);
}

// The first case that fits decides. Chunks come first because their hashes aren't known yet, so a
// fixed marker stands in for the body. A hash already in the headers counts only for direct
// callers of SetRequestBodyHash, as SignRequest has removed it by then.
std::string BodyHashOf(DefaultRequest& request)
{
    if (request.useChunkEncoding)
    {
        AnnounceChunks(request.headers);
        return Morvo4Signer::streamingBodySha256;
    }
    if (request.headers.Contains(Morvo4Signer::contentHashHeader))
        return request.headers.Get(Morvo4Signer::contentHashHeader);
    // A stream that yields no hash is sent as unsigned instead of failing.
    if (request.ContentStream())
        return request.ComputeContentStreamHash().value_or(Morvo4Signer::unsignedPayload);
    if (request.content)
        return Morvo4Signer::HexHash(*request.content);
    // Parameters outside the query form the body. Inside it, the query line covers them and the
    // body is empty.
    return Morvo4Signer::HexHash(request.useQueryString ? "" : GetParametersAsString(request.parameters));
}
}

void Morvo4Signer::Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
                        const std::string& accessKeyId, const std::string& secretAccessKey) const
{
    const Morvo4SigningResult result = SignRequest(request, clientConfig, metrics, accessKeyId, secretAccessKey);
    // Set after signing, since a signature can't cover the header that carries it.
    request.headers.Set("Authorization", result.ForAuthorizationHeader());
    // The same two conditions under which BodyHashOf has announced chunks; in other cases the
    // result, which includes the signing key, isn't kept with the request.
    if (request.useChunkEncoding && signPayload)
        request.morvo4SignerResult = std::make_shared<Morvo4SigningResult>(result);
}

Morvo4SigningResult Morvo4Signer::SignRequest(DefaultRequest& request, const ClientConfig& clientConfig,
                                              RequestMetrics& metrics, const std::string& accessKeyId,
                                              const std::string& secretAccessKey) const
{
    const Uri& endpoint = EndpointToSign(request);
    // Read once, corrected for this endpoint's clock, and used for the date header, the scope and
    // the signed text, which must agree.
    const Instant signedAt = CorrectClockSkew::GetCorrectedUtcNowForEndpoint(endpoint.AbsoluteUri());
    InitializeHeaders(request.headers, endpoint, signedAt);
    const std::string service = clientConfig.authenticationServiceName.empty()
                                    ? DetermineService(clientConfig.DetermineServiceURL())
                                    : clientConfig.authenticationServiceName;
    request.determinedSigningRegion = DetermineSigningRegion(clientConfig, service, request.alternateEndpoint, request);

    const std::string query = CanonicalizeQueryParameters(GetParametersToCanonicalize(request));
    // Comes before the headers are copied, because it sets the hash header and may rewrite the
    // length and encoding, all of which have to be signed as sent.
    const std::string bodyHash = SetRequestBodyHash(request, signPayload);
    const SignedHeaderMap headers = SortAndPruneHeaders(request.headers);
    const std::string canonical = CanonicalizeRequest(request, headers, query, bodyHash, service);
    RecordSignedText(metrics, Metric::CanonicalRequest, canonical, request);
    return ComputeSignature(accessKeyId, secretAccessKey, {signedAt, *request.determinedSigningRegion, service},
                            CanonicalizeHeaderNames(headers), canonical, &metrics);
}

void Morvo4Signer::CleanHeaders(HttpHeaders& headers)
{
    headers.Remove("Authorization");
    headers.Remove(contentHashHeader);
    // After a chunked signing of 1000 bytes, this turns Content-Length back into 1000. On a first
    // signing there is nothing to restore and the length stays.
    if (headers.Contains(decodedLengthHeader))
        headers.Set(WireHeaders::contentLength, headers.Get(decodedLengthHeader));
    headers.Remove(decodedLengthHeader);
}

void Morvo4Signer::InitializeHeaders(HttpHeaders& headers, const Uri& endpoint, Instant signedAt)
{
    CleanHeaders(headers);
    // A host that is already set wins over the endpoint's.
    if (!headers.Contains("host"))
        headers.Set("host", endpoint.Authority());
    headers.Set(dateHeader, FormatISO8601Basic(signedAt));
}

// Goes from the most specific source to the most general: the alternate endpoint, a region named
// by the request or else the client, the one in the service's address, then the configured
// endpoint. Gives an empty text if none of them helps. Names from the request, the client or the
// address are put in lower case.
std::string Morvo4Signer::DetermineSigningRegion(const ClientConfig& clientConfig, const std::string& serviceName,
                                                 const RegionEndpoint* alternateEndpoint, const DefaultRequest& request)
{
    const auto authRegionIn = [&](const RegionEndpoint& region)
    { return region.GetEndpointForService(serviceName, clientConfig.useDualstackEndpoint).authRegion; };
    if (alternateEndpoint)
        return authRegionIn(*alternateEndpoint).value_or(alternateEndpoint->systemName);
    if (const std::string named = request.authenticationRegion.value_or(clientConfig.authenticationRegion.value_or(""));
        !named.empty())
        return ToLower(named);
    if (const std::string url = clientConfig.serviceURL.value_or(""); !url.empty())
        if (const std::string found = DetermineRegion(url); !found.empty())
            return ToLower(found);
    const RegionEndpoint* region = clientConfig.GetRegionEndpoint();
    if (!region)
        return {};
    const std::string authRegion = authRegionIn(*region).value_or("");
    return authRegion.empty() ? RegionEndpoint::GetRegionEndpointOverride(*region).systemName : authRegion;
}

std::string Morvo4Signer::SetRequestBodyHash(DefaultRequest& request, bool signPayload)
{
    // Without signPayload, BodyHashOf doesn't run at all, so the headers aren't prepared for
    // chunks either.
    const std::string hash = signPayload ? BodyHashOf(request) : unsignedPayload;
    // The header and the last line of the canonical text must show the same hash, hence it is both
    // stored and returned.
    request.headers.Set(contentHashHeader, hash);
    return hash;
}

Morvo4SigningResult Morvo4Signer::ComputeSignature(const std::string& accessKeyId, const std::string& secretAccessKey,
                                                   const SigningScope& scope, const std::string& signedHeaders,
                                                   std::string_view canonicalRequest, RequestMetrics* metrics)
{
    // Four lines: algorithm, time, scope and the hash of the canonical request. The request's
    // details enter only through that hash, so a change in any signed header changes the
    // signature.
    const std::string stringToSign =
        fmt::format("{}\n{}\n{}\n{}", Morvo4SigningResult::morvo4AlgorithmTag, FormatISO8601Basic(scope.signedAt),
                    scope.Text(), HexHash(canonicalRequest));
    // The metrics may be null for callers that record nothing.
    if (metrics)
        metrics->AddProperty(Metric::StringToSign, stringToSign);
    const std::string key = ComposeSigningKey(secretAccessKey, scope.region, scope.Date(), scope.service);
    return {accessKeyId, scope.signedAt, signedHeaders, scope.Text(), key, SignBlob(key, stringToSign)};
}

std::string Morvo4Signer::ComposeSigningKey(const std::string& secretAccessKey, const std::string& region,
                                            const std::string& date, const std::string& service)
{
    // Wipes the copy of the secret when the scope ends, even through an exception. A plain fill
    // could be optimized away, as the memory is about to die. The object's const doesn't hold
    // inside its destructor, so the wipe compiles.
    struct WipedText
    {
        std::string text;
        ~WipedText() { OPENSSL_cleanse(text.data(), text.size()); }
    } const seed{scheme + secretAccessKey};
    // Each result is the key for the next step: date, region, service, terminator. The final key
    // is therefore good for one day, one region and one service.
    return SignBlob(SignBlob(SignBlob(SignBlob(seed.text, date), region), service), terminator);
}

// Returns raw bytes, as the chain of keys needs them, unlike the Base64 of ComputeHash. Mind the
// order: the key comes first here but second in HMACSignBinary.
std::string Morvo4Signer::SignBlob(std::string_view key, std::string_view data)
{
    return HMACSignBinary(data, key, SigningAlgorithm::HmacSHA256);
}

// The 32 bytes of SHA-256 become 64 hexadecimal digits, which fit into a header or a line of
// signed text.
std::string Morvo4Signer::HexHash(std::string_view data)
{
    return ToHex(ComputeSHA256Hash(data), true);
}
}
