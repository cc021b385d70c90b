#pragma once

#include "backend/sdk/runtime/MorvoServiceClient.h"

namespace Morvo
{
/// The clients of optional modules, found by name: a program that links such a module registers its client here.
struct ServiceClientHelpers
{
    struct Factories
    {
        std::function<ClientConfig()> config;
        std::function<std::shared_ptr<MorvoServiceClient>(std::shared_ptr<MorvoCredentials>, const ClientConfig&)>
            client;
    };

    /// The configuration's class is named like the client's, with "Config" for "Client".
    static void Register(const std::string& assemblyName, const std::string& clientClassName, Factories factories);
    static void Deregister(const std::string& assemblyName, const std::string& clientClassName);

    // These throw MorvoClientException for a name that nobody has registered.

    static ClientConfig CreateServiceConfig(const std::string& assemblyName, const std::string& configClassName);

    /// `Client` may be any interface that the client has.
    template<class Client>
    static std::shared_ptr<Client>
    CreateServiceFromAssembly(const std::string& assemblyName, const std::string& clientClassName,
                              std::shared_ptr<MorvoCredentials> credentials, const ClientConfig& config)
    {
        auto client = std::dynamic_pointer_cast<Client>(
            Find(assemblyName, clientClassName).client(std::move(credentials), config));
        if (!client)
            throw InvalidCastException(clientClassName + " is no " + TypeName(typeid(Client)));
        return client;
    }

    /// With the credentials, region and proxy of another service's client.
    template<class Client>
    static std::shared_ptr<Client> CreateServiceFromAssembly(const std::string& assemblyName,
                                                             const std::string& clientClassName,
                                                             const MorvoServiceClient& originalClient)
    {
        ClientConfig config = CreateServiceConfig(assemblyName, clientClassName);
        originalClient.CloneConfig(config);
        return CreateServiceFromAssembly<Client>(assemblyName, clientClassName, originalClient.GetCredentials(),
                                                 config);
    }

private:
    static Factories Find(const std::string& assemblyName, const std::string& className);
};
}
