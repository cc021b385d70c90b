#include "backend/sdk/credentials/roles/TokenService.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/runtime/ServiceClientHelpers.h"

namespace Morvo
{
std::optional<std::string> AssumeRoleMorvoCredentialsOptions::MfaTokenCode() const
{
    if (mfaSerialNumber.empty())
        return {};
    if (!mfaTokenCodeCallback)
        throw InvalidOperationException(
            "The MfaSerialNumber has been set but the MfaTokenCodeCallback hasn't.  MfaTokenCodeCallback is required "
            "in order to determine the MfaTokenCode when MfaSerialNumber is set.");
    return mfaTokenCodeCallback();
}

std::shared_ptr<MorvoServiceClient> TokenService::CreateClient(std::shared_ptr<MorvoCredentials> credentials,
                                                               const RegionEndpoint* region, const ProxyConfig& proxy,
                                                               std::string_view neededFor)
{
    if (const std::string name = MorvoConfigs::Snapshot()->morvoRegion; !region)
        region = name.empty() ? &RegionEndpoint::USEast1() : &RegionEndpoint::GetBySystemName(name);
    try
    {
        ClientConfig config = ServiceClientHelpers::CreateServiceConfig(assemblyName, configName);
        config.SetRegionEndpoint(region);
        if (!proxy.host.empty())
            config.proxy = proxy;
        return ServiceClientHelpers::CreateServiceFromAssembly<MorvoServiceClient>(assemblyName, clientName,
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

template<class Contract>
std::shared_ptr<Contract> TokenService::CreateRoleClient(std::shared_ptr<MorvoCredentials> credentials,
                                                         const ProxyConfig& proxy)
{
    const auto client =
        CreateClient(std::move(credentials), nullptr, proxy, "Morvo.Runtime.AssumeRoleMorvoCredentials");
    if (auto typed = std::dynamic_pointer_cast<Contract>(client))
        return typed;
    throw NotImplementedException(fmt::format("The client of {} is no {}.", assemblyName, TypeName(typeid(Contract))));
}

template std::shared_ptr<ICoreMorvoTokenService> TokenService::CreateRoleClient(std::shared_ptr<MorvoCredentials>,
                                                                                const ProxyConfig&);
template std::shared_ptr<ICoreMorvoTokenService_WebIdentity>
TokenService::CreateRoleClient(std::shared_ptr<MorvoCredentials>, const ProxyConfig&);
}
