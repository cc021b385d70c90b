#pragma once

#include "backend/sdk/auth/AbstractMorvoSigner.h"

namespace Morvo
{
/// The backend's own way: application, player and login token in three plain headers. The keys play no part.
class MorvoSigner : public AbstractMorvoSigner
{
public:
    explicit MorvoSigner(bool signPayload = true) : signPayload(signPayload) {}

    void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
              const std::string& accessKeyId, const std::string& secretAccessKey) const override;
    ClientProtocol Protocol() const override { return ClientProtocol::RestProtocol; }

    /// The headers are the same either way.
    bool signPayload;
};
}
