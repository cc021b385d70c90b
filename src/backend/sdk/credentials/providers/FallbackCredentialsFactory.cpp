#include "backend/sdk/credentials/providers/FallbackCredentialsFactory.h"

#include "backend/sdk/credentials/FirstThatWorks.h"
#include "backend/sdk/credentials/metadata/ContainerTaskCredentials.h"
#include "backend/sdk/credentials/metadata/DefaultInstanceProfileMorvoCredentials.h"
#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/credentials/providers/EnvironmentVariablesMorvoCredentials.h"
#include "backend/sdk/credentials/providers/ProcessMorvoCredentials.h"
#include "backend/sdk/credentials/roles/AssumeRoleWithWebIdentityCredentials.h"
#include "backend/sdk/runtime/Failures.h"

#include <fmt/format.h>

namespace Morvo
{
namespace
{
std::vector<FallbackCredentialsFactory::CredentialsGenerator> UsualGenerators(const ProxyConfig& proxy)
{
    return {
        AssumeRoleWithWebIdentityCredentials::FromEnvironmentVariables,
        [] { return FallbackCredentialsFactory::GetMorvoCredentials(CredentialProfileStoreChain()); },
        [] { return std::make_shared<EnvironmentVariablesMorvoCredentials>(); },
        [proxy] { return FallbackCredentialsFactory::ContainerComputeCredentialsWrapper(proxy); },
    };
}

struct DefaultChain
{
    std::recursive_mutex lock;
    std::vector<FallbackCredentialsFactory::CredentialsGenerator> generators = UsualGenerators({});
    std::shared_ptr<MorvoCredentials> cached;

    static DefaultChain& Get()
    {
        static DefaultChain chain;
        return chain;
    }
};
}

auto FallbackCredentialsFactory::GetCredentials(bool fallbackToAnonymous) -> Credentials
{
    DefaultChain& chain = DefaultChain::Get();
    std::scoped_lock guard(chain.lock);
    std::vector<std::string> failures;
    if (!chain.cached)
        chain.cached = FirstThatWorks(CredentialsGenerators(),
                                      [&](const std::exception& failure)
                                      {
                                          if (dynamic_cast<const ProcessMorvoCredentialException*>(&failure))
                                              throw;
                                          failures.push_back(FailureText(failure));
                                      });
    if (chain.cached)
        return chain.cached;
    if (fallbackToAnonymous)
        return std::make_shared<AnonymousMorvoCredentials>();

    std::string message = "Unable to find credentials\n\n";
    for (std::size_t i = 0; i < failures.size(); ++i)
        message += fmt::format("Exception {0} of {1}:\n{2}\n\n", i + 1, failures.size(), failures[i]);
    throw MorvoServiceException(message);
}

auto FallbackCredentialsFactory::CredentialsGenerators() -> std::vector<CredentialsGenerator>
{
    std::scoped_lock guard(DefaultChain::Get().lock);
    return DefaultChain::Get().generators;
}

void FallbackCredentialsFactory::SetCredentialsGenerators(std::vector<CredentialsGenerator> generators)
{
    std::scoped_lock guard(DefaultChain::Get().lock);
    DefaultChain::Get().generators = std::move(generators);
}

void FallbackCredentialsFactory::Reset(const ProxyConfig& proxy)
{
    std::scoped_lock guard(DefaultChain::Get().lock);
    SetCredentialsGenerators(UsualGenerators(proxy));
    DefaultChain::Get().cached.reset();
}

auto FallbackCredentialsFactory::GetMorvoCredentials(const ICredentialProfileSource& profileSource) -> Credentials
{
    const std::string name = SelectedProfileName();
    if (const auto profile = profileSource.TryGetProfile(name))
        return profile->GetMorvoCredentials(profileSource);
    throw MorvoClientException("Unable to find the '" + name + "' profile in CredentialProfileStoreChain.");
}

auto FallbackCredentialsFactory::ContainerComputeCredentialsWrapper(const ProxyConfig& proxy) -> Credentials
{
    if (ContainerTaskCredentials::IsConfigured())
        return std::make_shared<ContainerTaskCredentials>(proxy);
    return DefaultInstanceProfileMorvoCredentials::Instance();
}
}
