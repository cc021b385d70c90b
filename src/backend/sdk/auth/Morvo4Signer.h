#pragma once

#include "backend/sdk/auth/AbstractMorvoSigner.h"
#include "backend/sdk/auth/Morvo4SigningResult.h"

namespace Morvo
{
class HttpHeaders;
class RegionEndpoint;
struct Uri;

/// Signs method, address, headers and body with a key that holds for one day, one region and one service.
class Morvo4Signer : public AbstractMorvoSigner
{
public:
    static constexpr char scheme[] = "Morvo4";
    static constexpr char terminator[] = "morvo4_request";
    static constexpr char morvoChunkedEncoding[] = "morvo-chunked";

    static constexpr char dateHeader[] = "X-Mrv-Date";
    static constexpr char contentHashHeader[] = "X-Mrv-Content-SHA256";
    static constexpr char decodedLengthHeader[] = "X-Mrv-Decoded-Content-Length";

    // What may stand for the hash of a body.
    static constexpr char emptyBodySha256[] = "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855";
    static constexpr char streamingBodySha256[] = "STREAMING-Morvo4-HMAC-SHA256-PAYLOAD";
    static constexpr char unsignedPayload[] = "UNSIGNED-PAYLOAD";

    explicit Morvo4Signer(bool signPayload = true) : signPayload(signPayload) {}

    const bool signPayload;

    /// Sets "Authorization", and leaves the seed with a request whose body goes in signed chunks.
    void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
              const std::string& accessKeyId, const std::string& secretAccessKey) const override;
    ClientProtocol Protocol() const override { return ClientProtocol::RestProtocol; }

    /// Sets all other headers of the signature.
    Morvo4SigningResult SignRequest(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
                                    const std::string& accessKeyId, const std::string& secretAccessKey) const;

    /// Takes back what an earlier signing did.
    static void CleanHeaders(HttpHeaders& headers);
    static void InitializeHeaders(HttpHeaders& headers, const Uri& endpoint, Instant signedAt);
    static std::string DetermineSigningRegion(const ClientConfig& clientConfig, const std::string& serviceName,
                                              const RegionEndpoint* alternateEndpoint, const DefaultRequest& request);
    /// Gives what it has put into the header.
    static std::string SetRequestBodyHash(DefaultRequest& request, bool signPayload = true);

    struct SigningScope
    {
        Instant signedAt;
        std::string region;
        std::string service;

        std::string Date() const { return FormatISO8601Basic(signedAt).substr(0, 8); }
        std::string Text() const { return Date() + "/" + region + "/" + service + "/" + terminator; }
    };
    static Morvo4SigningResult ComputeSignature(const std::string& accessKeyId, const std::string& secretAccessKey,
                                                const SigningScope& scope, const std::string& signedHeaders,
                                                std::string_view canonicalRequest, RequestMetrics* metrics = nullptr);
    static std::string ComposeSigningKey(const std::string& secretAccessKey, const std::string& region,
                                         const std::string& date, const std::string& service);

    /// HMAC-SHA256, in raw bytes.
    static std::string SignBlob(std::string_view key, std::string_view data);
    /// SHA-256, in lower-case hex.
    static std::string HexHash(std::string_view data);
};
}
