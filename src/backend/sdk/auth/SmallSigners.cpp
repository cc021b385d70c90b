/*
 * Signs requests in two simple ways. Both refuse an empty access key before they change the
 * request. One signs the parameters together with the endpoint and adds the result as a further
 * parameter; the other signs a date alone and sends both in headers.
 */
#include "backend/sdk/auth/SmallSigners.h"

#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/auth/SignedText.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/DefaultRequest.h"

namespace Morvo
{
namespace
{
void RequireAccessKey(const std::string& accessKeyId)
{
    if (accessKeyId.empty())
        throw ArgumentOutOfRangeException("morvoAccessKeyId",
                                          "The Morvo Access Key ID cannot be NULL or a Zero length string");
}
}

void QueryStringSigner::Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
                             const std::string& accessKeyId, const std::string& secretAccessKey) const
{
    RequireAccessKey(accessKeyId);
    ParameterCollection& parameters = request.parameters;
    parameters.Add("MorvoAccessKeyId", accessKeyId);
    parameters.Add("SignatureVersion", "2");
    parameters.Add("SignatureMethod", NameOf(clientConfig.signatureMethod));
    parameters.Add("Timestamp", FormatISO8601(clientConfig.CorrectedUtcNow()));
    // A signature left from an earlier signing must go first, or it would be among the parameters
    // handed over to be signed.
    parameters.Remove("Signature");

    const std::string stringToSign = CalculateStringToSignV2(parameters, EndpointToSign(request).AbsoluteUri());
    RecordSignedText(metrics, Metric::StringToSign, stringToSign, request);
    // Added last, since the signature can't cover itself.
    parameters.Add("Signature", ComputeHash(stringToSign, secretAccessKey, clientConfig.signatureMethod));
}

void EdgeCacheSigner::Sign(DefaultRequest& request, const ClientConfig&, RequestMetrics&,
                           const std::string& accessKeyId, const std::string& secretAccessKey) const
{
    RequireAccessKey(accessKeyId);
    // Kept in one variable, so that the date sent is the very text that was hashed.
    const std::string date = GetFormattedTimestampRFC822();
    request.headers.Set(Morvo4Signer::dateHeader, date);
    request.headers.Set("Authorization",
                        "Morvo " + accessKeyId + ":" + ComputeHash(date, secretAccessKey, SigningAlgorithm::HmacSHA1));
}
}
