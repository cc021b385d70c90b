/*
 * Writes a finished signature out as text, either as the value of one header or as a run of query
 * parameters, from the same stored fields.
 */
#include "backend/sdk/auth/Morvo4SigningResult.h"

#include "backend/sdk/util/text/Text.h"

#include <fmt/format.h>

namespace Morvo
{
std::string Morvo4SigningResult::Signature() const
{
    return ToHex(signatureBytes, true);
}

std::string Morvo4SigningResult::ForAuthorizationHeader() const
{
    return fmt::format("{} Credential={}/{}, SignedHeaders={}, Signature={}", morvo4AlgorithmTag, accessKeyId, scope,
                       signedHeaders, Signature());
}

std::string Morvo4SigningResult::ForQueryParameters() const
{
    // Credential comes out as accessKeyId/20240305/eu-west-1/service/morvo4_request, with its
    // slashes bare.
    return fmt::format(
        "X-Mrv-Algorithm={}&X-Mrv-Credential={}/{}&X-Mrv-Date={}&X-Mrv-SignedHeaders={}&X-Mrv-Signature={}",
        morvo4AlgorithmTag, accessKeyId, scope, ISO8601DateTime(), signedHeaders, Signature());
}
}
