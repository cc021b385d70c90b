#pragma once

#include <string>

namespace Morvo
{
class ClientConfig;
class DefaultRequest;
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
};
}
