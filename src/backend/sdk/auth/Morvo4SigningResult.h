#pragma once

#include "backend/sdk/util/Time.h"

namespace Morvo
{
/// A version-4 signature with all that went into it; the signatures of a body's chunks go on from it.
class Morvo4SigningResult
{
public:
    static constexpr char morvo4AlgorithmTag[] = "Morvo4-HMAC-SHA256";

    const std::string accessKeyId;
    const Instant signedAt;
    /// Their names in lower case, joined by ";".
    const std::string signedHeaders;
    /// "20240305/eu-west-1/service/morvo4_request"
    const std::string scope;
    const std::string signingKey;
    const std::string signatureBytes;

    std::string ISO8601DateTime() const { return FormatISO8601Basic(signedAt); }
    std::string ISO8601Date() const { return ISO8601DateTime().substr(0, 8); }
    /// In lower-case hex.
    std::string Signature() const;

    std::string ForAuthorizationHeader() const;
    /// Nothing in it is encoded.
    std::string ForQueryParameters() const;
};
}
