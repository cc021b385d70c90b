/*
 * Chooses between an older signer and version 4, and computes the keyed hash that signers share.
 * SelectSigner asks UseV4Signing, which looks at explicit settings first and at the region's
 * endpoint data last.
 */
#include "backend/sdk/auth/AbstractMorvoSigner.h"

#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/credentials/regions/EndpointDefinitions.h"
#include "backend/sdk/credentials/regions/RegionFinder.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/runtime/Failures.h"

namespace Morvo
{
namespace
{
// Asks Knows first, so that an unknown name gives null and the caller can try its next source. The
// caller doesn't own the result.
const RegionEndpoint* KnownRegion(const std::string& name)
{
    return EndpointDefinitions::Current()->Knows(name) ? &RegionEndpoint::GetBySystemName(name) : nullptr;
}
}

const Morvo4Signer& AbstractMorvoSigner::Morvo4SignerInstance()
{
    // Built on first use, which C++ guards against racing threads, and kept until the program
    // ends, so references to it may be stored.
    static const Morvo4Signer signer;
    return signer;
}

std::string AbstractMorvoSigner::ComputeHash(std::string_view data, std::string_view secretKey,
                                             SigningAlgorithm algorithm)
{
    try
    {
        return HMACSign(data, secretKey, algorithm);
    }
    catch (const std::exception& failure)
    {
        // Keeps the first failure as the cause, so that callers need to handle just one type.
        throw SignatureException(std::string("Failed to generate signature: ") + failure.what(),
                                 std::current_exception());
    }
}

bool AbstractMorvoSigner::UseV4Signing(bool useVersion4SigningSetting, const DefaultRequest& request,
                                       const ClientConfig& clientConfig)
{
    const std::string& version = clientConfig.signatureVersion;
    // The request's own flag wins even over version "2", which only cancels
    // useVersion4SigningSetting. The region below can still lead to version 4.
    if (request.useVersion4Signing || version == "4" || (useVersion4SigningSetting && version != "2"))
        return true;

    const RegionEndpoint* region = KnownRegion(request.authenticationRegion.value_or(""));
    // An address whose region isn't known leaves the pointer null, and the configured region gets
    // its turn.
    if (const std::string url = clientConfig.serviceURL.value_or(""); !region && !url.empty())
        region = KnownRegion(DetermineRegion(url));
    if (!region)
        region = clientConfig.GetRegionEndpoint();
    if (!region)
        return false;
    const auto endpoint =
        region->GetEndpointForService(clientConfig.regionEndpointServiceName, clientConfig.useDualstackEndpoint);
    // No override means version 4; any override other than "4" keeps the default signer.
    return endpoint.signatureVersionOverride.empty() || endpoint.signatureVersionOverride == "4";
}

// Returns defaultSigner itself, not a copy, when version 4 doesn't apply. Callers may therefore
// compare addresses to learn the outcome.
const AbstractMorvoSigner& AbstractMorvoSigner::SelectSigner(const AbstractMorvoSigner& defaultSigner,
                                                             bool useVersion4SigningSetting,
                                                             const DefaultRequest& request,
                                                             const ClientConfig& clientConfig)
{
    if (UseV4Signing(useVersion4SigningSetting, request, clientConfig))
        return Morvo4SignerInstance();
    return defaultSigner;
}
}
