#pragma once

#include "backend/sdk/auth/AbstractMorvoSigner.h"

namespace Morvo
{
/// The older signature, in "X-Mrvn-Authorization". Where version 4 applies, it signs with that instead.
class Morvo3Signer : public AbstractMorvoSigner
{
public:
    explicit Morvo3Signer(bool useMorvo3Https = false) : useMorvo3Https(useMorvo3Https) {}

    /// Whether the connection is trusted to protect the request, so that only a date and a nonce are signed.
    bool useMorvo3Https;

    void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
              const std::string& accessKeyId, const std::string& secretAccessKey) const override;
    ClientProtocol Protocol() const override { return ClientProtocol::RestProtocol; }
};

class Morvo3HTTPSigner : public Morvo3Signer
{
public:
    Morvo3HTTPSigner() : Morvo3Signer(false) {}
};
}
