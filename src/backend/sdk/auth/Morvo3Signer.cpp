/*
 * Signs a request in the older manner, unless the selection calls for version 4. There are two
 * forms: one signs just a date and a nonce, the other the method, path, parameters, chosen headers
 * and body. Both leave the signature in the same header, together with the key's id and the names
 * of the signed headers. Signing replaces the headers of an earlier attempt, so a request can be
 * signed again.
 */
#include "backend/sdk/auth/Morvo3Signer.h"

#include "backend/sdk/auth/CanonicalRequest.h"
#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/auth/SignedText.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/log/LoggableBody.h"

namespace Morvo
{
namespace
{
constexpr char version3Header[] = "X-Mrvn-Authorization";

// Joins the endpoint's path and the resource with one slash: "/v1" and "/items" give "/v1/items",
// while "/" and an empty resource give "/". The endpoint must be set. From marshaller version 2
// on, the path's placeholders are resolved from pathResources; before that, the finished path is
// encoded.
std::string Version3Path(const DefaultRequest& request)
{
    const std::string& base = request.endpoint->absolutePath;
    const std::string resource = request.resourcePath.substr(request.resourcePath.starts_with('/'));
    const std::string path = (base == "/" ? "" : base) + (resource.empty() ? "" : "/" + resource);
    if (path.empty())
        return "/";
    return request.marshallerVersion >= 2 ? ResolveResourcePath(path, request.pathResources) : UrlEncode(path, true);
}

void SignDateAndNonce(DefaultRequest& request, SigningAlgorithm algorithm, RequestMetrics& metrics,
                      const std::string& accessKeyId, const std::string& secretAccessKey)
{
    // Made once and used for both the hash and the headers: the service can repeat the hash only
    // from the very texts it receives.
    const std::string nonce = NewUuid(), date = GetFormattedTimestampRFC822();
    metrics.AddProperty(Metric::StringToSign, date + nonce);
    request.headers.Set(
        version3Header,
        fmt::format("Morvo3-HTTPS MorvoAccessKeyId={},Algorithm={},SignedHeaders=x-mrv-date;x-mrv-nonce,Signature={}",
                    accessKeyId, NameOf(algorithm),
                    AbstractMorvoSigner::ComputeHash(date + nonce, secretAccessKey, algorithm)));
    request.headers.Set("x-mrv-nonce", nonce);
    request.headers.Set(Morvo4Signer::dateHeader, date);
}

void SignWholeRequest(DefaultRequest& request, RequestMetrics& metrics, const std::string& accessKeyId,
                      const std::string& secretAccessKey)
{
    const Uri& endpoint = EndpointToSign(request);
    // Checked before any header is touched, so a request with another scheme is left as it was.
    if (endpoint.scheme != "http" && endpoint.scheme != "https")
        throw MorvoServiceException("Unknown request endpoint protocol encountered while signing request: " +
                                    endpoint.scheme);
    const std::string date = GetFormattedTimestampRFC822();
    request.headers.Set(WireHeaders::date, date);
    request.headers.Set(Morvo4Signer::dateHeader, date);
    // Must go before the headers are gathered: its name, too, starts with "x-mrv" in lower case,
    // so an old signature would become part of the new text.
    request.headers.Remove(version3Header);
    request.headers.Set("host", endpoint.Authority());

    // The names keep the request's spelling for the SignedHeaders list, while the signed text uses
    // the lower-case keys of the map.
    std::vector<std::string> names;
    std::map<std::string, std::string> signedHeaders;
    for (const auto& [name, value] : request.headers)
        if (const std::string lower = ToLower(name);
            lower.starts_with("x-mrv") || lower == "content-encoding" || lower == "host")
        {
            names.push_back(name);
            signedHeaders[lower] = value;
        }
    std::ranges::sort(names, LessIgnoringCase());

    QueryParameters parameters = request.parameters.GetSortedParametersList();
    // A parameter without a value is dropped; one with an empty value stays and is signed as
    // "name=".
    std::erase_if(parameters, [](const auto& parameter) { return !parameter.second; });
    std::string head =
        fmt::format("{}\n{}\n{}\n", request.httpMethod, Version3Path(request), CanonicalizeQueryParameters(parameters));
    for (const auto& [name, value] : signedHeaders)
        head += name + ":" + value + "\n";
    // The empty line parts the headers from the body. Without content, the signed text ends here.
    head += "\n";
    const std::string payload = request.content.value_or("");
    // The record holds the loggable form of the body, whereas the signature below covers the real
    // one, so the two texts may differ.
    RecordSignedText(metrics, Metric::StringToSign, head + LoggableBody(payload), request);

    // Hashed twice: the keyed hash runs over the SHA-256 of the text, not over the text itself.
    const std::string signature = AbstractMorvoSigner::ComputeHash(ComputeSHA256Hash(head + payload), secretAccessKey,
                                                                   SigningAlgorithm::HmacSHA256);
    request.headers.Set(version3Header,
                        fmt::format("Morvo3 MorvoAccessKeyId={},Algorithm=HmacSHA256,SignedHeaders={},Signature={}",
                                    accessKeyId, Join(names, ";"), signature));
}
}

void Morvo3Signer::Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
                        const std::string& accessKeyId, const std::string& secretAccessKey) const
{
    // SelectSigner returns this very object when the older signature stays. The comparison
    // matters, as calling Sign on it again would never end.
    if (const AbstractMorvoSigner& selected = SelectSigner(request, clientConfig); &selected != this)
        selected.Sign(request, clientConfig, metrics, accessKeyId, secretAccessKey);
    else if (useMorvo3Https)
        SignDateAndNonce(request, clientConfig.signatureMethod, metrics, accessKeyId, secretAccessKey);
    else
        SignWholeRequest(request, metrics, accessKeyId, secretAccessKey);
}
}
