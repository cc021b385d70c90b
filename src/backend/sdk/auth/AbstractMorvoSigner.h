#pragma once

#include "backend/sdk/util/CryptoUtil.h"

namespace Morvo
{
class ClientConfig;
class DefaultRequest;
class Morvo4Signer;
class RequestMetrics;

/// Decides where the token of temporary credentials goes.
enum class ClientProtocol
{
    QueryStringProtocol,
    RestProtocol,
    Unknown
};

/// Adds to a request what tells the service who is asking. One signer serves many calls at once.
class AbstractMorvoSigner
{
public:
    virtual ~AbstractMorvoSigner() = default;

    virtual void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
                      const std::string& accessKeyId, const std::string& secretAccessKey) const = 0;
    virtual ClientProtocol Protocol() const = 0;

    /// The keyed hash in Base64. Throws SignatureException.
    static std::string ComputeHash(std::string_view data, std::string_view secretKey, SigningAlgorithm algorithm);

    // For the signers that have given way to version 4, which every configuration asks for unless it is told otherwise.
    // The handlers don't ask: the backend's three headers would never be sent.
    static bool UseV4Signing(bool useVersion4SigningSetting, const DefaultRequest& request,
                             const ClientConfig& clientConfig);
    static const AbstractMorvoSigner& SelectSigner(const AbstractMorvoSigner& defaultSigner,
                                                   bool useVersion4SigningSetting, const DefaultRequest& request,
                                                   const ClientConfig& clientConfig);
    const AbstractMorvoSigner& SelectSigner(const DefaultRequest& request, const ClientConfig& clientConfig) const
    {
        return SelectSigner(*this, false, request, clientConfig);
    }
    static const Morvo4Signer& Morvo4SignerInstance();
};
}
