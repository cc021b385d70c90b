/*
 * Creates token-service clients for the role providers and completes the value types they
 * exchange. CreateClient settles the region, builds a configuration by name and has
 * ServiceClientHelpers make a client for the wanted contract. A failure in those last two steps is
 * logged and comes out as one kind of exception, with the original as its cause.
 */
#include "backend/sdk/credentials/roles/TokenService.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/runtime/ServiceClientHelpers.h"
#include "backend/sdk/util/caches/Hashing.h"

namespace Morvo
{
// Equal credentials must give equal hashes, so a value may go in here only if operator== compares
// it too.
std::uint32_t AssumeRoleImmutableCredentials::GetHashCode() const
{
    return Hashing::Hash(AccessKey(), SecretKey(), Token(), expiration.time_since_epoch().count());
}

std::uint32_t SAMLImmutableCredentials::GetHashCode() const
{
    return Hashing::Hash(AccessKey(), SecretKey(), Token(), expires.time_since_epoch().count(), subject);
}

std::optional<std::string> AssumeRoleMorvoCredentialsOptions::MfaTokenCode() const
{
    // The serial number decides: without one a callback is ignored, and with one a missing
    // callback is an error. The code isn't kept, so each call asks the callback again.
    if (mfaSerialNumber.empty())
        return {};
    if (!mfaTokenCodeCallback)
        throw InvalidOperationException(
            "The MfaSerialNumber has been set but the MfaTokenCodeCallback hasn't.  MfaTokenCodeCallback is required "
            "in order to determine the MfaTokenCode when MfaSerialNumber is set.");
    return mfaTokenCodeCallback();
}

template<class Contract>
std::shared_ptr<Contract> TokenService::CreateClient(std::shared_ptr<MorvoCredentials> credentials,
                                                     const ProxyConfig& proxy, const RegionEndpoint* region,
                                                     std::string_view neededFor)
{
    // The caller's region wins, then the one in the settings, then us-east-1. With no argument and
    // "eu-west-1" in the settings, the client goes to eu-west-1. This runs before the try, so an
    // exception from the region lookup reaches the caller unchanged.
    if (const std::string name = MorvoConfigs::Snapshot()->morvoRegion; !region)
        region = name.empty() ? &RegionEndpoint::USEast1() : &RegionEndpoint::GetBySystemName(name);
    try
    {
        ClientConfig config = ServiceClientHelpers::CreateServiceConfig(assemblyName, configName);
        config.SetRegionEndpoint(region);
        // Without a host, the proxy that the new configuration came with stays in place.
        if (!proxy.host.empty())
            config.proxy = proxy;
        return ServiceClientHelpers::CreateServiceFromAssembly<Contract>(assemblyName, clientName,
                                                                         std::move(credentials), config);
    }
    catch (const std::exception&)
    {
        const InvalidOperationException failure(
            fmt::format(
                "Assembly {0} could not be found or loaded. This assembly must be available at runtime to use {1}.",
                assemblyName, neededFor),
            std::current_exception());
        Logger::GetLogger<TokenService>().Error(failure, "{}", failure.what());
        throw failure;
    }
}

// The template's body is in this source file, so other files can link only against the contracts
// instantiated here. A new contract needs its own line.
template std::shared_ptr<MorvoServiceClient> TokenService::CreateClient(std::shared_ptr<MorvoCredentials>,
                                                                        const ProxyConfig&, const RegionEndpoint*,
                                                                        std::string_view);
template std::shared_ptr<ICoreMorvoTokenService> TokenService::CreateClient(std::shared_ptr<MorvoCredentials>,
                                                                            const ProxyConfig&, const RegionEndpoint*,
                                                                            std::string_view);
template std::shared_ptr<ICoreMorvoTokenService_WebIdentity>
TokenService::CreateClient(std::shared_ptr<MorvoCredentials>, const ProxyConfig&, const RegionEndpoint*,
                           std::string_view);
}
