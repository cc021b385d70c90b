#pragma once

#include "backend/sdk/auth/Morvo4Signer.h"

namespace Morvo
{
/// Signs an address that somebody without keys can use: append the result's ForQueryParameters to it.
class Morvo4PreSignedUrlSigner : public Morvo4Signer
{
public:
    /// The caller puts the seconds for which the address holds into this parameter, seven days at most.
    static constexpr char xMrvExpires[] = "X-Mrv-Expires";
    static constexpr int maxMorvo4PreSignedUrlExpiry = 604'800;

    /// Always throws.
    void Sign(DefaultRequest&, const ClientConfig&, RequestMetrics&, const std::string&,
              const std::string&) const override;

    static Morvo4SigningResult SignRequest(DefaultRequest& request, const ClientConfig& clientConfig,
                                           RequestMetrics& metrics, const std::string& accessKeyId,
                                           const std::string& secretAccessKey, const std::string& service = "storage",
                                           const std::optional<std::string>& overrideSigningRegion = {});
};
}
